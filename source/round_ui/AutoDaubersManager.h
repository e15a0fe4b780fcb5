#pragma once
#include "engine/Component.h"
#include "round/BingoRound.h"

namespace bingo {

class Player;

// Help that the player has bought for a time, as a finger of his own: it daubs what is called and claims what is won, or it
// points to what he has overlooked. What he had when a round began lasts until its end.
class AutoDaubersManager : public Component {
public:
    enum class Mode { Manually, AutoDaub, DaubHint };
    Event<> ModeChanged;

    void Watch(Ref<BingoRound> newRound);
    Mode CurrentMode() const { return mode; }

    // ---- For the rest of this round, whatever he owns
    void ForceAutoDaubForCurrentRound() { SetMode(Mode::AutoDaub); }
    void ForceDaubHintForCurrentRound() { SetMode(Mode::DaubHint); } // less than what he may have bought
    void ForceManuallyMode();

protected:
    void OnCreated() override;
    void Update() override;

private:
    void SetCurrentMode();
    void SetMode(Mode value);
    void OnNumberWasCalled(int number);
    void OnBingoIsReady(int card);

    Ref<Player> player;
    Ref<BingoRound> round;
    Mode mode = Mode::Manually;
    bool isManual = false; // forced
    bool isDaubing = false;

    BOOST_DESCRIBE_CLASS(AutoDaubersManager, (Component), (), (), ())
};

}
