/*
 * Lays out a street that rests only at fixed places, and moves between them. Span creates one
 * place for each possible group of whole booths; the arrows, CenterOn and the end of a drag all
 * lead to one of these. Each movement fades the booths at the sides, and each arrival updates the
 * arrows. Span has to run before anything is centred, because the number of places comes from it.
 */
#include "lobby/OrlentaLobbyScrollController.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Panel.h"
#include "engine/Screen.h"
#include "engine/World.h"
#include "lobby/OrlentaGameLoader.h"
#include "lobby/OrlentaPortal.h"

namespace bingo {

REGISTER(PressingScrollButton);
REGISTER(OrlentaLobbyScrollController);

void PressingScrollButton::Update()
{
    // The time only runs while the button is held. It restarts from 0 rather than keeping the
    // rest: with a delay of 0.1 and frames of 0.04 seconds, a click comes at 0.12, on every third
    // frame.
    if(!isPressed || (timeGone += clocks.Delta()) < pressDelay) return;
    timeGone = 0;
    Clicked();
}

void OrlentaLobbyScrollController::OnCreated()
{
    LobbyScrollController::OnCreated();
    leftScrollButton->Clicked.Add(this, &OrlentaLobbyScrollController::OnLeftClicked);
    rightScrollButton->Clicked.Add(this, &OrlentaLobbyScrollController::OnRightClicked);
    centerOnChild->Centred.Add(this, &OrlentaLobbyScrollController::OnCentred);
    Scrolled().Add(this, &OrlentaLobbyScrollController::FadeBooths);
}

// ---- What is seen

int OrlentaLobbyScrollController::PortalsInView() const
{
    // Whole hundredths keep tiny differences from counting as wider: 1366 x 768 gives 178, just
    // like 16:9, and shows three booths, while 2340 x 1080 gives 217 and shows four.
    auto factor = [](Vector2 shape) { return std::lround(shape.x / shape.y * 100); };
    return factor(screen.Size()) > factor(borderAspectRatio) ? 4 : 3;
}

// Booths fade in and out as a whole, at both sides of the visible ones.
void OrlentaLobbyScrollController::FadeBooths()
{
    // The distance from the middle to the outermost whole booth: with booths 576 apart, 576 for
    // three in view and 864 for four. Up to there a booth is opaque; it is gone 0.6 x 576 = 345.6
    // further out.
    float last = float(PortalsInView() - 1) / 2 * portalsApart, scrolled = portalsGrid->Position().x - ScrolledBy();
    for(auto& booth : portalsGrid->Children()) {
        float beyond = std::abs(booth->Position().x + scrolled) - last;
        booth->GetOrAdd<Widget>()->SetAlpha(std::clamp(1 - beyond / (FadingWay * portalsApart), 0.f, 1.f));
    }
}

void OrlentaLobbyScrollController::Span()
{
    int inView = PortalsInView(), count = boothsCount;
    auto from = portalsGrid->Position();
    lobbyScrollView->GetPanel().SetBaseClipRegion({0, from.y}, {(float(inView) + 2 * FadingWay) * portalsApart, 1100});
    street->SetSize({(float(std::max(count, inView)) + 2 * FadingWay) * portalsApart, 1000});
    street->Owner().SetPosition({from.x + float(count - 1) / 2 * portalsApart, from.y});

    constexpr float Beside = 216;
    float side = float(inView) / 2 * portalsApart + Beside;
    leftScrollButton->Owner().SetPosition({from.x - side, leftScrollButton->Owner().Position().y});
    rightScrollButton->Owner().SetPosition({from.x + side, rightScrollButton->Owner().Position().y});

    auto& places = centerOnChild->Owner();
    // Seven booths with three in view give five places. A street that fits the view still has one,
    // so the list is never empty.
    placesCount = std::max(count - inView, 0) + 1;
    while(int(places.Children().size()) < placesCount) world.Create("place", &places);
    for(int i = 0; i < int(places.Children().size()); ++i) {
        places.Children()[std::size_t(i)]->SetActive(i < placesCount);
        // A place lies in the middle of its group. With three in view, place 0 is on the second
        // booth; with four, it is between the second and the third.
        places.Children()[std::size_t(i)]->SetPosition({(float(i) + float(std::min(inView, count) - 1) / 2) * portalsApart, 0});
    }
    lobbyScrollView->ForgetBounds();
    centerOnChild->CentreOn(centerOnChild->Nearest(), true);
    FadeBooths();
}

void OrlentaLobbyScrollController::CenterOn(const Ref<Portal>& portal)
{
    // Place i is centred on booth i + 1 when three are in view, hence the -1. The first booth
    // would give -1, which RestAt raises to 0.
    if(portal) RestAt(int(std::ranges::find(portals, portal) - portals.begin()) - 1, true);
}

void OrlentaLobbyScrollController::Leaf(int direction)
{
    constexpr int ScrollPortalCount = 3;
    auto& places = centerOnChild->Owner().Children();
    auto nearest = std::ranges::find(places, centerOnChild->Nearest().Get(), [](auto& place) { return place.Get(); });
    RestAt(int(nearest - places.begin()) + direction * ScrollPortalCount, false);
}

void OrlentaLobbyScrollController::RestAt(int place, bool instantly)
{
    // Targets beyond the ends stop at the end: a left arrow at place 1 asks for -2 and gets 0.
    centerOnChild->CentreOn(centerOnChild->Owner().Children()[std::size_t(std::clamp(place, 0, placesCount - 1))], instantly);
}

void OrlentaLobbyScrollController::OnCentred(SceneObject* place)
{
    auto& places = centerOnChild->Owner().Children();
    leftScrollButton->Get<Button>()->SetInteractable(place != places.front().Get());
    // Not the last child: after the street has become shorter, inactive places follow the last one
    // in use.
    rightScrollButton->Get<Button>()->SetInteractable(place != places[std::size_t(placesCount - 1)].Get());
}

// ---- The way into a room

void OrlentaLobbyScrollController::ProcessPortalClick(Portal& portal)
{
    // A locked booth never reaches the base class, so it only explains itself.
    if(portal.IsOpened()) return LobbyScrollController::ProcessPortalClick(portal);
    if(auto locked = dynamic_cast<OrlentaPortal*>(&portal)) locked->ShowTooltip();
}

}
