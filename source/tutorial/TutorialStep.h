#pragma once
#include "engine/Task.h"

namespace bingo {

using namespace engine;

// While a lesson runs, the server doesn't interrupt the player, and the companion says nothing else.
class Lesson {
public:
    Lesson();
    ~Lesson();
    Lesson(const Lesson&) = delete;
    static bool IsRunning() { return running > 0; }

private:
    inline static int running = 0;
};

// Stops the balls of a round, the player's input, or both while the owl teaches. They go on when this object is gone.
class HeldRound {
public:
    HeldRound() = default;
    HeldRound(const HeldRound&) = delete;
    ~HeldRound() { Hold(false, false); }
    void Hold(bool balls, bool hands);

private:
    bool holdsBalls = false, holdsHands = false;
};

// One thing that the owl teaches: what it says, and what the player taps to go on. Configuration/Tutorials lists them.
struct TutorialStep {
    enum class Moment { Any, NumberIsCalled, BingoIsReady, PrizesHaveLanded };
    enum class Direction { Left, Right, Top, Bottom };
    enum class Gesture { Tap, Drag, Look, Farewell }; // Look: a tap anywhere goes on; Farewell: a popup of its own

    int StepIndex = 0;             // for analytics; 0: not sent
    std::string Target;            // the object's name; NumberIsCalled finds the cell by itself
    std::string Lit;               // another object to light up
    std::string Over;              // waits for this object, too
    Gesture How = Gesture::Tap;
    Moment When = Moment::Any;     // of the round
    float Delay = 0;               // seconds, once it can be tapped
    std::string Text;              // {0}: the number that was called
    Direction Side = Direction::Right; // of what is lit, for the words
    bool IsOwlSeen = false;        // on the screen already: no portrait
    std::vector<std::string> Hushed; // voices that would talk over the owl

    static std::vector<TutorialStep> Read(const std::string& tutorial);

    // Waits until the target can be tapped, points at it, and waits until the player has tapped it. In a round, no ball is called
    // meanwhile and nothing else can be touched, except a popup that needs an answer. Throws if the target never comes.
    static Task<> Execute(TutorialStep step, CancelToken token);

    static constexpr float PatienceSeconds = 60;
};
BOOST_DESCRIBE_ENUM(TutorialStep::Moment, Any, NumberIsCalled, BingoIsReady, PrizesHaveLanded)
BOOST_DESCRIBE_ENUM(TutorialStep::Direction, Left, Right, Top, Bottom)
BOOST_DESCRIBE_ENUM(TutorialStep::Gesture, Tap, Drag, Look, Farewell)
BOOST_DESCRIBE_STRUCT(TutorialStep, (), (StepIndex, Target, Lit, Over, How, When, Delay, Text, Side, IsOwlSeen, Hushed))

}
