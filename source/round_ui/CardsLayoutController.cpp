/*
 * Creates the views of the player's cards and arranges them in one narrow line, or in lines of two
 * wide cards that are scrolled between. ShowCards builds everything anew for a round or a change
 * of layout, then raises LayoutChanged, whose listener is expected to place the cards through
 * StandIn. The centred line is kept in one field, which decides the arrow buttons and which cards
 * the companion's tracker is told are in view. Update only points to the other line; it never
 * scrolls.
 */
#include "round_ui/CardsLayoutController.h"
#include "companion/CompanionRoundTracker.h"
#include "companion/RoundCompanion.h"
#include "companion/assist/CompanionAssists.h"
#include "core/AudioManager.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "engine/Json.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(CardsLayoutController);

namespace {

constexpr auto LayoutKey = "LayoutAspectRatioType";

// The space that a card needs, with its roof and its button, measured from its centre.
struct Extent { float apart, above, below; };
// Both kinds reach further below their centre than above it, which StandIn evens out.
constexpr Extent WideCard{1013, 560, 788}, TallCard{665, 520, 665};

}

void CardsLayoutController::OnCreated()
{
    // Any other saved text, or none, leaves the default. The name of the value is stored, so
    // renaming it would lose the player's choice.
    if(PersistenceManager::GetString(LayoutKey, "") == EnumName(LayoutAspectRatioType::TwoLine)) layout = LayoutAspectRatioType::TwoLine;
    lines->Centred.Add(this, &CardsLayoutController::OnCentred);
}

void CardsLayoutController::BeginGame(Ref<BingoRound> newRound, const Template<BingoCardView>& wide, const Template<BingoCardView>& tall)
{
    constexpr float FlyFrom = -1400;
    round = newRound;
    widePrefab = wide;
    tallPrefab = tall;
    line = 0;
    round->Finished.Add(this, &CardsLayoutController::OnFinished);
    ShowCards();
    for(int i = 0; i < int(cards.size()); ++i) {
        auto& card = cards[std::size_t(i)]->Owner();
        // ShowCards has raised LayoutChanged by now, so this is the final place, and the card
        // flies up to it from below. The listener must therefore place the cards at once, without
        // animation.
        auto place = card.Position();
        card.SetPosition({place.x, place.y + FlyFrom});
        PositionTween::Begin(card, 0.5f, place, 0.08f * float(i))->SetEase(Ease::Back);
    }
}

void CardsLayoutController::Clear()
{
    for(auto& card : cards) if(card) card->Destroy();
    cards.clear();
}

bool CardsLayoutController::IsNarrow() const
{
    // TwoLine is the narrow layout. With one or two cards the saved choice has no effect.
    return round && round->Cards().size() > MostWideCards && layout == LayoutAspectRatioType::TwoLine;
}

int CardsLayoutController::CountInLine(int which) const
{
    int count = int(round->Cards().size());
    return IsNarrow() ? count : std::min(count - which * MostWideCards, MostWideCards);
}

void CardsLayoutController::ShowCards()
{
    Clear();
    for(int i = 0; i < int(round->Cards().size()); ++i) {
        // Wide cards 0 and 1 go to the first line, 2 and 3 to the second. Narrow ones all share
        // the first.
        auto card = AddChild(IsNarrow() ? tallPrefab : widePrefab, lines->Owner().Children()[IsNarrow() ? 0 : std::size_t(i / MostWideCards)]);
        card->MagicBallDropped.Add(this, &CardsLayoutController::OnMagicBallDropped);
        card->BeginGame(i, *round);
        cards.push_back(card);
    }
    // Scrolling makes sense only if there is a second line.
    cardsView->SetEnabled(cards.size() > MostWideCards && !IsNarrow());
    LayoutChanged(); // the listener places the new cards
    // After a rebuild the player stays at the line he was looking at.
    MoveTo(IsNarrow() ? 0 : line, true);
    ShowButtons();
}

// ---- Placement

float CardsLayoutController::ScaleIn(const Rect& room) const
{
    auto& card = IsNarrow() ? TallCard : WideCard;
    // The tighter direction decides. Two wide cards in a room of 1080 by 1500 allow 1080 / 2026 =
    // 0.53 across and 1500 / 1348 = 1.11 down, so the scale is 0.53.
    return std::min(room.width / (card.apart * float(CountInLine(0))), room.height / (card.above + card.below));
}

void CardsLayoutController::StandIn(const Rect& room, float screenHeight, bool animated)
{
    constexpr float Seconds = 0.3f, BetweenLines = 120;
    auto& card = IsNarrow() ? TallCard : WideCard;
    float scale = ScaleIn(room);
    for(int i = 0; i < int(cards.size()); ++i) {
        int which = IsNarrow() ? 0 : i / MostWideCards, inLine = i - which * MostWideCards;
        // Centres the line: two cards stand half a step left and right of the middle, a single one
        // exactly there. The vertical shift, 114 for a wide card at full scale, centres the whole
        // extent with roof and button.
        Vector3 place{room.Centre().x + (float(inLine) - float(CountInLine(which) - 1) / 2) * card.apart * scale,
            room.Centre().y + (card.below - card.above) / 2 * scale};
        PositionTween::Begin(cards[std::size_t(i)]->Owner(), animated ? Seconds : 0, place)->SetEase(Ease::InOut);
        ScaleTween::Begin(cards[std::size_t(i)]->Owner(), animated ? Seconds : 0, {scale, scale, 1})->SetEase(Ease::InOut);
    }
    // A whole screen lower, so that the second line is out of sight while the first is centred.
    lines->Owner().Children()[1]->SetPosition({0, -screenHeight - BetweenLines});
    // A single card in the second line stands where the button would be, so the button moves half
    // a card aside.
    float besideSingle = CountInLine(1) == 1 ? card.apart / 2 * scale : 0; // otherwise the button is between two cards
    toTopButton->SetPosition({room.Centre().x + besideSingle, room.y + 105});
    toBottomButton->SetPosition({room.Centre().x, room.y + 105});
}

// ---- Which of them are seen

void CardsLayoutController::OnLayoutClick()
{
    // The layout can be changed only during play, which is also when ShowButtons offers it.
    if(!round || !round->InPlay()) return;
    layout = layout == LayoutAspectRatioType::OneLine ? LayoutAspectRatioType::TwoLine : LayoutAspectRatioType::OneLine;
    PersistenceManager::SetString(LayoutKey, EnumName(layout));
    PersistenceManager::Save();
    AudioManager::PlaySound("StandardButtonClick");
    ShowCards();
}

void CardsLayoutController::BringIntoView(int card)
{
    if(!IsNarrow()) MoveTo(card / MostWideCards);
}

void CardsLayoutController::MoveTo(int newLine, bool instantly)
{
    lines->CentreOn(lines->Owner().Children()[std::size_t(newLine)], instantly);
}

void CardsLayoutController::OnCentred(SceneObject* centred)
{
    line = centred == lines->Owner().Children().front().Get() ? 0 : 1;
    ShowButtons();
}

void CardsLayoutController::ShowButtons()
{
    bool hasMore = round && round->Cards().size() > MostWideCards;
    layoutButton->SetActive(hasMore && round->InPlay());
    layoutIcon->SetPicture(IsNarrow() ? "icon_two_lines" : "icon_one_line");
    toTopButton->SetActive(hasMore && !IsNarrow() && line == 1);
    toBottomButton->SetActive(hasMore && !IsNarrow() && line == 0);
    if(round) CompanionAssists::Instance()->Tracker->LookAt(IsNarrow() ? 0 : line * MostWideCards, CountInLine(line));
}

// The cards never move by themselves while the player daubs. Instead, the button that leads to the other cards pulses.
void CardsLayoutController::Update()
{
    bool isNeeded = IsNeededElsewhere();
    std::string picture = line == 0 ? "arrow_down" : "arrow_up";
    auto& way = line == 0 ? toBottomButton : toTopButton;
    way->Get<Sprite>()->SetPicture(isNeeded ? picture + "_now" : picture);
    // Called every frame; Pulse itself ignores an unchanged state.
    Pulse(*way, isNeeded, 1.15f);
}

// A called number has waited there for a while, or only cards there can still win.
bool CardsLayoutController::IsNeededElsewhere() const
{
    if(!round || !round->InPlay() || IsNarrow() || cards.size() <= MostWideCards) return false;
    auto isOpen = [this](int which) {
        // Relies on the second line existing, which the check above ensures.
        auto first = round->Cards().begin() + which * MostWideCards;
        return std::any_of(first, first + CountInLine(which), [](auto& card) { return !card.isBingo; });
    };
    // If every card over there has its bingo, there is no reason to send the player.
    if(!isOpen(1 - line)) return false;
    return !isOpen(line) || CompanionAssists::Instance()->Tracker->FindOverlooked(RoundCompanion::OverlookedSeconds, false);
}

}
