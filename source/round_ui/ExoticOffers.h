#pragma once
#include "ui/PopupController.h"

namespace bingo {

class OffersManager;
class Player;
enum class ScenarioLocation;

// In rooms with their own rules, players outside the VIP club watch an advertisement, if there is one.
struct ExoticBingoUtility {
    static bool CanShowOffer(const Player& player, const OffersManager& offersManager);
    static Task<bool> ShowOffer(ScenarioLocation location, CancelToken token); // true: the player may play
};

// Shown before another round in such a room.
class WatchVideoAdToContinuePopupController : public AnimatedPopupController {
public:
    enum class Result { AdWatched, VIP, Cancel };
    Result DialogResult() const { return result; }

    void OnWatchAdClick() { ShowOffer(Result::AdWatched).Forget(); }
    void OnVipClick() { ShowOffer(Result::VIP).Forget(); }

private:
    Task<> ShowOffer(Result success);

    Result result = Result::Cancel;
    bool isShowingOffer = false;

    BOOST_DESCRIBE_CLASS(WatchVideoAdToContinuePopupController, (AnimatedPopupController), (OnWatchAdClick, OnVipClick), (), ())
};
Ref<WatchVideoAdToContinuePopupController> ShowWatchVideoAdToContinuePopup();

}
