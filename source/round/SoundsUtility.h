#pragma once
#include "core/PresentationConfig.h"
#include "round/Card.h"

namespace bingo {

// The caller's voice, and the sounds when opponents win.
class SoundsUtility {
public:
    static void PlayNumberVoice(const SoundConfiguration& config, const BallData& ball, int calledBallsCount, int gameSpeed);
    static void PlayBingoPlaceSound(int place);
    static void PlayBingosLeftCountSound(int count);
    static void PlayOthersGettingBingoSound(int countLeft);
};

}
