/*
 * Lists the avatars, frames and daubers on offer, and puts a choice or a purchase into the
 * player's profile. All gathers the candidates from the configuration and the profile, and StateOf
 * rates each of them. Buy takes the payment, records the ownership and then goes through Choose. A
 * new avatar is reported at once, whereas frames and daubers wait for TellChanges, which compares
 * the profile with the values that were last told.
 */
#include "model/Looks.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/BingoConfig.h"
#include "engine/Atlas.h"
#include "engine/Format.h"
#include "model/Player.h"

namespace bingo {

namespace {

// Works for any mode type that has Coins and Bingo. Every other mode gives an empty price, which
// StateOf reads as free unless there is a product. The cast cuts off fractions, so 99.9 becomes
// 99.
template<class Mode> Price PriceOf(Mode mode, float cost)
{
    if(mode == Mode::Coins) return {EntityType::money, int(cost)};
    if(mode == Mode::Bingo) return {EntityType::bingo, int(cost)};
    return {};
}

template<class T> bool Contains(const std::vector<T>& all, const T& one) { return std::ranges::find(all, one) != all.end(); }

}

static std::string PackPictureOf(const Dauber& dauber) // empty: there is no such pack
{
    // A colour below 1 counts as 1, so style 3 with colour 0 looks for "daub-3-1". The default
    // style has no pack picture even if the atlas holds such a name.
    auto name = fmt::format("daub-{}-{}", dauber.Number, std::max(dauber.Color, 1));
    return dauber.Number != Dauber::DefaultStyleNumber && Atlas::Shipped().Has(name) ? name : "";
}

std::string PictureOf(const Dauber& dauber)
{
    auto name = PackPictureOf(dauber);
    return name.empty() ? dauber.GetSpriteName() : name;
}

std::string CentreOf(const Dauber& dauber)
{
    // The centre's name is the bare colour number, such as "2", so the styles from packs share it.
    // It is used only if the dauber itself has a pack picture, else the centre wouldn't match the
    // dauber.
    auto name = std::to_string(std::max(dauber.Color, 1));
    return !PackPictureOf(dauber).empty() && Atlas::Shipped().Has(name) ? name : dauber.GetCentreName();
}

Colour ColourOf(const Dauber& dauber)
{
    // A pack picture is already painted in its colour, and a tint would colour it twice.
    if(!PackPictureOf(dauber).empty()) return {};
    static constexpr std::array<Colour, DauberColours> Colours{{{255, 255, 255, 255}, {255, 176, 196, 255}, {160, 255, 196, 255},
        {164, 212, 255, 255}, {212, 180, 255, 255}, {255, 255, 150, 255}}};
    // The clamp keeps the index inside the table: colours 0 and 1 give the first entry, 2 the
    // second, and 9 the sixth.
    return Colours[std::size_t(std::clamp(dauber.Color, 1, DauberColours) - 1)];
}

// The told values start as what the profile holds now, so TellChanges reports only what changes
// after this object was made.
Looks::Looks(const BingoConfig& config, Ref<Player> player)
    : config(&config), player(player), toldDauber(player->PersonalData().Dauber), toldFrame(player->PersonalData().Frame) {}

Look::State Looks::StateOf(const Look& look, bool isChosen, bool isBought) const
{
    auto& experience = player->Experience();
    // The higher of the two levels decides: with level 5 and VIP level 12, a look for level 10 is
    // open. This test comes first, so even a chosen or bought look shows as Locked below its
    // level.
    if(std::max(experience.Level, experience.LevelVIP) < look.level) return Look::State::Locked;
    if(isChosen) return Look::State::Chosen;
    // A look with neither price nor product is free and needs no purchase. A frame sold for real
    // money has an empty price too, and only its product keeps it ForSale.
    return isBought || (look.price == Price() && look.product.empty()) ? Look::State::Owned : Look::State::ForSale;
}

std::vector<Look> Looks::All(LookKind kind) const
{
    std::vector<Look> all;
    // Sets the kind and the state itself, so the calls below fill in only what differs between
    // looks.
    auto add = [&](Look look, bool isChosen, bool isBought) {
        look.kind = kind;
        look.state = StateOf(look, isChosen, isBought);
        all.push_back(look);
    };
    auto& personal = player->PersonalData();
    auto& bought = player->Purchases();
    switch(kind) {
    case LookKind::Avatar:
        // The social network's picture comes first, and only while the player is connected and has
        // one. Avatars aren't sold, so they are all passed as bought.
        if(auto& own = player->FacebookData().PictureUrl; player->ConnectedToFacebook() && !own.empty())
            add({.picture = own}, own == personal.CurrentAvatar, true);
        // The pictures are numbered from 1, so a count of 3 fills the template with 1, 2 and 3.
        for(int i = 1; i <= config->ImagesConfiguration.defaultImagesCount; ++i) {
            auto picture = engine::Format(config->ImagesConfiguration.defaultImageUrlTemplate, {i});
            add({.picture = picture}, picture == personal.CurrentAvatar, true);
        }
        break;
    case LookKind::Frame:
        // The comparison uses Frame() and not the saved name, so that the first frame is marked as
        // chosen when the saved one is no longer offered.
        for(auto& frame : config->FramesConfig.Frames)
            add({.picture = frame.FileName, .level = frame.Level, .price = PriceOf(frame.Mode, frame.Cost),
                .product = frame.Mode == FrameMode::RealMoney ? frame.ProductId : "", .cost = frame.Cost}, frame.FileName == Frame(),
                Contains(bought.Frames, frame.FileName));
        break;
    case LookKind::Dauber:
        // Each style is shown in the player's present colour, so a list that was made before
        // SetDauberColour still names the former pictures.
        for(auto& dauber : config->DaubersConfig.Daubers)
            add({.picture = PictureOf({dauber.Number, DauberColour()}), .dauber = dauber.Number, .level = dauber.Level,
                .price = PriceOf(dauber.Mode, dauber.Cost)}, dauber.Number == personal.Dauber.Number, Contains(bought.Daubers, dauber.Number));
        break;
    }
    return all;
}

std::string Looks::Frame() const
{
    auto& frames = config->FramesConfig.Frames;
    auto& own = player->PersonalData().Frame;
    // With no frames configured the saved name is returned as it is, since there is no first one
    // to fall back on.
    return frames.empty() || std::ranges::find(frames, own, &FrameConfig::FileName) != frames.end() ? own : frames.front().FileName;
}

int Looks::DauberColour() const { return std::max(player->PersonalData().Dauber.Color, 1); }

void Looks::Choose(const Look& look)
{
    // The look's state isn't tested here, so the caller must pass only what the player may have.
    auto& personal = player->PersonalData();
    switch(look.kind) {
    case LookKind::Avatar:
        // Choosing the present avatar again must not send another event.
        if(look.picture == personal.CurrentAvatar) return;
        // The player keeps it when he leaves the social network.
        if(look.picture != player->FacebookData().PictureUrl) personal.GuestAvatar = look.picture;
        personal.Set(&PersonalDataFields::CurrentAvatar, look.picture);
        return Analytic::SendEvent("inventory_change_avatar");
    case LookKind::Frame: return personal.Set(&PersonalDataFields::Frame, look.picture);
    // Only the style changes; the colour is carried over from the former dauber.
    case LookKind::Dauber: return personal.Set(&PersonalDataFields::Dauber, {look.dauber, DauberColour()});
    }
}

void Looks::SetDauberColour(int colour)
{
    auto& personal = player->PersonalData();
    // The colour is stored as given. DauberColour and the picture functions raise it to at least 1
    // when they read it.
    personal.Set(&PersonalDataFields::Dauber, {personal.Dauber.Number, colour});
}

void Looks::TellChanges()
{
    // Adds the price of the matching configuration entry to the event. Without a match the event
    // goes out with no price. The requires test lets the same code serve entries that have no
    // ProductId member.
    auto withPrice = [](Dictionary about, auto& all, auto isIt) {
        auto found = std::ranges::find_if(all, isIt);
        if(found == all.end()) return about;
        auto price = PriceOf(found->Mode, found->Cost);
        if(price.entityType == EntityType::money) about["coins"] = found->Cost;
        if(price.entityType == EntityType::bingo) about["bingo_chips"] = found->Cost;
        if constexpr(requires { found->ProductId; }) if(!found->ProductId.empty()) about["product"] = found->ProductId;
        return about;
    };
    auto& personal = player->PersonalData();
    // The exchange stores the new value before the comparison, so a change is told once. A player
    // who tries several frames and returns to the first one causes no event.
    if(auto former = std::exchange(toldFrame, personal.Frame); former != toldFrame)
        Analytic::SendEvent("frame_change",
            withPrice({{"file", toldFrame}}, config->FramesConfig.Frames, [&](auto& frame) { return frame.FileName == toldFrame; }));
    if(auto former = std::exchange(toldDauber, personal.Dauber); former != toldDauber)
        Analytic::SendEvent("dauber_change", withPrice({{"color", toldDauber.Color}, {"number", toldDauber.Number}}, config->DaubersConfig.Daubers,
            [&](auto& dauber) { return dauber.Number == toldDauber.Number; }));
}

bool Looks::Buy(const Look& look)
{
    // CheckUserEntitiesCount accepts only coins and chips, so a look priced in anything else ends
    // here. The test must precede ConfirmPrice, which subtracts without looking at the balance.
    if(!player->CheckUserEntitiesCount(look.price)) return false;
    bool forCoins = look.price.entityType == EntityType::money;
    if(look.kind == LookKind::Dauber) {
        player->ConfirmPrice(look.price, AnalyticItem::Dauber, 1,
            forCoins ? AnalyticPurchaseId::DauberByCoins : AnalyticPurchaseId::DauberByBingoChips);
        player->Purchases().AddDauber(look.dauber);
    } else {
        player->ConfirmPrice(look.price, AnalyticItem::Frame, 1, forCoins ? AnalyticPurchaseId::FrameByCoins : AnalyticPurchaseId::FrameByBingoChips);
        player->Purchases().AddFrame(look.picture, TransactionContext::FramesTab, false, false);
    }
    // Comes last, so that the look is paid for and owned by the time it is put on.
    Choose(look);
    return true;
}

}
