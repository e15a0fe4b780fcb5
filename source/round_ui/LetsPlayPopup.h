#pragma once
#include "core/CardType.h"
#include "core/Price.h"
#include "model/PatternsMode.h"
#include "ui/PopupController.h"

namespace bingo {

class BingoConfig;
class Game;
class LetsPlayPopupView;
class Player;
enum class ShopTab;
struct CardBuyButtonClickedEventArgs;
struct CardInfoModel;

// Before a round, the player chooses what counts as a bingo, buys cards, and can buy power-ups. Opponents arrive meanwhile.
// The round begins when the time is up and he has cards.
class LetsPlayPopupController : public AnimatedPopupController {
public:
    Event<> TimeOut; // the round may begin
    Event<> LeaveClicked; // back to the lobby

    void Initialize(Ref<Game> game, const BingoConfig& config);

    // ---- The choice
    int CurrentCardsCount() const { return currentCardsCount; } // -1 before the choice
    bingo::CardType CardType() const { return cardType; }
    PatternsMode CurrentMode() const { return currentMode; }
    std::optional<Price> CardsPrice() const { return cardsPrice; } // none if the cards were free
    int UsersCount() const { return usersCount; } // opponents in the coming round
    bool SkipPowerups = false; // the round begins as soon as the player has cards

    Ref<LetsPlayPopupView> View() const;

    void Show() override; // stays below all other popups, and doesn't hold up waiting ones
    int SetDepth(int depth) override;

protected:
    void OnFirstFrame() override;
    void OnCloseClicked() override;

private:
    static int CountUsers(const Game& game);
    Routine UpdateTimer();
    void DrawWaitingTime();
    bool CanStart() const;
    void ToPowerupsState(int countCards, bingo::CardType type);

    void OnStandardPatternsClicked() { ChooseMode(PatternsMode::Standard); }
    void OnSpecialPatternClicked() { ChooseMode(PatternsMode::Special); }
    void ChooseMode(PatternsMode mode);
    void OnSpecialBonusClicked();
    void OnPuzzlesClicked();
    void OnPatternClicked();
    void OnBuyPowerupsClicked(ShopTab tab);
    void OnCardsSelected(const CardBuyButtonClickedEventArgs& choice);
    Task<> OfferMoreChips(int price);
    void OnCardInfoClicked(bingo::CardType type, const std::vector<CardInfoModel>& models);
    void OnCardPowerChosen(bingo::CardType type);
    void OnBannerClicked(bingo::CardType type);
    Task<> BuyCardPower(bingo::CardType type);

    Ref<Game> game;
    Ref<Player> player;
    Ref<const BingoConfig> config;
    int usersCount = 0, currentCardsCount = -1;
    std::optional<Price> cardsPrice;
    PatternsMode currentMode = PatternsMode::Standard;
    bingo::CardType cardType = bingo::CardType::None;
    int waitingSeconds = 0, leftCountSeconds = 0;
    bool gameIsStarted = false;

    BOOST_DESCRIBE_CLASS(LetsPlayPopupController, (AnimatedPopupController), (), (), ())
};
Ref<LetsPlayPopupController> ShowLetsPlayPopup(Ref<Game> game, const BingoConfig& config);

}
