#pragma once
#include "engine/Animator.h"
#include "engine/Panel.h"

namespace bingo {

using namespace engine;

// The other edition's lobby has a place for slot machines. When the player sees it for the first time, it plays an
// animation, which pauses while something loads.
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

// In a newer version, the slot machines have moved. A player who knew the old place is shown the new one, while a dark
// cover lies over everything else.
class LobbySlotsUpgradeTutorial : public Component {
public:
    static Task<bool> ProcessAsync(CancelToken token);

    Event<> Finished; // the cover has gone
    void ShowTutorial();
    void HideTutorial() { Get<Animator>()->SetBool("show", false); }
    void OnDisappearAnimationFinished();

private:
    Ref<Panel> slotsScroll, cover; // nothing on the strip can be touched below the cover
    int previousDepth = 0;

    BOOST_DESCRIBE_CLASS(LobbySlotsUpgradeTutorial, (Component), (HideTutorial, OnDisappearAnimationFinished), (), (slotsScroll, cover))
};

}
