/*
 * Runs the room as one long coroutine: Play has the player choose cards, starts a round, waits for
 * its end, pays for it and begins again. Two signals lead from callbacks into this coroutine:
 * answered for the choice of cards, and roundEnded for the round. The loop stops when no cards are
 * chosen or isLeaving is set, and isLeaving also keeps the way back from starting twice. When the
 * controller is destroyed, both signals are cancelled, so no wait outlives the room.
 */
#include "round_ui/GameController.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "collections/BingoAlbumManager.h"
#include "content/ScenesManager.h"
#include "core/Application.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/DebugManager.h"
#include "core/GameContext.h"
#include "core/Localisation.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "progression/QuestManager.h"
#include "round/RoundAnalytics.h"
#include "round_ui/AfterRound.h"
#include "round_ui/CuePopups.h"
#include "round_ui/GameUI.h"
#include "round_ui/LetsPlayPopup.h"
#include "system/SettingsPopup.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

// The part of GameController for the time between rounds. The rounds are in GameController.Round.cpp.
namespace bingo {

REGISTER(GameController);

void GameController::OnCreated()
{
    instance = this;
    ui = Get<GameUI>();
    player = Player::Instance();
    config = GameContext::BingoConfig;
    PopupsManager::Instance()->BackKeyReleased.Add(this, &GameController::OnBackKey);
    ui->PowerUpClicked.Add(this, &GameController::OnPowerUpClicked);
    ui->MagicBallDropped.Add(this, &GameController::OnMagicBallDropped);
    ui->CardsRenewed.Add(this, &GameController::ShowPrizes);
    player->EntitiesChanged.Add(this, &GameController::OnPlayerChanged);
}

void GameController::OnDestroyed()
{
    // The room can go in the middle of a round, while pausing is forbidden; the ban would
    // otherwise outlast it.
    SetCanPauseGame(true);
    AudioManager::ForgetVoices();
    // A round in play is broken off. Cards that were chosen but not yet played are given up with
    // their price. In both cases LeaveRoom follows.
    if(game && InPlay()) analytics->BreakOff(*round);
    else if(game && HasBoughtCards()) analytics->GiveUpCards(letsPlay->CardsPrice());
    if(game) analytics->LeaveRoom();
    answered.Cancel();
    roundEnded.Cancel();
    if(letsPlay) letsPlay->HideInternal(false);
}

void GameController::OnFirstFrame()
{
    game = ScenesManager::Instance()->GetCurrentGame();
    analytics = New<RoundAnalytics>(player, game);
    if(game) analytics->EnterRoom();
    AudioManager::ChangePlaylist(playlistName);
    Play().Forget();
}

// Before the round starts, the cards are known only to the popup; afterwards InPlay answers.
bool GameController::HasBoughtCards() const { return InPlay() || (letsPlay && letsPlay->CurrentCardsCount() > 0); }

// ---- One round after the other

Task<> GameController::Play()
{
    try {
        // The conditions run from left to right, so no popup opens once the player is leaving, and
        // the cards are chosen only after the start popup has agreed.
        while(!isLeaving && co_await ShowStartRoundPopup() && co_await ChooseCards()) {
            StartRound();
            co_await roundEnded.Answer();
            co_await PayRound();
        }
    }
    catch(const Cancelled&) { throw; }
    catch(...) { Analytic::ReportError("error_round", "the room can't go on:", "GAME_LOGIC"); } // leads back to the lobby
    Leave();
}

Task<bool> GameController::ChooseCards()
{
    auto room = game ? game->BingoRoomConfig() : nullptr;
    // False ends the loop in Play, which then leads out of the room.
    if(!room) co_return false;
    // Kept in the member as well, so that HasBoughtCards can ask it and OnDestroyed can close it.
    auto popup = letsPlay = ShowLetsPlayPopup(game, *config);
    if(!popup) co_return false;
    ui->ShowHud();
    // Renewed before the handlers are added, so that an answer from the last round doesn't count
    // and a new one isn't lost.
    answered = {};
    popup->TimeOut.Add(this, &GameController::OnAnswered);
    popup->LeaveClicked.Add(this, &GameController::OnWayOutChosen);
    co_await answered.Answer();
    if(popup->CurrentCardsCount() > 0) co_await Closed(ShowReadyPopup(GameUI::CueSeconds), DestroyToken());
    // All choices are copied while the popup is still open; StartRound works from these members.
    usersCount = popup->UsersCount();
    selectedCards = popup->CurrentCardsCount();
    selectedMode = popup->CurrentMode();
    cardType = popup->CardType();
    cardsPrice = popup->CardsPrice();
    PopupsManager::Instance()->HidePopup(popup, true);
    co_return selectedCards > 0;
}

// The rewards are paid at once, because the player may close the game before he has seen them all.
Task<> GameController::PayRound()
{
    DebugManager::ResetTimeScale();
    auto after = New<AfterRound>();
    after->Room = this;
    after->Round = round;
    after->Rewards = rewards;
    after->Params = {game, selectedCards, round->UserPlacesNumbers(), selectedMode, cardType};
    // Taken before AddRewardsToPlayer, so that the level from before the payment is still known
    // afterwards.
    after->OldLevel = player->Level();
    after->ShowsRoundOver = showsRoundOver;
    after->Token = DestroyToken();
    try {
        rewards->GenerateRoundRewards(after->Params);
        rewards->AddRewardsToPlayer(game->Name);
        analytics->EndRound(*round, *rewards);
        after->StickerPack = BingoAlbumManager::Instance()->GiveStickerPack(config->CardsConfig.GetCardConfig(cardType).StickerPack, "RoundOver");
    }
    catch(...) { Analytic::ReportError("error_round_rewards", "what the round has brought can't be paid:", "GAME_LOGIC"); }
    co_await after->ShowResults();
    // Pausing stays forbidden until the results have been shown, and is allowed again before the
    // way on.
    SetCanPauseGame(true);
    TrackRoundForSync(); // later purchases are sent on their own
    co_await after->ShowWayOn();
    // If the way on is already leading out, the flag is enough to stop the loop. Leave is called
    // only when a way back still has to be started.
    if(after->IsLeaving) isLeaving = true;
    else if(after->GoesToLobby) Leave();
}

// The profile is sent to the server every few rounds, or more often if the player has several devices.
void GameController::TrackRoundForSync()
{
    auto& game = config->BingoGameConfig;
    // Two devices are enough for the other interval. With an interval of 2, every second round
    // sends the changes; 0 sends none and also avoids a division by zero.
    int every = player->PersonalData().Devices.size() >= 2 ? game.SynchronizeBalanceRoundsMultipleDevices : game.SynchronizeBalanceRounds;
    if(++roundsForSync; every && roundsForSync % std::abs(every) == 0) PlayFabManager::Instance()->TrySendChanges();
}

// Nothing may interrupt the player during a round.
void GameController::SetCanPauseGame(bool value)
{
    if(auto application = Application::Instance()) application->SetCanPauseGame(value, "Round");
}

// ---- The way out

void GameController::OnMenuClick()
{
    if(AfterRound::IsShowing()) return;
    auto quests = QuestManager::Instance();
    auto wayOut = InPlay() ? "Leave the round" : quests && quests->IsPlayingQuestGame() ? "Back to the quest" : "To the lobby";
    if(auto popup = ShowSettingsPopup(wayOut)) popup->WayOutChosen.Add(this, &GameController::OnWayOutChosen);
}

// From a quest's room, the button leads back to the quest's map, and the back key to the lobby.
Task<> GameController::TryToLeave(bool toQuest)
{
    if(AfterRound::IsShowing()) co_return; // otherwise he would miss his results
    // The question is asked only if cards are at stake; otherwise the player leaves at once.
    if(!HasBoughtCards() || co_await AskToLeave()) Leave(toQuest);
}

Task<bool> GameController::AskToLeave()
{
    EventParameters parameters{{"game", game ? game->Name : "Unknown"}};
    Analytic::SendEvent("round_exit_popup_show", parameters);
    auto answer = co_await ConfirmGameExitPopupController::Ask(Localisation::GetString(Localisation::ConfirmGameExit_Description), DestroyToken());
    // Without a clear choice the player stays, and neither of the two answers is reported.
    if(answer == ConfirmGameExitPopupController::Result::Unknown) co_return false;
    bool leaves = answer == ConfirmGameExitPopupController::Result::Quit;
    Analytic::SendEvent(leaves ? "round_exit_popup_exit" : "round_exit_popup_resume", parameters);
    co_return leaves;
}

void GameController::Leave(bool toQuest)
{
    // Leaving can be asked for by the menu, the back key and the end of Play; only the first call
    // starts the routine.
    if(!std::exchange(isLeaving, true)) StartRoutine(GoBack(toQuest));
}

Routine GameController::GoBack(bool toQuest)
{
    co_await Until([] { return !ScenesManager::Instance()->IsLoading(); }); // the room itself may still be loading
    auto quests = QuestManager::Instance();
    // Outside a quest, or when the quest's map wasn't asked for, the way leads to the last lobby.
    if(toQuest && quests && quests->IsPlayingQuestGame()) quests->LoadQuestLobby();
    else ScenesManager::Instance()->LoadLastLobby();
}

}
