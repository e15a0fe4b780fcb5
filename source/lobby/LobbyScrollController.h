#pragma once
#include "core/XPMode.h"
#include "engine/ScrollView.h"
#include "lobby/Portal.h"
#include "lobby/UnlockMoreLevelsPopup.h"

namespace bingo {

// The fair's street: a booth for every room of the catalogue, one for another game of the house, and one that is still being
// built. In the club it ends with the last room. It begins where the player is: at the last room that is open to him.
class LobbyScrollController : public Component {
public:
    Event<> PortalsRecreated;
    Event<Portal*> PortalClicked;

    Ref<Portal> FirstPortal() const { return portals.empty() ? nullptr : portals.front(); }
    Ref<Portal> CurrentPortal() const; // of the last open room
    void ScrollToFirstPortal();
    Event<>& Scrolled() const { return lobbyScrollView->Moved; }
    float ScrolledBy() const; // units from the street's beginning

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

    virtual void Span(); // from the screen's left edge, where the owl has his place, to the last booth
    virtual void CenterOn(const Ref<Portal>& portal);
    virtual void ProcessPortalClick(Portal& portal); // of one who may

    Ref<ScrollView> lobbyScrollView;
    Ref<Widget> street;
    Ref<SceneObject> portalsGrid;
    std::vector<Ref<Portal>> portals;
    int boothsCount = 0; // the rooms' and those behind them
    float portalsApart = 576;

private:
    void RecreatePortals();
    void CreatePortals();
    void TryToCreateApplicationPortal();
    Task<> CreateComingSoonPortalAsync(); // may come in the dress of a season
    template<class Booth> Ref<Booth> AddBooth(const Template<Booth>& prefab);
    void DestroyPortals();
    void OnPortalClick(Portal* portal);

    XPMode mode = XPMode::Classic;
    Template<Portal> portalPrefab;
    Template<ApplicationPortal> applicationPortalPrefab;
    Template<ComingSoonPortal> comingSoonPrefab;

    BOOST_DESCRIBE_CLASS(LobbyScrollController, (Component), (), (lobbyScrollView, street, portalsGrid, portalsApart), (mode, portalPrefab, applicationPortalPrefab, comingSoonPrefab))
};

}
