#pragma once
#include "round_ui/LetsPlayCards.h"
#include "ui/PopupView.h"

namespace bingo {

class LetsPlayPowerupsView;
class PatternView;
class RewardView;
enum class ShopTab;

// How often the player has won with the room's pattern, and how often it takes to complete it.
struct SpecialPatternData { int CurrentCount = 0, MaxCount = 0; };

// The three steps before a round: what counts as a bingo, how many cards of which power, and what helps with them. Above
// them the time runs, below them the others arrive.
class LetsPlayPopupView : public PopupView {
public:
    Event<> StandardPatternsClicked, SpecialPatternClicked, SpecialBonusClicked;
    Event<const CardBuyButtonClickedEventArgs&> CardsSelected;
    Event<CardType, const std::vector<CardInfoModel>&> CardInfoClicked;
    Event<ShopTab> BuyPowerupsClicked;
    Event<> PuzzlesClicked, PatternClicked; // what the room has to collect, where the view shows it

    virtual void Initialize(Ref<Game> game, const BingoConfig& config, std::optional<SpecialPatternData> specialPatternData,
        bool hasSpecialBonus);
    virtual void SwitchToGamesModesState();
    virtual void SwitchToSelectAmountOfCardsState();
    void SwitchToPowerupsState(CardType type, int countCards);

    void SetTimerText(int leftSeconds);
    void ShowPlayers(int count); // who are there already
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
    virtual void ShowLogo(const Game& game); // beside the room's name; one from a pack takes its place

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
        (title, timerLabel, playersLabel, cardsAreReady, logo, portalLogoParent, specialBonusButton, gameModes, standardPatterns, avatars, patternName, patternReward,
        linesView, patternView, cards, powerupsView, chosenCards))
};

}
