/*
 * Shows what a card has collected and animates new loot on its way there. The round's events drive
 * it: LootCreated puts a picture in a cell, LootFlies sends it to the target, and LootArrived
 * updates the progress. Each handler ignores events for other cards. OnBegin reads the loot names
 * before it makes the sockets, because their pictures need them. Subclasses change the steps in
 * between: columns choose their picture by progress, the flight has a moving strip instead of
 * sockets, and the walker adds a figure that follows the round's Walker.
 */
#include "round_ui/ProgressCardView.h"
#include "content/ScenesManager.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "model/GameFlow.h"

namespace bingo {

REGISTER(SocketView);
REGISTER(ProgressCardView);
REGISTER(TwoColumnsCardView);
REGISTER(CityFlightCardView);
REGISTER(AICardView);

// ---- Sockets

void SocketView::Initialize(int newMaxProgress, int progress, const std::string& picture)
{
    maxProgress = newMaxProgress;
    Show(progress, picture);
}

void SocketView::Show(int progress, const std::string& picture)
{
    bool isFull = progress >= maxProgress;
    ring->SetPicture(isFull ? "socket_full" : "socket");
    loot->SetPicture(picture);
    loot->SetAlpha(progress > 0 ? 1 : 0.43f);
    // A track with a single step needs no numbers, and a full one shows its ring instead.
    progressLabel->SetText(isFull || maxProgress == 1 ? "" : fmt::format("{}/{}", progress, maxProgress));
}

void SocketView::ChangeState(int progress, const std::string& picture)
{
    bool isFull = progress >= maxProgress;
    Show(progress, picture);
    Owner().SetScale(1.3f);
    ScaleTween::Begin(Owner(), 0.35f, {1, 1, 1})->SetEase(Ease::Back);
    // There are six step sounds, so progress 9 of 12 still plays ProgressStep_6.
    AudioManager::PlaySound(isFull ? "QuestProgressFull" : fmt::format("ProgressStep_{}", std::clamp(progress, 1, 6)));
}

// ---- The card

void ProgressCardView::OnBegin()
{
    if(auto game = As<ExoticGame>(ScenesManager::Instance()->GetCurrentGame())) loots = game->Loots;
    auto& progress = Progress();
    progress.WrongDaub.Add(this, &ProgressCardView::OnWrongDaub);
    progress.LootCreated.Add(this, &ProgressCardView::OnLootCreated);
    progress.LootFlies.Add(this, &ProgressCardView::OnLootFlies);
    progress.LootArrived.Add(this, &ProgressCardView::OnLootArrived);
    MakeSockets();
}

void ProgressCardView::ShowBingo(int place, bool isNew)
{
    if(trophy) trophy->SetPicture(PictureIn(Progress().Progress(index).GetBingoProgressIndex()));
    BingoCardView::ShowBingo(place, isNew);
}

void ProgressCardView::MakeSockets()
{
    int count = int(Progress().Arrived(index).size());
    // Centres the row around 0: with the default distance, three sockets stand at -190, 0 and 190.
    for(int i = 0; i < count; ++i) AddSocket((float(i) - float(count - 1) / 2) * socketsApart);
}

void ProgressCardView::AddSocket(float x)
{
    // A socket's index is also its track number, so sockets have to be added in the order of the
    // tracks.
    int at = int(sockets.size());
    auto added = AddChild(socket, track);
    added->Owner().SetPosition({x, 0});
    added->Initialize(Progress().Progress(index).StepsForProgress, Progress().Arrived(index)[std::size_t(at)], PictureIn(at));
    sockets.push_back(added);
}

// Kinds beyond the list start again from its beginning: with three loots, kind 4 gets the picture
// of loot 1. Without loots the name is empty.
std::string ProgressCardView::PictureOf(int kind) const { return loots.empty() ? "" : "loot_" + loots[std::size_t(kind) % loots.size()]; }

void ProgressCardView::ShowLoot(GridPosition at, IProgressData::Step won, bool isNew)
{
    auto loot = world.Create("loot", &Owner());
    auto sprite = loot->Add<Sprite>();
    sprite->SetPicture(PictureOf(won.kind));
    sprite->SetSize({CellWidth() * 0.86f, 0});
    sprite->SetDepth(30);
    loot->SetWorldPosition(Cell(at).Owner().WorldPosition());
    loot->SetScale(isNew ? 0.2f : 1);
    if(isNew) ScaleTween::Begin(*loot, 0.3f, {1, 1, 1})->SetEase(Ease::Back);
    shown[Data().At(at).number] = loot;
}

void ProgressCardView::OnLootFlies(int card, GridPosition at, IProgressData::Step won)
{
    if(card != index) return;
    // Taking the loot out of `shown` hands it over to the flight, which destroys it at the end.
    // ClearLoot then no longer touches it. If the cell has no loot, nothing flies.
    if(auto loot = std::exchange(shown[Data().At(at).number], {})) StartRoutine(Fly(loot, won));
}

Routine ProgressCardView::Fly(Ref<SceneObject> loot, IProgressData::Step won)
{
    // The pause and the flight together last ProgressRound::LootSeconds, so a longer pause makes
    // the flight shorter. The pause has to stay below that total.
    constexpr float SeenSeconds = 0.45f, FlightSeconds = ProgressRound::LootSeconds - SeenSeconds;
    co_await Seconds(SeenSeconds);
    AddChild(trail, loot);
    auto start = loot->Position();
    auto& target = TargetOf(won);
    // The loot is a child of the card, so the target's world position is converted to the card's
    // coordinates.
    auto end = Vector3(Owner().WorldToLocal(Vector2(target.WorldPosition())));
    // Bends the path upwards and towards the target's side. From (200, 300) to (0, -300) the
    // middle is (100, 0), and the path goes through (-60, 120) instead.
    auto aside = Vector3((start.x > end.x ? -1.f : 1.f) * 160, 120);
    auto flight = PathTween::Begin(*loot, FlightSeconds, {start, Mix(start, end, 0.5f) + aside, end});
    flight->SetEase(Ease::InOut);
    ScaleTween::Begin(*loot, FlightSeconds, {0.55f, 0.55f, 1});
    flight->Finished.Add(loot.Get(), &SceneObject::Destroy);
}

void ProgressCardView::ClearLoot()
{
    for(auto& [number, loot] : std::exchange(shown, {})) if(loot) loot->Destroy();
}

void ProgressCardView::OnLootArrived(int card, IProgressData::Step won)
{
    if(card == index) ShowProgress(won);
}

void ProgressCardView::ShowProgress(IProgressData::Step arrived)
{
    auto at = std::size_t(arrived.track);
    sockets[at]->ChangeState(Progress().Arrived(index)[at], PictureIn(arrived.track));
}

// ---- Columns

void TwoColumnsCardView::MakeSockets()
{
    // Takes x from the cells of row 0, so each socket lines up with its column; socketsApart plays
    // no part here.
    for(int i = 0; i < CardData::Side; ++i) AddSocket(Cell({i, 0}).Owner().Position().x);
}

std::string TwoColumnsCardView::PictureIn(int column) const
{
    auto& arrived = Progress().Arrived(index);
    // The picture follows the progress, not the column: 0 and 1 give picture 0, 2 gives picture 1,
    // and from 4 on it stays at picture 3.
    return PictureOf(std::clamp(arrived[std::size_t(column)], 1, 4) - 1);
}

// ---- The flight

namespace { constexpr float StepApart = 58; } // length of a step on the strip; the towns' places depend on it

// Makes no sockets, so the overrides of TargetOf and ShowProgress must not use them. The strip
// starts where earlier progress has brought it, and the towns already reached light up without
// sound.
void CityFlightCardView::MakeSockets()
{
    for(auto& town : towns) town->SetAlpha(0.35f);
    flown = std::min(Progress().Arrived(index)[0], CityFlightData::Steps);
    way->SetPosition({-float(flown) * StepApart, 0});
    WakeTowns(false);
}

void CityFlightCardView::ShowProgress(IProgressData::Step arrived)
{
    engines.push_back(arrived.steps);
    // A single entry means that no flight is running, because Fly removes an engine only after its
    // flight. Further engines just wait in the list, so two routines never move the strip at once.
    if(engines.size() == 1) StartRoutine(Fly());
}

Routine CityFlightCardView::Fly()
{
    while(!engines.empty()) {
        bool isTurbine = engines.front() > 1;
        AudioManager::PlaySound(isTurbine ? "FlightTurbine" : "FlightPropeller");
        flown = std::min(flown + engines.front(), CityFlightData::Steps);
        float seconds = isTurbine ? 1.2f : 0.5f;
        plane->Owner().SetTurn(isTurbine ? 12 : 5);
        TurnTween::Begin(plane->Owner(), seconds, 0);
        // The strip moves to the left under the plane: after 3 steps it is at -174.
        auto flight = PositionTween::Begin(*way, seconds, {-float(flown) * StepApart, 0});
        flight->SetEase(Ease::InOut);
        while(flight->IsPlaying()) {
            co_await NextFrame();
            WakeTowns(true);
        }
        engines.erase(engines.begin());
    }
}

void CityFlightCardView::WakeTowns(bool isSeen)
{
    // A town wakes half a step before its place. The first one has the threshold -29, so it is lit
    // even at 0 steps. `awake` only grows, so no town wakes twice.
    while(awake < towns.size() && -way->Position().x >= (float(awake) * CityFlightData::StepsToTown - 0.5f) * StepApart) {
        auto& town = *towns[awake++];
        AlphaTween::Begin(town.Owner(), isSeen ? 0.4f : 0, 1);
        if(!isSeen) continue;
        AudioManager::PlaySound("QuestProgressFull");
        town.Owner().SetScale(1.25f);
        ScaleTween::Begin(town.Owner(), 0.5f, {1, 1, 1})->SetEase(Ease::Back);
    }
}

// ---- The figure that walks

void AICardView::OnBegin()
{
    // The base class has to come first: it loads the loot names that ShowLoot needs for the
    // waiting loot.
    ProgressCardView::OnBegin();
    for(auto& loot : Who().Waiting()) ShowLoot(loot.at, loot.won, false);
    at = Who().At();
    walker->Owner().SetPosition(PlaceOn(at));
    static_cast<WalkerRound&>(*round).WalkerChanged.Add(this, &AICardView::OnWalkerChanged);
}

Vector3 AICardView::PlaceOn(GridPosition cell)
{
    constexpr float ToHisFeet = 60;
    auto& place = Cell(cell).Owner();
    // Adds the position of the cells' parent, since a cell's own position is relative to it. The
    // offset then moves the figure down.
    return place.Parent()->Position() + place.Position() - Vector3(0, ToHisFeet);
}

void AICardView::OnWalkerChanged(int card)
{
    if(card != index) return;
    if(Who().Doing() == Walker::State::Idle) return Act(front, "Idle");
    if(Who().Doing() == Walker::State::Collecting) {
        Act(front, "Collect");
        return AudioManager::PlaySound(collectSound);
    }
    // `at` has to hold the new cell before LookAhead runs, which puts it at the head of the path.
    auto from = std::exchange(at, Who().At());
    LookAhead(from);
    Act(from.x != at.x ? side : at.y > from.y ? front : back, "Walk");
    PositionTween::Begin(walker->Owner(), Who().StepSeconds(), PlaceOn(at));
}

void AICardView::Act(const std::string& view, const std::string& act)
{
    // An empty view keeps the present one, so a figure without front and back stays in its side
    // view. An act that is already playing isn't started again unless the view has changed.
    bool hasTurned = !view.empty() && std::exchange(seen, view) != view;
    if(hasTurned) walker->SetFigure(view);
    if(hasTurned || walker->Playing() != act) walker->Play(act);
}

void AICardView::LookAhead(GridPosition from)
{
    auto way = Who().Ahead();
    way.insert(way.begin(), at);
    // Finds the first cell in another column than the old one. On the way from column 2 through 2
    // to 3 the figure already faces right. If the path stays in the column, it keeps its
    // direction.
    auto aside = std::ranges::find_if(way, [&](auto next) { return next.x != from.x; });
    if(aside != way.end()) walker->Owner().SetScale({aside->x < from.x ? -1.f : 1.f, 1, 1});
}

void AICardView::ShowBingo(int place, bool isNew)
{
    ProgressCardView::ShowBingo(place, isNew);
    AlphaTween::Begin(walker->Owner(), isNew ? 0.4f : 0, 0);
    ClearLoot(); // the walker hasn't collected it
}

}
