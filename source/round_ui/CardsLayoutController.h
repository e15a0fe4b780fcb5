#pragma once
#include "engine/Button.h"
#include "engine/ScrollView.h"
#include "round_ui/CardView.h"

namespace bingo {

// The layout of more than two cards. One of them shows two large cards at a time, with the others below; the
// other one shows all cards at once, but narrow.
enum class LayoutAspectRatioType { OneLine, TwoLine };
BOOST_DESCRIBE_ENUM(LayoutAspectRatioType, OneLine, TwoLine)

// Arranges the player's cards in the layout that he has chosen, as large as they fit. The choice is saved.
class CardsLayoutController : public Component {
public:
    Event<> LayoutChanged;                          // the cards were created anew, maybe in the middle of a round
    Event<int, GridPosition> MagicBallDropped;      // card

    void BeginGame(Ref<BingoRound> newRound, const Template<BingoCardView>& wide, const Template<BingoCardView>& tall);
    void Clear();
    bool IsNarrow() const; // all cards are shown at once
    const std::vector<Ref<BingoCardView>>& Cards() const { return cards; }

    // ---- Placement
    float ScaleIn(const Rect& room) const;
    void StandIn(const Rect& room, float screenHeight, bool animated);

    // ---- With two cards at a time
    void MoveOnTop() { MoveTo(0); }
    void MoveOnBottom() { MoveTo(1); }
    void BringIntoView(int card);
    void OnLayoutClick();

    static constexpr int MostWideCards = 2;

protected:
    void OnCreated() override;
    void Update() override;

private:
    void ShowCards();
    bool IsNeededElsewhere() const;
    int CountInLine(int line) const;
    void MoveTo(int line, bool instantly = false);
    void OnCentred(SceneObject* centred);
    void ShowButtons();
    void OnFinished(bool) { ShowButtons(); }
    void OnMagicBallDropped(int card, GridPosition at) { MagicBallDropped(card, at); }

    Ref<ScrollView> cardsView;
    Ref<CentreOnChild> lines; // two cards each
    Ref<SceneObject> layoutButton, toTopButton, toBottomButton;
    Ref<Sprite> layoutIcon;

    Ref<BingoRound> round;
    Template<BingoCardView> widePrefab, tallPrefab;
    std::vector<Ref<BingoCardView>> cards;
    LayoutAspectRatioType layout = LayoutAspectRatioType::OneLine;
    int line = 0;

    BOOST_DESCRIBE_CLASS(CardsLayoutController, (Component), (OnLayoutClick, MoveOnTop, MoveOnBottom), (),
        (cardsView, lines, layoutButton, toTopButton, toBottomButton, layoutIcon))
};

}
