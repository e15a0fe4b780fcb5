/*
 * Darkens the screen except for a hole around the target, blocks touches where the step doesn't
 * want them, and places the words and the pointing wing. Setup stores the step and points once;
 * Update repeats this while the popup shows, so that the hole follows a moving target. Point
 * measures the target, passes the areas to the blocker and has the words placed. The popup closes
 * through Follow when the player has done what the gesture asks, or through Close(false) when the
 * target goes.
 */
#include "tutorial/TutorialPopup.h"
#include "engine/Class.h"
#include "engine/Screen.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "ui/PopupsManager.h"
#include <numbers>

namespace bingo {

REGISTER(TutorialWidgetBlocker);
REGISTER(TutorialPopup);

Ref<TutorialPopup> GetTutorialPopup(const TutorialStep& step, const std::string& words, Ref<SceneObject> target, Ref<SceneObject> destination)
{
    return PopupsManager::Instance()->Open<TutorialPopup>("Tutorial", PopupMode::Default,
        [&](auto& popup) { popup.Setup(step, words, target, destination); });
}

// ---- The night

namespace {

constexpr float Far = 4000; // beyond every screen
constexpr Colour Night{18, 13, 53, 205}, Gold{255, 215, 106, 255};

struct Ring { float away; Colour colour; }; // units from the hole's edge

// The outline of the hole, moved outwards by `away`, with round corners.
std::vector<Vector2> Contour(const Rect& hole, float away)
{
    constexpr int PointsOfCorner = 8;
    constexpr float Roundness = 28;
    // No more than half the shorter side, or the corners would overlap: a hole 40 wide and 100
    // high gets 20 instead of 28.
    float radius = std::min({Roundness, hole.width / 2, hole.height / 2});
    std::vector<Vector2> points;
    for(int corner = 0; corner < 4; ++corner) {
        bool isRight = corner == 0 || corner == 3, isUpper = corner < 2;
        Vector2 middle{isRight ? hole.Right() - radius : hole.x + radius, isUpper ? hole.Top() - radius : hole.y + radius};
        for(int i = 0; i < PointsOfCorner; ++i) {
            // Counts in quarter turns from the right, counterclockwise: corner 1 runs from 90 to
            // 180 degrees, both ends included. The 32 points come in the same order for any
            // distance, so Fill can join two contours by index.
            float angle = (float(corner) + float(i) / (PointsOfCorner - 1)) * std::numbers::pi_v<float> / 2;
            points.push_back(middle + Vector2{std::cos(angle), std::sin(angle)} * (radius + away));
        }
    }
    return points;
}

}

void TutorialWidgetBlocker::OnCreated()
{
    // A single white pixel, so the quads show just the colours of their corners.
    light = New<Texture>(Pixels{1, 1, {0xffffffff}});
    SetHole({}, {});
}

void TutorialWidgetBlocker::SetHole(const Rect& lit, const Rect& open)
{
    hole = lit;
    // Left, right, above and below, leaving out the open area. If that reaches from x -100 to 100,
    // the left side runs from -4000 to -100, and the upper and lower ones are 200 wide. An empty
    // area at 0, 0 makes left and right meet, and nothing is open.
    const Rect around[]{{-Far, -Far, open.x + Far, Far * 2}, {open.Right(), -Far, Far - open.Right(), Far * 2},
        {open.x, open.Top(), open.width, Far - open.Top()}, {open.x, -Far, open.width, open.y + Far}};
    for(std::size_t i = 0; i < sides.size(); ++i) {
        sides[i]->centre = around[i].Centre();
        sides[i]->size = around[i].Size();
    }
    MarkChanged();
}

void TutorialWidgetBlocker::Fill(Mesh& mesh)
{
    // Neighbouring entries make one band, blended from the inner colour to the outer. Gold fades
    // in from 2 to 8, turns into night from 14 to 70, and the last band is plain night.
    const Ring rings[]{{2, Gold.WithAlpha(0)}, {8, Gold}, {14, Gold}, {20, Mix(Gold, Night, 0.45f)}, {70, Night}, {Far, Night}};
    for(std::size_t ring = 1; ring < std::size(rings); ++ring) {
        auto &inner = rings[ring - 1], &outer = rings[ring];
        auto from = Contour(hole, inner.away), to = Contour(hole, outer.away);
        auto corners = mesh.AddQuads(light.Get(), Effect::None, int(from.size()));
        // After the last point, next returns to 0 and closes the band.
        for(std::size_t i = 0, next = 1; i < from.size(); ++i, next = (i + 1) % from.size()) {
            corners[i * 4] = {from[i].x, from[i].y, 0.5f, 0.5f, inner.colour};
            corners[i * 4 + 1] = {to[i].x, to[i].y, 0.5f, 0.5f, outer.colour};
            corners[i * 4 + 2] = {to[next].x, to[next].y, 0.5f, 0.5f, outer.colour};
            corners[i * 4 + 3] = {from[next].x, from[next].y, 0.5f, 0.5f, inner.colour};
        }
    }
}

// ---- The words

void TutorialPopup::OnCreated() { screen.ObjectClicked.Add(this, &TutorialPopup::OnObjectClicked); }

void TutorialPopup::Setup(const TutorialStep& step, const std::string& words, Ref<SceneObject> newTarget, Ref<SceneObject> newDestination)
{
    target = newTarget;
    destination = newDestination;
    if(!step.Lit.empty()) lit = world.Find(step.Lit);
    side = step.Side;
    gesture = step.How;
    text->SetText(words);
    portrait->SetActive(!step.IsOwlSeen);
    magicBall->SetActive(gesture == TutorialStep::Gesture::Drag);
    cursor->SetActive(gesture != TutorialStep::Gesture::Look);
    goOnButton->SetActive(gesture == TutorialStep::Gesture::Look);
    if(gesture == TutorialStep::Gesture::Tap) street = target->GetAbove<ScrollView>();
    // Keeps the list around the target from scrolling, if there is one.
    if(street) street->SetHeldStill(true);
    // Sets the hole right away, without waiting for the first Update.
    Point();
}

void TutorialPopup::Update()
{
    if(!IsShowing()) return;
    if(!target || !target->IsActive()) return Close(false);
    if(gesture == TutorialStep::Gesture::Drag) cursor->SetActive(!screen.IsPressed()); // hidden while the player drags
    Point();
}

void TutorialPopup::Close(bool follows)
{
    // Later calls change nothing, so the first one decides wasFollowed.
    if(!IsShowing()) return;
    wasFollowed = follows;
    widgetBlocker->Shut(); // a double tap must not reach what comes next
    HideInternal(true);
}

void TutorialPopup::OnTouched()
{
    if(gesture == TutorialStep::Gesture::Look) Follow();
}

void TutorialPopup::OnObjectClicked(SceneObject* object)
{
    if(gesture != TutorialStep::Gesture::Tap) return;
    // A click often hits a child of the target, so its parents are searched as well.
    for(Ref<SceneObject> above = object; above && target; above = above->Parent())
        if(above == target) return Follow();
}

namespace {

Rect WorldRectOf(SceneObject& object)
{
    // The collider comes first, as it is the area that takes touches. Without one, the bounds of
    // what is drawn must do.
    auto collider = object.GetBelow<Collider>();
    return collider ? collider->WorldBounds() : object.ToWorld() * BoundsBelow(object, object);
}

}

// In the popup's own space, because popups are scaled down on tablets. Leaves room for the rim of light, unless all is lit.
Rect TutorialPopup::SeenRect(const Rect& inWorld) const
{
    constexpr Vector2 Rim{40, 40};
    Rect all = Rect::Around({}, screen.Size());
    // An area that contains the whole screen stays as it is. Others are cut to the screen less 20
    // units on each side: 1000 by 600 leaves 960 by 560.
    return Owner().ToWorld().Inverse() * (inWorld.Union(all) == inWorld ? inWorld : inWorld.Intersection(Rect::Around({}, all.Size() - Rim)));
}

void TutorialPopup::Point()
{
    constexpr float Moved = 0.1f;
    Rect now = WorldRectOf(*target);
    if(destination) now = now.Union(WorldRectOf(*destination));
    // Skips an empty area, and one whose centre and size have both changed by less than 0.1.
    // Otherwise each Update would start the wing's way from the beginning.
    if(now.IsEmpty() || ((now.Centre() - place.Centre()).Length() < Moved && (now.Size() - place.Size()).Length() < Moved)) return;
    place = now;
    Rect light = lit ? now.Union(lit->ToWorld() * BoundsBelow(*lit, *lit)) : now;
    // A Look step opens nothing to touches, though the area is lit all the same.
    widgetBlocker->SetHole(SeenRect(light), gesture == TutorialStep::Gesture::Look ? Rect() : SeenRect(now));
    PlaceWords(SeenRect(light), SeenRect(now));
    // Must follow PlaceWords, which also sets the wing's position and scale.
    if(destination) ShowTheWay();
}

// The wing moves from the target to the destination, again and again.
void TutorialPopup::ShowTheWay()
{
    constexpr float WaySeconds = 1.8f;
    auto placeOf = [&](SceneObject& object) { return Owner().WorldToLocal(WorldRectOf(object).Centre()); };
    // Undoes the mirroring that PlaceWords may have set.
    cursor->SetScale(1);
    cursor->SetPosition(placeOf(*target));
    auto way = PositionTween::Begin(*cursor, WaySeconds, placeOf(*destination));
    way->SetEase(Ease::InOut);
    way->SetStyle(Tween::Style::Loop);
}

// The words stand on the side that the step asks for, or else wherever there is room beside the lit area, or at least beside the
// target. The wing comes from another side.
void TutorialPopup::PlaceWords(const Rect& shown, const Rect& pointedAt)
{
    using Direction = TutorialStep::Direction;
    constexpr float Gap = 60, Rim = 24, WingRoom = 340;
    Vector2 room = screen.Size() * (1 / Owner().WorldScale().x);
    // The farthest the centre may go with the words still 24 inside the edge: 1000 of room and 400
    // of words give 500 - 200 - 24 = 276.
    Vector2 size = alertRootObject->Size(), most = (room - size) * 0.5f - Vector2{Rim, Rim}, at;
    auto taken = side;
    auto hasRoomBeside = [&](const Rect& thing) {
        // From centre to centre: a thing 200 wide and words 400 wide are 300 + 60 = 360 apart.
        Vector2 away = (thing.Size() + size) * 0.5f + Vector2{Gap, Gap};
        for(auto tried : {side, Direction::Right, Direction::Left, Direction::Top, Direction::Bottom}) {
            taken = tried;
            at = thing.Centre();
            if(tried == Direction::Left || tried == Direction::Right) at.x += tried == Direction::Left ? -away.x : away.x;
            else at.y += tried == Direction::Bottom ? -away.y : away.y;
            at = {std::clamp(at.x, -most.x, most.x), std::clamp(at.y, -most.y, most.y)};
            // The clamping may have pushed the words back over the thing. They may cover its
            // margin, but not its middle 70 percent: at 200 wide, 30 on either side.
            if(Rect::Around(at, size).Intersection(Rect::Around(thing.Centre(), thing.Size() * 0.7f)).IsEmpty()) return true;
        }
        return false;
    };
    // Both calls leave their last try in at and taken. If there is no room beside the target
    // either, the words stay at its bottom side, the last one tried.
    if(!hasRoomBeside(shown)) hasRoomBeside(pointedAt);
    alertRootObject->Owner().SetPosition({at.x, at.y});

    // With words above or below, the wing comes from the target's outer side if 340 units fit
    // there, and otherwise from the inner side. With words on the left or right, it comes from the
    // opposite side.
    bool isOnRight = pointedAt.Centre().x > 0, hasWingRoom = std::abs(pointedAt.Centre().x) + pointedAt.width / 2 + WingRoom < room.x / 2;
    // The wing comes from outside, if there is room.
    bool fromRight = taken == Direction::Left || (taken != Direction::Right && isOnRight == hasWingRoom);
    // The wing reaches a little into the target: 30 at a width of 200, but 60 and not 75 at 500.
    float inside = std::min(pointedAt.width * 0.15f, 60.f);
    cursor->SetPosition({fromRight ? pointedAt.Right() - inside : pointedAt.x + inside, pointedAt.Centre().y});
    cursor->SetScale({fromRight ? -1.f : 1.f, 1, 1});
}

}
