/*
 * Turns the events of a round into pictures, counters and sounds, and fits them to the screen.
 * OnCreated adds the listeners to the room's own views once; BeginRound adds those to the round
 * each time, because the events belong to the round. StopRound then takes the ui group away, and
 * HideRound fades out the rest and restores it for the next round. A card's index has to mean the
 * same card in the round and in the layout, since it is used for both.
 */
#include "round_ui/GameUI.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Screen.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "round/SoundsUtility.h"
#include "round_ui/CuePopups.h"
#include "round_ui/RoundPlace.h"
#include "ui/FitToScreen.h"
#include "ui/PopupsManager.h"
#include "ui/Tweens.h"

namespace bingo {

REGISTER(GameUI);

namespace {
constexpr float HideSeconds = 0.25f;
}

void GameUI::OnCreated()
{
    player = Player::Instance();
    powerUpView->ButtonClicked.Add(this, &GameUI::OnPowerUpClicked);
    companion->HintsChanged.Add(this, &GameUI::ShowHints);
    companion->BallThrown.Add(this, &GameUI::OnCompanionBallThrown);
    companion->ClockThrown.Add(this, &GameUI::OnCompanionClockThrown);
    autoDaubersManager->ModeChanged.Add(this, &GameUI::ShowHints);
    cards->LayoutChanged.Add(this, &GameUI::OnLayoutChanged);
    player->PersonalData().Changed.Add(this, &GameUI::ShowHints); // the player may choose another dauber
    tableOfNumbers->StateChanged.Add(this, &GameUI::OnTableStateChanged);
    cards->MagicBallDropped.Add(this, &GameUI::OnMagicBallDropped);
}

void GameUI::OnFirstFrame()
{
    roundGroup->SetActive(false);
    powerUpView->SetActive(false);
    screen.Resized.Add(this, &GameUI::OnScreenResized); // after the parents have adapted their size
    PlaceAll();
}

// ---- From one round to the next

void GameUI::ShowHud()
{
    // PlaceAll reports a narrow layout only while roundGroup is active. When it is hidden between
    // rounds, the bar isn't compact, even if the last cards were narrow.
    hud->SetCompact(PlaceAll().IsNarrow);
    hud->Show(true);
}

void GameUI::BeginRound(Ref<BingoRound> newRound)
{
    round = newRound;
    ballsView->Clear();
    topUsers->Clear();
    // OthersCount leaves out the player himself: 49 others are shown as 50.
    playersCount->SetText(FormatUtility::CountOf(round->OthersCount() + 1, "player"));
    cardsCount->SetText(FormatUtility::CountOf(round->AllCardsCount(), "card"));
    roundGroup->SetActive(true);
    ui->SetActive(true);
    cards->BeginGame(round, cardPrefab, tallCardPrefab);
    hud->Hide();
    AudioManager::PlaySound("RoundStart");
    ShowGoMessagePopup(CueSeconds);
    tableOfNumbers->BeginGame(*round);
    ListenToRound();
    companion->Watch(round);
    autoDaubersManager->Watch(round);
    magicBall->StartRound();
}

void GameUI::ListenToRound()
{
    round->BallCalled.Add(this, &GameUI::OnBallCalled);
    round->LastNumberComes.Add(this, &GameUI::OnLastNumberComes);
    round->CellDaubed.Add(this, &GameUI::OnCellDaubed);
    round->PowerUpFlies.Add(this, &GameUI::OnPowerUpFlies);
    round->PowerUpLanded.Add(this, &GameUI::OnPowerUpLanded);
    round->BingoTaken.Add(this, &GameUI::OnBingoTaken);
    round->Events.NumberWasUnmarked.Add(this, &GameUI::OnNumberWasUnmarked);
    round->Events.BingoIsReady.Add(this, &GameUI::OnBingoIsReady);
    round->Events.CardBingo.Add(this, &GameUI::OnCardBingo);
    round->Events.CardBlocked.Add(this, &GameUI::OnCardBlocked);
    round->Events.CardUnblocked.Add(this, &GameUI::OnCardUnblocked);
    round->Events.PowerUpWasUsed.Add(this, &GameUI::OnPowerUpWasUsed);
    round->Events.PowerUpIsReady.Add(this, &GameUI::OnPowerUpIsReady);
}

Task<> GameUI::HideRound()
{
    auto fading = AlphaTween::Begin(*roundGroup, HideSeconds, 0);
    co_await Delay(Seconds(HideSeconds), DestroyToken());
    fading->Stop(); // otherwise its last step would hide the next round
    roundGroup->SetActive(false);
    // The fade has left the group transparent, and BeginRound only activates it, so the next round
    // would stay invisible without this.
    roundGroup->Get<Panel>()->SetAlpha(1);
}

void GameUI::StopRound()
{
    ShowHints(); // hides them, because the round is over
    magicBall->StopRound();
    ui->SetActive(false);
}

// ---- Where everything stands

void GameUI::OnScreenResized()
{
    if(round) Arrange(false);
    else PlaceAll();
}

void GameUI::OnLayoutChanged()
{
    ShowHints();
    Arrange(false);
    CardsRenewed();
}

// Finds how much room the screen has beyond the planned layout, on each side and in roundGroup's
// units, and hands it to the RoundPlaces below. A screen that is 300 units wider gives 150 at each
// side; 600 would give 300, but x stops at 220. y isn't limited, and is negative if the scaled
// screen is lower than the layout.
RoundFrame GameUI::PlaceAll()
{
    constexpr float MostAside = 220; // long phones have round corners and a camera
    auto more = (screen.Size() * (1 / roundGroup->Scale().x) - Vector2(FitToScreen::LaidOutFor, Screen::Height)) * 0.5f;
    RoundFrame frame{roundGroup, {std::clamp(more.x, 0.f, MostAside), more.y}, roundGroup->IsActiveSelf() && cards->IsNarrow()};
    background->SetScale(more.y > 0 ? 1.05f : 1); // so that tablets show only the hem of the curtains
    for(auto& place : GetAllBelow<RoundPlace>()) place->Stand(frame);
    return frame;
}

// Works from the edges inwards: the companion, the bar and the balls move out into the spare room,
// then the table and the cards share what is left. The cards come last, because their room depends
// on whether the table is open.
void GameUI::Arrange(bool animated)
{
    constexpr float EasyToTap = 0.8f; // if the cards would be smaller, the table of numbers begins closed
    auto frame = PlaceAll();
    companion->Stand(!frame.IsNarrow);
    companion->Owner().SetPosition({-frame.More.x, -frame.More.y});
    powerUpView->SetCompact(frame.IsNarrow);
    hud->SetCompact(frame.IsNarrow);
    float side = 1060 + frame.More.x;
    ballsView->Owner().SetPosition({0, frame.More.y});
    ballsView->Lie(-28 - side, side - 680, frame.IsNarrow);

    Vector2 half(frame.IsNarrow ? 1244 : 860, frame.IsNarrow ? 545 : 606);
    auto room = Rect::Around({0, frame.IsNarrow ? 1.f : -121.f}, (half + frame.More) * 2);
    bool tableLies = frame.More.y > 150;
    auto belowMenu = room;
    belowMenu.height = std::min(room.height, 526 + frame.More.y - room.y);
    auto left = tableOfNumbers->LeftBy(belowMenu, tableLies);
    // The table has to keep to belowMenu, but the cards may also use the height that was cut off
    // there, so it is added to what the table leaves them.
    left.height += room.height - belowMenu.height;
    // The table begins open if the cards beside it would have a scale of at least 0.8. An animated
    // call comes from a change of the table's own state, which a new decision here could undo.
    if(!animated) tableOfNumbers->Begin(cards->ScaleIn(left) >= EasyToTap);
    tableOfNumbers->StandIn(belowMenu, tableLies);
    cards->StandIn(tableOfNumbers->IsOpened() ? left : room, Screen::Height + 2 * frame.More.y, animated);
}

// ---- What it shows of a round

void GameUI::ShowCounters()
{
    for(auto& label : bingosLeft) label->SetText(std::to_string(round->CountLeftBingo()));
    for(auto& label : ballsLeft) label->SetText(std::to_string(round->UncalledNumbers().size()));
    powerUpView->Show(*round);
}

void GameUI::ShowPrize(std::int64_t coins)
{
    for(auto& label : prize) label->SetText(FormatUtility::FormatWithThousandsSeparator(coins));
}

// Sets the hints of the cards anew from the present state, so it can be called after anything that
// may change them, even before the first round. Hints need a round in play, and either the
// companion or the DaubHint mode.
void GameUI::ShowHints()
{
    bool isHinted = round && round->InPlay() && (companion->PointsOut() || autoDaubersManager->CurrentMode() == AutoDaubersManager::Mode::DaubHint);
    for(auto& card : cards->Cards()) card->ShowHints(isHinted);
}

void GameUI::OnLastNumberComes() { AudioManager::PlayVoice("And"); }

void GameUI::OnBallCalled(const BallData& ball)
{
    ballsView->CallNextNumber(ball);
    ShowHints();
    SoundsUtility::PlayNumberVoice(GameContext::BingoConfig->SoundsConfiguration, ball, round->CalledBallsCount(), player->GameSpeed());
    ShowCounters();
}

// A gift has neither sound nor effect. A magic ball plays Daubing and MagicBallDrop; a power-up
// has PowerupLand in place of Daubing. The daub effect needs a called number, so a cell that is
// daubed ahead of its ball gets only the sound.
void GameUI::OnCellDaubed(int card, GridPosition at, BingoRound::Why why)
{
    auto& cell = CellAt(card, at);
    if(why == BingoRound::Why::Gift) return;
    if(why == BingoRound::Why::MagicBall) magicBall->LandOn(cell.Owner());
    AudioManager::PlaySound(why == BingoRound::Why::PowerUp ? "PowerupLand" : "Daubing");
    if(why == BingoRound::Why::MagicBall) AudioManager::PlaySound("MagicBallDrop");
    if(!round->Cards()[std::size_t(card)].data.At(at).numberWasCalled) return;
    AddChild(daubEffect, effects)->SetWorldPosition(cell.Owner().WorldPosition());
}

void GameUI::OnNumberWasUnmarked(int, int) { AudioManager::PlaySound("UnDaubing"); }

// Writes one line for each kind of profit: 50 coins and 10 xp give +50 above +10xp. At most one
// sound is played: a chest goes before coins, and xp alone is silent.
void GameUI::ShowProfit(int card, GridPosition at, const RoundRewards::CellProfit& profit)
{
    std::vector<std::string> lines;
    if(profit.coins > 0) lines.push_back(fmt::format("+{}", profit.coins));
    if(profit.isChest) lines.push_back("Chest!");
    if(profit.xp > 0) lines.push_back(fmt::format("+{}xp", profit.xp));
    CellAt(card, at).PlayProfit(fmt::format("{}", fmt::join(lines, "\n")));
    if(profit.isChest) AudioManager::PlaySound("ChestLand");
    else if(profit.coins > 0) AudioManager::PlaySound("CoinLand");
}

// ---- Power-ups and magic balls

void GameUI::OnPowerUpFlies(int card, GridPosition at, const PowerUpData& powerUp)
{
    auto& cell = CellAt(card, at);
    auto item = AddChild(flyingPowerUp, effects);
    item->GetBelow<Sprite>()->SetPicture(powerUpView->PictureOf(powerUp.powerUpType));
    item->SetWorldPosition(powerUpView->Owner().WorldPosition());
    item->SetScale(0.5f);
    // The power-up grows at the button, and then flies.
    ScaleTween::Begin(*item, 0.4f, cards->Cards()[std::size_t(card)]->Owner().Scale())->SetEase(Ease::Back);
    // Both tweens begin now, so the delay holds the flight back while the item grows. As the same
    // 0.4 seconds are taken off its duration, it arrives FlySeconds after the start; FlySeconds
    // has to be longer than that.
    auto flight = TweenTransformPosition::Begin(*item, BingoRound::FlySeconds - 0.4f, Ref(&cell.Owner()));
    flight->SetDelay(0.4f);
    flight->SetEase(Ease::InOut);
    cell.ExpectPowerUp(item);
}

void GameUI::OnPowerUpLanded(int, GridPosition) { AudioManager::PlaySound("PowerupLand"); }
void GameUI::OnPowerUpIsReady() { AudioManager::PlaySound("PowerupReady"); }

void GameUI::OnCompanionBallThrown(SceneObject& ball, int card, GridPosition at)
{
    // The ball flies to a cell of this card, so the card is brought into view before the flight
    // begins.
    cards->BringIntoView(card);
    TweenTransformPosition::Begin(ball, RoundCompanion::FlySeconds, Ref(&CellAt(card, at).Owner()))->SetEase(Ease::InOut);
}

void GameUI::OnCompanionClockThrown(SceneObject& clock)
{
    TweenTransformPosition::Begin(clock, RoundCompanion::FlySeconds, Ref(&ballsView->Owner()))->SetEase(Ease::InOut);
}

// ---- Bingos

void GameUI::OnBingoIsReady(int)
{
    if(autoDaubersManager->CurrentMode() == AutoDaubersManager::Mode::DaubHint) AudioManager::PlaySound("BingoIsReady");
}

void GameUI::OnCardBingo(int card, int place)
{
    auto& view = *cards->Cards()[std::size_t(card)];
    AddChild(winEffect, effects)->SetWorldPosition(view.Owner().WorldPosition());
    view.SayBingo(place);
}

void GameUI::OnCardBlocked(int) { AudioManager::PlaySound("FalseBingo"); }
void GameUI::OnCardUnblocked(int) { AudioManager::PlaySound("CardUnlocked"); }

// Handles the bingos of the player and of the others alike, except for the last sound, which is
// only for the others. The effect on the player's own card comes from OnCardBingo.
void GameUI::OnBingoTaken(const UserData& user, int place)
{
    ShowCounters();
    SoundsUtility::PlayBingosLeftCountSound(round->CountLeftBingo());
    topUsers->AddUser(user, place);
    if(!user.IsPlayer) SoundsUtility::PlayOthersGettingBingoSound(round->CountLeftBingo());
}

}
