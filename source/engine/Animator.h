#pragma once
#include "engine/Clip.h"

namespace engine {

// States and the ways between them, resources/animators/NAME.xml:
//
//   <animator>
//       <state name="hidden" clip="popup/hidden"><go to="appearing" when="show"/></state>
//       <state name="appearing" clip="popup/appear"><go to="disappearing" when="!show"/></state>
//   </animator>
//
// The first state is the start. A way is open when all its conditions hold: "show", "!show", "count=3", a trigger's
// name; without any, when the state's clip has ended. Ways of <any> lead from everywhere.
struct AnimatorData {
    struct Condition { std::string parameter; std::optional<int> value; bool negated = false; };
    struct Way { std::string to; std::vector<Condition> conditions; };
    struct State { std::string name, clip; float speed = 1; std::vector<Way> ways; };
    std::vector<State> states;
    std::vector<Way> any;

    static std::shared_ptr<const AnimatorData> Find(const std::string& name);
    bool Knows(const std::string& parameter) const;
};

// Plays its object's states. Nothing hangs on missing art: who waits for a movement's end says so with Fire or Then,
// and is told in any case.
class Animator : public Component {
public:
    void SetBool(const std::string& parameter, bool value) { Set(parameter, value); }
    void SetInt(const std::string& parameter, int value) { Set(parameter, value); }
    bool GetBool(const std::string& parameter) const { return GetInt(parameter) != 0; }
    int GetInt(const std::string& parameter) const;
    void SetTrigger(const std::string& trigger); // stays set until a way takes it

    // Sets the trigger, and calls the operation once: when the movement's clip calls it, else at its end, else now.
    template<class T, class C> void Fire(const std::string& trigger, T* target, void (C::*operation)())
    {
        if(!Knows(trigger)) return (target->*operation)();
        SetTrigger(trigger);
        Then(target, operation);
    }
    // The same for what has just been set.
    template<class T, class C> void Then(T* target, void (C::*operation)())
    {
        Await(target, std::bit_cast<std::array<char, 16>>(operation), [=] { (target->*operation)(); });
    }

    struct State { std::string name; float normalizedTime = 1, length = 0; }; // 1 is the end; a loop grows on
    State CurrentState(); // after the ways that are open now

    void Play(const std::string& state);
    void Rebind(); // the start state, its parameters as they are
    void SetController(const std::string& name);
    void SetSpeed(float value) { speed = value; }
    void SetUnscaled(bool value) { unscaled = value; }

protected:
    void OnEnabled() override;
    void Animate() override;

private:
    struct Waiting {
        Ref<Object> target;
        std::array<char, 16> operation;
        std::function<void()> call;
        int entry; // of which state, by count
    };
    bool Knows(const std::string& parameter);
    void Set(const std::string& parameter, int value);
    void Await(Ref<Object> target, std::array<char, 16> operation, std::function<void()> call);
    void TakeWays();
    bool IsOpen(const AnimatorData::Way& way) const;
    void Enter(std::size_t next);
    void AnswerEnded();
    float Length() const;

    std::string controller;
    float speed = 1;
    bool unscaled = false;

    std::shared_ptr<const AnimatorData> data;
    std::map<std::string, int> parameters;
    std::set<std::string> triggers, unknown;
    std::size_t state = 0;
    BoundClip clip;
    std::map<std::string, BoundClip> clips;
    float time = 0;
    int entries = 0;
    std::vector<Waiting> waiting;

    BOOST_DESCRIBE_CLASS(Animator, (Component), (), (), (controller, speed, unscaled))
};

}
