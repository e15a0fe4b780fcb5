#include "ui/HudView.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "model/Player.h"

namespace bingo {

REGISTER(HudView);

namespace {
constexpr float CountingPace = 7; // a second; the rest of the way gets shorter and shorter
}

void HudView::OnFirstFrame()
{
    player = Player::Instance();
    player->EntitiesChanged.Add(this, &HudView::OnPlayerChanged);
    counters[EntityType::money].label = coins;
    counters[EntityType::bingo].label = bingos;
    counters[EntityType::key].label = keys;
    Read();
}

void HudView::Read()
{
    counters[EntityType::money].target = player->Coins();
    counters[EntityType::bingo].target = player->Bingo();
    counters[EntityType::key].target = player->Keys();
    level->SetText(std::to_string(player->Level()));
    progress->SetValue(player->LevelProgress());
    experience->SetText(fmt::format("{}/{}", player->Xp(), GameContext::BingoConfig->LevelsConfig.GetRequestExpForLevelUp(player->ExperienceMode(), player->Level())));
}

void HudView::LateUpdate()
{
    if(!player) return;
    float step = std::min(1.f, clocks.UnscaledDelta() * CountingPace);
    for(auto& [type, counter] : counters) counter.Show(step);
}

void HudView::Counter::Show(double step)
{
    auto wanted = double(target - held);
    if(shown == wanted) return;
    shown = shown ? *shown + (wanted - *shown) * step : wanted;
    if(std::abs(*shown - wanted) < 0.6) shown = wanted;
    label->SetText(FormatUtility::FormatWithThousandsSeparator(std::llround(*shown)));
}

HudView::Counter* HudView::Find(EntityType type)
{
    auto found = counters.find(type);
    return found == counters.end() ? nullptr : &found->second;
}

void HudView::HoldBack(const RewardItems& reward)
{
    counters[EntityType::money].held = reward.Coins;
    counters[EntityType::bingo].held = reward.Bingos;
    counters[EntityType::key].held = reward.Keys;
}

void HudView::Land(EntityType type)
{
    if(auto counter = Find(type)) counter->held = 0;
}

Ref<SceneObject> HudView::CounterOf(EntityType type) const
{
    auto found = counters.find(type);
    return found == counters.end() ? nullptr : &found->second.label->Owner();
}

}
