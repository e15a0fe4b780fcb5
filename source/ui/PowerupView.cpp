/*
 * Shows the player's supply of powerups, keys and boosters. A plain view switches between its
 * enabled and disabled look by the number it gets, while the view with a timer hands the same
 * widgets to a TimerController and passes it an end time. The shop's header fills all its views
 * from the player and refreshes them when a relevant field changes. Its Initialize has to run
 * first, since it creates the timers and sets the player.
 */
#include "ui/PowerupView.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "model/Player.h"

namespace bingo {

REGISTER(PowerupView);
REGISTER(PowerupViewWithTimer);
REGISTER(ShopPowerupsView);

void PowerupView::OnFirstFrame()
{
    if(button) button->click.Add(this, &PowerupView::OnClicked);
}

void PowerupView::SetValue(std::int64_t value)
{
    enabledView->SetActive(value > 0);
    disabledView->SetActive(value <= 0);
    // Zero and less leave the label untouched, so it keeps its last text.
    if(value <= 0) return;
    bool isInfinite = value == std::numeric_limits<std::int64_t>::max();
    ShowInfinity(isInfinite);
    if(!isInfinite) valueLabel->SetText(FormatUtility::FormatWithMetricPrefix(value));
}

void PowerupView::ShowInfinity(bool isInfinite)
{
    // A template without a separate infinity widget shows the sign in the label itself.
    if(infinityView) {
        infinityView->SetActive(isInfinite);
        valueLabel->SetActive(!isInfinite);
    }
    else if(isInfinite) valueLabel->SetText("∞");
}

void PowerupViewWithTimer::Initialize(Ref<ITimeProvider> timeProvider, Ref<Component> host)
{
    timer = New<TimerController>(enabledView, disabledView, valueLabel, host, timeProvider);
}

void ShopPowerupsView::Initialize(Ref<ITimeProvider> timeProvider, Ref<Component> host)
{
    // Drops the earlier subscription, so that a second Initialize doesn't lead to two updates for
    // each change.
    if(player) player->EntitiesChanged.Remove(this, &ShopPowerupsView::OnEntitiesChanged);
    player = Player::Instance();
    for(auto& view : {daubHintsView, autoDaubsView, doublePuzzleView, doubleXpView}) view->Initialize(timeProvider, host);
    SetValues();
    player->EntitiesChanged.Add(this, &ShopPowerupsView::OnEntitiesChanged);
}

void ShopPowerupsView::OnEntitiesChanged(const PlayerFields& fields, bool)
{
    using enum PlayerField;
    if(std::ranges::any_of(fields, [](auto field) { return field == Keys || field == ExtraTimes || field == MagicBalls || field == Purchases; }))
        SetValues();
}

void ShopPowerupsView::SetValues()
{
    auto& purchases = player->Purchases();
    daubHintsView->SetValue(purchases.DaubHintsTime);
    autoDaubsView->SetValue(purchases.AutoDaubsTime);
    doublePuzzleView->SetValue(purchases.X2Puzzle);
    doubleXpView->SetValue(purchases.X2Xp);
    keysView->SetValue(player->Keys());
    extraTimeView->SetValue(player->ExtraTimesOrVIPInfinity());
    magicBallsView->SetValue(player->MagicBalls());
}

}
