#pragma once
#include "core/XPMode.h"
#include "engine/ScrollView.h"
#include "lobby/Portal.h"

namespace bingo {

// The fair's street: a booth for every room of the catalogue, and one that is still being built. It begins where the
// player is: at the last room that is open to him.
class LobbyScrollController : public Component {
public:
    Event<> PortalsRecreated;
    Event<Portal*> PortalClicked;

    Ref<Portal> GetPortalByGame(const Game* game) const;
    Ref<Portal> FirstPortal() const { return portals.empty() ? nullptr : portals.front(); }
    Ref<Portal> CurrentPortal() const; // of the last open room
    void ScrollToFirstPortal();
    Event<>& Scrolled() const { return lobbyScrollView->Moved; }
    float ScrolledBy() const; // units from the street's beginning

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void RecreatePortals();
    void CreatePortals();
    void DestroyPortals();
    void Span(); // from the screen's left edge, where the owl has his place, to the last booth
    void CenterOn(const Ref<Portal>& portal);
    void OnPortalClick(Portal* portal);

    XPMode mode = XPMode::Classic;
    Ref<SceneObject> portalsGrid;
    Ref<Widget> street;
    Ref<ScrollView> lobbyScrollView;
    Template<Portal> portalPrefab;
    Template<ComingSoonPortal> comingSoonPrefab;

    std::vector<Ref<Portal>> portals;
    Ref<ComingSoonPortal> comingSoon;
    float beginning = 0;

    BOOST_DESCRIBE_CLASS(LobbyScrollController, (Component), (), (), (mode, portalsGrid, street, lobbyScrollView, portalPrefab, comingSoonPrefab))
};

}
