#include "application/PlayWords.h"
#include "core/Configuration.h"
#include "engine/Atlas.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/Random.h"
#include "engine/Screen.h"
#include "engine/Sound.h"
#include "engine/SvgDrawing.h"
#include "engine/Window.h"
#include "engine/World.h"
#include "tutorial/TutorialController.h"
#include <iostream>

using namespace engine;

namespace {

struct Options {
    std::string script, picture, pictures, data, date;
    int width = 1280, height = 720;
    bool isHeadless = false;
    std::optional<std::uint64_t> seed;
    std::optional<std::string> edition;
};

constexpr auto Title = "Night Fair Bingo";
constexpr auto Usage =
    "game [--play SCRIPT] [--pictures FOLDER] [--picture FILE] [--size WIDTHxHEIGHT] [--seed NUMBER] [--date YYYY-MM-DD] [--data FOLDER] "
    "[--edition NAME] [--headless]\n";

// Scripts begin with an empty profile, so that they never change the real one on this machine.
Files::Path NewPlayersFolder()
{
    auto folder = std::filesystem::temp_directory_path() / fmt::format("night-fair-script-{}", getuid());
    std::filesystem::remove_all(folder);
    return folder;
}

// The reason tells the player what he can do. Without a window, he reads it in the terminal.
int Fail(const std::string& reason)
{
    LogError("the game can't go on: {}", reason);
    window.ShowError(Title, reason);
    return 1;
}

std::optional<Options> Read(int count, char** words)
{
    Options options;
    for(int i = 1; i < count; ++i) {
        std::string word = words[i];
        if(word == "--headless") {
            options.isHeadless = true;
            continue;
        }
        if(++i >= count) return {};
        std::string value = words[i];
        if(word == "--play") options.script = value;
        else if(word == "--picture") options.picture = value;
        else if(word == "--pictures") options.pictures = value; // the script's pictures; by default, they are saved beside it
        else if(word == "--data") options.data = value;
        else if(word == "--date") options.date = value; // the script's first day; by default, today
        else if(word == "--edition") options.edition = value;
        else if(word == "--seed") options.seed = std::strtoull(value.c_str(), nullptr, 10);
        else if(word != "--size" || std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) != 2) return {};
    }
    return options;
}

void Open(const Options& options)
{
    window.Open(Title, options.width, options.height, options.isHeadless);
    if(!Files::LockDataFolder()) throw std::runtime_error("The game is open already.");
    preferences.HasKey(""); // reads the preferences now, so that an unreadable file is reported first
    screen.Open();
    screen.SetPixelSize(window.PixelSize());
    if(options.isHeadless) return;
    // When the player logs out, the display goes away, and the display's library ends the program in the middle of a frame.
    // Nothing can be taken apart then.
    std::atexit([] { if(window.IsOpen()) std::_Exit(1); });
    if(auto owl = Resources::Find("sprites/owl/owl.svg")) window.SetIcon(SvgDrawing(*owl, 122, 128).Finish());
    Pages::TakeMemory();
    sound.Open();
    screen.patience = 20;
}

void RunGame()
{
    bingo::TutorialController::MeetsNewcomers = true;
    auto start = world.LoadScene("Start");
    auto last = std::chrono::steady_clock::now();
    while(!world.IsQuitting()) {
        window.WaitWhileHidden(); // out of sight the game stands still, as on a phone
        auto now = std::chrono::steady_clock::now();
        world.Frame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
        window.Present();
        if(start.IsFailed()) start.Result();
    }
}

// False if the script failed.
bool RunScript(const Options& options, const Files::Path& folder)
{
    PlayScript script(Files::Read(options.script), options.pictures.empty() ? folder : Files::Path(options.pictures));
    script.IsWatched = !options.isHeadless;
    bingo::AddGameWords(script, folder);
    if(!options.date.empty()) script.Do("date " + options.date);
    return script.Run();
}

}

int main(int count, char** words)
try {
    auto options = Read(count, words);
    if(!options) {
        std::cerr << Usage;
        return 2;
    }
    bool isPlayed = !options->script.empty();
    auto scriptFolder = Files::Path(options->script).parent_path();
    if(isPlayed && options->data.empty()) options->data = NewPlayersFolder();
    if(!options->data.empty()) Files::SetDataFolder(options->data);
    engine::random.Seed(options->seed.value_or(std::uint64_t(std::chrono::system_clock::now().time_since_epoch().count())));
    bingo::SetLayers(options->edition.value_or(bingo::Configuration::Instance().edition), scriptFolder);
    Open(*options);

    int result = 0;
    if(!isPlayed) RunGame();
    else if(!RunScript(*options, scriptFolder)) result = 1;
    if(!world.QuitReason().empty()) result = Fail(world.QuitReason());
    if(!options->picture.empty()) window.Picture().SavePng(options->picture);
    world.Close();
    sound.Close();
    window.Close();
    return result;
}
catch(const std::exception& failure) {
    world.Close();
    return Fail(failure.what());
}
