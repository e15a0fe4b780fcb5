#include "core/Configuration.h"
#include "engine/Clocks.h"
#include "engine/Log.h"
#include "engine/PlayScript.h"
#include "engine/Preferences.h"
#include "engine/Random.h"
#include "engine/Resources.h"
#include "engine/Screen.h"
#include "engine/Sound.h"
#include "engine/Window.h"
#include "engine/World.h"
#include "round_ui/GameController.h"
#include "tutorial/TutorialController.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"
#include <iostream>

using namespace engine;

namespace {

struct Options {
    std::string script, picture, pictures, data;
    int width = 1280, height = 720;
    bool isHeadless = false;
    std::optional<std::uint64_t> seed;
    std::optional<std::string> edition;
};

constexpr auto Title = "Night Fair Bingo";
constexpr auto Usage = "game [--play SCRIPT] [--pictures FOLDER] [--picture FILE] [--size WIDTHxHEIGHT] [--seed NUMBER] [--data FOLDER] [--edition NAME] [--headless]\n";

// The command "play 30": someone who daubs what is called, uses his power-ups and claims his bingos, until the round ends.
void PlayRound(PlayScript& script, double seconds)
{
    for(bool hasBegun = false; seconds > 0; seconds -= 0.5) {
        script.Pass(0.5);
        auto room = bingo::GameController::Instance();
        if(!room || !room->InPlay()) {
            if(hasBegun) return;
            continue;
        }
        hasBegun = true;
        auto& round = *room->Round();
        for(int card = 0; card < int(round.Cards().size()); ++card) {
            auto& data = round.Cards()[std::size_t(card)].data;
            for(int number : data.GetNumbers())
                if(auto& cell = data.At(*data.Find(number)); round.InPlay() && cell.numberWasCalled && !cell.clickedPosition) round.Tap(card, *data.Find(number));
            if(round.InPlay() && round.HasBingo(data, false)) round.Claim(card);
        }
        round.UsePowerUp();
    }
}

// The command "home": back, and back again, until the player stands in the lobby.
void GoHome(PlayScript& script)
{
    for(int tries = 0; tries < 20 && world.ActiveScene() != "BingoLobby"; ++tries) {
        screen.ReleaseBackKey();
        script.Pass(2);
        if(auto question = bingo::PopupsManager::Instance()->FindPopup<bingo::ConfirmGameExitPopupController>()) question->OnQuitClick();
    }
}

// The command "popups": each one there is opens as its template has it, is left, and gives its memory back. "popups 1" also
// takes its picture.
void WalkPopups(PlayScript& script, bool takesPictures)
{
    auto& popups = *bingo::PopupsManager::Instance();
    for(auto& path : popups.AllPopups()) {
        int left = 0; // the first may leave behind what all of its kind share, and the lobby lives on meanwhile
        for(int times = 0; times < 2 || left > 0; ++times) {
            if(times == 5) throw std::runtime_error(fmt::format("{} leaves {} objects behind each time", path, left));
            bool isFirst = times == 0;
            int formerCount = Object::Count();
            Ref<bingo::PopupController> popup;
            try { popup = popups.OpenTemplate<bingo::PopupController>(path, bingo::PopupMode::Default, [](auto&) {}); }
            catch(const Gone&) {} // it misses what its opener would have given it
            script.Pass(takesPictures ? 0.6 : 0.05);
            if(takesPictures && isFirst) script.Save(Files::Path(path).filename());
            if(popup) popups.HidePopup(popup, isFirst);
            for(int frames = 0; popup && frames < 60; ++frames) script.Pass(1 / 60.);
            script.Pass(0.05);
            if(popup) throw std::runtime_error(path + " can't be left");
            left = Object::Count() - formerCount;
        }
    }
}

// What lies over the shipped resources: the scenes that a script brings, and the edition's screens.
void SetLayers(const Options& options)
{
    std::vector<Files::Path> layers;
    if(!options.script.empty()) layers.push_back(Files::Path(options.script).parent_path());
    auto edition = options.edition.value_or(bingo::Configuration::Instance().edition);
    if(!edition.empty()) layers.push_back(Resources::Folder() / "editions" / edition);
    if(!edition.empty() && !Files::Exists(layers.back())) throw std::runtime_error("there is no edition " + edition);
    Resources::SetLayers(layers);
}

// What the player can do about it stands in the reason. Without a window he reads it where he has started the game.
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
        else if(word == "--pictures") options.pictures = value; // those of the script; else they lie beside it
        else if(word == "--data") options.data = value;
        else if(word == "--edition") options.edition = value;
        else if(word == "--seed") options.seed = std::strtoull(value.c_str(), nullptr, 10);
        else if(word != "--size" || std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) != 2) return {};
    }
    return options;
}

}

int main(int count, char** words)
try {
    auto options = Read(count, words);
    if(!options) {
        std::cerr << Usage;
        return 2;
    }
    if(!options->data.empty()) Files::SetDataFolder(options->data);
    engine::random.Seed(options->seed.value_or(std::uint64_t(std::chrono::system_clock::now().time_since_epoch().count())));

    SetLayers(*options);
    window.Open(Title, options->width, options->height, options->isHeadless);
    if(!Files::LockDataFolder()) throw std::runtime_error("it is open already");
    preferences.HasKey(""); // a file that he may not read is named here, before anything else misses it
    screen.Open();
    screen.SetPixelSize(window.PixelSize());
    if(!options->isHeadless) sound.Open();

    int result = 0;
    bingo::TutorialController::MeetsNewcomers = options->script.empty();
    if(!options->script.empty()) {
        auto folder = Files::Path(options->script).parent_path();
        PlayScript script(Files::Read(options->script), options->pictures.empty() ? folder : Files::Path(options->pictures));
        script.Add("tutorial", [](double) { bingo::TutorialController::MeetsNewcomers = true; }); // the owl leads who comes for the first time
        script.Add("play", [&](double seconds) { PlayRound(script, seconds); });
        script.Add("back", [&](double) { screen.ReleaseBackKey(); script.Pass(0.5); });
        script.Add("home", [&](double) { GoHome(script); });
        script.Add("popups", [&](double takesPictures) { WalkPopups(script, takesPictures > 0); });
        result = script.Run() ? 0 : 1;
    } else {
        auto start = world.LoadScene("Start");
        auto last = std::chrono::steady_clock::now();
        while(!world.IsQuitting()) {
            auto now = std::chrono::steady_clock::now();
            world.Frame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
            window.Present();
            if(start.IsFailed()) start.Result();
        }
    }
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
