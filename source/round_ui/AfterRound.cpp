#include "round_ui/AfterRound.h"
#include "analytics/Analytic.h"
#include "collections/BingoAlbumManager.h"
#include "content/ScenesManager.h"
#include "core/Application.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Raised.h"
#include "lobby/UnlockPopups.h"
#include "model/GameFlowManager.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "progression/DailyTasksManager.h"
#include "progression/QuestManager.h"
#include "round/BingoRound.h"
#include "round_ui/CuePopups.h"
#include "round_ui/GameController.h"
#include "round_ui/GameUI.h"
#include "round_ui/NewCardPowerUnlocked.h"
#include "round_ui/NewLevelPopup.h"
#include "round_ui/RoundAdContexts.h"
#include "round_ui/RoundRewardsPopup.h"
#include "system/SettingsPopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

namespace {

constexpr float RoundOverSeconds = 2;

Task<> ShowRoundOver(Ref<AfterRound> after)
{
    if(after->ShowsRoundOver) {
        AudioManager::PlaySound("RoundOverChord");
        co_await Closed(ShowRoundOverPopup(RoundOverSeconds), after->Token);
    } else co_await Delay(Seconds(RoundOverSeconds), after->Token); // so that the player sees the last bingo
    co_await after->Room->Ui().HideRound();
}

// The results wait until the player has closed what he had open when the round ended. Only the menu closes by itself, because
// there is no round to leave any more.
Task<> WaitForPlayer(CancelToken token)
{
    auto popups = PopupsManager::Instance();
    if(auto menu = popups->FindPopup<SettingsPopupController>()) {
        co_await Delay(Until([=] { return !menu || popups->GetCurrentPopup() == menu; }), token);
        popups->HidePopup(menu, true);
    }
    co_await popups->AllClosed(token);
}

Task<> ShowRewards(Ref<AfterRound> after)
{
    co_await WaitForPlayer(after->Token);
    auto& [game, cards, places, mode, cardType] = after->Params;
    auto& rewards = *after->Rewards;
    auto& level = rewards.GetLevelUpReward();
    RoundRewardsData data{.RewardsTypesData = rewards.WinPopupRewards(), .Game = game, .GameMode = mode,
        .NotRewardedPatterns = rewards.NotRewardedPatterns(),
        .SpecialPatternTaskCount = GameContext::BingoConfig->RoomsConfig.SpecialPatternTaskCount,
        .NewPuzzleParts = rewards.NewPuzzleParts(), .Users = after->Round->TopUsers(), .Resources = rewards.Resources(),
        .LevelUp = {.Coins = level.LevelCoins, .Bingos = level.LevelBingos}};
    auto seen = co_await Closed(ShowRoundRewards(data, PopupMode::WaitingInQueue), after->Token);
    if(!seen) co_return;
    after->WasX2Reward = seen->WasX2Reward();
    after->GoesToLobby = seen->GoesToLobby();
}

Task<> ShowStickerPack(Ref<AfterRound> after)
{
    return Under(after->Token, BingoAlbumManager::Instance()->ShowStickerPackPopupSequence(std::exchange(after->StickerPack, {})));
}

Task<> ShowAlbumPromo(Ref<AfterRound> after) { co_await Under(after->Token, BingoAlbumManager::Instance()->TryShowAlbumPromoIfNoConsent()); }
Task<> ShowBonus(Ref<AfterRound> after) { return after->Room->ShowBonus(after); }

Task<> ShowNewLevel(Ref<AfterRound> after)
{
    auto& level = after->Rewards->GetLevelUpReward();
    if(level.NewLevel == 0) co_return;
    auto seen = co_await Closed(ShowLevelUpPopup({.Coins = level.LevelCoins, .Bingos = level.LevelBingos}, after->OldLevel), after->Token);
    if(seen && seen->LeadsAway()) {
        after->IsLeaving = true;
        co_return;
    }
    auto player = Player::Instance();
    auto& owned = player->Purchases().Cards;
    auto power = level.NewCardPowerUnlocked;
    if(!power || std::ranges::find(owned, *power) != owned.end()) co_return;
    co_await Closed(ShowNewCardPowerUnlocked(*power, after->Params.Game->BingoRoomConfig()->CardPrice, PopupMode::Default), after->Token);
    player->Statistic().Set(&PlayerStatistic::LastPlayedCardType, *power);
}

// Shows the daily tasks that the player has completed. He can go on to the next one from there.
Task<> ShowTasks(Ref<AfterRound> after)
{
    if(!DailyTasksManager::Instance()) co_return;
    co_await DailyTasksManager::Instance()->ShowNews(after->Token);
}

bool IsInQuest() { return QuestManager::Instance() && QuestManager::Instance()->IsPlayingQuestGame(); }

// A new star leads the player back to the quest's map. If the quest has ended meanwhile, he sees its result.
Task<> FinishQuestRound(Ref<AfterRound> after)
{
    if(!IsInQuest()) co_return;
    auto quests = QuestManager::Instance();
    after->LeadsToQuest = quests->ProcessEndOfRound();
    if(after->LeadsToQuest || !quests->HasCompletedQuestForPopup()) co_return;
    co_await Under(after->Token, quests->ShowQuestOverPopup());
    ScenesManager::Instance()->LoadLastLobby();
    after->IsLeaving = true;
}

// The room that the player's new level has unlocked, unless he has already unlocked it with keys.
Ref<Game> UnlockedGame(const AfterRound& after)
{
    auto opened = IsInQuest() ? nullptr : GameFlowManager::Instance()->CheckUnlockedGame(after.OldLevel);
    return opened && !Player::Instance()->Purchases().HasUnlockedGame(opened->Name) ? opened : nullptr;
}

Held<IAdContext> WayBack(const AfterRound& after)
{
    if(!IsInQuest()) return New<FinishRoundAdContext>(UnlockedGame(after), after.GoesToLobby);
    return New<QuestAdContext>(QuestManager::Instance()->GetSelectedRoomCoordinates(), after.LeadsToQuest || after.GoesToLobby);
}

Task<> ShowOffer(Ref<AfterRound> after)
{
    if(after->WasX2Reward || Player::Instance()->Statistic().RoundsPlayed <= GameContext::BingoConfig->BingoGameConfig.MinRoundsForOffer) co_return;
    auto location = after->Room->GetOfferLocation(after->Rewards->GetLevelUpReward().NewLevel > 0);
    if(!location) co_return;
    auto& offers = *OffersManager::Instance();
    if(Application::Instance()->Mode().main == ApplicationMode::Light)
        after->IsLeaving = offers.EnterToOfferLocationInSeparateScene(*location, WayBack(*after));
    else if(offers.EnterToOfferLocation(*location)) co_await offers.WaitOffersAsync(after->Token);
}

// Leads back to the quest, or offers the room that the new level has unlocked.
Task<> GoOn(Ref<AfterRound> after)
{
    if(after->LeadsToQuest) QuestManager::Instance()->LoadQuestLobby();
    after->IsLeaving |= after->LeadsToQuest;
    auto opened = after->IsLeaving ? nullptr : UnlockedGame(*after);
    if(!opened) co_return;
    auto news = co_await Closed(ShowUnlockedLocationPopup(opened, PopupMode::WaitingInQueue), after->Token);
    if(news) after->IsLeaving = news->IsPlay();
}

}

const std::vector<AfterRound::Step> AfterRound::results{
    {&ShowRoundOver, NoRewards},
    {&ShowRewards, NoRewards},
    {&ShowStickerPack, NoRewards},
    {&ShowAlbumPromo, NoRewards},
    {&ShowBonus, NoRewards},
    {&ShowNewLevel, NoRewards},
    {&ShowTasks, NoMore},
    {&FinishQuestRound, NoMore},
};
const std::vector<AfterRound::Step> AfterRound::wayOn{
    {&ShowOffer, NoMore},
    {&GoOn, NoMore},
};

Task<> AfterRound::ShowResults() { return Show(results); }
Task<> AfterRound::ShowWayOn() { return Show(wayOn); }

// If a step fails, the error is reported, and the next step follows.
Task<> AfterRound::Show(const std::vector<Step>& steps)
{
    Raised showing(isShowing);
    for(auto& step : steps)
        try {
            if(!IsLeaving) co_await step.Show(this);
            IsLeaving |= ScenesManager::Instance()->IsLoading(); // some steps load another scene
        }
        catch(const Cancelled&) { Token.ThrowIfCancelled(); } // otherwise only a popup was closed from outside
        catch(...) { Analytic::ReportError(step.failure.key, step.failure.text, "GAME_LOGIC"); }
}

}
