/*
 * Plays two animations in the lobby, neither of them in VIP mode. A static ProcessAsync looks for
 * its component in the world, starts it and waits for Finished, which the component raises after
 * switching itself off. What decides is different: a stored statistic for the first, the version
 * the player had before for the second.
 */
#include "tutorial/LobbySlotsTutorials.h"
#include "core/UpdateUtilities.h"
#include "engine/Class.h"
#include "engine/World.h"
#include "model/Player.h"
#include "tutorial/TutorialController.h"
#include "ui/LoadingScreen.h"

namespace bingo {

REGISTER(LobbyBingoSlotsTutorial);
REGISTER(LobbySlotsUpgradeTutorial);

// ---- There will be machines

Task<bool> LobbyBingoSlotsTutorial::ProcessAsync(CancelToken token)
{
    auto& statistic = Player::Instance()->Statistic();
    auto show = world.FindComponent<LobbyBingoSlotsTutorial>();
    if(!show || Player::Instance()->ExperienceMode() == XPMode::VIP || statistic.BingoSlotsTutorialCompleted || !TutorialController::MeetsNewcomers)
        co_return false;
    show->Show();
    co_await show->Finished.Next(token);
    // Stored after the wait, so an animation cut short by cancellation can be shown again.
    statistic.Set(&PlayerStatistic::BingoSlotsTutorialCompleted, true);
    co_return true;
}

void LobbyBingoSlotsTutorial::OnCreated()
{
    auto loading = LoadingScreen::Instance();
    loading->Shown.Add(this, &LobbyBingoSlotsTutorial::OnLoadingShown);
    loading->Hidden.Add(this, &LobbyBingoSlotsTutorial::OnLoadingHidden);
}

void LobbyBingoSlotsTutorial::Show()
{
    SetActive(true);
    isShowing = true;
    Get<Animator>()->Fire("Show", this, &LobbyBingoSlotsTutorial::Animation_Finish);
}

void LobbyBingoSlotsTutorial::Animation_Finish()
{
    // A second call finds the flag cleared and returns, so one Show raises Finished at most once.
    if(!std::exchange(isShowing, false)) return;
    SetActive(false);
    Finished();
}

// ---- They have moved

Task<bool> LobbySlotsUpgradeTutorial::ProcessAsync(CancelToken token)
{
    constexpr auto LastWithoutStrip = "12.11.0.0";
    auto show = world.FindComponent<LobbySlotsUpgradeTutorial>();
    auto former = show && Player::Instance()->ExperienceMode() != XPMode::VIP ? UpdateUtilities::TakeFormerVersion() : "";
    if(former.empty() || UpdateUtilities::IsLowerVersion(LastWithoutStrip, former)) co_return false;
    show->ShowTutorial();
    co_await show->Finished.Next(token);
    co_return true;
}

void LobbySlotsUpgradeTutorial::ShowTutorial()
{
    SetActive(true);
    previousDepth = slotsScroll->Depth();
    // One step under the cover. The former depth is kept, because OnDisappearAnimationFinished has
    // to put it back.
    slotsScroll->SetDepth(cover->Depth() - 1);
    Get<Animator>()->SetBool("show", true);
}

void LobbySlotsUpgradeTutorial::OnDisappearAnimationFinished()
{
    slotsScroll->SetDepth(previousDepth);
    SetActive(false);
    Finished();
}

}
