#pragma once
#include "engine/Animator.h"
#include "engine/Panel.h"

namespace bingo {

using namespace engine;

// The other edition's square has a place for slot machines. Whoever sees it for the first time gets a small performance, which
// stands still while something loads.
class LobbyBingoSlotsTutorial : public Component {
public:
    static Task<bool> ProcessAsync(CancelToken token); // in the lobby; true: he has just seen it

    Event<> Finished;
    void Show();
    void Animation_Finish();

protected:
    void OnCreated() override;

private:
    void OnLoadingShown() { if(isShowing) Get<Animator>()->SetSpeed(0); }
    void OnLoadingHidden() { if(isShowing) Get<Animator>()->SetSpeed(1); }

    bool isShowing = false;

    BOOST_DESCRIBE_CLASS(LobbyBingoSlotsTutorial, (Component), (Animation_Finish), (), ())
};

// A player who knew the square before the machines moved is shown where they stand now: night over everything else, until he
// has seen it.
class LobbySlotsUpgradeTutorial : public Component {
public:
    static Task<bool> ProcessAsync(CancelToken token);

    Event<> Finished; // the night has gone
    void ShowTutorial();
    void HideTutorial() { Get<Animator>()->SetBool("show", false); }
    void OnDisappearAnimationFinished();

private:
    Ref<Panel> slotsScroll, cover; // nothing on the strip can be touched below the cover
    int previousDepth = 0;

    BOOST_DESCRIBE_CLASS(LobbySlotsUpgradeTutorial, (Component), (HideTutorial, OnDisappearAnimationFinished), (), (slotsScroll, cover))
};

}
