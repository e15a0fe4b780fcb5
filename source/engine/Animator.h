#pragma once
#include "engine/Clip.h"

namespace engine {

// An animator: states, each with its clip, and the ways between them, from resources/animators/NAME.xml:
//
//   <animator>
//       <state name="hidden">
//           <go to="appearing" when="show"/>
//       </state>
//       <state name="appearing">
//           <go to="hidden" when="!show"/>
//           <scale ease="back">0 0.8, 0.3 1</scale>
//           <call>OnAppearAnimationFinished</call>
//       </state>
//   </animator>
//
// The first state is the start. A way is open when all its conditions hold: "show", "!show", "count=3" or a trigger's name. A
// way without conditions opens when the state's clip has ended. Ways in <any> lead from every state. In place of a clip of
// its own a state can name a shared one, clip="shake". It can also have a speed.
struct AnimatorData {
    struct Condition { int parameter; std::optional<int> value; bool negated = false; };
    struct Way { int to; std::vector<Condition> conditions; };
    struct State { std::string name; std::shared_ptr<const Clip> clip; float speed = 1; std::vector<Way> ways; };
    std::vector<State> states;
    std::vector<Way> any;
    std::vector<std::string> parameters;
    std::string name;

    // A missing or broken file gives a line in the log and an animator without states.
    static std::shared_ptr<const AnimatorData> Find(const std::string& name);
    static std::shared_ptr<const AnimatorData> Read(const std::string& name, const std::optional<std::string>& text);
    int FindParameter(std::string_view name) const; // -1: no way asks for it
    int FindState(std::string_view name) const;
};

// Plays its object's states. The game never hangs on missing art: Fire and Then call their operation even without a
// movement. A deactivated object begins again in its start state and keeps its parameters, but operations that were still to
// be called are dropped, as its routines are.
class Animator : public Component {
public:
    // ---- Parameters. One that no way uses does nothing, and gives a line in the log once.
    void SetBool(std::string_view parameter, bool value) { Set(parameter, value, false); }
    void SetInt(std::string_view parameter, int value) { Set(parameter, value, false); }
    void SetTrigger(std::string_view trigger) { Set(trigger, 1, true); } // stays set until a way takes it
    bool GetBool(std::string_view parameter) const { return GetInt(parameter) != 0; }
    int GetInt(std::string_view parameter) const;

    // Sets the trigger, and calls the operation once: when the movement's clip calls it, else when the movement ends. If the
    // trigger starts no movement, it is called now.
    template<class T, class C> void Fire(std::string_view trigger, T* target, void (C::*operation)())
    {
        Await({target, KeyOf(operation), [=] { (target->*operation)(); }, Set(trigger, 1, true)});
    }
    // The same for a parameter that has just been set.
    template<class T, class C> void Then(T* target, void (C::*operation)())
    {
        Await({target, KeyOf(operation), [=] { (target->*operation)(); }, Nothing});
    }

    // ---- States. Reading the current one first takes the ways that are open now.
    struct State { std::string_view name; float normalizedTime = 1, length = 0; }; // 1 is the end; a loop goes beyond it
    State CurrentState();
    void Play(std::string_view state);
    void Rebind(); // finds the animated objects again, and begins in the start state
    void SetController(const std::string& name);
    void SetController(std::shared_ptr<const AnimatorData> value);
    void SetSpeed(float value) { speed = value; }
    void SetUnscaled(bool value) { unscaled = value; } // goes on while the game time stands still

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void Animate() override;

private:
    static constexpr int Nothing = -1, Unknown = -2;
    struct Parameter { int value = 0; bool isTrigger = false; };
    struct Waiting {
        Ref<Object> target;
        Members::Operation::Key operation;
        std::function<void()> call;
        int trigger;   // the one that no way has taken yet, if any
        int entry = 0; // the number of the entry into the state whose end it awaits
        bool IsMeant(const Clip::Call& call) const;
    };
    static Members::Operation::Key KeyOf(auto operation) { return std::bit_cast<Members::Operation::Key>(operation); }
    const AnimatorData& Data();
    int Set(std::string_view parameter, int value, bool isTrigger); // returns the parameter's index
    void Await(Waiting one);
    bool IsOver(const Waiting& one) const;

    bool TakeWay();
    void TakeWays();
    const AnimatorData::Way* FindOpenWay() const;
    bool IsOpen(const AnimatorData::Way& way) const;
    void Restart();
    void Enter(int next);
    void HearCall(const Clip::Call& call);
    void AnswerEnded();
    float Length() const { return clip ? clip->Data().length : 0; }
    bool IsAtEnd() const { return !clip || (!clip->Data().loops && called >= Length()); }

    std::string controller;
    float speed = 1;
    bool unscaled = false;

    std::shared_ptr<const AnimatorData> data;
    std::vector<Parameter> parameters;
    std::vector<std::optional<BoundClip>> clips; // of the states that have played
    int state = -1, entries = 0;
    BoundClip* clip = nullptr;
    float time = 0, called = -1; // the calls up to this time have been made
    bool restarts = true;
    std::vector<Waiting> waiting;

    BOOST_DESCRIBE_CLASS(Animator, (Component), (), (), (controller, speed, unscaled))
};

}
