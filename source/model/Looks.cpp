#include "model/Looks.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/BingoConfig.h"
#include "engine/Format.h"
#include "model/Player.h"

namespace bingo {

namespace {

template<class Mode> Price PriceOf(Mode mode, float cost)
{
    if(mode == Mode::Coins) return {EntityType::money, int(cost)};
    if(mode == Mode::Bingo) return {EntityType::bingo, int(cost)};
    return {};
}

template<class T> bool Contains(const std::vector<T>& all, const T& one) { return std::ranges::find(all, one) != all.end(); }

}

Look::State Looks::StateOf(const Look& look, bool isChosen, bool isBought) const
{
    auto& experience = player->Experience();
    if(std::max(experience.Level, experience.LevelVIP) < look.level) return Look::State::Locked;
    if(isChosen) return Look::State::Chosen;
    return isBought || look.price == Price() ? Look::State::Owned : Look::State::ForSale;
}

std::vector<Look> Looks::All(LookKind kind) const
{
    std::vector<Look> all;
    auto add = [&](Look look, bool isChosen, bool isBought) {
        look.kind = kind;
        look.state = StateOf(look, isChosen, isBought);
        all.push_back(look);
    };
    auto& personal = player->PersonalData();
    auto& bought = player->Purchases();
    switch(kind) {
    case LookKind::Avatar:
        for(int i = 1; i <= config->ImagesConfiguration.defaultImagesCount; ++i) {
            auto picture = engine::Format(config->ImagesConfiguration.defaultImageUrlTemplate, {i});
            add({.picture = picture}, picture == personal.CurrentAvatar, true);
        }
        break;
    case LookKind::Frame:
        for(auto& frame : config->FramesConfig.Frames)
            if(frame.Mode != FrameMode::RealMoney) // those are the store's
                add({.picture = frame.FileName, .level = frame.Level, .price = PriceOf(frame.Mode, frame.Cost)}, frame.FileName == Frame(), Contains(bought.Frames, frame.FileName));
        break;
    case LookKind::Dauber:
        for(auto& dauber : config->DaubersConfig.Daubers)
            add({.picture = Dauber{dauber.Number}.GetSpriteName(), .dauber = dauber.Number, .level = dauber.Level, .price = PriceOf(dauber.Mode, dauber.Cost)},
                dauber.Number == personal.Dauber.Number, Contains(bought.Daubers, dauber.Number));
        break;
    }
    return all;
}

std::string Looks::Frame() const
{
    auto& frames = config->FramesConfig.Frames;
    auto& own = player->PersonalData().Frame;
    return frames.empty() || std::ranges::find(frames, own, &FrameConfig::FileName) != frames.end() ? own : frames.front().FileName;
}

void Looks::Choose(const Look& look)
{
    auto& personal = player->PersonalData();
    switch(look.kind) {
    case LookKind::Avatar:
        personal.GuestAvatar = look.picture;
        personal.Set(&PersonalDataFields::CurrentAvatar, look.picture);
        return Analytic::SendEvent("inventory_change_avatar");
    case LookKind::Frame:
        personal.Set(&PersonalDataFields::Frame, look.picture);
        return Analytic::SendEvent("frame_change", {{"file", look.picture}});
    case LookKind::Dauber:
        personal.Set(&PersonalDataFields::Dauber, {look.dauber, 0});
        return Analytic::SendEvent("dauber_change", {{"color", 0}, {"number", look.dauber}});
    }
}

bool Looks::Buy(const Look& look)
{
    if(!player->CheckUserEntitiesCount(look.price)) return false;
    bool forCoins = look.price.entityType == EntityType::money;
    if(look.kind == LookKind::Dauber) {
        player->ConfirmPrice(look.price, AnalyticItem::Dauber, 1, forCoins ? AnalyticPurchaseId::DauberByCoins : AnalyticPurchaseId::DauberByBingoChips);
        player->Purchases().AddDauber(look.dauber);
    } else {
        player->ConfirmPrice(look.price, AnalyticItem::Frame, 1, forCoins ? AnalyticPurchaseId::FrameByCoins : AnalyticPurchaseId::FrameByBingoChips);
        player->Purchases().AddFrame(look.picture, "frames_tab", false, false);
    }
    Choose(look);
    return true;
}

}
