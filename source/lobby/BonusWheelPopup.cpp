#include "lobby/BonusWheelPopup.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "backend/PlayFabManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Label.h"
#include "engine/Tween.h"
#include "lobby/DailyBonusPopup.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/OffersManager.h"
#include "monetization/PaymentManager.h"
#include "monetization/VIPManager.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"
#include "ui/RewardCounters.h"
#include "ui/RewardPopup.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(BonusWheel);
REGISTER(BonusWheelPopupController);
REGISTER(VIPBonusWheelPopupController);
REGISTER(EliteBonusWheelPopupController);

namespace {
const DailyBonusConfig& Config() { return GameContext::BingoConfig->DailyBonusConfig; }
}

void AddAmounts(boost::json::object& event, const RewardItems& reward)
{
    for(auto [name, amount] : {std::pair("reward", reward.Bingos), {"reward_coins", reward.Coins}, {"reward_powerups", reward.Powerups},
            {"reward_daub_hints", reward.DaubHints}, {"reward_auto_daubs", reward.AutoDaubs}, {"reward_extra_time", reward.ExtraTime},
            {"reward_keys", reward.Keys}, {"reward_magic_balls", reward.MagicBalls}, {"reward_x2_xp", reward.X2Xp},
            {"reward_x2_puzzles", reward.X2Puzzles}})
        event[name] = amount;
}

// ---- The wheel

void BonusWheel::Show(const std::vector<RewardItems>& sectorRewards)
{
    rewards = sectorRewards;
    rewards.resize(SectorsCount);
    for(int i = 0; i < SectorsCount; ++i) {
        auto shown = AddChild(sector, disc);
        shown->SetTurn(-SectorAngle * float(i));
        shown->GetBelow<Label>()->SetText(shown->GetBelow<RewardIcons>()->EnableIcon(rewards[std::size_t(i)]));
        prizes.push_back(shown->Find("upright"));
    }
    TurnBy(0);
}

const RewardItems& BonusWheel::Spin(float delay)
{
    auto& how = animationSettings;
    float raceSeconds = MathUtility::GetRandom(how.minSkipDuration, how.maxSkipDuration);
    float raced = disc->Turn() + how.stretchingSpeed * how.stretchingDuration / 2 - how.maxSpeed * raceSeconds;
    int sector = int(std::floor(raced / SectorAngle)) - MathUtility::GetRandom(how.minDragSectorsCount, how.maxDragSectorsCount - 1);
    StartRoutine(Turn(delay, raceSeconds, float(sector) * SectorAngle));
    return rewards[std::size_t((sector % SectorsCount + SectorsCount) % SectorsCount)];
}

Routine BonusWheel::Turn(float delay, float raceSeconds, float goal)
{
    co_await Seconds(delay);
    auto& how = animationSettings;
    for(float passed = 0; passed < how.stretchingDuration; passed += clocks.Delta()) {
        TurnBy(how.stretchingSpeed * Eased(Ease::InOut, passed / how.stretchingDuration) * clocks.Delta());
        co_await NextFrame();
    }
    for(float passed = 0; passed < raceSeconds; passed += clocks.Delta()) {
        TurnBy(-how.maxSpeed * clocks.Delta());
        co_await NextFrame();
    }
    // The wheel slows down evenly, and stops at the middle of a sector.
    float from = disc->Turn(), duration = 2 * (from - goal) / how.maxSpeed;
    for(float passed = 0; passed < duration; passed += clocks.Delta()) {
        float share = passed / duration;
        TurnBy(from + (goal - from) * share * (2 - share) - disc->Turn());
        co_await NextFrame();
    }
    TurnBy(goal - disc->Turn());
    Stopped();
}

// The pointer jumps whenever a pin passes it.
void BonusWheel::TurnBy(float degrees)
{
    auto pins = [&] { return std::floor(disc->Turn() / SectorAngle + 0.5f); };
    float before = pins();
    disc->SetTurn(disc->Turn() + degrees);
    for(auto& upright : prizes)
        for(auto& part : upright->Children()) part->SetWorldTurn(0);
    if(pins() == before) return;
    AudioManager::PlaySound("WheelTicker");
    pointer->SetTurn(degrees < 0 ? -16 : 16);
    TurnTween::Begin(*pointer, 0.18f, 0)->SetEase(Ease::Out);
}

// ---- Once a day

Ref<BonusWheelPopupController> ShowBonusWheelPopup(const Mould& loaded)
{
    return PopupsManager::Instance()->Open<BonusWheelPopupController>("BonusWheel", PopupMode::Default, {}, loaded);
}

void BonusWheelPopupController::OnCreated()
{
    wheel->Show(GetSectors());
    wheel->Stopped.Add(this, &BonusWheelPopupController::OnStopped);
    ShowInvitation(true);
    AudioManager::PlayVoice("SpinTheWheel");
}

const std::vector<RewardItems>& BonusWheelPopupController::GetSectors() const { return Config().BonusWheel; }

void BonusWheelPopupController::ShowInvitation(bool isShown)
{
    invitation->SetActive(isShown);
    prize->SetActive(!isShown);
    counters->SetActive(!isShown);
    spinButton->SetInteractable(isShown);
}

void BonusWheelPopupController::ShowSpinAnimation()
{
    if(state != State::Ready) return;
    state = State::Spinning;
    spinButton->SetInteractable(false);
    AudioManager::PlaySound("WheelSpin");
    won = SpinWheels();
    unseen = UnseenPrize(won);
    AddRewardToPlayer(won);
}

RewardItems BonusWheelPopupController::SpinWheels()
{
    turning = 1;
    return wheel->Spin();
}

void BonusWheelPopupController::AddRewardToPlayer(const RewardItems& reward)
{
    Player::Instance()->AddBonusWheelReward(reward, false);
    rewardWasCollected = true;
}

void BonusWheelPopupController::Win()
{
    state = State::Won;
    unseen.Show();
    AudioManager::PlaySound("WheelPrize");
    if(owl) owl->Play("Celebrate");
    rewardView->Initialize(won);
    ShowInvitation(false);
    auto& player = *Player::Instance();
    collectX2Button->SetActive(player.DailyBonus().OnBoardingCompleted
        && OffersManager::Instance()->CanShowOffer(ScenarioLocation::FinishWheelMinigame));
    buttons->Reposition();
    counters->Pay(*rewardView);
    prize->SetScale(0.4f);
    ScaleTween::Begin(*prize, 0.45f, {1, 1, 1})->SetEase(Ease::Back);
}

void BonusWheelPopupController::OnCollectClick()
{
    if(state != State::Won) return;
    TellOfReward(false);
    Finish();
}

Task<> BonusWheelPopupController::CollectX2()
{
    if(state != State::Won) co_return;
    state = State::Collecting;
    TellOfReward(co_await WatchAd());
    Finish();
}

void BonusWheelPopupController::TellOfReward(bool isDoubled)
{
    state = State::Collecting;
    auto& statistic = Player::Instance()->Statistic();
    statistic.BonusWheelDoubleRewardRate.Add(isDoubled);
    statistic.OnChanged();
    PlayFabManager::Instance()->TrySendChanges();
    boost::json::object event;
    AddAmounts(event, won);
    event["number"] = 1;
    Analytic::SendEvent(GetRewardAnalyticsEventName(), event);
}

// A failure counts as "not watched", so that the player can go on.
Task<bool> BonusWheelPopupController::WatchAd()
{
    bool isDoubled = false;
    try {
        isDoubled = co_await Under(DestroyToken(), OffersManager::Instance()->ShowOfferAsync(ScenarioLocation::FinishWheelMinigame));
        if(!isDoubled) co_return false;
        Player::Instance()->AddReward(won, false, TransactionContext::BonusWheelX2Ad);
        won = won.Multiply(2);
        co_await Closed(ShowThankYouForWatchingAdPopup(RewardUtility::GetReward(won)), DestroyToken());
    }
    catch(const Cancelled&) { DestroyToken().ThrowIfCancelled(); }
    catch(...) { Analytic::ReportError("error_bonus_wheel_x2", "Error doubling the wheel's reward:", "DAILY_BONUS"); }
    co_return isDoubled;
}

void BonusWheelPopupController::OnInfoClick() { ShowDailyBonusInfo(DestroyToken()).Forget(); }

void BonusWheelPopupController::OnCloseClicked()
{
    if(state == State::Won) TellOfReward(false);
    else if(state != State::Ready) return;
    HideInternal(true);
}

// ---- With the club's wheel

void VIPBonusWheelPopupController::OnCreated()
{
    BonusWheelPopupController::OnCreated();
    wheelVIP->Show(Config().BonusWheelVIP);
    wheelVIP->Stopped.Add(this, &VIPBonusWheelPopupController::OnStopped);
    Player::Instance()->EntitiesChanged.Add(this, &VIPBonusWheelPopupController::OnPlayerChanged);
    SetVIPMode();
}

void VIPBonusWheelPopupController::SetVIPMode()
{
    bool isMember = VIPManager::Instance()->InVIPClub();
    vipButton->SetActive(!isMember);
    memberSign->SetActive(isMember);
}

// Both rewards are paid together, so that none can get lost.
RewardItems VIPBonusWheelPopupController::SpinWheels()
{
    constexpr float Delay = 0.35f;
    auto all = BonusWheelPopupController::SpinWheels();
    auto& forMembers = wheelVIP->Spin(Delay);
    turning = 2;
    if(VIPManager::Instance()->InVIPClub()) all.Add(forMembers);
    return all;
}

void VIPBonusWheelPopupController::OnVIPClick()
{
    if(state == State::Ready || state == State::Won) OffersManager::Instance()->ShowOfferAsync(ScenarioLocation::VIP).Forget();
}

// ---- For collected spins

Ref<EliteBonusWheelPopupController> ShowBonusWheelElitePopup(const Mould& loaded)
{
    return PopupsManager::Instance()->Open<EliteBonusWheelPopupController>("BonusWheelElite", PopupMode::Default, {}, loaded);
}

void EliteBonusWheelPopupController::OnCreated()
{
    BonusWheelPopupController::OnCreated();
    ProcessPrice();
}

const std::vector<RewardItems>& EliteBonusWheelPopupController::GetSectors() const { return Config().BonusWheelElite; }
void EliteBonusWheelPopupController::AddRewardToPlayer(const RewardItems& reward) { Player::Instance()->AddBonusWheelReward(reward, true); }

void EliteBonusWheelPopupController::ProcessPrice()
{
    auto spins = Player::Instance()->DailyBonus().EliteSpins;
    viewWithPrice->SetActive(spins <= 0);
    viewWithoutPrice->SetActive(spins > 0);
    priceLabel->SetText(PaymentManager::Instance()->GetProductPriceById(AnalyticItem::EliteSpins));
    spinsLabel->SetText(spins == 1 ? "One spin is yours" : spins > 1 ? fmt::format("{} spins are yours", spins) : "The richest wheel of all");
}

void EliteBonusWheelPopupController::OnSpinClick()
{
    if(Player::Instance()->DailyBonus().EliteSpins > 0) ShowSpinAnimation();
    else BuySpin().Forget();
}

Task<> EliteBonusWheelPopupController::BuySpin()
{
    if(state != State::Ready || std::exchange(isBuying, true)) co_return;
    auto wish = TransactionData::Of(AnalyticItem::EliteSpins, AnalyticItem::EliteSpins, RewardUtility::GetReward(RewardUtility::EliteSpins, 1),
        PurchaseSource::EliteBonusWheel, {{"Title", "A spin of the richest wheel"}});
    auto outcome = co_await PaymentManager::Instance()->Purchase(wish, DestroyToken());
    isBuying = false;
    ProcessPrice();
    if(outcome == PurchaseOutcome::Delivered) ShowSpinAnimation();
}

// The wheel can be turned again.
void EliteBonusWheelPopupController::Finish()
{
    state = State::Ready;
    ShowInvitation(true);
    ProcessPrice();
}

}
