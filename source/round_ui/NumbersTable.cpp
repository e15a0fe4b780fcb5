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
constexpr int InRow = 15;
}

void TableNumber::SetActiveState(bool isActive)
{
    face->SetPicture(isActive ? "numbers_cell_called" : "numbers_cell");
    label->SetStyle(isActive ? "daubed" : "number");
}

void TableOfNumbers::OnCreated()
{
    for(int i = 0; i < CardData::Numbers; ++i) {
        auto number = AddChild(numberPrefab, grid);
        number->Owner().SetPosition({float(i % InRow) * 102, float(i / InRow) * -104});
        number->Initialize(i + 1);
        numbers.push_back(number);
    }
    // It covers the cards: who has never opened it finds them free.
    if(PersistenceManager::GetInt(Key, 0)) Open(false);
    else Hide();
}

void TableOfNumbers::BeginGame(BingoRound& round, int playersCount)
{
    gameStatistic->SetText(fmt::format("{} players, {} cards, {} bingos", playersCount, round.AllCardsCount(), round.CountAllBingo()));
    for(auto& number : numbers) number->SetActiveState(false);
    round.Events.NumberWasCalled.Add(this, &TableOfNumbers::OnNumberWasCalled);
}

void TableOfNumbers::Open(bool animated)
{
    Remember(true);
    window->SetActive(true);
    if(!animated) return;
    AudioManager::PlaySound("PopupOpen");
    panel->SetScale(0.85f);
    ScaleTween::Begin(*panel, 0.25f, {1, 1, 1})->SetEase(Ease::Back);
}

void TableOfNumbers::Close(bool animated)
{
    Remember(false);
    if(!animated) return Hide();
    AudioManager::PlaySound("PopupClose");
    ScaleTween::Begin(*panel, 0.12f, {0.9f, 0.9f, 1})->Finished.Add(this, &TableOfNumbers::Hide);
}

void TableOfNumbers::Remember(bool isOpened)
{
    PersistenceManager::SetInt(Key, isOpened);
    PersistenceManager::Save();
}

void TableOfNumbers::SetCompact(bool value)
{
    openButton->SetPosition(value ? Vector3(780, -624) : Vector3(992, -24));
}

}
