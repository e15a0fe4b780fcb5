#pragma once
#include "engine/Button.h"
#include "engine/ScrollView.h"
#include "round_ui/CardView.h"

namespace bingo {

// How more than two cards stand: two large ones at a time, the others below; or all at once, narrow ones.
enum class LayoutAspectRatioType { OneLine, TwoLine };
BOOST_DESCRIBE_ENUM(LayoutAspectRatioType, OneLine, TwoLine)

// The player's cards on the table, as he likes to have them; the choice holds for all rounds to come. They are as large as
// the room that they get lets them be.
class CardsLayoutController : public Component {
public:
    Event<> LayoutChanged;                          // also in the middle of a round: the cards are new ones
    Event<int, GridPosition> MagicBallDropped;      // card

    void BeginGame(Ref<BingoRound> newRound, const Template<BingoCardView>& wide, const Template<BingoCardView>& tall);
    void Clear();
    bool IsNarrow() const; // all cards at once leave less room for the rest
    const std::vector<Ref<BingoCardView>>& Cards() const { return cards; }

    // ---- Their room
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

    BOOST_DESCRIBE_CLASS(CardsLayoutController, (Component), (OnLayoutClick, MoveOnTop, MoveOnBottom), (), (cardsView, lines, layoutButton, toTopButton,
        toBottomButton, layoutIcon))
};

}
