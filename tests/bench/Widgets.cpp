/*
 * Measures a series of scenes in one process and one window. Most of them begin with a fresh
 * world, warm up for some frames and then hand a frame function to Least, which gives the time per
 * call. The replaced operator new counts allocations, so that the heap use of a still frame can be
 * printed too. The walk comes first, while this process has neither a window nor a world of its
 * own.
 */
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/Screen.h"
#include "engine/Template.h"
#include "engine/Window.h"
#include "tests/support/BusyRound.h"
#include "tests/support/NamesList.h"
#include <atomic>
#include <ctime>
#include <new>

using namespace engine;

double RoundsPerSecond();
void PrintWalk();

// Measures the engine on its busiest screen. Prints one figure per line: name, value, unit.
namespace {

// Atomic, because operator new may run on any thread.
std::atomic<long> allocations = 0;

// The clock decides what counts: CLOCK_MONOTONIC takes passing time, the others the processor time
// of this thread or of the whole process.
double Milliseconds(clockid_t clock)
{
    timespec now;
    clock_gettime(clock, &now);
    return double(now.tv_sec) * 1000 + double(now.tv_nsec) / 1e6;
}

// Takes the fastest of several rounds, because other processes only add time.
template<class F> double Least(int frames, const F& frame, clockid_t clock = CLOCK_THREAD_CPUTIME_ID)
{
    // Starts above any real time. Least(100, frame) calls frame 1000 times and returns the best
    // mean of a hundred calls.
    double least = 1e9;
    for(int round = 0; round < 10; ++round) {
        double start = Milliseconds(clock);
        for(int i = 0; i < frames; ++i) frame();
        least = std::min(least, (Milliseconds(clock) - start) / frames);
    }
    return least;
}

}

// Replaces the operator for the whole program. Memory comes from malloc, so both forms of delete
// below have to use free.
void* operator new(std::size_t size)
{
    ++allocations;
    if(auto memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

int main()
{
    Log::SetLeast(LogLevel::Warning); // the owl logs each of its decisions
    PrintWalk();
    window.Open("bench", 1280, 720, true);
    // Reopens the world, so that objects of the former measurement don't weigh on the next one.
    auto begin = [] {
        world.Close();
        world.Open();
        clocks.Step(639'030'816'000'000'000);
        screen.Open();
    };
    auto still = [] { world.Frame(1 / 60.); };
    {
        begin();
        BusyRound round;
        auto play = [&] { round.Play(); world.Frame(1 / 60.); };
        for(int i = 0; i < 20; ++i) play();
        // The environment variable PICTURE names a file for a picture of the busy screen. It has
        // to be taken here, as long as frames are still drawn.
        if(auto path = std::getenv("PICTURE")) window.Picture().SavePng(path);
        auto frame = [&] { play(); window.Present(); };
        // Wall time, because drawing uses other threads.
        fmt::print("busy_round_frame {:.2f} ms\n", Least(100, frame, CLOCK_MONOTONIC));

        // From here on frames only update, so the processor time of this thread is the right
        // measure.
        world.onDraw = {};
        for(int i = 0; i < 1000; ++i) play();
        fmt::print("busy_round_update {:.4f} ms\n", Least(2000, play));
        fmt::print("still_round_update {:.4f} ms\n", Least(2000, still));
        // 250 allocations in these hundred frames would be printed as 2.5.
        long before = allocations;
        for(int i = 0; i < 100; ++i) still();
        fmt::print("still_round_allocations {} per frame\n", double(allocations - before) / 100);
    }
    {
        begin();
        world.onDraw = {};
        auto crowd = world.Create("crowd");
        crowd->Add<Panel>();
        for(int i = 0; i < 10'000; ++i) {
            auto object = world.Create("one", crowd);
            // Fills a grid of 100 by 100: object 1234 stands at 34, 12.
            object->SetPosition({float(i % 100), float(i / 100)});
            object->Add<Sprite>()->SetPicture("tick");
        }
        for(int i = 0; i < 10; ++i) still();
        fmt::print("ten_thousand_still {:.4f} ms\n", Least(200, still));
        auto last = crowd->Children().back();
        // Walks through x = 0 to 6 and starts again, so the position changes at each call.
        auto move = [&] { last->SetPosition({last->Position().x > 5 ? 0 : last->Position().x + 1, 0}); still(); };
        fmt::print("one_of_ten_thousand_moves {:.4f} ms\n", Least(200, move));
        auto blink = [&] { last->SetActive(!last->IsActive()); still(); };
        fmt::print("one_of_ten_thousand_blinks {:.4f} ms\n", Least(200, blink));
    }
    {
        begin();
        world.onDraw = {};
        auto place = world.Create("place");
        Mould day("popups/gift_day");
        // The frame's mould is made anew at each call, the day's only once. 19 days of five
        // widgets are 95 of the hundred. The second still frame includes the cost of removing the
        // popup.
        auto open = [&] {
            auto made = Instantiate(Mould("popups/frame"), place);
            for(int i = 0; i < 19; ++i) AddChild(day, made); // five widgets each
            still();
            made->Destroy();
            still();
        };
        // Once outside the measurement, so that first-time loading doesn't count.
        open();
        fmt::print("popup_of_100_widgets {:.3f} ms\n", Least(20, open));
    }
    // Two lengths show whether the cost of a frame grows with the list.
    for(int count : {10, 1000}) {
        begin();
        world.onDraw = {};
        Templates::AddPack("bench", [](const std::string&) { return bingo::NamesList::Markup; });
        auto list = Instantiate(Template<bingo::NamesList>("bench/friends"));
        std::vector<std::string> names;
        for(int i = 0; i < count; ++i) names.push_back(fmt::format("Friend {}", i));
        list->AddItems(names);
        list->ResetScrollView();
        still();
        float way = 0;
        // 314 steps of 0.02 are 6.28, one full wave, so each round of Least ends about where it
        // began and the list doesn't drift away.
        auto scroll = [&] { list->GetBelow<ScrollView>()->MoveBy({0, std::sin(way += 0.02f) * 20}); still(); };
        fmt::print("scroll_{}_friends {:.4f} ms\n", count, Least(314, scroll));
        fmt::print("still_{}_friends {:.4f} ms\n", count, Least(314, still));
    }
    {
        world.Close();
        world.Open();
        screen.Open();
        Files::SetDataFolder(std::filesystem::temp_directory_path() / "night-fair-bench");
        // Skips the question for consent.
        preferences.SetString("PrivacyPolicyData", R"({"GDPRConsent": true, "PrivacyPolicyVersion": 1})");
        double start = Milliseconds(CLOCK_MONOTONIC);
        // The task runs on inside the frames of the loop below, which ends only when the lobby is
        // the active scene.
        world.LoadScene("Start").Forget();
        while(world.ActiveScene() != "BingoLobby") world.Frame(1 / 60.);
        still();
        fmt::print("start_to_lobby {:.0f} ms\n", Milliseconds(CLOCK_MONOTONIC) - start);
        auto quiet = [] {
            world.Frame(1 / 60.);
            window.Present();
        };
        for(int i = 0; i < 600; ++i) quiet();
        // Least gives milliseconds per frame, over all threads. Sixty frames make a second, so 0.5
        // ms becomes 30.
        fmt::print("quiet_lobby {:.0f} ms of processor time a second\n", Least(60, quiet, CLOCK_PROCESS_CPUTIME_ID) * 60);
    }
    fmt::print("rounds_a_second {:.0f}\n", RoundsPerSecond());
    world.Close();
    window.Close();
}
