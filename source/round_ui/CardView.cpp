/*
 * Draws the cells of a card and keeps them in step with the round. BeginGame creates the cells,
 * subscribes to the round and then shows what has already happened, so a card can be created in
 * the middle of a round. A tap goes from the cell through the card to the round, and the picture
 * changes when the round's event comes back. Those events concern all cards, so the handlers
 * compare the card number with their own index.
 */
#include "round_ui/CardView.h"
#include "core/AudioManager.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Tween.h"
#include "model/Looks.h"
#include "model/Player.h"
#include "round/SoundsUtility.h"

namespace bingo {

REGISTER(BingoCardCellUIController);

namespace {

std::string MarkOf(const CellData& cell)
{
    // A daubed cell has no mark any more.
    if(!cell.powerup || cell.clickedPosition) return "";
    if(cell.HasInstantBingo()) return "mark_instant_bingo";
    switch(cell.powerup->powerUpType) {
        case PowerUpType::MoneyCell: return "mark_cell_coins";
        case PowerUpType::ChestCell: return "mark_cell_chest";
        default: return "";
    }
}

}

// Starts or stops an endless swing between the normal size and the given scale.
void Pulse(SceneObject& object, bool value, float scale)
{
    auto pulse = object.Get<ScaleTween>();
    // Nothing to do if the state is already right. This lets callers ask every frame without
    // restarting the swing.
    if(value == (pulse && pulse->IsPlaying())) return;
    if(value) {
        constexpr float Beat = 1; // seconds; all objects pulse together
        // The delay lasts until the next whole beat: at 12.3 seconds it is 0.7, so the pulse
        // starts at 13. Half a beat out and half a beat back keep objects together that started at
        // different times.
        pulse = ScaleTween::Begin(object, Beat / 2, {scale, scale, 1}, Beat - float(std::fmod(clocks.Game(), Beat)));
        pulse->SetEase(Ease::InOut);
        pulse->SetStyle(Tween::Style::PingPong);
    } else {
        pulse->Stop();
        object.SetScale(1);
    }
}

// ---- The cell

void BingoCardCellUIController::Setup(GridPosition place, const CellData& data, bool isTall)
{
    at = place;
    ending = isTall ? "_tall" : "";
    profit->SetActive(false);
    cross->SetActive(false);
    Show(data);
}

void BingoCardCellUIController::Show(const CellData& data)
{
    auto& dauber = Player::Instance()->PersonalData().Dauber;
    // The number 0 counts as filled. A cell is overlooked only while hints are on.
    bool isFilled = data.number == 0 || data.isFilled, isDaubed = data.clickedPosition, isOverlooked = isHinted && data.numberWasCalled && !isDaubed;
    bool hasWon = isInLine || (data.HasInstantBingo() && data.Counts());
    // The first match wins: a winning cell hides its daub, and a magic ball goes before the
    // player's dauber.
    std::string picture = hasWon ? "cell_line" : isFilled ? CentreOf(dauber) : isDaubed && data.hasMagicBall ? "cell_magic"
        : isDaubed ? PictureOf(dauber) : isOverlooked ? "cell_called" : "cell";
    // Not every picture needs a tall variant; the usual one is taken if it is missing.
    face->SetPicture(face->HasPicture(picture + ending) ? picture + ending : picture);
    face->SetColour(isFilled || (isDaubed && !data.hasMagicBall) ? ColourOf(dauber) : Colour());
    number->SetActive(!isFilled);
    number->SetText(std::to_string(data.number));
    number->SetStyle(isDaubed ? "daubed" : "cell");
    Pulse(number->Owner(), isOverlooked, 1.2f);
    // While a power-up is still flying here, its mark stays hidden.
    auto icon = flying ? "" : MarkOf(data);
    mark->SetActive(!icon.empty());
    if(!icon.empty()) mark->SetPicture(icon);
}

void BingoCardCellUIController::ShowLine()
{
    // The flag makes later calls of Show keep the winning picture.
    isInLine = true;
    face->SetPicture("cell_line" + ending);
}

void BingoCardCellUIController::Arrive(const CellData& data)
{
    if(flying) flying->Destroy();
    // Cleared before Show, which would otherwise go on hiding the mark.
    flying = nullptr;
    Show(data);
}

void BingoCardCellUIController::PlayDaub()
{
    face->Owner().SetScale(0.72f);
    ScaleTween::Begin(face->Owner(), 0.28f, {1, 1, 1})->SetEase(Ease::Back);
}

void BingoCardCellUIController::PlayWrongDaub()
{
    AudioManager::PlaySound("WrongDaub");
    face->Owner().SetTurn(-9);
    TurnTween::Begin(face->Owner(), 0.4f, 0)->SetEase(Ease::Bounce);
}

void BingoCardCellUIController::PlayLanding()
{
    mark->Owner().SetScale(1.8f);
    ScaleTween::Begin(mark->Owner(), 0.35f, {1, 1, 1})->SetEase(Ease::Bounce);
}

// Shows what the daub has earned, rising from the cell.
void BingoCardCellUIController::PlayProfit(const std::string& text)
{
    profit->SetActive(true);
    profit->SetText(text);
    // The previous profit has faded to 0, so the alpha is restored first.
    profit->SetAlpha(1);
    profit->Owner().SetPosition({0, 20});
    PositionTween::Begin(profit->Owner(), 0.9f, {0, 130})->SetEase(Ease::Out);
    // Fades for 0.35 seconds after a wait of 0.55, and so ends together with the rise of 0.9.
    AlphaTween::Begin(profit->Owner(), 0.35f, 0, 0.55f);
}

// ---- The card

void BingoCardView::BeginGame(int newIndex, BingoRound& newRound)
{
    index = newIndex;
    round = Ref(&newRound);
    ForEachCell([&](GridPosition at) {
        auto cell = AddChild(cardCellPrefab, cellsGrid);
        // The cell at 2, 2 is the middle. With a width of 174, x = 0 gives -348.
        cell->Owner().SetPosition({float(at.x - 2) * cellWidth, float(2 - at.y) * cellHeight});
        cell->Clicked.Add(this, &BingoCardView::OnCellClicked);
        cell->MagicBallDropped.Add(this, &BingoCardView::OnMagicBallDropped);
        cell->Setup(at, Data().At(at), isTall);
        // ForEachCell runs through y within x, which is the order that Cell() relies on for its
        // index.
        cells.push_back(cell);
    });
    // Subscribed once the cells exist, since the handlers reach into them.
    round->CellDaubed.Add(this, &BingoCardView::OnCellDaubed);
    round->CellChanged.Add(this, &BingoCardView::OnCellChanged);
    round->PowerUpLanded.Add(this, &BingoCardView::OnPowerUpLanded);
    round->Events.CardBingo.Add(this, &BingoCardView::OnCardBingo);
    congratulationGroup->SetActive(false);
    OnBegin();
    // A bingo from before this view existed is shown at once, without the celebration.
    if(Card().isBingo) ShowBingo(Card().place, false);
}

void BingoCardView::ShowHints(bool value)
{
    ForEachCell([&](auto at) {
        // The flag has to be set before Show, which reads it. A card that has its bingo gets no
        // hints.
        Cell(at).ShowCalled(value && !Card().isBingo);
        Cell(at).Show(Data().At(at));
    });
}

void BingoCardView::SayBingo(int place)
{
    AudioManager::PlaySound("BingoFanfare", FanfareVolume);
    SoundsUtility::PlayBingoPlaceSound(place);
}

void BingoCardView::ShowBingo(int place, bool isNew)
{
    placeLabel->SetText(fmt::format("{} place", FormatUtility::PlaceNumber(place)));
    if(isNew) StartRoutine(Congratulate());
    else congratulationGroup->SetActive(true);
}

Routine BingoCardView::Congratulate()
{
    co_await Seconds(0.7);
    congratulationGroup->SetActive(true);
    congratulationGroup->SetScale(0.6f);
    ScaleTween::Begin(*congratulationGroup, 0.4f, {1, 1, 1})->SetEase(Ease::Back);
}

void BingoCardView::OnCellDaubed(int card, GridPosition at, BingoRound::Why)
{
    // Draws the new state first, then the animation plays on it.
    OnCellChanged(card, at);
    if(card == index) Cell(at).PlayDaub();
}

void BingoCardView::OnPowerUpLanded(int card, GridPosition at)
{
    OnCellChanged(card, at);
    if(card == index) Cell(at).PlayLanding();
}

void BingoCardView::OnCellChanged(int card, GridPosition at)
{
    if(card == index) Cell(at).Arrive(Data().At(at));
}

}
