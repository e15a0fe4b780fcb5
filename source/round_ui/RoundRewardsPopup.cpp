/*
 * Plays back the rewards of a finished round. Initialize works out what is still to land and sets
 * counters, puzzle and pattern accordingly, so it has to run before Show. ShowRewards then takes
 * the entries one by one, gives each a widget and starts a Fly routine for every reward in it, and
 * Land credits the counter, puzzle or pattern. The entry list is used up on the way, while the
 * separate resource total stays intact for PayTwice.
 */
#include "round_ui/RoundRewardsPopup.h"
#include "analytics/Vocabulary.h"
#include "companion/RoundCompanion.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/OffersManager.h"
#include "round_ui/PatternView.h"
#include "round_ui/PuzzleView.h"
#include "round_ui/TopUsersScroll.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"
#include "ui/RewardPopup.h"

namespace bingo {

REGISTER(RoundRewardsPopupController);

namespace {

constexpr float BeforeFirst = 1.2f, BetweenRewards = 0.3f, BetweenChests = 0.6f; // seconds

bool IsOfPattern(RewardSource source)
{
    return source == RewardSource::CountCards || source == RewardSource::Bingo || source == RewardSource::SpecialPattern;
}

}

Ref<RoundRewardsPopupController> ShowRoundRewards(const RoundRewardsData& data, PopupMode mode)
{
    return PopupsManager::Instance()->Open<RoundRewardsPopupController>("RoundRewards", mode, [&](auto& popup) { popup.Initialize(data); });
}

// ---- As it was before the round

void RoundRewardsPopupController::Initialize(RoundRewardsData newData)
{
    data = std::move(newData);
    player = Player::Instance();
    watchAdButton->SetActive(!data.Resources.IsEmpty() && OffersManager::Instance()->CanShowOffer(ScenarioLocation::X2RoundRewards));

    // Totals per type of what the playback has yet to add, with the level-up coins and bingos on
    // top of the listed rewards. A type that doesn't occur reads as 0.
    std::map<EntityType, int> toLand{{EntityType::money, data.LevelUp.Coins}, {EntityType::bingo, data.LevelUp.Bingos}};
    for(auto& entry : data.RewardsTypesData)
        for(auto& reward : entry.Rewards) toLand[reward.Type] += reward.Count;
    for(auto& counter : counters) counter->Begin(toLand[counter->Type()]);
    xpCounter->Begin(toLand[EntityType::xp]);

    // Clears the bits of the pieces won in this round, so that they are missing until they land.
    // With pieces 0111 and new pieces 0100, the puzzle starts as 0011.
    puzzle->Show(*data.Game, player->GetPuzzlesValue(data.Game->Name) & ~data.NewPuzzleParts);
    roomName->SetText(data.Game->Title);
    // Starts negative and rises by one with each landing. It must be set before
    // ShowPatternProgress, which adds it to the player's total: with a total of 7, 1 not rewarded
    // and 2 still to land, the pattern starts at 4.
    patternParts = -toLand[EntityType::partPattern];
    ShowPatternProgress();
    ShowArea(RewardSource::CountCards);
    topUsers->Initialize(data.Users);

    bool hasWon = std::ranges::find(data.RewardsTypesData, RewardSource::Bingo, &RewardData::Source) != data.RewardsTypesData.end();
    rays->SetActive(hasWon);
}

void RoundRewardsPopupController::ShowPatternProgress()
{
    if(data.GameMode != PatternsMode::Special) return;
    pattern->Initialize(data.Game->SpecialPattern);
    pattern->SetProgress(player->GetSpecialPatterns(data.Game->Name) - data.NotRewardedPatterns + patternParts, data.SpecialPatternTaskCount);
}

// Outside the special mode this is the puzzle area for every source. The early return keeps the
// bounce from replaying when consecutive entries share an area.
void RoundRewardsPopupController::ShowArea(RewardSource source)
{
    bool isPattern = data.GameMode == PatternsMode::Special && IsOfPattern(source);
    auto& shown = isPattern ? patternArea : puzzleArea;
    if(shown->IsActiveSelf()) return;
    patternArea->SetActive(isPattern);
    puzzleArea->SetActive(!isPattern);
    shown->SetScale(0.8f);
    ScaleTween::Begin(*shown, 0.3f, {1, 1, 1})->SetEase(Ease::Back);
}

// ---- What has been won

void RoundRewardsPopupController::Show()
{
    AnimatedPopupController::Show();
    // Initialize switched the rays on if there is a bingo among the rewards, so they double as the
    // sign of a win here.
    owl->Act(rays->IsActive() ? "Celebrate" : "Reassure");
    StartRoutine(ShowRewards());
}

Routine RoundRewardsPopupController::ShowRewards()
{
    // Pause looks at isHurried when it is called. A tap shortens the pauses that follow, here from
    // 1.2 to 0.24 seconds, but not one already running.
    co_await Pause(BeforeFirst);
    if(data.RewardsTypesData.empty()) {
        HideInternal(true);
        co_return;
    }
    if(auto companion = RoundCompanion::Instance()) companion->StandAtPrizes(owl);
    while(!data.RewardsTypesData.empty()) {
        auto entry = TakeEntry();
        ShowArea(entry.Source);
        auto prefab = std::ranges::find(rewardTypePrefabs, entry.Source, &RewardTypePrefab::rewardSource);
        if(prefab == rewardTypePrefabs.end()) throw std::runtime_error("a reward has no picture");
        auto widget = AddChild(prefab->prefab, rewardsSourceAnchor);
        // Has to come before Setup, which fires the appearance animation. A widget already on the
        // screen keeps its speed after a tap.
        if(isHurried) widget->Get<Animator>()->SetSpeed(3);
        widget->Setup(entry, *data.Game);
        if(entry.Source == RewardSource::Puzzle || entry.Source == RewardSource::SpecialPattern) {
            AudioManager::PlaySound("PuzzleCompleted");
            AudioManager::PlayVoice("CollectionCompleted");
            AddChild(landingEffect, front)->SetWorldPosition((IsOfPattern(entry.Source) ? patternArea : puzzleArea)->WorldPosition());
        } else AudioManager::PlaySound(entry.Source == RewardSource::Chest ? "ChestOpen" : "StickerDealt");
        co_await Until([widget] { return widget->HasAppeared(); });
        while(widget->HasRewards()) {
            // The flight isn't awaited, so the next reward can leave while earlier ones are still
            // in the air.
            StartRoutine(Fly(widget->TakeReward(), widget->Owner().WorldPosition()));
            co_await Pause(entry.Source == RewardSource::Chest ? BetweenChests : BetweenRewards);
        }
        if(data.RewardsTypesData.empty()) break; // the last one stays visible
        co_await Pause(BetweenRewards);
        widget->ShowDisappearance();
        // The reference turns empty when the disappearance animation has destroyed the widget, so
        // two sources never share the anchor.
        co_await Until([widget] { return !widget; });
    }
    // Gives the last reward time to arrive before hasLanded is set.
    co_await Seconds(RewardFlight::Seconds);
    hasLanded = true;
}

// The reward for a complete puzzle is listed before the entry with its last piece, but that piece has to land first.
RewardData RoundRewardsPopupController::TakeEntry()
{
    auto& entries = data.RewardsTypesData;
    auto next = entries.begin() + (entries.front().Source == RewardSource::Puzzle && entries.size() > 1 ? 1 : 0);
    auto taken = std::move(*next);
    entries.erase(next);
    return taken;
}

// The reward is taken by value because the routine outlives the call that started it. The whole
// count is credited after one flight time, and the pieces are removed later, after an extra wait
// that grows with their number.
Routine RoundRewardsPopupController::Fly(Reward reward, Vector3 from)
{
    if(reward.Count <= 0) co_return;
    auto flying = RewardFlight::Begin(flyPrefab, front, reward, from, TargetOf(reward));
    co_await Seconds(RewardFlight::Seconds);
    Land(reward);
    co_await Seconds(RewardFlight::BetweenPieces * float(flying.size()) + 0.1f);
    for(auto& piece : flying) piece->Destroy();
}

Vector3 RoundRewardsPopupController::TargetOf(const Reward& reward) const
{
    if(reward.Type == EntityType::xp) return xpCounter->Target();
    // For a puzzle piece, Count tells which piece it is and not how many there are.
    if(reward.Type == EntityType::partPuzzle) return puzzle->PlaceOf(reward.Count);
    if(reward.Type == EntityType::partPattern) return pattern->Owner().WorldPosition();
    auto counter = std::ranges::find(counters, reward.Type, [](auto& one) { return one->Type(); });
    // Without a counter, the reward flies up and out of sight.
    return counter != counters.end() ? (*counter)->Target() : Vector3(rewardsSourceAnchor->LocalToWorld({0, 420}));
}

// A type without a counter still gets its sound and effect, but no number changes.
void RoundRewardsPopupController::Land(const Reward& reward)
{
    AudioManager::PlaySound(RewardFlight::LandingSound(reward.Type));
    AddChild(landingEffect, front)->SetWorldPosition(TargetOf(reward));
    if(reward.Type == EntityType::xp) return xpCounter->Land(reward.Count);
    if(reward.Type == EntityType::partPuzzle) return puzzle->AddPart(reward.Count);
    if(reward.Type == EntityType::partPattern) {
        ++patternParts;
        return ShowPatternProgress();
    }
    for(auto& counter : counters)
        if(counter->Type() == reward.Type) counter->Land(reward.Count);
}

// ---- The ways on

void RoundRewardsPopupController::OnLobbyClick()
{
    goesToLobby = true;
    HideInternal(true);
}

// Doubles the rewards once a round, however quickly the player taps, and even if the popup has closed meanwhile.
Task<> RoundRewardsPopupController::PayTwice()
{
    // The exchange comes last, so the flag is set only when the other checks let the call through.
    // A second tap during the advertisement finds it set and leaves.
    if(wasX2Reward || !IsShowing() || std::exchange(isAdShowing, true)) co_return;
    wasX2Reward = co_await OffersManager::Instance()->ShowOfferAsync(ScenarioLocation::X2RoundRewards);
    // Cleared even without a reward, so that the player can try again. After a success,
    // wasX2Reward blocks further calls.
    isAdShowing = false;
    if(!wasX2Reward) co_return;
    player->AddReward(data.Resources, false, TransactionContext::X2RoundReward);
    auto& again = data.Resources;
    auto popup = ShowClaimedRewardPopup(RewardUtility::GetReward(again.Bingos, again.Coins, again.Powerups), 1, PopupMode::Default, true);
    // If the reward popup couldn't be opened, there is nothing to wait for and this one closes at
    // once.
    if(popup) co_await WaitStartHidingEventAsync(Held(popup.Get()));
    HideInternal(false);
}

}
