#pragma once
#include "core/XPMode.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

class LobbyScrollController;
class Portal;

// The fair's square: the rooms' booths, what the player owns, and the way to everything else. Whoever comes in is greeted,
// and told what there is to tell.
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
    void EnterToOfferLocation(); // when he comes back from a room; at the game's start he is greeted once it knows him
    void OnPlayerKnown();
    Task<> CheckPopups(); // what there is to tell, one after the other, until something takes the player elsewhere
    void OnLevelStartLoading();
    void OnLevelLoaded();
    void OnConfigsWasUpdated();
    void OnPortalsRecreated() { PortalsRecreated(); }
    void MakeRoom(); // the owl ducks when the booths come by
    void OnWayOutChosen();
    void OnBackKey() { AskToQuit().Forget(); }
    Task<> AskToQuit();

    XPMode mode = XPMode::Classic; // whose rooms these are
    inline static Ref<LobbyController> instance;
    Ref<LobbyScrollController> lobbyScroll;
    Ref<SceneObject> companion, paper;
    Vector3 paperPlace, paperAside; // its words above the large owl; how far aside they move for the small one
    bool wasReturnToLobbyAd = false; // something was offered on the way back: enough for now

    BOOST_DESCRIBE_CLASS(LobbyController, (Component), (OnSettingsClick), (), (mode, lobbyScroll, companion, paper, paperAside))
};

}
