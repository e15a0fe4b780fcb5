#pragma once
#include "core/XPMode.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

class LobbyScrollController;
class Portal;

// The lobby. Shows the player the news and offers when he comes in, one after the other.
class LobbyController : public Component {
public:
    static Ref<LobbyController> Instance() { return instance; }

    Event<> PortalsRecreated;
    Ref<Portal> FirstPortal() const;
    void ScrollToFirstPortal();

    void OnSettingsClick();

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    Task<> FinishInitialization();
    void EnterToOfferLocation(); // offers after a room, or, at the game's start, after the login
    void OnPlayerKnown();
    Task<> CheckPopups(); // shows the news until one of them loads another scene
    void OnLevelStartLoading();
    void OnLevelLoaded();
    void OnConfigsWasUpdated();
    void OnPortalsRecreated() { PortalsRecreated(); }
    void MakeRoom(); // the owl gets smaller when the booths scroll towards it
    void OnWayOutChosen();
    void OnBackKey() { AskToQuit().Forget(); }
    Task<> AskToQuit();

    XPMode mode = XPMode::Classic; // classic or VIP rooms
    inline static Ref<LobbyController> instance;
    Ref<LobbyScrollController> lobbyScroll;
    Ref<SceneObject> companion, paper;
    Vector3 paperPlace, paperAside; // the speech bubble's place above the large owl, and how far aside it moves for the small one
    bool wasReturnToLobbyAd = false; // an offer was shown after a room, so there is no second one

    BOOST_DESCRIBE_CLASS(LobbyController, (Component), (OnSettingsClick), (), (mode, lobbyScroll, companion, paper, paperAside))
};

}
