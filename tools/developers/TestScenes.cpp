#include "application/PopupSamples.h"
#include "backend/PlayFabManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Button.h"
#include "engine/Class.h"
#include "engine/Files.h"
#include "engine/Grid.h"
#include "engine/Toggle.h"
#include "engine/Window.h"
#include "engine/World.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "round/RoundRewards.h"
#include "round_ui/PatternView.h"
#include "round_ui/RoundRewardsPopup.h"
#include "services/TellingService.h"
#include "ui/PopupsManager.h"

// Scenes for who draws patterns or popups, or looks after a service. They are no part of the game.
namespace bingo {

// ---- A table of buttons: each popup there is, with something in it, and some trials

class TestBoard : public Component {
public:
    void OnEntryClick() { entries.at(Button::Executing()->Name())(*this); }

protected:
    void OnFirstFrame() override
    {
        for(auto& path : PopupsManager::Instance()->AllPopups()) entries[Files::Path(path).filename()] = [path](auto&) { ShowSample(path); };
        entries["- round rewards"] = [](auto&) { ShowWinLose(); };
        entries["- profile to the server"] = [](auto& board) {
            bool isConnected = PlayFabManager::Instance()->TrySendChanges();
            board.status->SetText(isConnected ? "Connected, sending" : "Not connected");
        };
        for(auto network : {"admob", "chartboost", "vungle", "applovin", "facebook", "adcolony"})
            entries[fmt::format("- watched {}", network)] = [name = fmt::format("ad_watched_{}", network)](auto& board) {
                board.attribution->Tell("event", name);
                board.status->SetText("Send " + name);
            };
        for(auto& [name, action] : entries) {
            auto button = Instantiate(entry, grid);
            button->SetName(name);
            button->GetBelow<Label>()->SetText(name);
            button->Get<Button>()->click.Add(this, &TestBoard::OnEntryClick);
        }
        grid->Get<Grid>()->Reposition();
    }

private:
    // A round as good as can be. What it brings is really given: use a data folder of your own.
    static void ShowWinLose()
    {
        auto& config = *GameContext::BingoConfig;
        auto player = Player::Instance();
        auto room = GameContext::GameFlow->GamesVIP().front();
        player->AddSpecialPattern(room->Name, 8 - player->GetSpecialPatterns(room->Name));
        auto rewards = New<RoundRewards>(*player, config, *room->BingoRoomConfig(), *config.CardsConfig.FindCardConfig(CardType::Superior), *GameContext::GameFlow);
        rewards->GenerateRoundRewards({room, 4, {1, 2, 3, 4}, PatternsMode::Special, CardType::Superior});
        rewards->AddRewardsToPlayer(room->Name);
        RoundRewardsData data{.RewardsTypesData = rewards->WinPopupRewards(), .Game = room, .Users = {}, .Resources = rewards->Resources()};
        for(int i = 0; i < 5; ++i) data.Users.push_back(std::make_shared<UserData>(UserData{"Guest", "GB", config.ImagesConfiguration.GetDefaultImage(), "", true, true, {}}));
        ShowRoundRewards(data, PopupMode::Default);
    }

    std::map<std::string, std::function<void(TestBoard&)>> entries;
    Held<TellingService> attribution = New<Notebook>("attribution-test");
    Ref<Label> status;
    Ref<SceneObject> grid;
    Template<> entry;
    BOOST_DESCRIBE_CLASS(TestBoard, (Component), (), (), (status, grid, entry))
};
REGISTER(TestBoard)

// ---- Patterns

// The number of a pattern whose cells are pressed.
class PatternInput : public Component {
public:
    void OnCellChanged()
    {
        int mask = 0;
        for(int i = 0; i < int(dots.size()); ++i) mask |= dots[std::size_t(i)]->Value() << i;
        label->SetText(std::to_string(mask));
    }

protected:
    void OnCreated() override
    {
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

// Draws the special patterns of all rooms, so many on a page, and saves each page as a picture.
class PatternsGenerator : public Component {
protected:
    void OnFirstFrame() override { StartRoutine(Draw()); }

private:
    Routine Draw()
    {
        constexpr std::size_t PerPage = 144;
        std::vector<SpecialPattern> patterns;
        for(auto& room : GameContext::GameFlow->AllGames()) patterns.push_back(room->SpecialPattern);
        std::vector<Ref<SceneObject>> views;
        while(views.size() < PerPage) views.push_back(Instantiate(view, grid));
        grid->Get<Grid>()->Reposition();
        for(std::size_t done = 0; done < patterns.size(); done += PerPage) {
            for(std::size_t i = 0; i < PerPage; ++i) {
                auto pattern = done + i < patterns.size() ? patterns[done + i] : SpecialPattern();
                views[i]->GetBelow<PatternView>()->Initialize(pattern);
                views[i]->GetBelow<Label>()->SetText(fmt::format("{} {}", pattern.Mask, pattern.Name));
            }
            co_await NextFrame();
            co_await NextFrame();
            window.Picture().SavePng((Files::DataFolder() / fmt::format("patterns-{}.png", std::min(done + PerPage, patterns.size()))).string());
        }
    }

    Ref<SceneObject> grid;
    Template<> view;
    BOOST_DESCRIBE_CLASS(PatternsGenerator, (Component), (), (), (grid, view))
};
REGISTER(PatternsGenerator)

}
