/*
 * Gives play scripts the words of this game, so that a script can prepare a player, walk through
 * the scenes and play rounds without a person. AddGameWords ties each word to a function, and the
 * script calls it with the rest of the line as text. Words that need a running game start it
 * themselves through BeginAgain, mostly by way of GoToLobby. The functions act on the live
 * singletons and let time pass through the script, since loading and popups take several frames. A
 * step that can't be reached throws, which keeps a script from going on in the wrong place.
 */
#include "application/PlayWords.h"
#include "application/PopupSamples.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/TagConfigProvider.h"
#include "engine/Button.h"
#include "engine/Preferences.h"
#include "engine/Resources.h"
#include "engine/Screen.h"
#include "engine/World.h"
#include "lobby/GameLoader.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "round_ui/GameController.h"
#include "services/PushMessages.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialPopup.h"
#include "ui/MessagePopup.h"

namespace bingo {

void SetLayers(const std::string& edition, const Files::Path& scriptFolder)
{
    Configuration::CurrentEdition = edition;
    std::vector<Files::Path> layers;
    if(!scriptFolder.empty()) layers.push_back(scriptFolder);
    if(!edition.empty()) layers.push_back(Resources::Folder() / "editions" / edition);
    // The edition's folder was added last, so back() is that folder here. Without an edition there
    // is nothing to look for, and with both arguments empty the list of layers is simply cleared.
    if(!edition.empty() && !Files::Exists(layers.back())) throw std::runtime_error("there is no edition " + edition);
    Resources::SetLayers(layers);
    Templates::Forget();
}

namespace {

// ---- Preparing the player's state

// Starts the game for a player who has already given his consent.
void BeginAgain(PlayScript& script)
{
    // Lets every word call this without harm, as only the first call starts the game.
    if(script.HasBegun()) return;
    preferences.SetString("PrivacyPolicyData", R"({"GDPRConsent": true, "PrivacyPolicyVersion": 1})");
    script.Begin();
    // The setters in Needs use Player::Instance() without a test, so the player has to be there
    // and initialized first.
    script.Waits([] { return Player::Instance() && Player::Instance()->IsInitialized(); });
}

// The level's fraction is the progress towards the next one.
void SetLevel(Player& player, double level)
{
    auto& levels = GameContext::BingoConfig->LevelsConfig;
    auto mode = player.ExperienceMode();
    // For the level 3.5, if level 3 needs 200 points, this gives 0.5 * 200 = 100 points, and the
    // level is set to 3. A whole number gives 0 points. The points go to the VIP or the classic
    // fields, depending on the mode the player is in now.
    auto points = std::int64_t((level - std::floor(level)) * levels.GetRequestExpForLevelUp(mode, int(level)));
    auto& experience = player.Experience();
    bool isVIP = mode == XPMode::VIP;
    experience.Set(isVIP ? &ExperienceFields::ValueVIP : &ExperienceFields::Value, points);
    isVIP ? experience.SetLevelVIP(int(level)) : experience.SetLevel(int(level));
}

// The words that prepare the player, each with its setter. The script's number comes as a double
// because a level may have a fraction; the others cut it off. The stars are written straight into
// the inventory, so OnChanged has to be called by hand. For eliteSpins the number is passed to an
// adding call, not to a setter.
const std::map<std::string, void (*)(Player&, double)> Needs{
    {"level", &SetLevel},
    {"coins", [](Player& player, double count) { player.SetCoins(std::int64_t(count)); }},
    {"chips", [](Player& player, double count) { player.SetBingo(std::int64_t(count)); }},
    {"keys", [](Player& player, double count) { player.SetKeys(std::int64_t(count)); }},
    {"magicBalls", [](Player& player, double count) { player.SetMagicBalls(std::int64_t(count)); }},
    {"extraTimes", [](Player& player, double count) { player.SetExtraTimes(std::int64_t(count)); }},
    {"stars", [](Player& player, double count) { player.StickerInventory().Stars = std::int64_t(count), player.StickerInventory().OnChanged(); }},
    {"eliteSpins", [](Player& player, double count) { player.AddEliteSpins(std::int64_t(count), "", false); }},
    {"rounds", [](Player& player, double count) { player.Statistic().Set(&PlayerStatistic::RoundsPlayed, int(count)); }},
};

// Merges one JSON tree into another. Lists are replaced as a whole.
void Merge(boost::json::value& into, const boost::json::value& other)
{
    // A key that is new to the target is created as null, which is no object, so it takes the
    // other value whole. Merging {"a": {"l": [3]}} into {"a": {"x": 1, "l": [1, 2]}} gives {"a":
    // {"x": 1, "l": [3]}}.
    if(!into.is_object() || !other.is_object()) into = other;
    else for(auto& [key, value] : other.as_object()) Merge(into.as_object()[key], value);
}

// Stores the script's configuration as if the game had downloaded it.
void TakeConfiguration(PlayScript& script, const Files::Path& file)
{
    // The shipped tags are the base, so the script's file needs to hold only what differs. It is
    // read before the restart, so a file that can't be read stops the script before anything is
    // stored.
    boost::json::value tags = ReadShippedTagConfig();
    Merge(tags, ParseJson(Files::Read(file)));
    script.Restart();
    std::filesystem::create_directories(Files::DataFolder());
    Files::Write(Files::DataFolder() / "config.data", WriteJson(tags));
    preferences.SetString("ConfigFile", file.filename().string());
}

// ---- Where the player goes

// Goes on until the player is in the lobby and has closed all popups.
void GoToLobby(PlayScript& script)
{
    // How many seconds nothing may get in the way before the lobby counts as reached. Popups can
    // follow each other with short gaps, so one look at a free lobby isn't enough.
    constexpr double Calm = 1.5;
    BeginAgain(script);
    auto isOnTheWay = [] { return world.ActiveScene() == Scene::Start || ScenesManager::Instance()->IsLoading(); };
    auto isInTheWay = [&] { return world.ActiveScene() != "BingoLobby" || PopupsManager::Instance()->HasPopup(); };
    for(int tries = 0; tries < 40; ++tries) {
        script.Waits([&] { return !isOnTheWay(); });
        // Waits tells whether its condition came true in time. Here the condition is an obstacle,
        // so false is the good result: the lobby stayed free for the whole time.
        if(!script.Waits(isInTheWay, Calm)) return;
        // The order matters. A lesson is followed and the question about leaving is answered by
        // quitting; the back key is only for whatever remains, be it another popup or a room.
        if(auto lesson = PopupsManager::Instance()->FindPopup<TutorialPopup>()) lesson->Follow();
        else if(auto question = PopupsManager::Instance()->FindPopup<ConfirmGameExitPopupController>()) question->OnQuitClick();
        // From another lobby.
        else if(ScenesManager::Instance()->IsLobby() && !PopupsManager::Instance()->HasPopup()) ScenesManager::Instance()->LoadLobby();
        else screen.ReleaseBackKey();
        script.Pass(1);
    }
    throw std::runtime_error("he doesn't get there");
}

// Closes one popup after the other until the player sees this object.
void GoOnto(PlayScript& script, const std::string& name)
{
    for(int tries = 0; tries < 40; ++tries) {
        if(script.Waits([&] { return script.Sees(name); }, 2)) return;
        // The back key is pressed only while a popup is open, since otherwise it could leave the
        // scene itself. With 40 tries of 2 seconds, this gives up after about 80 seconds.
        if(PopupsManager::Instance()->HasPopup()) screen.ReleaseBackKey();
    }
    throw std::runtime_error("it doesn't come");
}

void GoIntoRoom(PlayScript& script, const std::string& name)
{
    GoToLobby(script);
    auto& rooms = *GameContext::GameFlow;
    auto room = rooms.GetGameByName(name);
    if(!room) throw std::runtime_error("there is no such room");
    // Whether the room is a VIP room follows from its being in the VIP list, where the same object
    // is looked for by its pointer.
    bool isVIP = std::ranges::find(rooms.GamesVIP(), room.Get(), &Held<Game>::Get) != rooms.GamesVIP().end();
    // Nobody waits for this task, so the arrival is recognised by the GameController that exists
    // once the room is there.
    New<GameLoader>()->Load(room, isVIP ? XPMode::VIP : XPMode::Classic, 0, false).Forget();
    if(!script.Waits([] { return bool(GameController::Instance()); })) throw std::runtime_error("he doesn't get there");
}

// Opens a test scene from the running game.
void Visit(PlayScript& script, const std::string& name)
{
    GoToLobby(script);
    Scene scene;
    scene.Name = name;
    ScenesManager::Instance()->LoadCustomScene(scene);
    script.Waits([] { return !ScenesManager::Instance()->IsLoading(); });
}

// Comes back on each of the next days, collects the gift, and spins the wheel.
void ComeDaily(PlayScript& script, const std::string& days)
{
    // Each day ends in the lobby, so that the next one starts from the same place. "3" plays three
    // days, and "0" does nothing.
    for(int day = std::stoi(days); day > 0; --day) {
        for(auto line : {"later 1 day", "tap gift", "tap collect", "tap gift/continue"}) script.Do(line);
        GoOnto(script, "spinButton");
        for(auto line : {"tap spinButton", "until bonus_wheel/collectButton"}) script.Do(line);
        GoToLobby(script);
    }
}

void TakeCards(PlayScript& script, const std::string& count)
{
    // Some rooms ask for the patterns before they offer cards, so this waits for whichever comes
    // first. The count is part of the button's name: "2" taps "card2".
    script.Waits([&] { return script.Sees("standardPatterns") || script.Sees("card" + count); });
    if(script.Sees("standardPatterns")) script.Do("tap standardPatterns");
    script.Do("tap card" + count);
    if(!script.Waits([] { return GameController::Instance()->InPlay(); })) throw std::runtime_error("the round doesn't begin");
}

// ---- Playing rounds

// Daubs called numbers, uses power-ups and claims bingos.
void PlayCalled(BingoRound& round)
{
    for(int card = 0; card < int(round.Cards().size()); ++card) {
        auto& data = round.Cards()[std::size_t(card)].data;
        // The numbers come from this very card, so Find has a result for each. InPlay is asked
        // again before each tap and claim, because the one before may have ended the round.
        for(int number : data.GetNumbers())
            if(auto& cell = data.At(*data.Find(number)); round.InPlay() && cell.numberWasCalled && !cell.clickedPosition)
                round.Tap(card, *data.Find(number));
        if(round.InPlay() && round.HasBingo(data, false)) round.Claim(card);
    }
    // Comes once in each pass, after all cards have been daubed.
    round.UsePowerUp();
}

// The owl may ask something before the end of a round. The answer is no.
void DeclineOwl()
{
    auto popup = PopupsManager::Instance()->GetCurrentPopup();
    auto no = popup && popup->Name().starts_with("companion") ? popup->Owner().Find("no") : nullptr;
    if(no && no->IsActive()) no->Get<Button>()->OnClick();
}

// Plays for this many seconds, or until the present or next round has ended.
void PlayRound(PlayScript& script, const std::string& seconds, void (*play)(BingoRound&))
{
    constexpr double Longest = 600;
    // Time is counted in steps of half a second, so "2" gives four passes. Without a number the
    // limit is 600 seconds, and reaching it is an error; with a number it is the normal end.
    for(double left = seconds.empty() ? Longest : std::stod(seconds); left > 0; left -= 0.5) {
        auto room = GameController::Instance();
        // Having no room or no bought cards is the sign that the round is over. Cards that are
        // bought but not yet in play mean that it is still to begin, so the loop just waits.
        if(!room || !room->HasBoughtCards()) return;
        if(room->InPlay()) {
            play(*room->Round());
            DeclineOwl();
        }
        script.Pass(0.5);
    }
    if(seconds.empty()) throw std::runtime_error("the round doesn't end");
}

// Lets the first card win now, with as many magic balls as it needs.
void Win(PlayScript& script)
{
    auto room = GameController::Instance();
    if(!room || !room->InPlay()) throw std::runtime_error("there is no round");
    auto round = room->Round();
    // A reference and not a copy, so that HasBingo below sees what each ball has changed.
    auto& card = round->Cards().front();
    auto hasWon = [&] { return !round->UserPlacesNumbers().empty(); };
    // Goes through the card's numbers in order, one ball each, and stops at the first win. The
    // short wait after each ball gives the claim time to count, so that no more balls are dropped
    // than needed.
    for(int number : card.data.GetNumbers()) {
        round->DropMagicBall(0, *card.data.Find(number));
        if(round->InPlay() && round->HasBingo(card.data, false)) round->Claim(0);
        if(script.Waits(hasWon, 0.1)) return;
    }
    if(!script.Waits(hasWon)) throw std::runtime_error("no bingo came of it"); // collected things may still be flying
}

// Opens and closes every popup, and checks that it leaves no objects behind.
void WalkPopups(PlayScript& script, bool takesPictures)
{
    auto& popups = *PopupsManager::Instance();
    for(auto& path : popups.AllPopups()) {
        int left = 0; // the first time, shared objects may stay; the lobby also changes meanwhile
        // Each popup is opened at least twice, and the count that decides is that of the latest
        // opening. If the second leaves 3 objects and the third none, the popup passes; if the
        // fifth still leaves some, it fails.
        for(int times = 0; times < 2 || left > 0; ++times) {
            if(times == 5) throw std::runtime_error(fmt::format("{} leaves {} objects behind each time", path, left));
            bool isFirst = times == 0;
            int formerCount = Object::Count();
            auto popup = ShowSample(path);
            script.Pass(takesPictures ? 0.6 : 0.05);
            if(takesPictures && isFirst) script.Save(Files::Path(path).filename());
            // The flag is true for the first opening and false for the later ones, so both ways of
            // hiding are used.
            if(popup) popups.HidePopup(popup, isFirst);
            // The reference turns empty once the popup is gone. It gets up to 60 frames, about one
            // second, and if it is still there after that, it counts as a popup that can't be
            // left.
            for(int frames = 0; popup && frames < 60; ++frames) script.Pass(1 / 60.);
            script.Pass(0.05);
            if(popup) throw std::runtime_error(path + " can't be left");
            left = Object::Count() - formerCount;
        }
    }
}

}

void AddGameWords(PlayScript& script, const Files::Path& scriptFolder)
{
    // The words keep a reference to the script, so it has to outlive them. The setter and the
    // folder are copied, as the loop and this call end before a word is used.
    for(auto& [name, set] : Needs)
        script.Add(name, [&script, set = set](auto& value) {
            BeginAgain(script);
            set(*Player::Instance(), std::stod(value));
        });
    script.Add("config", [&script, scriptFolder](auto& file) { TakeConfiguration(script, scriptFolder / file); });
    script.Add("edition", [&script, scriptFolder](auto& name) {
        // The running game is left before the layers change, so that it doesn't mix resources of
        // two editions.
        script.Restart();
        SetLayers(name, scriptFolder);
    });
    // Only sets a flag and doesn't start the game, so it belongs before the words that do.
    script.Add("tutorial", [](auto&) { TutorialController::MeetsNewcomers = true; });

    script.Add("lobby", [&script](auto&) { GoToLobby(script); });
    script.Add("room", [&script](auto& name) { GoIntoRoom(script, name); });
    script.Add("visit", [&script](auto& name) { Visit(script, name); });
    script.Add("days", [&script](auto& count) { ComeDaily(script, count); });
    script.Add("cards", [&script](auto& count) { TakeCards(script, count); });
    script.Add("onto", [&script](auto& name) { GoOnto(script, name); });
    script.Add("back", [&script](auto&) {
        screen.ReleaseBackKey();
        script.Pass(0.5);
    });

    script.Add("play", [&script](auto& seconds) { PlayRound(script, seconds, &PlayCalled); });
    // The empty function leaves the cards alone, but PlayRound still declines the owl's questions,
    // which could otherwise hold up the round.
    script.Add("watch", [&script](auto& seconds) { PlayRound(script, seconds, [](BingoRound&) {}); });
    script.Add("win", [&script](auto&) { Win(script); });
    script.Add("message", [&script](auto& data) {
        PushMessages::Instance()->Received({FromJson<std::map<std::string, std::string>>(data), true});
        script.Pass(0.1);
    });
    // Only the exact word "pictures" saves images; anything else just runs the check.
    script.Add("popups", [&script](auto& pictures) { WalkPopups(script, pictures == "pictures"); });
}

}
