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

// How a wheel turns. Templates can change it.
struct BonusWheelRotationSettings {
    float stretchingDuration = 0.7f, stretchingSpeed = 20; // first it turns back a little
    float maxSpeed = 200;                                  // degrees per second
    float minSkipDuration = 1, maxSkipDuration = 2;        // how long it keeps that speed
    int minDragSectorsCount = 3, maxDragSectorsCount = 4;  // sectors passed while it slows down; max is excluded
};
BOOST_DESCRIBE_STRUCT(BonusWheelRotationSettings, (), (stretchingDuration, stretchingSpeed, maxSpeed, minSkipDuration, maxSkipDuration,
    minDragSectorsCount, maxDragSectorsCount))

// A wheel of fortune. When it stops, its pointer shows the reward that was drawn at the start.
class BonusWheel : public Component {
public:
    static constexpr int SectorsCount = 12;
    static constexpr float SectorAngle = 360.f / SectorsCount;

    void Show(const std::vector<RewardItems>& sectorRewards); // sectors without an entry are empty
    const RewardItems& Spin(float delay = 0); // draws the reward before the wheel turns
    Event<> Stopped;

private:
    Routine Turn(float delay, float raceSeconds, float goal);
    void TurnBy(float degrees);

    BonusWheelRotationSettings animationSettings;
    Ref<SceneObject> disc, pointer;
    Template<> sector;
    std::vector<Ref<SceneObject>> prizes; // kept upright while the wheel turns
    std::vector<RewardItems> rewards;
    BOOST_DESCRIBE_CLASS(BonusWheel, (Component), (), (), (disc, pointer, sector, animationSettings))
};

// The daily wheel. Its reward is paid as soon as the wheel turns, and shown when it stops. An advertisement doubles it.
class BonusWheelPopupController : public AnimatedPopupController {
public:
    bool RewardWasCollected() const { return rewardWasCollected; }
    virtual void OnSpinClick() { ShowSpinAnimation(); }
    void OnCollectClick();
    void OnCollectX2Click() { CollectX2().Forget(); }
    void OnInfoClick();

protected:
    void OnCreated() override;
    void OnCloseClicked() override; // does nothing while a wheel turns or a reward is being doubled

    virtual const std::vector<RewardItems>& GetSectors() const;
    virtual RewardItems SpinWheels(); // returns the rewards that they will stop at
    virtual void AddRewardToPlayer(const RewardItems& reward);
    virtual void Finish() { HideInternal(true); }
    virtual const char* GetRewardAnalyticsEventName() const { return "bonus_wheel"; }

    void ShowSpinAnimation();
    void OnStopped() { if(--turning == 0) Win(); }
    void ShowInvitation(bool isShown);

    enum class State { Ready, Spinning, Won, Collecting };
    State state = State::Ready;
    int turning = 0; // number of wheels
    Ref<BonusWheel> wheel;
    Ref<Button> spinButton;

private:
    void Win();
    Task<> CollectX2();
    Task<bool> WatchAd();
    void TellOfReward(bool isDoubled);

    bool rewardWasCollected = false;
    RewardItems won; // in the last spin
    UnseenPrize unseen;
    Ref<SceneObject> invitation, prize, collectX2Button;
    Ref<Grid> buttons;
    Ref<RewardView> rewardView;
    Ref<RewardCounters> counters;
    Optional<Figure> owl;
    BOOST_DESCRIBE_CLASS(BonusWheelPopupController, (AnimatedPopupController),
        (OnSpinClick, OnCollectClick, OnCollectX2Click, OnInfoClick), (spinButton, wheel),
        (invitation, prize, collectX2Button, buttons, rewardView, counters, owl))
};
Ref<BonusWheelPopupController> ShowBonusWheelPopup(const Mould& loaded = {});

// Has a second wheel, whose reward is only for members of the VIP club. Other players see what they miss.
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

// The wheel with the best rewards. Each turn costs a spin, which the player owns or buys here.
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
    BOOST_DESCRIBE_CLASS(EliteBonusWheelPopupController, (BonusWheelPopupController), (), (),
        (priceLabel, spinsLabel, viewWithPrice, viewWithoutPrice))
};
Ref<EliteBonusWheelPopupController> ShowBonusWheelElitePopup(const Mould& loaded = {});

// Adds a reward's amounts to an analytics event of the daily gifts.
void AddAmounts(boost::json::object& event, const RewardItems& reward);

}
