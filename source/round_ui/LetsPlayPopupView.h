#pragma once
#include "round_ui/LetsPlayCards.h"
#include "ui/PopupView.h"

namespace bingo {

class LetsPlayPowerupsView;
class PatternView;
class RewardView;
enum class ShopTab;

// How often the player has won with the room's pattern, and how many wins its task needs.
struct SpecialPatternData { int CurrentCount = 0, MaxCount = 0; };

// The three steps before a round: what counts as a bingo, the cards and their power, and the power-ups. The
// remaining time is above them, the opponents are below.
class LetsPlayPopupView : public PopupView {
public:
    Event<> StandardPatternsClicked, SpecialPatternClicked, SpecialBonusClicked;
    Event<const CardBuyButtonClickedEventArgs&> CardsSelected;
    Event<CardType, const std::vector<CardInfoModel>&> CardInfoClicked;
    Event<ShopTab> BuyPowerupsClicked;
    Event<> PuzzlesClicked, PatternClicked; // only if the view shows the room's collections

    virtual void Initialize(Ref<Game> game, const BingoConfig& config, std::optional<SpecialPatternData> specialPatternData,
        bool hasSpecialBonus);
    virtual void SwitchToGamesModesState();
    virtual void SwitchToSelectAmountOfCardsState();
    void SwitchToPowerupsState(CardType type, int countCards);

    void SetTimerText(int leftSeconds);
    void ShowPlayers(int count); // opponents that have arrived
    void SetCardPower(CardType type) { cards->SetCardPower(type); }
    void UpdateCardsPower() { cards->UpdateCardsView(); }

    // ---- What tutorials point at
    Ref<Button> PlusButton() const { return cards->GetPlusButton(); }
    const LetsPlayCards& Cards() const { return *cards; }
    int SelectedCardsCount() const { return cards->SelectedCardsCount(); }

    void OnStandardPatternsClick() { StandardPatternsClicked(); }
    void OnSpecialPatternClick() { SpecialPatternClicked(); }
    void OnSpecialBonusClick() { SpecialBonusClicked(); }

protected:
    void OnFirstFrame() override;
    virtual void ShowLogo(const Game& game); // beside the room's name; a downloaded one replaces the default

private:
    void SwitchTo(SceneObject& state);
    void OnCardBuyButtonClicked(const CardBuyButtonClickedEventArgs& choice) { CardsSelected(choice); }
    void OnCardInfoClicked(CardType type, const std::vector<CardInfoModel>& models) { CardInfoClicked(type, models); }
    void OnBuyButtonClicked(ShopTab tab) { BuyPowerupsClicked(tab); }

    Ref<Label> title, timerLabel, playersLabel, cardsAreReady;
    Ref<Sprite> logo;
    Ref<SceneObject> portalLogoParent, specialBonusButton, gameModes, standardPatterns, avatars;
    Ref<Label> patternName;
    Ref<RewardView> patternReward;
    Ref<PatternView> linesView, patternView;
    Ref<LetsPlayCards> cards;
    Ref<LetsPlayPowerupsView> powerupsView;
    Ref<CardPowerIcon> chosenCards;

    Ref<Game> game;
    Ref<Player> player;
    Ref<const BingoConfig> config;
    std::optional<SpecialPatternData> specialPatternData;
    int lastSeconds = 0, playersCount = 0;

    BOOST_DESCRIBE_CLASS(LetsPlayPopupView, (PopupView),
        (OnStandardPatternsClick, OnSpecialPatternClick, OnSpecialBonusClick), (),
        (title, timerLabel, playersLabel, cardsAreReady, logo, portalLogoParent, specialBonusButton, gameModes, standardPatterns, avatars,
        patternName, patternReward, linesView, patternView, cards, powerupsView, chosenCards))
};

}
