#pragma once
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "engine/Button.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Random.h"
#include "engine/World.h"
#include "lobby/GameLoader.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "round_ui/GameController.h"
#include "round_ui/LetsPlayPopup.h"
#include "round_ui/LetsPlayPopupView.h"
#include "ui/PopupsManager.h"

namespace bingo {

// How a simulated player plays.
struct Habits {
    std::string name;
    int cards = 1;         // as long as he can afford them
    float delay = 1;       // seconds until he daubs a number, or claims a bingo
    float overlooks = 0;   // share of the numbers that he finds only at a second look
    bool usesHelp = true;  // power-ups and extra time that he was given; he buys none
    int rounds = 60;
};

// The result of his evening.
struct EveningResult {
    int rounds = 0, withoutBingo = 0, withFirstPlace = 0, free = 0; // free: he got cards that he couldn't pay for
    int firstWon = 0; // of his first two rounds
    std::int64_t chips[3]{}, fewestChips = 0, coins = 0; // the chips after a third, two thirds, and all of the rounds
    int level = 0, stickers = 0, fullSets = 0, rooms = 0;
    double minutes = 0;
};

// A new player's first evening, simulated in the real game, so that all of its real rules count. He presses the game's
// buttons, moves on to each new room, and closes all other popups.
class Evening : public Object {
public:
    explicit Evening(const Habits& habits) : habits(habits) {}

    EveningResult Play(std::uint64_t seed)
    {
        Begin(seed);
        auto& player = *Player::Instance();
        result.fewestChips = player.Bingo();
        while(result.rounds < habits.rounds) {
            auto room = GameController::Instance();
            if(room && room->InPlay()) {
                PlayRound(*room->Round());
                if(auto asked = PopupsManager::Instance()->GetCurrentPopup()) AnswerOwl(*asked);
            }
            else if(round) CountRound(*std::exchange(round, nullptr));
            else if(auto popup = PopupsManager::Instance()->GetCurrentPopup(); popup && !As<LetsPlayPopupController>(popup)) {
                if(HasLookedAt(*popup)) AnswerPopup(*popup);
            }
            else if(auto choice = world.FindComponent<LetsPlayPopupController>()) TakeCards(*choice);
            else if(!room && !ScenesManager::Instance()->IsLoading()) EnterRoom();
            Pass();
            if(clocks.Game() < EveningSeconds) continue;
            auto popup = PopupsManager::Instance()->GetCurrentPopup();
            throw std::runtime_error(fmt::format("{} stands still in {} before {} after {} rounds", habits.name, world.ActiveScene(),
                popup ? popup->Owner().Name() : "nothing", result.rounds));
        }
        auto& inventory = player.Data().StickerInventory;
        for(auto& [name, album] : inventory.Albums) {
            result.stickers += album.GetCollectedStickersCount();
            result.fullSets += album.GetCompletedSetsCount();
        }
        result.coins = player.Coins();
        result.level = player.Level();
        result.rooms = GameContext::GameFlow->GetUnlockedGamesAmount(player.Level());
        result.minutes = clocks.Game() / 60;
        return result;
    }

private:
    // Seconds. The game ignores longer frames, so its clock runs faster instead.
    static constexpr float Step = 0.25f, LongestFrame = 0.1f;
    static constexpr std::int64_t Start = 639'091'296'000'000'000; // a Monday's noon
    static constexpr int EveningSeconds = 12 * 3600; // longer than any evening
    static constexpr float SecondLook = 20; // seconds until he finds an overlooked number

    void Begin(std::uint64_t seed)
    {
        world.Close();
        std::filesystem::remove_all(Files::DataFolder());
        world.Open();
        clocks.Step(Start);
        clocks.SetScale(Step / LongestFrame);
        engine::random.Seed(seed);
        preferences.Reload();
        preferences.SetString("PrivacyPolicyData", R"({"GDPRConsent": true, "PrivacyPolicyVersion": 1})");
        world.LoadScene("Start").Forget();
        while(world.ActiveScene() != "BingoLobby") Pass();
    }

    void Pass() { world.Frame(Step); }

    // The newest room that is open to him.
    void EnterRoom()
    {
        auto& rooms = *GameContext::GameFlow;
        int open = rooms.GetUnlockedGamesAmount(Player::Instance()->Level());
        New<GameLoader>()->Load(rooms.Games().at(std::size_t(std::max(open, 1) - 1)), XPMode::Classic, 0, false).Forget();
    }

    // ---- A round

    void PlayRound(BingoRound& now)
    {
        if(!round) {
            round = &now;
            seen.clear();
        }
        for(int card = 0; card < int(now.Cards().size()); ++card) {
            auto& data = now.Cards()[std::size_t(card)].data;
            for(int number : data.GetNumbers()) {
                auto at = *data.Find(number);
                if(!now.InPlay() || !data.At(at).numberWasCalled || data.At(at).clickedPosition) continue;
                auto [noticed, isNew] = seen.try_emplace({card, number}, habits.delay);
                if(isNew && MathUtility::GetRandomBool(habits.overlooks)) noticed->second += SecondLook;
                if((noticed->second -= clocks.Delta()) <= 0) now.Tap(card, at);
            }
            bool canClaim = now.InPlay() && !now.Cards()[std::size_t(card)].IsLocked() && now.HasBingo(data, false);
            if(!canClaim) continue;
            auto& left = seen.try_emplace({card, 0}, habits.delay).first->second;
            if((left -= clocks.Delta()) <= 0) now.Claim(card);
        }
        if(habits.usesHelp) now.UsePowerUp();
    }

    void CountRound(BingoRound& ended)
    {
        auto& places = ended.UserPlacesNumbers();
        ++result.rounds;
        result.withoutBingo += places.empty();
        result.firstWon += result.rounds <= 2 && !places.empty();
        result.withFirstPlace += std::ranges::count(places, 1) > 0;
        result.free += std::exchange(isFree, false);
        auto chips = Player::Instance()->Bingo();
        result.fewestChips = std::min(result.fewestChips, chips);
        for(int third = 1; third <= 3; ++third) if(result.rounds == habits.rounds * third / 3) result.chips[third - 1] = chips;
    }

    // ---- Between the rounds

    // What the owl says beside the results counts only once the player has seen it begin.
    bool HasLookedAt(PopupController& popup)
    {
        constexpr double Look = 1.5; // seconds
        if(looksAt != &popup) {
            looksAt = &popup;
            looksSince = clocks.Game();
        }
        return clocks.Game() - looksSince >= Look;
    }

    static bool Press(PopupController& popup, const std::string& name)
    {
        auto button = popup.Owner().Find(name);
        if(!button || !button->IsActive() || !button->Get<Button>()) return false;
        button->Get<Button>()->OnClick();
        return true;
    }

    // He accepts the owl's help if he uses any, but buys nothing.
    void AnswerOwl(PopupController& popup) { Press(popup, habits.usesHelp && popup.Name() == "companion_choice" ? "yes" : "no"); }

    void AnswerPopup(PopupController& popup)
    {
        // He waits for the buttons: a question that is closed without an answer counts as never asked, and the help stays free.
        if(popup.Name() == "companion_choice" || popup.Name() == "companion_offer") return AnswerOwl(popup);
        if(popup.Name() == "advert") return void(Press(popup, "doneButton")); // the button comes at the end of the advert
        if(Press(popup, "playFreeButton") || (popup.Name() == "more_chips" && !isFree && Press(popup, "adButton"))) isFree = true;
        else if(habits.usesHelp && Press(popup, "addTimeButton")) return;
        else if(popup.Name() == "unlock_location" && Press(popup, "playButton")) return;
        else if(!Press(popup, "closeButton")) PopupsManager::Instance()->HidePopup(&popup, false);
    }

    // Takes his usual number of cards, with the best power that he can afford for some rounds; else fewer cards.
    void TakeCards(LetsPlayPopupController& popup)
    {
        constexpr int Rounds = 8;
        auto& cards = popup.View()->Cards();
        if(popup.CurrentCardsCount() > 0 || Press(popup, "standardPatterns") || !cards.IsActive()) return;
        auto powers = cards.AvailableCardTypes();
        auto chips = Player::Instance()->Bingo();
        for(int count = habits.cards; count > 0; --count)
            for(auto power = powers.rbegin(); power != powers.rend(); ++power) {
                if(std::int64_t(Rounds) * count * cards.PriceOf(*power) > chips && (count > 1 || *power != powers.front())) continue;
                popup.View()->SetCardPower(*power);
                return void(Press(popup, fmt::format("card{}", count)));
            }
    }

    Habits habits;
    EveningResult result;
    std::map<std::pair<int, int>, float> seen; // a called number on a card: the seconds until he daubs it
    Ref<BingoRound> round;
    Ref<PopupController> looksAt;
    double looksSince = 0;
    bool isFree = false;
};

}
