/*
 * Runs the quest's map, a row of sections with rooms and a chest each, along which the player's
 * marker walks. BuildWay lays out the stops and draws them as they were before the latest results,
 * with both boards held in news. ShowNews then plays the difference in order: new stars, the
 * chest, the walk to the next room. The marker's stop and the star counter move along with these
 * animations, and taps on rooms and chests are ignored while isBusy is set.
 */
#include "progression/QuestLobbyController.h"
#include "analytics/Analytic.h"
#include "content/ScenesManager.h"
#include "core/Application.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Panel.h"
#include "engine/Screen.h"
#include "engine/Tween.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "progression/QuestPicture.h"
#include "progression/QuestPopups.h"
#include "system/SettingsPopup.h"
#include "ui/FitToScreen.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"
#include "ui/RewardPopup.h"

namespace bingo {

REGISTER(QuestRoomView);
REGISTER(QuestBoxView);
REGISTER(QuestTimerView);
REGISTER(QuestLobbyController);

namespace {
constexpr float StopsApart = 320;
constexpr float Low = -62, High = 102; // the way goes up and down
}

// ---- A stop

void QuestRoomView::Initialize(RoomCoordinates newRoom, int newNumber, Ref<bingo::Game> newGame, int tasks)
{
    if(download) download->Opened.Add(this, &QuestRoomView::OnOpened);
    room = newRoom;
    game = newGame;
    if(game) portrait->ShowRoom(*game);
    number->SetText(std::to_string(newNumber));
    // Only as many star pictures are active as the room has tasks; ShowStars changes their
    // pictures, not this.
    for(std::size_t i = 0; i < stars.size(); ++i) stars[i]->SetActive(int(i) < tasks);
}

void QuestRoomView::Show(const QuestBoard& board)
{
    bool isOpened = board.IsRoomOpened(room), isCompleted = board.IsRoomCompleted(room);
    frame->SetPicture(isOpened ? "roomcard_1_blue" : "roomcard_1_off");
    stop->SetPicture(isCompleted ? "quest_stop_done" : isOpened ? "quest_stop_now" : "quest_stop_next");
    number->SetActive(isOpened && !isCompleted);
    // Switches the parent, so that the single stars keep the state that Initialize gave them.
    stars.front()->Owner().Parent()->SetActive(isOpened);
    ShowStars(board.StarsOf(room));
    if(download && isOpened && game) LetIn();
}

// Guard's answer decides whether the button works now; if not, OnOpened enables it later.
void QuestRoomView::LetIn() { Get<Button>()->SetEnabled(download->Guard({}, game)); }

void QuestRoomView::OnOpened()
{
    Get<Button>()->SetEnabled(true);
    // The opening counts as a click on the room, so the player needn't tap again.
    OnRoomClick();
}

void QuestRoomView::ShowStars(int count)
{
    for(std::size_t i = 0; i < stars.size(); ++i) stars[i]->SetPicture(int(i) < count ? "quest_star" : "quest_star_off");
}

void QuestBoxView::Initialize(int newSection, const std::string& newPicture)
{
    section = newSection;
    picture = newPicture;
    Show(false);
}

void QuestBoxView::Show(bool newIsOpened)
{
    isOpened = newIsOpened;
    // Each chest picture needs a twin for the open state: chest_2 becomes chest_2_open.
    chest->SetPicture(isOpened ? picture + "_open" : picture);
}

void QuestBoxView::Open()
{
    Show(true);
    chest->Owner().SetScale(1.4f);
    ScaleTween::Begin(chest->Owner(), 0.5f, {1, 1, 1})->SetEase(Ease::Back);
    AudioManager::PlaySound("ChestOpen");
}

void QuestTimerView::Initialize(DateTime finishDate)
{
    // The former routine has to end, or two loops would write their own dates to the same label.
    StopRoutine(showing);
    showing = StartRoutine(Show(finishDate));
}

Routine QuestTimerView::Show(DateTime finishDate)
{
    for(;;) {
        auto left = std::int64_t((finishDate - TimeManager::UtcTime()).TotalSeconds());
        constexpr std::pair<const char*, std::int64_t> Units[]{{"day", 86400}, {"hour", 3600}, {"minute", 60}};
        if(left <= 0) Get<Label>()->SetText("Quest over");
        for(auto& [unit, seconds] : Units) {
            // The units go from large to small and the first that fits is taken, rounded down:
            // 100000 seconds give "1 day left", 7200 give "2 hours left". When the time is up none
            // fits, so "Quest over" stays.
            if(left < seconds) continue;
            Get<Label>()->SetText(fmt::format("{} {}{} left", left / seconds, unit, left < 2 * seconds ? "" : "s"));
            break;
        }
        // Ten seconds are fine enough, as the smallest unit is a minute.
        co_await RealSeconds(10);
    }
}

// ---- The map

void QuestLobbyController::OnCreated()
{
    Player::Instance()->SetExperienceMode(XPMode::Classic);
    PopupsManager::Instance()->SetCurrentMode(XPMode::Classic);
    PopupsManager::Instance()->BackKeyReleased.Add(this, &QuestLobbyController::OnBackKey);
    screen.Resized.Add(this, &QuestLobbyController::Span);
}

void QuestLobbyController::OnFirstFrame()
{
    static bool wasWelcomed = false; // once in a run
    AudioManager::ChangePlaylist("QuestLobbyMusic");
    // The exchange returns the former value, so the voice is heard on the first map only; being
    // static, the flag outlasts this controller.
    if(!std::exchange(wasWelcomed, true)) AudioManager::PlayVoice("WelcomeQuest");
    QuestManager::Instance()->QuestLobbyLoaded();
    BuildWay();
    // Added after BuildWay, so that OnQuestChanged finds the quest's name and news already set.
    QuestManager::Instance()->QuestStateChanged.Add(this, &QuestLobbyController::OnQuestChanged);
    StartRoutine(ShowNews());
}

// A new configuration or another device may bring another quest or other stars while the map is open. Then the map is
// loaded again, unless the player is leaving it anyway.
void QuestLobbyController::OnQuestChanged()
{
    auto quests = QuestManager::Instance();
    if(news.now.IsCompleted() || ScenesManager::Instance()->IsLoading()) return;
    // Compares with news.now, the state the animations lead to, and not with what is drawn at the
    // moment. An event that changes neither name nor stars only sets the timer.
    if(quests->QuestName() != quest || quests->Board() != news.now) return quests->LoadQuestLobby();
    if(quests->HasActiveQuest()) timer->Initialize(quests->FinishDate()); // it may last longer now
}

void QuestLobbyController::BuildWay()
{
    auto quests = QuestManager::Instance();
    quest = quests->QuestName();
    title->SetText(quest);
    timer->Initialize(quests->FinishDate());
    finalReward->SetText(std::to_string(RewardUtility::GetPowerupsCount(quests->QuestCompleteReward())));

    for(int section = 0; section < quests->Board().SectionCount(); ++section) BuildSection(section, quests->Board());
    news = quests->ProcessTaskCompletion();
    // Without rooms there is no place for the marker; ShowNews tests this too and returns to the
    // lobby.
    if(rooms.empty()) return;
    for(auto& section : rooms) for(auto& shown : section) shown->Show(news.before);
    // A chest that was earned just now still shows closed, for OpenChest to open.
    for(auto& chest : boxes) chest->Show(chest->Section() < news.before.CurrentSectionIndex());
    at = news.before.LastOpenedRoom();
    player->SetPosition(PlaceOf(at));
    player->SetLast();
    shownStars = news.before.AllStars();
    ShowCount();
    // Comes before CentreOn, which limits its target by the clip region set here.
    Span();
    LightWay();
    CentreOn(PlaceOf(at).x, true);
}

void QuestLobbyController::BuildSection(int section, const QuestBoard& board)
{
    auto quests = QuestManager::Instance();
    auto add = [&](const std::string& picture) {
        auto added = AddChild(path, stops);
        added->SetPicture(picture);
        added->Owner().SetPosition({float(section) * SectionLength, 0});
        return added;
    };
    add("quest_path");
    lights.push_back(add("quest_path_lit"));
    lights.back()->SetFill(SpriteFill::Horizontal);

    int number = 0;
    // Numbers run on through the sections, so these must be built in ascending order: after
    // sections of 4 and 3 rooms, the third begins with 8.
    for(auto& former : rooms) number += int(former.size());
    rooms.emplace_back();
    for(RoomCoordinates place{section, 0}; place.RoomIndex < board.RoomCount(section); ++place.RoomIndex) {
        auto added = AddChild(room, stops);
        added->Owner().SetPosition(PlaceOf(place));
        added->Initialize(place, ++number, quests->GetRoom(place), board.TasksOf(place));
        added->Clicked.Add(this, &QuestLobbyController::OnRoomClicked);
        rooms.back().push_back(added);
    }
    auto chest = AddChild(box, stops);
    // The chest takes the place after the last room; Walk uses the same index for it.
    chest->Owner().SetPosition(PlaceOf({section, board.RoomCount(section)}));
    chest->Initialize(section, section + 1 == board.SectionCount() ? "chest_3" : "chest_2");
    chest->Clicked.Add(this, &QuestLobbyController::OnBoxClicked);
    boxes.push_back(chest);
}

Vector3 QuestLobbyController::PlaceOf(RoomCoordinates place) const
{
    // The rooms 0 to 3 lie at -480, -160, 160 and 480 from the section's centre, the first two low
    // and the others high.
    return {float(place.SectionIndex) * SectionLength + (float(place.RoomIndex) - 1.5f) * StopsApart, place.RoomIndex < 2 ? Low : High};
}

void QuestLobbyController::Span()
{
    // On a screen narrower than the layout, the region keeps the layout's width.
    way->GetPanel().SetBaseClipRegion({}, {std::max(FitToScreen::LaidOutFor, screen.Size().x), 2000});
    way->ForgetBounds();
    way->RestrictWithinBounds(true);
}

void QuestLobbyController::LightWay()
{
    for(std::size_t i = 0; i < lights.size(); ++i) {
        float begin = (float(i) - 0.5f) * SectionLength;
        // The light reaches half a stop beyond the marker. With the marker at a section's centre,
        // the fraction is one half plus 160 / SectionLength; the clamp leaves passed sections full
        // and later ones dark.
        lights[i]->SetFillAmount(std::clamp((player->Position().x + StopsApart / 2 - begin) / SectionLength, 0.f, 1.f));
    }
}

void QuestLobbyController::CentreOn(float x, bool atOnce)
{
    auto& panel = way->Owner();
    auto [first, last] = Ends();
    // The panel moves against the way: with the stops at 0, centring on 500 puts it at -500. The
    // clamp keeps the view from running past the ends.
    SpringPanel::Begin(panel, {-stops->Position().x - std::clamp(x, first, last), panel.Position().y}, atOnce ? SpringPanel::AtOnce : 8);
}

// The inverse of the position that CentreOn sets.
float QuestLobbyController::Middle() const { return -way->Owner().Position().x - stops->Position().x; }

std::pair<float, float> QuestLobbyController::Ends() const
{
    float half = way->GetPanel().BaseClipRegion().Size().x / 2, first = half - SectionLength / 2;
    // If the way is shorter than the view, last would fall below first, which std::clamp doesn't
    // allow; both ends are then the same.
    return {first, std::max(first, (float(rooms.size()) - 0.5f) * SectionLength - half)};
}

void QuestLobbyController::LateUpdate()
{
    // The arrows vanish a little before the end, as scrolling needn't stop exactly there.
    constexpr float Near = 40;
    auto [first, last] = Ends();
    leftButton->SetActive(Middle() > first + Near);
    rightButton->SetActive(Middle() < last - Near);
}

// ---- What the player taps

void QuestLobbyController::OnRoomClicked(QuestRoomView* view)
{
    if(isBusy) return;
    auto quests = QuestManager::Instance();
    // The room must be open on the new board, and the quest must still be running; the lines below
    // tell which of the two is lacking.
    if(news.now.IsRoomOpened(view->Room()) && quests->HasActiveQuest()) return quests->PlayRoom(view->Room());
    AudioManager::PlaySound("Locked");
    if(!quests->HasActiveQuest()) return Tell(view->Owner(), "This quest is over");
    Tell(view->Owner(), quests->GetRoomDescription(view->Room()));
}

void QuestLobbyController::OnBoxClicked(QuestBoxView* view)
{
    if(isBusy || view->IsOpened()) return;
    auto quests = QuestManager::Instance();
    if(!quests->HasActiveQuest()) return Tell(view->Owner(), "This quest is over"); // it may have ended while the map was open
    // The last chest stands for the whole quest, so its tip shows the final reward instead of a
    // section's.
    bool isLast = view == boxes.back().Get();
    Tell(view->Owner(), quests->GetBoxDescription(view->Section()), isLast ? quests->QuestCompleteReward() : quests->SectionReward());
}

void QuestLobbyController::Tell(const SceneObject& about, const std::string& text, const RewardDictionary& reward)
{
    constexpr float HalfWidth = 400, Above = 240;
    float middle = Middle(), reach = way->GetPanel().BaseClipRegion().Size().x / 2 - HalfWidth;
    // Keeps the tip inside the view: with 1600 visible, reach is 400, so a tip 800 wide just
    // touches the edge. The view must be at least 800 wide for the clamp's limits to be in order.
    tip->Owner().SetPosition({std::clamp(about.Position().x, middle - reach, middle + reach), about.Position().y + Above});
    tip->Owner().SetLast();
    tipText->SetText(text);
    float more = reward.empty() ? 0 : 146; // room for the reward, below the words
    tipPaper->SetSize({760, 130 + more});
    // Raised by half of what it grows, so that a centred paper keeps its lower edge: 130 high at 0
    // and 276 high at 73 both end at -65.
    tipPaper->Owner().SetPosition({0, more / 2});
    tipText->Owner().SetPosition({0, more > 0 ? 138.f : 6.f});
    tipReward->SetActive(more > 0);
    if(more > 0) tipReward->Initialize(reward);
    // Otherwise the former tip's routine would hide the new one before its three seconds are over.
    StopRoutine(tipRoutine);
    tipRoutine = StartRoutine(HideTip());
}

Routine QuestLobbyController::HideTip()
{
    tip->SetBool("show", true);
    co_await Seconds(3);
    tip->SetBool("show", false);
}

void QuestLobbyController::OnBackKey() { ScenesManager::Instance()->LoadLastLobby(); }

void QuestLobbyController::OnBackClick()
{
    ScenesManager::Instance()->LoadLastLobby(true);
    if(auto application = Application::Instance()) application->SetCanPauseGame(true, "Round");
}

void QuestLobbyController::OnSettingsClick()
{
    if(auto settings = ShowSettingsPopup("To the lobby")) settings->WayOutChosen.Add(this, &QuestLobbyController::OnBackClick);
}

// ---- What is new

Routine QuestLobbyController::ShowNews()
{
    // The animations wait until loading has ended, so that the player doesn't miss them.
    co_await Until([] { return !ScenesManager::Instance()->IsLoading(); });
    for(auto& section : rooms) for(auto& shown : section) co_await StartRoutine(ShowStars(*shown));
    if(!news.reward.empty()) co_await StartRoutine(OpenChest());
    // Leaves isBusy as it is, so rooms and chests don't react while the lobby loads.
    if(rooms.empty() || news.now.IsCompleted()) co_return OnBackClick();
    if(news.now.LastOpenedRoom() != news.before.LastOpenedRoom()) co_await StartRoutine(GoOn());
    isBusy = false;
}

Routine QuestLobbyController::ShowStars(QuestRoomView& view)
{
    int before = news.before.StarsOf(view.Room()), now = news.now.StarsOf(view.Room());
    if(before == now) co_return;
    CentreOn(PlaceOf(view.Room()).x, false);
    co_await Seconds(0.4);
    // Stars are counted from 0: going from 1 to 3 lets the stars 1 and 2 fly, one after the other.
    for(int star = before; star < now; ++star) co_await StartRoutine(FlyStar(view, star));
    // Other rooms need no more than their new stars here; GoOn draws them all again after a walk.
    if(!news.now.IsRoomCompleted(view.Room())) co_return;
    view.Show(news.now);
    co_await Closed(ShowQuestRoomCompletedPopup(view.Game()), DestroyToken());
}

Routine QuestLobbyController::OpenChest()
{
    // The current section follows the one just completed. In a completed quest the index equals
    // the number of sections, which gives the last chest. A section must have been completed, or
    // the index would be wrong; ShowNews takes the reward as the sign of that.
    auto& chest = *boxes[std::size_t(news.now.CurrentSectionIndex() - 1)];
    co_await StartRoutine(Walk({chest.Section(), int(rooms[std::size_t(chest.Section())].size())}));
    chest.Open();
    co_await Seconds(0.8);
    if(news.now.IsCompleted()) {
        AudioManager::PlaySound("QuestCompletedFanfare");
        co_await Closed(ShowQuestAmazingCompletedPopup(), DestroyToken());
    }
    co_await Closed(ShowQuestRewardPopup(news), DestroyToken());
}

Routine QuestLobbyController::GoOn()
{
    auto next = news.now.LastOpenedRoom();
    co_await StartRoutine(Walk(next));
    // Drawn only after the walk, so that the next room opens when the marker arrives.
    for(auto& section : rooms) for(auto& shown : section) shown->Show(news.now);
    AudioManager::PlaySound("CardUnlocked");
    if(!news.reward.empty()) co_return; // the chest's popup has said enough
    auto& reached = rooms[std::size_t(next.SectionIndex)][std::size_t(next.RoomIndex)];
    co_await Closed(ShowQuestRoomUnlockedPopup(reached->Game()), DestroyToken());
}

Routine QuestLobbyController::FlyStar(QuestRoomView& view, int star)
{
    constexpr float FlySeconds = 0.6f, OwnTurn = 20; // the picture itself points up to the right
    auto& shown = view.Star(star);
    view.ShowStars(star + 1);
    shown.Owner().SetScale(1.8f);
    ScaleTween::Begin(shown.Owner(), 0.35f, {1, 1, 1})->SetEase(Ease::Back);
    AudioManager::PlaySound("StarCollected");
    co_await Seconds(0.2);

    auto flying = AddChild(flyingStar, front);
    // World positions are used because the flying star hangs under front and not beside the star
    // it starts from.
    auto from = shown.Owner().WorldPosition(), to = counter->WorldPosition();
    flying->SetWorldPosition(from);
    // The picture's own angle is taken off: to fly straight up, at 90 degrees, it is turned by 70.
    flying->SetTurn(std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi_v<float> - OwnTurn);
    WorldPositionTween::Begin(*flying, FlySeconds, to)->SetEase(Ease::In);
    // Waits as long as the tween lasts, so the star disappears and the counter rises on arrival.
    co_await Seconds(FlySeconds);
    flying->Destroy();
    ++shownStars;
    ShowCount();
    AudioManager::PlaySound("CounterTick");
    counter->SetScale(1.3f);
    ScaleTween::Begin(*counter, 0.25f, {1, 1, 1})->SetEase(Ease::Back);
}

Routine QuestLobbyController::Walk(RoomCoordinates to)
{
    constexpr float SecondsForStop = 0.6f;
    std::vector<Vector3> points{PlaceOf(at)};
    // Collects each stop on the way, chests included. With 4 rooms in section 0, going from {0, 2}
    // to {1, 0} passes room 3 and the chest: three legs, 1.8 seconds. The steps only go forward,
    // so the target must not lie behind the marker.
    while(at != to) {
        bool isAtChest = at.RoomIndex == int(rooms[std::size_t(at.SectionIndex)].size());
        at = isAtChest ? RoomCoordinates{at.SectionIndex + 1, 0} : RoomCoordinates{at.SectionIndex, at.RoomIndex + 1};
        points.push_back(PlaceOf(at));
    }
    // The marker is already there, and a path needs two points.
    if(points.size() < 2) co_return;
    CentreOn(points.back().x, false);
    auto walk = PathTween::Begin(*player, SecondsForStop * float(points.size() - 1), points);
    while(walk->IsPlaying()) {
        LightWay();
        co_await NextFrame();
    }
    // The loop ends with the tween, so the light is set once more for the final position.
    LightWay();
}

void QuestLobbyController::ShowCount() { stars->SetText(fmt::format("{} / {}", shownStars, news.now.AllTasks())); }

}
