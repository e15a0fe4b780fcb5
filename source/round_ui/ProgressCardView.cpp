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

void SocketView::Initialize(const std::string& picture, int newMaxProgress)
{
    maxProgress = newMaxProgress;
    loot->SetPicture(picture);
    loot->SetAlpha(0.43f);
    progressLabel->SetText(maxProgress > 1 ? fmt::format("0/{}", maxProgress) : "");
}

void SocketView::ChangeState(int progress, const std::string& picture)
{
    bool isFull = progress >= maxProgress;
    ring->SetPicture(isFull ? "socket_full" : "socket");
    loot->SetPicture(picture);
    loot->SetAlpha(1);
    progressLabel->SetText(isFull ? "" : fmt::format("{}/{}", progress, maxProgress));
    Owner().SetScale(1.3f);
    ScaleTween::Begin(Owner(), 0.35f, {1, 1, 1})->SetEase(Ease::Back);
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
    round->Events.CardBingo.Add(this, &ProgressCardView::OnCardBingo);
    MakeSockets();
}

void ProgressCardView::OnCardBingo(int card, int place)
{
    if(card == index) StartRoutine(Congratulate(place));
}

void ProgressCardView::MakeSockets()
{
    int count = int(Progress().Arrived(index).size());
    for(int i = 0; i < count; ++i) AddSocket((float(i) - float(count - 1) / 2) * socketsApart, PictureIn(i), Progress().Progress(index).StepsForProgress);
}

Ref<SocketView> ProgressCardView::AddSocket(float x, const std::string& picture, int maxProgress)
{
    auto added = AddChild(socket, track);
    added->Owner().SetPosition({x, 0});
    added->Initialize(picture, maxProgress);
    sockets.push_back(added);
    return added;
}

std::string ProgressCardView::PictureOf(int kind) const { return loots.empty() ? "" : "loot_" + loots[std::size_t(kind) % loots.size()]; }

void ProgressCardView::OnLootCreated(int card, GridPosition at, IProgressData::Step won)
{
    if(card != index) return;
    auto loot = world.Create("loot", &Owner());
    auto sprite = loot->Add<Sprite>();
    sprite->SetPicture(PictureOf(won.kind));
    sprite->SetSize({150, 0});
    sprite->SetDepth(30);
    loot->SetWorldPosition(Cell(at).Owner().WorldPosition());
    loot->SetScale(0.2f);
    ScaleTween::Begin(*loot, 0.3f, {1, 1, 1})->SetEase(Ease::Back);
    shown[Data().At(at).number] = loot;
}

void ProgressCardView::OnLootFlies(int card, GridPosition at, IProgressData::Step won)
{
    if(card != index) return;
    if(auto loot = std::exchange(shown[Data().At(at).number], {})) StartRoutine(Fly(loot, won));
}

Routine ProgressCardView::Fly(Ref<SceneObject> loot, IProgressData::Step won)
{
    constexpr float SeenSeconds = 0.45f, FlightSeconds = ProgressRound::LootSeconds - SeenSeconds;
    co_await Seconds(SeenSeconds);
    AddChild(trail, loot);
    auto start = loot->Position();
    auto& target = TargetOf(won);
    auto end = Vector3(Owner().WorldToLocal(Vector2(target.WorldPosition())));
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
    for(int i = 0; i < CardData::Side; ++i) AddSocket(Cell({i, 0}).Owner().Position().x, PictureIn(i), Progress().Progress(index).StepsForProgress);
}

std::string TwoColumnsCardView::PictureIn(int column) const
{
    auto& arrived = Progress().Arrived(index);
    return PictureOf(std::clamp(arrived[std::size_t(column)], 1, 4) - 1);
}

// ---- The flight

void CityFlightCardView::ShowProgress(IProgressData::Step arrived)
{
    AudioManager::PlaySound(arrived.kind == CityFlightData::Turbine ? "FlightTurbine" : "FlightPropeller");
    auto& progress = Progress().Progress(index);
    float share = std::min(float(Progress().Arrived(index)[0]) / float(progress.StepsForProgress), 1.f);
    PositionTween::Begin(plane->Owner(), 0.7f, {(share - 0.5f) * way, plane->Owner().Position().y})->SetEase(Ease::InOut);
    flown->SetFillAmount(share);
    if(share >= 1) goal->SetPicture("socket_goal_full");
}

// ---- Who walks

void AICardView::OnBegin()
{
    ProgressCardView::OnBegin();
    static_cast<WalkerRound&>(*round).WalkerChanged.Add(this, &AICardView::OnWalkerChanged);
}

void AICardView::OnWalkerChanged(int card)
{
    if(card != index) return;
    auto& who = static_cast<WalkerRound&>(*round).WalkerOf(index);
    if(who.Doing() == Walker::State::Idle) return walker->Play("Idle");
    if(who.Doing() == Walker::State::Collecting) {
        walker->Play("Collect");
        return AudioManager::PlaySound("LootCollected");
    }
    auto to = Cell(who.At()).Owner().Position();
    auto& figure = walker->Owner();
    if(std::abs(to.x - figure.Position().x) > 1) figure.SetScale({to.x < figure.Position().x ? -1.f : 1.f, 1, 1});
    PositionTween::Begin(figure, who.StepSeconds(), {to.x, to.y - 60});
    if(walker->Playing() != "Walk") walker->Play("Walk");
}

void AICardView::OnCardBingo(int card, int place)
{
    ProgressCardView::OnCardBingo(card, place);
    if(card != index) return;
    AlphaTween::Begin(walker->Owner(), 0.4f, 0);
    ClearLoot(); // what he hasn't fetched
}

}
