#pragma once
#include "engine/Component.h"
#include "round/BingoRound.h"

namespace bingo {

class Player;

// Help that the player has bought for a time: called numbers are daubed and bingos claimed for him, or the numbers that he has
// missed are pointed out. Help that is active when a round begins lasts until its end.
class AutoDaubersManager : public Component {
public:
    enum class Mode { Manually, AutoDaub, DaubHint };
    Event<> ModeChanged;

    void Watch(Ref<BingoRound> newRound);
    Mode CurrentMode() const { return mode; }

    // ---- For the rest of this round, whatever the player has bought
    void ForceAutoDaubForCurrentRound() { SetMode(Mode::AutoDaub); }
    void ForceDaubHintForCurrentRound() { SetMode(Mode::DaubHint); } // even if he has bought auto daub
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
