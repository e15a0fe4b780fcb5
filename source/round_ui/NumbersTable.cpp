#include "round_ui/NumbersTable.h"
#include "core/AudioManager.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(TableNumber);
REGISTER(TableOfNumbers);

namespace {

constexpr auto Key = "TableOfNumbers";
constexpr Vector2 Standing{490, 1190}, Lying{1680, 490}, Cell{76, 66}, LyingCell{98, 73};
constexpr float Gap = 10, AboveGround = 8, AboveFrame = 10; // the frame is thicker at the bottom

}

void TableNumber::SetActiveState(bool isActive)
{
    face->SetPicture(isActive ? "numbers_cell_called" : "numbers_cell");
    label->SetStyle(isActive ? "daubed" : "number");
}

void TableOfNumbers::OnCreated()
{
    for(int i = 1; i <= CardData::Numbers; ++i) {
        numbers.push_back(AddChild(numberPrefab, panel));
        numbers.back()->Initialize(i);
    }
}

void TableOfNumbers::BeginGame(BingoRound& round)
{
    for(auto& number : numbers) number->SetActiveState(false);
    round.Events.NumberWasCalled.Add(this, &TableOfNumbers::OnNumberWasCalled);
}

void TableOfNumbers::Begin(bool isOpened) { Show(PersistenceManager::GetBool(Key, isOpened)); }

void TableOfNumbers::Remember(bool isOpened)
{
    PersistenceManager::SetBool(Key, isOpened);
    PersistenceManager::Save();
    AudioManager::PlaySound(isOpened ? "PopupOpen" : "PopupClose");
    Show(isOpened);
    StateChanged();
    if(!isOpened) return;
    panel->SetScale(0.85f * scale);
    ScaleTween::Begin(*panel, 0.25f, {scale, scale, 1})->SetEase(Ease::Back);
}

void TableOfNumbers::Show(bool isOpened)
{
    panel->SetActive(isOpened);
    openButton->SetActive(!isOpened);
}

// ---- Its place

Rect TableOfNumbers::LeftBy(Rect room, bool lies) const
{
    if(lies) room.y += Lying.y + Gap, room.height -= Lying.y + Gap;
    else room.width -= Standing.x * ScaleIn(room) + Gap;
    return room;
}

float TableOfNumbers::ScaleIn(const Rect& room) { return std::min(1.f, (room.height - 2 * AboveGround) / Standing.y); }

// The standing table has a column for each letter, the lying one a row.
void TableOfNumbers::StandIn(Rect room, bool lies)
{
    auto size = lies ? Lying : Standing;
    scale = lies ? 1 : ScaleIn(room);
    panel->SetScale(scale);
    panel->SetPosition({lies ? room.Centre().x : room.Right() - size.x / 2 * scale, room.y + AboveGround + size.y / 2 * scale});
    board->SetSize(size);
    closeButton->SetPosition({size.x / 2 - 24, size.y / 2 - 24});
    auto at = [lies](int letter, int place) {
        return lies ? Vector3((float(place) - 6.5f) * LyingCell.x, float(2 - letter) * LyingCell.y + AboveFrame)
            : Vector3(float(letter - 2) * Cell.x, (6.5f - float(place)) * Cell.y + AboveFrame);
    };
    for(int i = 0; i < int(letters.size()); ++i) letters[std::size_t(i)]->SetPosition(at(i, -1));
    for(int i = 0; i < CardData::Numbers; ++i)
        numbers[std::size_t(i)]->Owner().SetPosition(at(i / CardData::NumbersInColumn, i % CardData::NumbersInColumn));
}

}
