#include "engine/Screen.h"
#include "engine/Window.h"
#include "tests/support/BusyRound.h"
#include <atomic>
#include <ctime>
#include <new>

using namespace engine;

// What the engine costs on its busiest screen. One figure a line: name, value, unit.
namespace {

std::atomic<long> allocations = 0;

double ProcessorTime()
{
    timespec now;
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1000 + double(now.tv_nsec) / 1e6;
}

// The least of several rounds: everything else is the machine's.
template<class F> double Least(int frames, const F& frame)
{
    double least = 1e9;
    for(int round = 0; round < 10; ++round) {
        double start = ProcessorTime();
        for(int i = 0; i < frames; ++i) frame();
        least = std::min(least, (ProcessorTime() - start) / frames);
    }
    return least;
}

}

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
    clocks.Step(639'030'816'000'000'000);
    screen.Open();
    screen.SetPixelSize({1280, 720});
    {
        BusyRound round;
        auto still = [] { world.Frame(1 / 60.); };
        auto play = [&] { round.Play(); world.Frame(1 / 60.); };
        for(int i = 0; i < 2000; ++i) play();
        fmt::print("busy_round_update {:.4f} ms\n", Least(2000, play));
        fmt::print("still_round_update {:.4f} ms\n", Least(2000, still));
        long before = allocations;
        for(int i = 0; i < 100; ++i) still();
        fmt::print("still_round_allocations {} per frame\n", double(allocations - before) / 100);
    }
    world.Close();
    world.Open();
    clocks.Step(639'030'816'000'000'000);
    {
        auto crowd = world.Create("crowd");
        crowd->Add<Panel>();
        for(int i = 0; i < 10'000; ++i) {
            auto object = world.Create("one", crowd);
            object->SetPosition({float(i % 100), float(i / 100)});
            object->Add<Sprite>()->SetPicture("tick");
        }
        auto still = [] { world.Frame(1 / 60.); };
        for(int i = 0; i < 10; ++i) still();
        fmt::print("ten_thousand_still {:.4f} ms\n", Least(200, still));
        auto last = crowd->Children().back();
        fmt::print("one_of_ten_thousand_moves {:.4f} ms\n", Least(200, [&] { last->SetPosition({last->Position().x > 5 ? 0 : last->Position().x + 1, 0}); world.Frame(1 / 60.); }));
    }
    world.Close();
    world.Open();
    clocks.Step(639'030'816'000'000'000);
    window.Open("bench", 1280, 720, true);
    Pages::LetGo(); // what was made without a window has no pixels
    {
        BusyRound round;
        auto play = [&] { round.Play(); world.Frame(1 / 60.); window.Present(); };
        for(int i = 0; i < 20; ++i) play();
        if(std::getenv("PICTURE")) window.Picture().SavePng(std::getenv("PICTURE"));
        fmt::print("busy_round_frame {:.2f} ms\n", Least(100, play));
    }
    world.Close();
    window.Close();
}
