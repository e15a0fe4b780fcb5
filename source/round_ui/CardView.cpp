#include "round_ui/CardView.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "model/Player.h"

namespace bingo {

REGISTER(BingoCardCellUIController);
REGISTER(BingoCardUIController);

namespace {

std::string MarkOf(const CellData& cell)
{
    if(!cell.powerup || cell.clickedPosition) return "";
    switch(cell.powerup->powerUpType) {
        case PowerUpType::InstantBingo: return "mark_instant_bingo";
        case PowerUpType::MoneyCell: return "mark_cell_coins";
        case PowerUpType::ChestCell: return "mark_cell_chest";
        default: return "";
    }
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
    bool isFree = data.number == 0, isDaubed = data.clickedPosition;
    std::string picture = isFree ? "cell_free" : isDaubed && data.hasMagicBall ? "cell_magic" : isDaubed ? Player::Instance()->PersonalData().Dauber.GetSpriteName() : isHinted && data.numberWasCalled ? "cell_called" : "cell";
    face->SetPicture(picture + ending);
    number->SetActive(!isFree);
    number->SetText(std::to_string(data.number));
    number->SetStyle(isDaubed ? "daubed" : "cell");
    auto icon = MarkOf(data);
    mark->SetActive(!icon.empty());
    if(!icon.empty()) mark->SetPicture(icon);
}

void BingoCardCellUIController::PlayDaub()
{
    face->Owner().SetScale(0.72f);
    ScaleTween::Begin(face->Owner(), 0.28f, {1, 1, 1})->SetEase(Ease::Back);
}

// What the daub has earned rises from the cell.
void BingoCardCellUIController::PlayProfit(const std::string& text)
{
    profit->SetActive(true);
    profit->SetText(text);
    profit->SetAlpha(1);
    profit->Owner().SetPosition({0, 20});
    PositionTween::Begin(profit->Owner(), 0.9f, {0, 130})->SetEase(Ease::Out);
    AlphaTween::Begin(profit->Owner(), 0.35f, 0, 0.55f);
}

// ---- The card

void BingoCardUIController::BeginGame(int newIndex, const BingoRound::Card& card)
{
    index = newIndex;
    for(int x = 0; x < CardData::Side; ++x)
        for(int y = 0; y < CardData::Side; ++y) {
            auto cell = AddChild(cardCellPrefab, cellsGrid);
            cell->Owner().SetPosition({float(x - 2) * cellWidth, float(2 - y) * cellHeight});
            cell->Clicked.Add(this, &BingoCardUIController::OnCellClicked);
            cell->MagicBallDropped.Add(this, &BingoCardUIController::OnMagicBallDropped);
            cell->Setup({x, y}, card.data.At({x, y}), isTall);
            cells.push_back(cell);
        }
    SwitchToPlayState();
}

void BingoCardUIController::SwitchToPlayState()
{
    disableCard->SetActive(false);
    congratulationGroup->SetActive(false);
    bingoButton->SetInteractable(true);
    for(auto& cell : cells) cell->ShowCross(false);
}

void BingoCardUIController::SwitchToBadCallState(const CardData& data)
{
    disableCard->SetActive(true);
    bingoButton->SetInteractable(false);
    ShowBingoIsReady(false);
    for(int x = 0; x < CardData::Side; ++x)
        for(int y = 0; y < CardData::Side; ++y) Cell({x, y}).ShowCross(data.At({x, y}).clickedPosition && !data.At({x, y}).numberWasCalled);
    Owner().SetTurn(-3);
    TurnTween::Begin(Owner(), 0.5f, 0)->SetEase(Ease::Bounce);
}

void BingoCardUIController::ShowLockTime(float seconds)
{
    unlockTimerLabel->SetText(FormatUtility::FormatToTime(std::int64_t(std::ceil(seconds)), FormatUtility::TimeFormat::MS));
}

void BingoCardUIController::SwitchToBingoState(int place, const std::optional<BingoLine>& line)
{
    ShowBingoIsReady(false);
    bingoButton->SetInteractable(false);
    placeLabel->SetText(fmt::format("{} place", FormatUtility::PlaceNumber(place)));
    if(line) for(auto at : line->GridPositions) Cell(at).ShowLine();
    StartRoutine(Celebrate());
}

Routine BingoCardUIController::Celebrate()
{
    co_await Seconds(0.7); // the line shines first
    congratulationGroup->SetActive(true);
    congratulationGroup->SetScale(0.6f);
    ScaleTween::Begin(*congratulationGroup, 0.4f, {1, 1, 1})->SetEase(Ease::Back);
}

void BingoCardUIController::ShowBingoIsReady(bool value)
{
    auto& button = bingoButton->Owner();
    if(!value) {
        if(auto pulse = button.Get<ScaleTween>()) pulse->Stop();
        button.SetScale(1);
        return;
    }
    auto pulse = ScaleTween::Begin(button, 0.4f, {1.08f, 1.08f, 1});
    pulse->SetEase(Ease::InOut);
    pulse->SetStyle(Tween::Style::PingPong);
}

}
