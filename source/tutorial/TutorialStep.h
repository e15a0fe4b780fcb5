#pragma once
#include "engine/Task.h"

namespace bingo {

using namespace engine;

// While one runs, the server doesn't interrupt the player, and the companion has no other words.
class Lesson {
public:
    Lesson();
    ~Lesson();
    Lesson(const Lesson&) = delete;
    static bool IsRunning() { return running > 0; }

private:
    inline static int running = 0;
};

// The round, while the owl teaches: no ball comes, and nothing can be touched between two lessons. It goes on afterwards.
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
    enum class Gesture { Tap, Drag, Look, Farewell }; // who only has to look taps anywhere; a farewell is a window of its own

    int StepIndex = 0;             // told to analytics; 0: it isn't counted
    std::string Target;            // its object's name; of a called number, the cell is found by itself
    std::string Lit;               // what the owl speaks of is to be seen, too
    std::string Over;              // only while this one is there, too
    Gesture How = Gesture::Tap;
    Moment When = Moment::Any;     // of the round
    float Delay = 0;               // seconds, once it can be tapped
    std::string Text;              // {0}: the number that was called
    Direction Side = Direction::Right; // of what is lit, for the words
    bool IsOwlSeen = false;        // already: no portrait beside the words
    std::vector<std::string> Hushed; // voices that would talk over the owl

    static std::vector<TutorialStep> Read(const std::string& tutorial);

    // Waits until the target can be tapped, points at it, and waits until it has been. Within a round, no ball comes and
    // nothing else can be touched meanwhile, unless something has come up that waits for an answer. What never comes is a
    // failure.
    static Task<> Execute(TutorialStep step, CancelToken token);

    static constexpr float PatienceSeconds = 60;
};
BOOST_DESCRIBE_ENUM(TutorialStep::Moment, Any, NumberIsCalled, BingoIsReady, PrizesHaveLanded)
BOOST_DESCRIBE_ENUM(TutorialStep::Direction, Left, Right, Top, Bottom)
BOOST_DESCRIBE_ENUM(TutorialStep::Gesture, Tap, Drag, Look, Farewell)
BOOST_DESCRIBE_STRUCT(TutorialStep, (), (StepIndex, Target, Lit, Over, How, When, Delay, Text, Side, IsOwlSeen, Hushed))

}
