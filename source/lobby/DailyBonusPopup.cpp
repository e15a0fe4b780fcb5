#include "lobby/DailyBonusPopup.h"
#include "analytics/Vocabulary.h"
#include "collections/BingoAlbumManager.h"
#include "content/PopupFromPack.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "ui/PopupsManager.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(DailyBonusPopupController);

Ref<DailyBonusPopupController> ShowDailyBonusPopup(const Mould& loaded) { return PopupsManager::Instance()->Open<DailyBonusPopupController>("DailyBonus", PopupMode::Default, {}, loaded); }

Ref<AnimatedPopupController> ShowDailyBonusInfoPopup(const Mould& loaded)
{
    return PopupsManager::Instance()->Open<AnimatedPopupController>("DailyBonusInfo", PopupMode::Default, {}, loaded);
}

void DailyBonusPopupController::OnInfoClick() 
{
    FromPack("DailyBonusInfo", GameContext::BingoConfig->DailyBonusConfig.Bundle.Url, &ShowDailyBonusInfoPopup, DestroyToken()).Forget();
}

void DailyBonusPopupController::OnCreated()
{
    int index = Player::Instance()->DailyBonus().LastDayIndex, first = index / DaysInWeek * DaysInWeek;
    auto& gifts = GameContext::BingoConfig->DailyBonusConfig.DailyBonuses;
    collectX2->SetActive(OffersManager::Instance()->CanShowOffer(ScenarioLocation::DailyBonusCollectX2));
    for(int i = 0; i < DaysInWeek; ++i) {
        auto shown = AddChild(day, days);
        auto& gift = gifts[std::size_t(first + i) % gifts.size()];
        shown->SetPosition({float(i - DaysInWeek / 2) * 300, 0});
        shown->Get<Sprite>()->SetPicture(first + i < index ? "day_taken" : first + i == index ? "day_today" : "day_coming");
        shown->Find("title")->Get<Label>()->SetText(first + i == index ? "Today" : fmt::format("Day {}", first + i + 1));
        shown->Find("amount")->Get<Label>()->SetText(shown->GetBelow<RewardIcons>()->EnableIcon(gift));
        shown->Find("tick")->SetActive(first + i < index);
        if(first + i == index) today = shown;
    }
}

void DailyBonusPopupController::OnCollectClick() { Collect(1); }

Task<> DailyBonusPopupController::CollectX2()
{
    if(co_await Under(DestroyToken(), OffersManager::Instance()->ShowOfferAsync(ScenarioLocation::DailyBonusCollectX2))) Collect(2);
}

void DailyBonusPopupController::Collect(int times)
{
    if(std::exchange(isCollected, true)) return;
    auto player = Player::Instance();
    auto& gifts = GameContext::BingoConfig->DailyBonusConfig.DailyBonuses;
    auto gift = gifts[std::size_t(player->DailyBonus().LastDayIndex) % gifts.size()];
    player->DailyBonus().CollectDailyBonusReward();
    player->AddReward(gift.Multiply(float(times)), false, times > 1 ? TransactionContext::DailyBonusCollectX2 : TransactionContext::DailyBonus);
    auto& packs = GameContext::BingoConfig->DailyBonusConfig.DailyBonusStickerPackByDay;
    if(auto day = std::size_t(DateTime::Now().Weekday()); day < packs.size()) stickerPack = BingoAlbumManager::Instance()->GiveStickerPack(packs[day], "DailyBonus");
    AudioManager::PlaySound("GiftOpen");
    if(today) {
        today->Find("tick")->SetActive(true);
        ScaleTween::Begin(*today, 0.3f, {1.1f, 1.1f, 1})->SetEase(Ease::Back);
    }
    HideInternal(true);
}

}
