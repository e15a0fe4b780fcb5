#pragma once
#include "core/RewardItems.h"
#include "engine/Button.h"
#include "engine/Figure.h"
#include "engine/Grid.h"
#include "engine/Label.h"
#include "model/PlayerField.h"
#include "model/UnseenPrize.h"
#include "ui/PopupController.h"

namespace bingo {

class RewardCounters;
class RewardView;

// How a wheel turns, unless its template says otherwise.
struct BonusWheelRotationSettings {
    float stretchingDuration = 0.7f, stretchingSpeed = 20; // it is drawn back first
    float maxSpeed = 200;                                  // degrees a second
    float minSkipDuration = 1, maxSkipDuration = 2;        // at that speed
    int minDragSectorsCount = 3, maxDragSectorsCount = 4;  // that it passes while it slows down: fewer than the latter
};
BOOST_DESCRIBE_STRUCT(BonusWheelRotationSettings, (), (stretchingDuration, stretchingSpeed, maxSpeed, minSkipDuration, maxSkipDuration, minDragSectorsCount,
    maxDragSectorsCount))

// A wheel of fortune. It winds up, races, and comes to rest with what it has drawn under its pointer.
class BonusWheel : public Component {
public:
    static constexpr int SectorsCount = 12;
    static constexpr float SectorAngle = 360.f / SectorsCount;

    void Show(const std::vector<RewardItems>& sectorRewards); // a sector without one brings nothing
    const RewardItems& Spin(float delay = 0); // tells at once what it will bring
    Event<> Stopped;

private:
    Routine Turn(float delay, float raceSeconds, float goal);
    void TurnBy(float degrees);

    BonusWheelRotationSettings animationSettings;
    Ref<SceneObject> disc, pointer;
    Template<> sector;
    std::vector<Ref<SceneObject>> prizes; // they stay upright
    std::vector<RewardItems> rewards;
    BOOST_DESCRIBE_CLASS(BonusWheel, (Component), (), (), (disc, pointer, sector, animationSettings))
};

// The wheel of the day. What it brings is the player's as soon as it turns, and is seen when it stands; for a look at a
// poster he gets it twice.
class BonusWheelPopupController : public AnimatedPopupController {
public:
    bool RewardWasCollected() const { return rewardWasCollected; }
    virtual void OnSpinClick() { ShowSpinAnimation(); }
    void OnCollectClick();
    void OnCollectX2Click() { CollectX2().Forget(); }
    void OnInfoClick();

protected:
    void OnCreated() override;
    void OnCloseClicked() override; // not while something turns, or is being doubled

    virtual const std::vector<RewardItems>& GetSectors() const;
    virtual RewardItems SpinWheels(); // tells what they will bring
    virtual void AddRewardToPlayer(const RewardItems& reward);
    virtual void Finish() { HideInternal(true); }
    virtual const char* GetRewardAnalyticsEventName() const { return "bonus_wheel"; }

    void ShowSpinAnimation();
    void OnStopped() { if(--turning == 0) Win(); }
    void ShowInvitation(bool isShown);

    enum class State { Ready, Spinning, Won, Collecting };
    State state = State::Ready;
    int turning = 0; // wheels
    Ref<BonusWheel> wheel;
    Ref<Button> spinButton;

private:
    void Win();
    Task<> CollectX2();
    Task<bool> WatchAd();
    void TellOfReward(bool isDoubled);

    bool rewardWasCollected = false;
    RewardItems won; // by the last spin
    UnseenPrize unseen;
    Ref<SceneObject> invitation, prize, collectX2Button;
    Ref<Grid> buttons;
    Ref<RewardView> rewardView;
    Ref<RewardCounters> counters;
    Optional<Figure> owl;
    BOOST_DESCRIBE_CLASS(BonusWheelPopupController, (AnimatedPopupController), (OnSpinClick, OnCollectClick, OnCollectX2Click, OnInfoClick), (spinButton, wheel),
        (invitation, prize, collectX2Button, buttons, rewardView, counters, owl))
};
Ref<BonusWheelPopupController> ShowBonusWheelPopup(const Mould& loaded = {});

// A second wheel turns beside the first. What it brings is for the members of the club; its guests see what they miss.
class VIPBonusWheelPopupController : public BonusWheelPopupController {
public:
    void OnVIPClick();

protected:
    void OnCreated() override;
    RewardItems SpinWheels() override;

private:
    void SetVIPMode();
    void OnPlayerChanged(const PlayerFields& fields, bool) { if(fields.Contains(PlayerField::Purchases)) SetVIPMode(); }

    Ref<BonusWheel> wheelVIP;
    Ref<SceneObject> vipButton, memberSign;
    BOOST_DESCRIBE_CLASS(VIPBonusWheelPopupController, (BonusWheelPopupController), (OnVIPClick), (), (wheelVIP, vipButton, memberSign))
};

// The richest wheel. It takes a spin that the player owns, or buys now, and can be turned again and again.
class EliteBonusWheelPopupController : public BonusWheelPopupController {
public:
    void OnSpinClick() override;

protected:
    void OnCreated() override;
    const std::vector<RewardItems>& GetSectors() const override;
    void AddRewardToPlayer(const RewardItems& reward) override;
    void Finish() override;
    const char* GetRewardAnalyticsEventName() const override { return "bonus_wheel_elite"; }

private:
    Task<> BuySpin();
    void ProcessPrice();
    bool isBuying = false;
    Ref<Label> priceLabel, spinsLabel;
    Ref<SceneObject> viewWithPrice, viewWithoutPrice;
    BOOST_DESCRIBE_CLASS(EliteBonusWheelPopupController, (BonusWheelPopupController), (), (), (priceLabel, spinsLabel, viewWithPrice, viewWithoutPrice))
};
Ref<EliteBonusWheelPopupController> ShowBonusWheelElitePopup(const Mould& loaded = {});

// What a reward consists of, as the daily gifts' events tell it.
void AddAmounts(boost::json::object& event, const RewardItems& reward);

}
