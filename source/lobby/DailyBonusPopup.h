#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "model/StickerShop.h"
#include "ui/PopupController.h"

namespace bingo {

// A gift for every day that the player comes: a week of the cycle, with today's to take.
class DailyBonusPopupController : public AnimatedPopupController {
public:
    void OnCollectClick();
    void OnInfoClick();
    void OnCollectX2Click() { CollectX2().Forget(); }
    bool RewardWasCollected() const { return isCollected; }
    std::optional<OpenedStickerPack> TakeStickerPack() { return std::exchange(stickerPack, {}); } // came with it, and is yet to be shown

protected:
    void OnCreated() override;

private:
    void Collect(int times);
    Task<> CollectX2(); // who looks at a poster has it twice
    static constexpr int DaysInWeek = 7;
    Ref<SceneObject> days, collectX2;
    Template<> day;
    Ref<SceneObject> today;
    bool isCollected = false;
    std::optional<OpenedStickerPack> stickerPack;

    BOOST_DESCRIBE_CLASS(DailyBonusPopupController, (AnimatedPopupController), (OnCollectClick, OnCollectX2Click, OnInfoClick), (), (days, collectX2, day))
};
Ref<DailyBonusPopupController> ShowDailyBonusPopup(const Mould& loaded = {});

Ref<AnimatedPopupController> ShowDailyBonusInfoPopup(const Mould& loaded = {});

}
