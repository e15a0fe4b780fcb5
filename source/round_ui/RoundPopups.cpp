/*
 * Fills the popups around a round and handles their answers. Before the round, the player chooses
 * a card type and a pattern mode, and each choice redraws the prices. Taking cards pays for them
 * and ends the choice. After the round, the rewards become tiles, and closing that popup first
 * sends them to the HUD's counters and hides it only afterwards. The functions at the end open
 * each popup by name and initialize it.
 */
#include "round_ui/RoundPopups.h"
#include "core/AudioManager.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(LetsPlayPopupController);
REGISTER(CuePopupController);
REGISTER(RoundRewardsPopupController);
REGISTER(NewLevelPopupController);

// ---- Before the round

namespace {

// Which of its buttons is being clicked.
int Clicked(const std::vector<Ref<Button>>& buttons) { return int(std::ranges::find(buttons, Button::Executing(), &Ref<Button>::Get) - buttons.begin()); }

// The pattern is stored as pairs of column and row, in the order that GridPosition takes.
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
    // The last card type is offered again only if it is open at the player's level. Otherwise the
    // default stays.
    if(auto last = player->Statistic().LastPlayedCardType; IsOpen(last)) cardType = last;
    ShowChoice();
}

bool LetsPlayPopupController::IsOpen(bingo::CardType type) const
{
    // A type without a configuration counts as locked.
    auto config = cardsConfig->FindCardConfig(type);
    return config && config->LevelToUnlock <= player->Level();
}

void LetsPlayPopupController::ShowChoice()
{
    // Buttons, names and AllCardTypes share their indices, so all three need the same order.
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
    // A room without a bingo configuration costs nothing. Otherwise the price grows evenly: at 4
    // chips a card, 3 cards cost 12.
    return count * (game->BingoRoomConfig() ? cardsConfig->GetCardConfig(cardType).GetPrice(game->BingoRoomConfig()->CardPrice) : 0);
}

void LetsPlayPopupController::OnPowerClick()
{
    // Works only inside a click on one of these buttons. For any other, Clicked returns the size
    // of the list, which is no valid index.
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
    // cardsCount is also the mark that the player has answered. It stays 0 until the price is
    // accepted, so a second click can't pay twice.
    if(cardsCount > 0) return;
    int count = Clicked(cards) + 1;
    Price price{EntityType::bingo, CardsPrice(count)};
    // Checked before anything changes, so after the message the player can still choose fewer
    // cards.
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
    // After a purchase the answer has already been given, so closing must not give it again.
    if(cardsCount == 0) Answered();
}

// ---- Words

void CuePopupController::Initialize(const std::string& text, float newSeconds)
{
    label->SetText(text);
    seconds = newSeconds;
}

void CuePopupController::Show()
{
    AnimatedPopupController::Show();
    StartRoutine(Leave());
}

Routine CuePopupController::Leave()
{
    co_await Seconds(seconds);
    HideInternal(true);
}

// ---- After the round

void RoundRewardsPopupController::Initialize(const RoundRewards& rewards, const std::vector<int>& places)
{
    title->SetText(places.empty() ? "So close!" : places.size() == 1 ? "Bingo!" : fmt::format("{} bingos!", places.size()));
    // The best place is the smallest number: places 4 and 2 show 2. The empty case is handled
    // first, because there is no minimum to read then.
    text->SetText(places.empty() ? "The next round is yours. This one has paid:"
        : fmt::format("Your best place: {}. What a night!", FormatUtility::PlaceNumber(*std::ranges::min_element(places))));
    auto& won = rewards.Resources();
    auto& level = rewards.GetLevelUpReward();
    // The resources include the gift for a new level, which NewLevelPopupController shows by
    // itself. Of 500 coins with 200 for the level, this tile shows 300.
    AddTile("coin", won.Coins - level.LevelCoins, EntityType::money);
    AddTile("chip", won.Bingos - level.LevelBingos, EntityType::bingo);
    AddTile("icon_xp", rewards.Xp(), EntityType::xp);
    AddTile("pow_rocket", won.Powerups, EntityType::powerup);
    AddTile("key", won.Keys, EntityType::key);
    int pieces = 0;
    // Counts the rewards that are puzzle pieces: each comparison adds 1 or 0.
    for(auto& entry : rewards.WinPopupRewards())
        for(auto& reward : entry.Rewards) pieces += reward.Type == EntityType::partPuzzle;
    AddTile("icon_puzzle", pieces, EntityType::partPuzzle);
    constexpr float Apart = 318;
    // Positions can be set only now that the number of tiles is known. Three tiles stand at -318,
    // 0 and 318.
    for(std::size_t i = 0; i < shown.size(); ++i) shown[i].object->SetPosition({(float(i) - float(shown.size() - 1) / 2) * Apart, 0});
    // Six tiles are 1590 units apart from first to last centre, and about 1240 after scaling.
    if(shown.size() > 4) tiles->SetScale(0.78f);
    // Gets the full winnings, with the level's share. Collect calls Land for the counters when the
    // pieces arrive.
    hud->HoldBack(won);
}

void RoundRewardsPopupController::AddTile(const std::string& icon, int amount, EntityType type)
{
    // A reward of 0 gets no tile and leaves no gap, since only the tiles in `shown` are laid out.
    if(amount <= 0) return;
    auto added = AddChild(tile, tiles);
    added->Find("icon")->Get<Sprite>()->SetPicture(icon);
    added->Find("amount")->Get<Label>()->SetText(FormatUtility::FormatWithThousandsSeparator(amount));
    shown.push_back({added, icon, type});
}

void RoundRewardsPopupController::OnCloseClicked()
{
    // The popup stays open while the rewards fly, so further clicks must not start the collection
    // again.
    if(!std::exchange(isCollecting, true)) StartRoutine(Collect());
}

Routine RoundRewardsPopupController::Collect()
{
    for(auto& one : shown) LetFly(*one.object, one.icon, one.type);
    // The last of the seven pieces starts after 0.21 seconds and flies for 0.55, so the counters
    // move just as it lands.
    co_await Seconds(0.75);
    AudioManager::PlaySound("CoinsLand");
    for(auto type : {EntityType::money, EntityType::bingo, EntityType::key}) hud->Land(type);
    co_await Seconds(0.7); // to be seen counting
    HideInternal(true);
}

void RoundRewardsPopupController::LetFly(const SceneObject& from, const std::string& icon, EntityType type)
{
    auto counter = hud->CounterOf(type);
    // Rewards without a counter in the HUD stay in their tiles.
    if(!counter) return;
    constexpr int Pieces = 7;
    for(int i = 0; i < Pieces; ++i) {
        auto piece = world.Create(icon, &hud->Owner());
        auto sprite = piece->Add<Sprite>();
        sprite->SetPicture(icon);
        sprite->SetSize({110, 0});
        sprite->SetDepth(10);
        piece->SetWorldPosition(from.WorldPosition());
        // The pieces are children of the HUD, while the counter's position is relative to its own
        // parent, so the parent's position is added.
        auto start = piece->Position(), end = counter->Position() + counter->Parent()->Position();
        // Spreads the pieces from -180 to 180 sideways and dips them by 90, 130 or 170, so they
        // don't fly as one.
        auto aside = Vector3(float(i - Pieces / 2) * 60, -90 - float(i % 3) * 40);
        PathTween::Begin(*piece, 0.55f, {start, start + aside, end}, 0.035f * float(i))->SetEase(Ease::In);
        // Starts when this piece's flight ends. The delay here has to match the flight's length
        // and delay above.
        AlphaTween::Begin(*piece, 0.08f, 0, 0.55f + 0.035f * float(i));
    }
}

void NewLevelPopupController::Initialize(const RoundRewards::LevelUpReward& reward, const std::string& news)
{
    level->SetText(std::to_string(reward.NewLevel));
    // The news is optional and brings its own space, so the sentence has no blank at its end
    // without it.
    text->SetText(fmt::format("{} coins and {} chips for you.{}", FormatUtility::FormatWithThousandsSeparator(reward.LevelCoins), reward.LevelBingos,
        news.empty() ? "" : " " + news));
}

// ---- Opening

Ref<LetsPlayPopupController> RoundPopups::ShowLetsPlayPopup(PopupsManager& popups, Ref<Game> game, Ref<Player> player, const CardsConfig& cardsConfig, int usersCount)
{
    return popups.Open<LetsPlayPopupController>("LetsPlay", PopupMode::WaitingInQueue, [&](auto& popup) { popup.Initialize(game, player, cardsConfig, usersCount); });
}

Ref<CuePopupController> RoundPopups::ShowCue(PopupsManager& popups, const std::string& text, float seconds, bool isSmall)
{
    return popups.Open<CuePopupController>(isSmall ? "SmallCue" : "Cue", PopupMode::Default, [&](auto& popup) { popup.Initialize(text, seconds); });
}

Ref<RoundRewardsPopupController> RoundPopups::ShowRoundRewardsPopup(PopupsManager& popups, const RoundRewards& rewards, const std::vector<int>& places)
{
    return popups.Open<RoundRewardsPopupController>("RoundRewards", PopupMode::Default, [&](auto& popup) { popup.Initialize(rewards, places); });
}

Ref<NewLevelPopupController> RoundPopups::ShowNewLevelPopup(PopupsManager& popups, const RoundRewards::LevelUpReward& reward, const std::string& news)
{
    return popups.Open<NewLevelPopupController>("NewLevel", PopupMode::Default, [&](auto& popup) { popup.Initialize(reward, news); });
}

}
