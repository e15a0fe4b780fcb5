#include "application/PlayWords.h"
#include "engine/Atlas.h"
#include "engine/Loop.h"
#include "engine/Random.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "engine/World.h"
#include "ui/LoadingScreen.h"
#include <sys/wait.h>

using namespace engine;

namespace {

using Times = std::vector<double>; // of each frame, in milliseconds

// Plays a new player's first round, and draws every frame. Frames behind the loading screen don't count.
void Walk(const Files::Path& folder)
{
    Files::SetDataFolder(folder / "data");
    engine::random.Seed(5);
    window.Open("bench", 1280, 720, true);
    screen.Open();
    screen.patience = 20;
    Pages::TakeMemory();
    PlayScript script(Files::Read("tests/play/first-round.play"), folder);
    bingo::AddGameWords(script, "tests/play");
    script.Do("date 2026-03-14");
    std::string times;
    script.IsWatched = true;
    script.Frame = [&](double seconds) {
        loop.FinishWork(); // a real device has time for this between two frames
        auto begin = std::chrono::steady_clock::now();
        world.Frame(seconds);
        window.Present();
        std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begin;
        auto cover = bingo::LoadingScreen::Instance();
        times += fmt::format("{:.3f} ", cover && !cover->IsShowing() ? taken.count() : 0);
    };
    if(!script.Run()) throw std::runtime_error("the walk can't be finished");
    Files::Write(folder / "times", times);
    world.Close();
    window.Close();
}

Times WalkInOwnProcess() // so that nothing is loaded or cached before
{
    auto folder = std::filesystem::temp_directory_path() / fmt::format("night-fair-walk-{}", getpid());
    std::filesystem::create_directories(folder / "data");
    if(auto child = fork()) waitpid(child, nullptr, 0);
    else {
        Walk(folder);
        std::_Exit(0); // without destructors that belong to the parent process
    }
    std::istringstream text(Files::Read(folder / "times"));
    std::filesystem::remove_all(folder);
    return {std::istream_iterator<double>(text), {}};
}

}

// Takes the fastest of several walks for each frame, because other processes only add time.
void PrintWalk()
{
    auto frames = WalkInOwnProcess();
    for(int walk = 1; walk < 3; ++walk) {
        auto again = WalkInOwnProcess();
        frames.resize(std::min(frames.size(), again.size()));
        for(std::size_t i = 0; i < frames.size(); ++i) frames[i] = std::min(frames[i], again[i]);
    }
    std::sort(frames.begin(), frames.end());
    fmt::print("walk_worst_frame {:.1f} ms\n", frames.back());
    fmt::print("walk_999_of_1000_frames {:.1f} ms\n", frames[frames.size() * 999 / 1000]);
}
