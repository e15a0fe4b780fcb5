#include "ui/RewardCounters.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "model/Reward.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(RewardCounter);
REGISTER(XPCounterView);

namespace {
std::string Gain(int landed) { return landed > 0 ? "+" + FormatUtility::FormatWithThousandsSeparator(landed) : ""; }
}

// ---- A balance

void RewardCounter::Begin(std::int64_t before)
{
    balance = before;
    amount->Count(balance);
}

void RewardCounter::Land(int count)
{
    balance += count;
    landed += count;
    amount->Count(balance);
    gain->SetText(Gain(landed));
    icon->SetTrigger("Change");
}

// ---- On the way

std::vector<Ref<SceneObject>> RewardFlight::Begin(const Mould& piece, Ref<SceneObject> parent, const Reward& reward, Vector3 from, Vector3 to)
{
    constexpr int MostPieces = 7;
    bool isHeap = reward.Type == EntityType::money || reward.Type == EntityType::bingo || reward.Type == EntityType::xp;
    Vector2 start = parent->WorldToLocal(from), end = parent->WorldToLocal(to);
    std::vector<Ref<SceneObject>> flying;
    for(int i = 0; i < (isHeap ? std::min(reward.Count, MostPieces) : 1); ++i) {
        auto one = flying.emplace_back(AddChild(piece, parent));
        one->GetBelow<RewardIcons>()->Show(reward.Type, Player::Instance()->ExperienceMode());
        Vector2 aside{float(i % 3 - 1) * 90, i % 2 ? 60.f : -80.f};
        one->SetPosition(start);
        PathTween::Begin(*one, Seconds, {start, start + (end - start) * 0.3f + aside, end}, BetweenPieces * float(i))->SetEase(Ease::In);
        AlphaTween::Begin(*one, 0.08f, 0, Seconds + BetweenPieces * float(i));
    }
    return flying;
}

// ---- Experience

void XPCounterView::Begin(int newToLand)
{
    player = Player::Instance();
    toLand = newToLand;
    wanted = Read();
    progress->SetValue(wanted);
}

void XPCounterView::Land(int count)
{
    toLand -= count;
    landed += count;
    gain->SetText(Gain(landed));
    int before = shownLevel;
    wanted = Read();
    if(shownLevel != before) progress->SetValue(0);
    star->SetTrigger("Change");
}

float XPCounterView::Read()
{
    auto& levels = GameContext::BingoConfig->LevelsConfig;
    auto mode = player->ExperienceMode();
    std::int64_t all = levels.GetAbsoluteXpCount(mode, player->Level()) + player->Xp() - toLand;
    shownLevel = std::min(levels.GetLevelByExpCount(mode, all), player->Level());
    std::int64_t here = all - levels.GetAbsoluteXpCount(mode, shownLevel);
    int needed = levels.GetRequestExpForLevelUp(mode, shownLevel);
    level->SetText(std::to_string(shownLevel));
    experience->SetText(fmt::format("{}/{}", here, needed));
    return float(here) / float(std::max(needed, 1));
}

void XPCounterView::LateUpdate()
{
    float value = progress->Value();
    if(value != wanted) progress->SetValue(value < wanted ? std::min(wanted, value + clocks.Delta()) : wanted);
}

}
