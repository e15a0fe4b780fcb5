/*
 * Fills the views of daily tasks and of the sequence of days, and lays out task descriptions that
 * contain a power-up's icon. TaskView picks a look by the task's state and hands the text, numbers
 * and reward to its child views. The description's width must be set before its text, because the
 * layout around the icon is worked out once, in UpdateView.
 */
#include "progression/TaskViews.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "lobby/Portal.h"
#include "model/GameFlow.h"
#include "progression/DailyTasksManager.h"

namespace bingo {

REGISTER(BingoTaskDescriptionView);
REGISTER(ProgressView);
REGISTER(TaskView);
REGISTER(DailyTasksSequenceView);

// ---- Words

namespace {

constexpr std::pair<const char*, const char*> BoosterPictures[]{{"InstantBingo", "pow_instant_bingo"}, {"MoneyCell", "pow_cell_coins"},
    {"DoubleXp", "pow_double_xp"}, {"WildCell", "pow_free_daub"}, {"DoubleWildCell", "pow_free_daub_2"},
    {"DoubleMoney", "pow_double_coins"}, {"ChestCell", "pow_cell_chest"}};

// Cuts at either brace and drops empty pieces: "Use 3 {WildCell} today" gives "Use 3 ", "WildCell"
// and " today".
std::vector<std::string> SplitAtBraces(const std::string& text)
{
    std::vector<std::string> pieces;
    for(std::size_t at = 0; at < text.size();) {
        auto end = std::min(text.find_first_of("{}", at), text.size());
        if(end > at) pieces.push_back(text.substr(at, end - at));
        at = end + 1;
    }
    return pieces;
}

}

void BingoTaskDescriptionView::UpdateView(const std::string& description)
{
    auto pieces = SplitAtBraces(description);
    // The icon needs words on both sides. "{WildCell} today" gives two pieces, so it is shown as
    // plain text, braces included.
    bool hasBooster = description.find('{') != std::string::npos && pieces.size() == 3;
    text->SetActive(!hasBooster);
    for(Ref<Widget> part : {Ref<Widget>(before), Ref<Widget>(after), Ref<Widget>(booster)}) part->SetActive(hasBooster);
    if(!hasBooster) return text->SetText(description);

    // A name that isn't in the table leaves the icon out, and the name itself isn't shown either.
    auto known = std::ranges::find(BoosterPictures, pieces[1], [](auto& one) { return std::string(one.first); });
    bool hasIcon = known != std::end(BoosterPictures);
    booster->SetActive(hasIcon);
    if(hasIcon) booster->SetPicture(known->second);
    before->SetText(pieces[0]);
    after->SetText(pieces[2]);

    constexpr float Apart = 12;
    // The hidden plain label still marks the area. With its left edge at 0, a width of 500, first
    // words 100 wide and an icon of 40, the icon is centred at 132 and the last words start at 164
    // with 336 left. The labels are placed by their left edge, the icon by its centre.
    float x = text->Owner().Position().x, icon = hasIcon ? booster->Size().x : 0;
    before->Owner().SetPosition({x, before->Owner().Position().y});
    x += before->WordsSize().x + Apart;
    booster->Owner().SetPosition({x + icon / 2, booster->Owner().Position().y});
    x += icon + Apart;
    after->Owner().SetPosition({x, after->Owner().Position().y});
    after->SetSize({text->Owner().Position().x + text->Size().x - x, after->Size().y}); // all the room that is left
}

void ProgressView::UpdateView(int current, int needed)
{
    // The comparison also covers a needed value of 0, which shows a full bar instead of dividing
    // by zero.
    Get<ProgressBar>()->SetValue(current < needed ? float(current) / float(needed) : 1);
    count->SetText(fmt::format("{}/{}", std::min(current, needed), needed));
}

// ---- A task

void TaskView::Initialize(const TaskInfo& task, TaskState state)
{
    struct Look { const char* board; const char* mark; Colour ink; float width; Vector2 rewardAt; bool hasProgress; };
    static const std::map<TaskState, Look> Looks{
        {TaskState::Locked, {"task_locked", "lock", {0x4a, 0x3f, 0x70}, 740, {424, 2}, false}},
        {TaskState::InProgress, {"task_ready", nullptr, {0x3a, 0x1a, 0x52}, 500, {120, 6}, true}},
        {TaskState::Reward, {"task_ready", "tick", {0x3a, 0x1a, 0x52}, 740, {424, 2}, false}},
        {TaskState::Completed, {"task_done", "tick", {0x3f, 0x7a, 0x68}, 740, {424, 2}, false}}};
    // Throws for a state without a row, so a new TaskState needs its look in the table.
    auto& look = Looks.at(state);
    board->SetPicture(look.board);
    description->SetWidth(look.width);
    description->UpdateView(task.Description);
    description->SetColour(look.ink);
    description->Owner().SetPosition({description->Owner().Position().x, look.hasProgress ? 33.f : 0.f});
    progress->SetActive(look.hasProgress);
    progress->UpdateView(task.CurrentValue, task.NeededValue);
    rewardView->Initialize(DailyTasksManager::Instance()->GetTaskReward(task.IsBigReward));
    rewardView->Owner().SetPosition(look.rewardAt);
    rewardView->Get<Widget>()->SetAlpha(state == TaskState::Completed ? 0.6f : 1);

    // Null when the game flow doesn't exist yet or no room has the task's scene; then the
    // portrait, the mark and the download are all hidden.
    auto room = GameContext::GameFlow ? GameContext::GameFlow->GetGameByScene(task.Scene) : nullptr;
    portrait->SetActive(bool(room));
    mark->SetActive(room && look.mark); // the board has its own mark for tasks without a room
    if(look.mark) mark->SetPicture(look.mark);
    if(room) roomPicture->Show(*room, room->SmallPortal().Url);
    playButton->SetActive(state == TaskState::InProgress);
    if(!download) return;
    download->SetActive(state == TaskState::InProgress && room);
    if(!download->IsActive()) return;
    // A view can be initialized again for another task. Without the removal, PlayButtonClicked
    // would be raised several times per opening.
    download->Opened.Remove(this, &TaskView::OnPlayClick);
    download->Opened.Add(this, &TaskView::OnPlayClick);
    download->Guard(playButton, room);
}

// ---- The row of days

void DailyTasksSequenceView::UpdateView(const DailyTasksSequence& sequence, const RewardDictionary& reward)
{
    // Three looks: running, with progress and days left; completed, with the reward and its
    // button; and collected, with neither.
    bool isCompleted = sequence.IsCompleted(), isCollected = sequence.RewardWasCollected;
    auto tasks = [](int count) { return FormatUtility::CountOf(count, "task"); };
    auto days = [](int count) { return FormatUtility::CountOf(count, "day"); };
    title->SetText(isCompleted ? fmt::format("You've completed {} in {}!", tasks(sequence.CurrentValue), days(sequence.DaysCount))
                               : fmt::format("Complete {} in {}", tasks(sequence.NeededValue), days(sequence.DaysCount)));
    title->Owner().SetPosition({title->Owner().Position().x, isCompleted ? 0.f : 38.f});
    // The index counts from the sequence's start: 5 days at index 2 leave 3 days.
    daysLeft->SetText(days(sequence.DaysCount - sequence.DayIndex) + " left");
    daysLeft->SetActive(!isCompleted);
    progress->SetActive(!isCompleted);
    progress->UpdateView(sequence.CurrentValue, sequence.NeededValue);
    rewardView->SetActive(!isCollected);
    rewardView->Initialize(reward);
    collectButton->SetActive(isCompleted && !isCollected);
    collectedView->SetActive(isCollected);
}

}
