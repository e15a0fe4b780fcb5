#pragma once
#include "core/XPMode.h"
#include "engine/ScrollView.h"
#include "lobby/Portal.h"
#include "lobby/UnlockMoreLevelsPopup.h"

namespace bingo {

// The lobby's street: a booth for every room, one for another game of this company, and one for a room that will open soon.
// The VIP lobby only has the rooms. At first, it shows the last room that is open to the player.
class LobbyScrollController : public Component {
public:
    Event<> PortalsRecreated;
    Event<Portal*> PortalClicked;

    Ref<Portal> FirstPortal() const { return portals.empty() ? nullptr : portals.front(); }
    Ref<Portal> CurrentPortal() const; // of the last open room
    void ScrollToFirstPortal();
    Event<>& Scrolled() const { return lobbyScrollView->Moved; }
    float ScrolledBy() const; // in units, from the street's beginning

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

    virtual void Span(); // sets the scrolling range, which includes the owl's place on the left
    virtual void CenterOn(const Ref<Portal>& portal);
    virtual void ProcessPortalClick(Portal& portal); // not in the VIP lobby if the player isn't a member

    Ref<ScrollView> lobbyScrollView;
    Ref<Widget> street;
    Ref<SceneObject> portalsGrid;
    std::vector<Ref<Portal>> portals;
    int boothsCount = 0; // the rooms' booths and those after them
    float portalsApart = 576;

private:
    void RecreatePortals();
    void CreatePortals();
    void TryToCreateApplicationPortal();
    Task<> CreateComingSoonPortalAsync(); // may have a seasonal look from a pack
    template<class Booth> Ref<Booth> AddBooth(const Template<Booth>& prefab);
    void DestroyPortals();
    void OnPortalClick(Portal* portal);

    XPMode mode = XPMode::Classic;
    Template<Portal> portalPrefab;
    Template<ApplicationPortal> applicationPortalPrefab;
    Template<ComingSoonPortal> comingSoonPrefab;

    BOOST_DESCRIBE_CLASS(LobbyScrollController, (Component), (), (lobbyScrollView, street, portalsGrid, portalsApart),
        (mode, portalPrefab, applicationPortalPrefab, comingSoonPrefab))
};

}
