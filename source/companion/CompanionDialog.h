#pragma once
#include "engine/Common.h"

namespace bingo {

// Of what the owl speaks.
enum class CompanionSituation { Greeting, RoundStart, Cheer, LevelUp, NearBingo, TapForBingo, BingoIsReady, Bingo, QuickDaubs, FalseClaim,
    Overlooked, HintOffer, HintsAccepted, WelcomeHints, Tired, MagicBall, OwnMagicBall, OutOfMagicBalls, ExtraTime, OwnExtraTime,
    AskOwnMagicBalls, AskOwnExtraTime };
BOOST_DESCRIBE_ENUM(CompanionSituation, Greeting, RoundStart, Cheer, LevelUp, NearBingo, TapForBingo, BingoIsReady, Bingo, QuickDaubs, FalseClaim,
    Overlooked, HintOffer, HintsAccepted, WelcomeHints, Tired, MagicBall, OwnMagicBall, OutOfMagicBalls, ExtraTime, OwnExtraTime,
    AskOwnMagicBalls, AskOwnExtraTime)

struct CompanionDialogLine {
    std::string text, emotion, sound; // the emotion is an act of the figure
    bool hasMarkup = false;           // only in lines that ship with the game
};

// Its lines, from Configuration/CompanionLines. None comes again before all others of its situation have been said.
class CompanionDialog {
public:
    CompanionDialog();
    std::optional<CompanionDialogLine> Next(CompanionSituation situation, std::int64_t value = 0); // the value fills the line's {0}

    struct Mood {
        std::string emotion = "Neutral", sound;
        std::vector<std::string> lines;
    };

private:
    std::map<std::string, Mood> moods;
    std::map<CompanionSituation, std::vector<std::string>> unsaid;
};
BOOST_DESCRIBE_STRUCT(CompanionDialog::Mood, (), (emotion, sound, lines))

}
