#include "round_ui/LetsPlayPopup.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(LetsPlayPopupController);

Ref<LetsPlayPopupController> PopupsManager::ShowLetsPlayPopup(Ref<Game> game, Ref<Player> player, const CardsConfig& cardsConfig, int usersCount)
{
    return Open<LetsPlayPopupController>("LetsPlay", PopupMode::WaitingInQueue, [&](auto& popup) { popup.Initialize(game, player, cardsConfig, usersCount); });
}

namespace {

// Which of its buttons is being clicked.
int Clicked(const std::vector<Ref<Button>>& buttons) { return int(std::ranges::find(buttons, Button::Executing(), &Ref<Button>::Get) - buttons.begin()); }

std::vector<GridPosition> CellsOf(const Game& game)
{
    std::vector<GridPosition> cells;
    for(auto [column, row] : game.SpecialPattern.GetValue()) cells.push_back({column, row});
    return cells;
}

}

void LetsPlayPopupController::Initialize(Ref<Game> newGame, Ref<Player> newPlayer, const CardsConfig& newCardsConfig, int usersCount)
{
    game = newGame;
    player = newPlayer;
    cardsConfig = &newCardsConfig;
    title->SetText(game->Title);
    players->SetText(fmt::format("{} players are waiting. How many cards do you take?", usersCount));
    patternName->SetText(game->SpecialPattern.Name);
    pattern->Show(CellsOf(*game));
    if(auto last = player->Statistic().LastPlayedCardType; IsOpen(last)) cardType = last;
    ShowChoice();
}

bool LetsPlayPopupController::IsOpen(bingo::CardType type) const
{
    auto config = cardsConfig->FindCardConfig(type);
    return config && config->LevelToUnlock <= player->Level();
}

void LetsPlayPopupController::ShowChoice()
{
    for(std::size_t i = 0; i < powers.size(); ++i) {
        auto type = AllCardTypes[i];
        auto& config = cardsConfig->GetCardConfig(type);
        powers[i]->Get<Sprite>()->SetPicture(type == cardType ? "radio_on" : "radio_off");
        powers[i]->SetInteractable(IsOpen(type));
        powerNames[i]->SetText(IsOpen(type) ? config.GetName() : fmt::format("Level {}", config.LevelToUnlock));
    }
    for(std::size_t i = 0; i < modes.size(); ++i) modes[i]->Get<Sprite>()->SetPicture(int(i) == int(mode) ? "radio_on" : "radio_off");
    for(std::size_t i = 0; i < prices.size(); ++i) prices[i]->SetText(std::to_string(CardsPrice(int(i) + 1)));
}

int LetsPlayPopupController::CardsPrice(int count) const
{
    return count * (game->BingoRoomConfig() ? cardsConfig->GetCardConfig(cardType).GetPrice(game->BingoRoomConfig()->CardPrice) : 0);
}

void LetsPlayPopupController::OnPowerClick()
{
    cardType = AllCardTypes[std::size_t(Clicked(powers))];
    ShowChoice();
}

void LetsPlayPopupController::OnModeClick()
{
    mode = Clicked(modes) == 0 ? PatternsMode::Standard : PatternsMode::Special;
    ShowChoice();
}

void LetsPlayPopupController::OnCardsClick()
{
    if(cardsCount > 0) return;
    int count = Clicked(cards) + 1;
    Price price{EntityType::bingo, CardsPrice(count)};
    if(!player->CheckUserEntitiesCount(price)) {
        MessagePopupController::Show("Not enough chips", "Take fewer or simpler cards, or visit the owl's gift in the lobby: there are new chips every week.", "All right");
        return;
    }
    cardsCount = count;
    player->ConfirmPrice(price, "cards", count, "round");
    AudioManager::PlaySound("CardDealt");
    Answered();
}

void LetsPlayPopupController::OnCloseClicked()
{
    if(cardsCount == 0) Answered();
}

}
