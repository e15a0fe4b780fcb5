/*
 * Provides components for three trial scenes: a board of buttons that open sample popups or send
 * data, an input that turns pressed cells into a pattern number, and a generator that saves pages
 * of patterns as pictures. The board fills a map of named actions on its first frame and makes a
 * button for each; a click finds its action again by the button's name. The pattern tools share
 * one encoding, a number with one bit per cell. All of them use the running game's shared player,
 * configuration and managers, so some trials leave changes behind.
 */
#include "application/PopupSamples.h"
#include "backend/PlayFabManager.h"
#include "backend/ServerFunctions.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "engine/Button.h"
#include "engine/Class.h"
#include "engine/Files.h"
#include "engine/Grid.h"
#include "engine/Screen.h"
#include "engine/Toggle.h"
#include "engine/Window.h"
#include "engine/World.h"
#include "lobby/UnlockPopups.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "progression/QuestManager.h"
#include "progression/QuestPopups.h"
#include "round/RoundRewards.h"
#include "round_ui/NewLevelPopup.h"
#include "round_ui/PatternView.h"
#include "round_ui/RoundRewardsPopup.h"
#include "services/GameServer.h"
#include "services/TellingService.h"
#include "ui/LoadingScreen.h"
#include "ui/PopupsManager.h"

// Scenes for developers who work on patterns, popups or services. They aren't part of the game.
namespace bingo {

// ---- A table of buttons: one for each popup, with sample contents, and some for other trials

class TestBoard : public Component {
public:
    // The name of the clicked button is the key, so it must stay exactly as OnFirstFrame set it:
    // at() throws for an unknown name.
    void OnEntryClick() { entries.at(Button::Executing()->Name())(*this); }

protected:
    void OnFirstFrame() override
    {
        // The key is only the file name, so two popups with the same one in different folders
        // would share an entry. The path is copied into the action, which runs long after this
        // loop. The other keys start with "- ", which sorts them before names that begin with a
        // letter.
        for(auto& path : PopupsManager::Instance()->AllPopups()) entries[Files::Path(path).filename()] = [path](auto&) { ShowSample(path); };
        entries["- round rewards"] = [](auto&) { ShowWinLose(); };
        entries["- level up, club"] = [](auto&) {
            // The mode has to be set before the popup is opened, because the popup's look depends
            // on it.
            EnterClub();
            ShowLevelUpPopup({.Coins = 500, .Bingos = 10}, Player::Instance()->Experience().LevelVIP - 1);
        };
        entries["- new room, club"] = [](auto&) {
            EnterClub();
            ShowUnlockedLocationPopup(GameContext::GameFlow->GamesVIP().at(1), PopupMode::Default);
        };
        entries["- gift shop"] = [](auto&) { ScenesManager::Instance()->LoadKittyGiftShop(Player::Instance()->Experience().Level); };
        entries["- quest: amazing"] = [](auto&) { ShowQuestAmazingPopup(); };
        entries["- quest: completed"] = [](auto&) { ShowQuestCompletedPopup(); };
        entries["- quest: all the way"] = [](auto&) { ShowQuestAmazingCompletedPopup(); };
        entries["- quest: new room"] = [](auto&) { ShowQuestRoomUnlockedPopup(GameContext::GameFlow->ExoticGames().front()); };
        entries["- quest: a chest"] = [](auto&) {
            ShowQuestRewardPopup({{}, QuestManager::Instance()->Board(), QuestManager::Instance()->SectionReward()});
        };
        // An empty board counts as complete.
        entries["- quest: the last chest"] = [](auto&) { ShowQuestRewardPopup({{}, {}, QuestManager::Instance()->QuestCompleteReward()}); };
        // Forget lets the task run on without anyone waiting for it, so UpdateData has to report
        // its outcome itself, in the status label. This entry adds nothing to the fixed fields,
        // while the next one adds three.
        entries["- old data to the server"] = [](auto& board) { board.UpdateData({}).Forget(); };
        entries["- new data to the server"] = [](auto& board) {
            board.UpdateData({{"AutoDaubsTime", 0}, {"DaubHintsTime", 10}, {"DynamicLinks", boost::json::object()}}).Forget();
        };
        entries["- start attribution"] = [](auto& board) {
            board.attribution->Tell("start", Configuration::Instance().bundleIdentifier);
            board.status->SetText("initialized");
        };
        // Static, so the actions below can use it without a capture, and it is still there when
        // they run after this method has ended.
        static constexpr std::array Networks{"admob", "chartboost", "vungle", "applovin", "facebook", "adcolony"};
        for(auto network : Networks) entries[fmt::format("- watched {}", network)] = [network](auto& board) { board.SendWatched(network); };
        entries["- watched all"] = [](auto& board) { for(auto network : Networks) board.SendWatched(network); };
        // Runs after all entries are in, since an action added later would get no button. The map
        // is sorted, and so are the buttons.
        for(auto& [name, action] : entries) {
            auto button = Instantiate(entry, grid);
            button->SetName(name);
            button->GetBelow<Label>()->SetText(name);
            button->Get<Button>()->click.Add(this, &TestBoard::OnEntryClick);
        }
        grid->Get<Grid>()->Reposition();
        auto server = PlayFabManager::Instance();
        // The connection may have been made before this scene was opened, and then no event would
        // come any more. So the board listens first and then also asks for the present state.
        server->Connected.Add(this, &TestBoard::OnConnected);
        if(server->IsConnected()) OnConnected();
    }

private:
    void OnConnected() { status->SetText("Connected"); }

    // The network's name becomes part of the event's name, for example "ad_watched_admob". The
    // status shows what was handed over, not whether it arrived.
    void SendWatched(const std::string& network)
    {
        auto name = "ad_watched_" + network;
        attribution->Tell("event", name);
        status->SetText("Send " + name);
    }

    // Replaces the player's purchases on the server.
    Task<> UpdateData(boost::json::object purchases)
    {
        auto front = PlayFabManager::Instance();
        // The token in the request comes from the login data, so without a login nothing is sent.
        if(!front->GetLoginData()) co_return status->SetText("Not connected");
        // These fixed fields are written over the argument, so a field of the same name given by
        // the caller would be lost. Its other fields stay.
        for(auto& [name, value] : boost::json::object{{"Subscriptions", boost::json::array()}, {"InVIPClub", false}, {"WasInVIPClub", false},
            {"Frames", {"frame_1", "frame_2"}}, {"Daubers", boost::json::array()}, {"CurrentSubscriptionState", "Invalid"},
            {"CurrentSubscriptionPlatform", "Android"}})
            purchases[name] = value;
        // The request carries both values as JSON text inside strings, so they are written out
        // here before the request itself is turned into JSON.
        UpdateUserDataRequestDto request{{front->GetLoginData()->Token}, {{"Purchases", WriteJson(purchases)},
            {"DataVersion", WriteJson(boost::json::object{{"Value", 61}, {"LastActivityDateUtc", "2021-02-05T12:37:12"}})}},
                UserDataPermission::Public};
        status->SetText("Sending");
        try {
            auto answer = co_await front->Server()->ExecuteCloudScript("UpdateUserData", ToJson(request));
            // The answer can carry an error of its own, which is shown with its message. A call
            // that fails outright throws instead, and the handler shows its code and text.
            status->SetText(answer.Error.empty() ? WriteJson(answer.FunctionResult, true) : answer.Error + ": " + answer.Message);
        }
        catch(const GameServer::Failure& failure) { status->SetText(fmt::format("{} {}", int(failure.code), failure.what())); }
    }

    // The mode stays set afterwards: nothing on this board puts it back, so samples opened later
    // are shown in it too.
    static void EnterClub() { PopupsManager::Instance()->SetCurrentMode(XPMode::VIP); } // some popups look different there

    // A perfect round. Its rewards are really given: use a separate data folder.
    static void ShowWinLose()
    {
        // A reference to the shared configuration, so the task count set below stays changed for
        // the rest of the session.
        auto& config = *GameContext::BingoConfig;
        auto player = Player::Instance();
        auto room = GameContext::GameFlow->GamesVIP().front();
        config.RoomsConfig.SpecialPatternTaskCount = 12; // the player has 8, and each bingo brings one
        // Adds only the difference to 8, so the sample starts from the same count each time: a
        // player with 3 gets 5 more. The four bingos of the round then bring it to 12, which
        // completes the task.
        player->AddSpecialPattern(room->Name, 8 - player->GetSpecialPatterns(room->Name));
        auto rewards = New<RoundRewards>(*player, config, *room->BingoRoomConfig(), *config.CardsConfig.FindCardConfig(CardType::Superior),
            *GameContext::GameFlow);
        // The rewards have to be generated before they can be given to the player or read for the
        // popup.
        rewards->GenerateRoundRewards({room, 4, {1, 2, 3, 4}, PatternsMode::Special, CardType::Superior});
        rewards->AddRewardsToPlayer(room->Name);
        RoundRewardsData data{.RewardsTypesData = rewards->WinPopupRewards(), .Game = room, .GameMode = PatternsMode::Special,
            .NotRewardedPatterns = rewards->NotRewardedPatterns(), .SpecialPatternTaskCount = config.RoomsConfig.SpecialPatternTaskCount,
            .Users = {}, .Resources = rewards->Resources()};
        // Five equal guests fill the popup's list of users, with the default picture.
        for(int i = 0; i < 5; ++i)
            data.Users.push_back(std::make_shared<UserData>(UserData{"Guest", "GB", config.ImagesConfiguration.GetDefaultImage(), "", true,
                true, {}}));
        ShowRoundRewards(data, PopupMode::Default);
    }

    // Sorted by name, which gives the order of the buttons. The actions get the board as an
    // argument and so don't need to capture it.
    std::map<std::string, std::function<void(TestBoard&)>> entries;
    Held<TellingService> attribution = New<Notebook>("attribution-test");
    Ref<Label> status;
    Ref<SceneObject> grid;
    Template<> entry;
    // Describes just the members that are filled from outside. The entries and the attribution
    // service are set up by the code itself and so aren't listed.
    BOOST_DESCRIBE_CLASS(TestBoard, (Component), (), (), (status, grid, entry))
};
REGISTER(TestBoard)

// ---- Patterns

// The number of a pattern whose cells are pressed.
class PatternInput : public Component {
public:
    // Cell i stands for bit i, so pressing the first and third gives 1 + 4 = 5, and all 25 give
    // 33554431. The number is built anew from all cells at each change, so it can't drift from
    // what is shown. 25 bits fit an int.
    void OnCellChanged()
    {
        int mask = 0;
        for(int i = 0; i < int(dots.size()); ++i) mask |= dots[std::size_t(i)]->Value() << i;
        label->SetText(std::to_string(mask));
    }

protected:
    void OnCreated() override
    {
        // The order in which the cells are made decides their bits, so it must match the order in
        // which patterns are drawn.
        for(int i = 0; i < 25; ++i) {
            auto dot = Instantiate(cell, grid)->Get<Toggle>();
            dot->changed.Add(this, &PatternInput::OnCellChanged);
            dots.push_back(dot);
        }
        grid->Get<Grid>()->Reposition();
    }

private:
    Ref<Label> label;
    Ref<SceneObject> grid;
    Template<> cell;
    std::vector<Ref<Toggle>> dots;
    BOOST_DESCRIBE_CLASS(PatternInput, (Component), (OnCellChanged), (), (label, grid, cell))
};
REGISTER(PatternInput)

// Draws the special patterns of all rooms on pages, and saves each page as a picture. With startIndex and endIndex, it also
// draws the patterns between these numbers that no room has, from five cells on.
class PatternsGenerator : public Component {
protected:
    void OnFirstFrame() override
    {
        while(views.size() < PerPage) views.push_back(Instantiate(view, grid));
        // The views are made once and laid out here; the pages only change their contents. That is
        // why drawing starts after this.
        grid->Get<Grid>()->Reposition();
        StartRoutine(Draw());
    }

private:
    // The number of views and the largest page at once, so a page can't have more patterns than
    // there are views.
    static constexpr std::size_t PerPage = 144;

    Routine Draw()
    {
        while(LoadingScreen::Instance()->IsShowing()) co_await NextFrame();
        std::vector<SpecialPattern> patterns;
        for(auto& room : GameContext::GameFlow->AllGames()) patterns.push_back(room->SpecialPattern);
        // Takes up to 144 patterns at a time. With 200 there are pages of 144 and 56, saved as
        // "patterns-144" and "patterns-200", as the names carry the count done so far.
        for(std::size_t done = 0; done < patterns.size();) {
            auto page = std::span(patterns).subspan(done).first(std::min(PerPage, patterns.size() - done));
            Show(page);
            done += page.size();
            // Two frames let the views take on the new patterns before the picture is saved.
            co_await NextFrame();
            co_await NextFrame();
            Save(fmt::format("patterns-{}", done));
        }

        // The masks of all rooms, so that the second part can leave out patterns that are already
        // in use.
        std::set<int> known;
        for(auto& pattern : patterns) known.insert(pattern.Mask);
        // With both indices at 0 this part is skipped. The end is checked only between pages, so
        // the last page is filled up even if that leads past endIndex. The file name carries the
        // number at which the next page would begin.
        for(int number = startIndex; number < endIndex;) {
            std::vector<SpecialPattern> page;
            // The number moves on whether it is taken or not. 15 has four cells and is passed
            // over; 31 has five and is taken unless a room has it.
            for(; page.size() < PerPage; ++number)
                if(std::popcount(unsigned(number)) > 4 && !known.contains(number)) page.push_back({"", number, {}});
            Show(page);
            co_await NextFrame();
            co_await NextFrame();
            Save(fmt::format("new-{}", number));
        }
    }

    void Show(std::span<const SpecialPattern> page)
    {
        // Goes through all views and not just the page, so that a short page clears what the one
        // before left in the others.
        for(std::size_t i = 0; i < PerPage; ++i) {
            auto pattern = i < page.size() ? page[i] : SpecialPattern();
            views[i]->GetBelow<PatternView>()->Initialize(pattern);
            views[i]->GetBelow<Label>()->SetText(fmt::format("{} {}", pattern.Mask, pattern.Name));
        }
    }

    static void Save(const std::string& name)
    {
        // Draws first, so that the picture taken from the window holds the present contents.
        screen.Draw();
        window.Picture().SavePng((Files::DataFolder() / (name + ".png")).string());
    }

    Ref<SceneObject> grid;
    Template<> view;
    int startIndex = 0, endIndex = 0;
    std::vector<Ref<SceneObject>> views;
    BOOST_DESCRIBE_CLASS(PatternsGenerator, (Component), (), (), (grid, view, startIndex, endIndex))
};
REGISTER(PatternsGenerator)

}
