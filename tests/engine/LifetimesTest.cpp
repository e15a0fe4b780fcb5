#include "tests/support/Stage.h"

using namespace engine;

namespace {

struct Popup : Component {
    Event<Popup*> Hidden;
    int answer = 0;
    void Answer(int value)
    {
        answer = value;
        Destroy();
        Hidden(this);
    }
};

// Shows a popup and reads its answer later.
struct Feature : Object {
    Task<int> Ask(Held<Popup> popup)
    {
        popup->Hidden.Add(this, &Feature::OnHidden);
        co_await popup->Hidden.Next(popup->DestroyToken());
        co_await NextFrame();
        co_await NextFrame();
        co_return popup ? -1 : popup->answer;
    }
    void OnHidden(Popup* popup) // changes the listeners during the event, which must not affect this call
    {
        ++heard;
        popup->Hidden.Remove(this, &Feature::OnHidden);
        popup->Hidden.Add(this, &Feature::OnHidden);
    }
    int heard = 0;
};

template<class T> Held<T> OnStage(const std::string& name = "thing") { return world.Create(name)->Add<T>(); }

class Lifetimes : public Stage {};

TEST_F(Lifetimes, AnAnswerIsReadAfterThePopupsLife)
{
    auto feature = New<Feature>();
    auto popup = OnStage<Popup>();
    auto answer = feature->Ask(popup);
    popup->Answer(7);
    EXPECT_TRUE(popup) << "it is there until the end of the frame";
    Frames(1);
    EXPECT_FALSE(popup);
    Frames(3);
    ASSERT_TRUE(answer.IsDone());
    EXPECT_EQ(answer.Result(), 7);
    EXPECT_EQ(feature->heard, 1);
}

TEST_F(Lifetimes, WhoWaitsForADestroyedPopupIsCancelled)
{
    auto popup = OnStage<Popup>();
    auto answer = New<Feature>()->Ask(popup);
    popup->Destroy();
    Frames(1);
    ASSERT_TRUE(answer.IsFailed());
    EXPECT_THROW(answer.Result(), Cancelled);
}

TEST_F(Lifetimes, FollowingADeadReferenceIsAFailureAndNoCrash)
{
    Ref<Popup> popup = OnStage<Popup>().Get();
    popup->Destroy();
    Frames(1);
    EXPECT_FALSE(popup);
    EXPECT_THROW(popup->answer = 1, Gone);
}

// ---- Events

struct Listener : Object {
    Event<int>* event = nullptr;
    std::vector<int> heard;
    void Hear(int value) { heard.push_back(value); }
    void HearOnce(int value)
    {
        heard.push_back(value);
        event->Remove(this, &Listener::HearOnce);
    }
    void Fail(int) { throw std::runtime_error("no"); }
};

TEST_F(Lifetimes, EventsKeepOrderAndForgetTheDead)
{
    Event<int> event;
    auto listener = New<Listener>();
    listener->event = &event;
    event.Add(listener.Get(), &Listener::Hear);
    event.Add(listener.Get(), &Listener::Hear);
    event.Add(listener.Get(), &Listener::HearOnce);
    event(1);
    event(2);
    EXPECT_EQ(listener->heard, (std::vector{1, 1, 1, 2, 2}));
    event.Remove(listener.Get(), &Listener::Hear);
    event(3);
    EXPECT_EQ(listener->heard.size(), 6u);
    listener = nullptr;
    EXPECT_FALSE(event.HasSubscribers());
    event(4);
}

TEST_F(Lifetimes, AHandlersFailureReachesTheRaiser)
{
    Event<int> event;
    Listener listener;
    event.Add(&listener, &Listener::Fail);
    event.Add(&listener, &Listener::Hear);
    EXPECT_THROW(event(1), std::runtime_error);
    EXPECT_TRUE(listener.heard.empty());
}

// ---- Tasks

struct Flows : Object {
    std::vector<std::string> log;
    Task<> Wait(std::string name, Task<int> task, CancelToken token)
    {
        try { log.push_back(name + std::to_string(co_await Under(token, task))); }
        catch(const Cancelled&) { log.push_back(name + " cancelled"); }
        catch(const std::exception& failure) { log.push_back(name + " " + failure.what()); }
    }
    Task<> Fail()
    {
        co_await NextFrame();
        throw std::runtime_error("no answer");
    }
    Task<> Forever(int* open)
    {
        struct Guard { int* open; ~Guard() { --*open; } } guard{open};
        ++*open;
        for(;;) co_await NextFrame();
    }
    Task<> Outer(int* open) { co_await Forever(open); }
    Task<> Patient(int* open)
    {
        CancelSource own;
        co_await WhenAny(Outer(open), Delay(RealSeconds(8), own.Token()));
    }
    Task<> Waiting(int* open)
    {
        struct Guard { int* open; ~Guard() { --*open; } } guard{open};
        ++*open;
        co_await Patient(open);
    }
};

TEST_F(Lifetimes, ATaskAnswersEveryoneInsideTheStepThatCompletesIt)
{
    Flows flows;
    Completion<int> answer;
    CancelSource impatient;
    flows.Wait("a", answer.Answer(), {}).Forget();
    flows.Wait("b", answer.Answer(), impatient.Token()).Forget();
    flows.Wait("c", answer.Answer(), {}).Forget();
    impatient.Cancel();
    answer.Set(5);
    answer.Set(6);
    EXPECT_EQ(flows.log, (std::vector<std::string>{"b cancelled", "a5", "c5"}));
}

TEST_F(Lifetimes, AFailureIsNoCancellationAndIsLoggedWhenNobodyWaits)
{
    Flows flows;
    Completion<int> answer;
    flows.Wait("a", answer.Answer(), {}).Forget();
    answer.Fail(std::make_exception_ptr(std::runtime_error("lost")));
    EXPECT_EQ(flows.log, std::vector<std::string>{"a lost"});

    flows.Fail().Forget();
    Frames(2);
    auto complaints = TakeComplaints();
    ASSERT_EQ(complaints.size(), 1u);
    EXPECT_NE(complaints[0].find("no answer"), std::string::npos);
}

TEST_F(Lifetimes, WorkersAnswerOnTheMainLoop)
{
    auto main = std::this_thread::get_id();
    auto task = OnWorker([main] { return std::this_thread::get_id() != main; });
    EXPECT_FALSE(task.IsDone());
    Frames(1);
    ASSERT_TRUE(task.IsDone());
    EXPECT_TRUE(task.Result());
}

TEST_F(Lifetimes, TheEndThrowsAwayWhatStillWaits)
{
    int open = 0;
    New<Flows>()->Outer(&open).Forget();
    New<Flows>()->Waiting(&open).Forget();
    Frames(1);
    EXPECT_EQ(open, 3);
    world.Close();
    EXPECT_EQ(open, 0);
}

// ---- Routines

struct Shower : Component {
    std::vector<std::string> log;
    int* taken = nullptr;
    Routine Show()
    {
        struct Guard { int* taken; ~Guard() { --*taken; } } guard{taken};
        ++*taken;
        log.push_back("first segment");
        co_await NextFrame();
        SetActive(false);
        log.push_back("still runs");
        co_await NextFrame();
        log.push_back("never");
    }
    Routine Inner()
    {
        co_await Seconds(0.5);
        log.push_back("inner");
    }
    Routine Nested()
    {
        co_await Inner();
        log.push_back("outer");
        throw std::runtime_error("broken");
    }
    Routine After(RoutineHandle other)
    {
        co_await other;
        log.push_back("after");
    }
};

TEST_F(Lifetimes, ARoutineEndsWhereItStandsWhenItsObjectIsDeactivated)
{
    int taken = 0;
    auto shower = OnStage<Shower>();
    shower->taken = &taken;
    auto routine = shower->StartRoutine(shower->Show());
    EXPECT_EQ(taken, 1);
    Frames(3);
    EXPECT_EQ(shower->log, (std::vector<std::string>{"first segment", "still runs"}));
    EXPECT_TRUE(routine->IsDone());
    EXPECT_EQ(taken, 0);
    EXPECT_TRUE(shower->StartRoutine(shower->Inner())->IsDone());
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(Lifetimes, RoutinesFollowEachOtherAlsoAfterAFailure)
{
    auto shower = OnStage<Shower>();
    auto first = shower->StartRoutine(shower->Nested());
    shower->StartRoutine(shower->After(first));
    clocks.SetScale(0);
    Pass(1);
    EXPECT_TRUE(shower->log.empty()) << "game time stood still";
    clocks.SetScale(1);
    Pass(0.6);
    EXPECT_EQ(shower->log, (std::vector<std::string>{"inner", "outer", "after"}));
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

// ---- The order of a life and of a frame

std::vector<std::string> journal;

struct Recorder : Component {
    void Note(const char* what) { journal.push_back(Name() + " " + what); }
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnFirstFrame() override { Note("first"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override { Note("destroyed"); }
};
struct Worker : Recorder {
    void Update() override { Note("update"); }
    void LateUpdate() override { Note("late"); }
};

TEST_F(Lifetimes, HooksRunInTheOrderOfALife)
{
    journal.clear();
    auto tree = New<SceneObject>("a");
    tree->Add<Worker>();
    auto below = New<SceneObject>("b");
    below->Add<Recorder>();
    below->SetActive(false);
    below->SetParent(tree);
    EXPECT_TRUE(journal.empty()) << "a tree that isn't on the stage runs nothing";
    auto a = world.Enter(tree);
    Frames(1);
    a->Find("b")->SetActive(true);
    Frames(1);
    a->Destroy();
    Frames(2);
    EXPECT_EQ(journal, (std::vector<std::string>{"a created", "a enabled", "a first", "a update", "a late", "b created", "b enabled",
        "b first", "a update", "a late", "a update", "a late", "a disabled", "b disabled", "a destroyed", "b destroyed"}));
}

TEST_F(Lifetimes, ADuplicateThatDestroysItselfNeverStarts)
{
    struct Duplicate : Worker {
        void OnCreated() override { Destroy(); }
    };
    journal.clear();
    world.Create("twin")->Add<Duplicate>();
    Frames(3);
    EXPECT_EQ(journal, (std::vector<std::string>{"twin enabled", "twin disabled", "twin destroyed"}));
}

TEST_F(Lifetimes, WhatCantBeCreatedGoesWithItsObject)
{
    struct Half : Worker {
        void OnCreated() override { throw std::runtime_error("the other half is missing"); }
    };
    journal.clear();
    auto table = world.Create("table");
    EXPECT_FALSE(table->Add<Half>());
    EXPECT_TRUE(table->Add<Recorder>());
    Frames(2);
    EXPECT_FALSE(table);
    EXPECT_EQ(journal, (std::vector<std::string>{"table created", "table enabled", "table disabled", "table destroyed"}));
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(Lifetimes, NothingIsLeftOfAHundredPopups)
{
    auto before = loop.WaitingCount();
    for(int i = 0; i < 100; ++i) {
        auto popup = OnStage<Popup>();
        auto answer = New<Feature>()->Ask(popup);
        if(i % 2) popup->Answer(i);
        else popup->Destroy();
        Frames(4);
        EXPECT_TRUE(answer.IsDone());
    }
    EXPECT_EQ(loop.WaitingCount(), before);
    EXPECT_TRUE(world.Roots().empty());
}

// ---- Places

TEST_F(Lifetimes, AMovedChildKeepsItsPlaceInTheWorld)
{
    auto left = world.Create("left"), right = world.Create("right");
    left->SetPosition({100, 0});
    right->SetPosition({-50, 20});
    right->SetTurn(90);
    right->SetScale(2);
    auto ball = world.Create("ball", left);
    ball->SetPosition({10, 5});
    ball->SetParent(right, SceneObject::Keep::World);
    EXPECT_NEAR(ball->WorldPosition().x, 110, 1e-3);
    EXPECT_NEAR(ball->WorldPosition().y, 5, 1e-3);
    EXPECT_NEAR(ball->WorldTurn(), 0, 1e-3);
    EXPECT_NEAR(ball->WorldScale().x, 1, 1e-4);
}

}
