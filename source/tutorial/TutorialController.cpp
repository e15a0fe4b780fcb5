/*
 * Takes a newcomer from the question in the lobby through the scripted steps to the farewell, and
 * arranges his round on the way. The optional lesson is the state that the rest goes by:
 * StartTutorial fills it, End empties it, and the handlers for popups and rounds behave
 * differently in between. Initialize must run first, as it sets the player and adds these
 * handlers. A round passes through OnGameInitialization, which prepares it, and then
 * OnRoundBegins, which starts what was prepared.
 */
#include "tutorial/TutorialController.h"
#include "analytics/Analytic.h"
#include "content/ScenesManager.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "lobby/LobbyController.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "round_ui/GameController.h"
#include "round_ui/GameUI.h"
#include "round_ui/InfoPopups.h"
#include "round_ui/LetsPlayPopup.h"
#include "round_ui/RoundRewardsPopup.h"
#include "tutorial/LetsPlayTutorial.h"
#include "tutorial/MagicBallTutorial.h"
#include "tutorial/PreparedRound.h"
#include "tutorial/TutorialPopup.h"
#include "ui/InputManager.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(TutorialController);

namespace {
constexpr float GoSeconds = 1.3f; // until "Go!" has been said
constexpr auto HasTakenCardsKey = "lets_play_tutorial_completed";
}

// ---- Opening

Ref<MessagePopupController> ShowTutorialStartPopup()
{
    return PopupsManager::Instance()->Open<MessagePopupController>("TutorialStart", PopupMode::Unique);
}

Ref<MessagePopupController> ShowTutorialCompletePopup()
{
    return PopupsManager::Instance()->Open<MessagePopupController>("TutorialComplete", PopupMode::Default);
}

// ---- The way through it

void TutorialController::Initialize()
{
    player = Player::Instance();
    PopupsManager::Instance()->PopupShown.Add(this, &TutorialController::OnPopupShown);
    GameController::GameInitialization.Add(this, &TutorialController::OnGameInitialization);
    GameController::RoundBegins.Add(this, &TutorialController::OnRoundBegins);
}

const char* TutorialController::ReasonToSkip() const
{
    // At level 1 he is still asked, from level 2 on he isn't.
    if(player->Level() > SkipTutorialAfterLevel) return "tutorial_skipped_by_level";
    return PopupsManager::Instance()->FindPopup<PurchaseSuccessfulPopupController>() ? "tutorial_skipped_by_purchase" : nullptr;
}

Task<bool> TutorialController::ProcessAsync(CancelToken token)
{
    token.ThrowIfCancelled();
    // A call while the tutorial runs waits for its end, and returns false because it has begun
    // nothing itself.
    if(IsActive()) {
        co_await Completed.Next(token);
        co_return false;
    }
    if(player->Statistic().TutorialCompleted || !MeetsNewcomers) co_return false;
    if(auto reason = ReasonToSkip()) {
        // Stored, so the next call already returns at the check above. Completed isn't raised, as
        // nothing has run.
        player->Statistic().Set(&PlayerStatistic::TutorialCompleted, true);
        Analytic::SendUniqueEvent(reason);
        co_return false;
    }
    // A cancellation goes up to the caller. Any other failure is reported and counts as not begun.
    try { co_return co_await AskNewcomer(token); }
    catch(const Cancelled&) { throw; }
    catch(...) { Analytic::ReportError("error_tutorial_processing", "Tutorial processing error:", "GAME_LOGIC"); }
    co_return false;
}

Task<bool> TutorialController::AskNewcomer(CancelToken token)
{
    CloseErrorMessage();
    Analytic::SendUniqueEvent("show_tutorial_start_dialog");
    auto question = ShowTutorialStartPopup();
    // TutorialCompleted stays unset here, so a later call asks again.
    if(!question) {
        Analytic::ReportError("error_tutorial_start", "Error showing tutorial start popup: it can't be made", "GAME_LOGIC");
        co_return false;
    }
    Lesson undisturbed;
    bool wantsIt = co_await IsConfirmed(question, token);
    if(wantsIt) StartTutorial();
    else SkipTutorial();
    co_return wantsIt;
}

void TutorialController::StartTutorial()
{
    // A second start would add the portal handler again and run the steps twice side by side.
    if(lesson) return;
    // Has to come before ShowFirstPortal, which does nothing until IsActive() is true.
    lesson.emplace();
    OffersManager::Instance()->BlockOffers = true;
    InputManager::Instance()->EscapeButtonEnabled = false;
    if(auto lobby = LobbyController::Instance()) lobby->PortalsRecreated.Add(this, &TutorialController::ShowFirstPortal);
    ShowFirstPortal();
    // Not awaited: ProcessAsync returns true while the steps are still running.
    Play().Forget();
}

Task<> TutorialController::Play()
{
    try {
        for(auto& step : TutorialStep::Read("FirstSession")) {
            if(step.How == TutorialStep::Gesture::Farewell) co_await SayFarewell();
            else co_await TutorialStep::Execute(step, DestroyToken());
            // Steps with an index of 0 or less are carried out, but not reported.
            if(step.StepIndex > 0) Analytic::TutorialStep(step.StepIndex);
        }
    }
    catch(...) { // no failure may lock the player in
        // When the controller itself is being destroyed, the exception goes up and End isn't
        // called.
        if(DestroyToken().IsCancelled()) throw;
        Analytic::ReportError("error_tutorial_step", "Error executing tutorial step:", "GAME_LOGIC");
        co_return SkipTutorial();
    }
    Analytic::TutorialComplete();
    End();
}

// The tutorial begins at the first portal, wherever the player has scrolled meanwhile.
void TutorialController::ShowFirstPortal()
{
    // The portals may be recreated after the tutorial, too. IsActive() then keeps the lobby from
    // scrolling.
    if(auto lobby = LobbyController::Instance(); lobby && IsActive()) lobby->ScrollToFirstPortal();
}

Task<> TutorialController::SayFarewell()
{
    // The last round may just have been left, so the popup waits until the lobby has finished
    // loading.
    co_await Delay(Until([scenes = ScenesManager::Instance()] { return scenes->IsLobby() && !scenes->IsLoading(); }), DestroyToken());
    co_await Closed(ShowTutorialCompletePopup(), DestroyToken());
}

// Serves a player who declines, when no lesson has begun, as well as a step that failed. Either
// way the tutorial counts as completed and isn't offered again.
void TutorialController::SkipTutorial()
{
    Analytic::TutorialSkip();
    End();
}

void TutorialController::End()
{
    // Goes first, so that IsActive() is already false for whoever is told below.
    lesson.reset();
    OffersManager::Instance()->BlockOffers = false;
    InputManager::Instance()->EscapeButtonEnabled = true;
    player->Statistic().Set(&PlayerStatistic::TutorialCompleted, true);
    Analytic::SendUniqueEvent("tutorial_completed_or_skipped");
    // Raised last: those who wait for it find offers and the escape button enabled again, and the
    // statistic set.
    Completed();
}

// ---- Rounds

void TutorialController::OnPopupShown(PopupController* popup)
{
    auto results = dynamic_cast<RoundRewardsPopupController*>(popup);
    if(results && IsActive()) results->Owner().Find("lobbyButton")->SetActive(false); // the lesson goes on in this room
    auto letsPlay = dynamic_cast<LetsPlayPopupController*>(popup);
    if(!letsPlay) return;
    if(IsActive()) letsPlay->SkipPowerups = true; // nothing stands between him and his first card
    else if(auto room = GameController::Instance(); room && room->TeachesCardPowers()
            && LetsPlayCardPowerUpgradeTutorial::TryPrepare(*room->Game()->BingoRoomConfig()))
        LetsPlayCardPowerUpgradeTutorial::Play(letsPlay).Forget();
}

// In the first round nobody else plays, the diagonal is called, and the power-up completes it.
void TutorialController::OnGameInitialization(GameController& room, BingoRound::Setup& setup)
{
    // Drops a lesson that was prepared for a round which never began.
    magicBallTutorial = nullptr;
    if(!IsActive()) {
        // The constructor changes the room's providers and the setup, so CanPlay has to agree
        // before it runs.
        if(MagicBallTutorial::CanPlay(room, setup)) magicBallTutorial = New<MagicBallTutorial>(room, setup);
        return;
    }
    PersistenceManager::SetBool(HasTakenCardsKey, true);
    PersistenceManager::Save();
    auto card = BasicCardProvider().GetUserCard();
    auto numberAt = [&](int i) { return card.At({i, i}).number; };
    room.CardProvider = New<PreparedCardProvider>(std::vector{card});
    // Calls the numbers at {3, 3}, {1, 1} and {0, 0} first. {2, 2} is not among them, and {4, 4}
    // is left to the power-up.
    room.BallsSequenceProvider = New<PreparedSequenceProvider>(std::vector{numberAt(3), numberAt(1), numberAt(0)});
    setup.others.clear();
    setup.freeCells = 0;
    setup.countSteps = 3;
    setup.powerups = {{PowerUpType::WildCell, 1}};
    // Given only to a player who has none: 0 becomes 1, but 3 stays 3.
    if(player->GetPowerupsCount(PowerUpType::WildCell) <= 0) player->AddPowerups(1, PowerUpType::WildCell, "tutorial", false);
}

void TutorialController::OnRoundBegins(BingoRound& round, const Game&)
{
    // Taken out of the member, so that it plays in one round only. This local lesson hides the
    // member of the same name, which IsActive() reads.
    if(auto lesson = std::exchange(magicBallTutorial, nullptr)) lesson->Play().Forget();
    if(!IsActive()) return;
    round.KeepsPowerUps = true;
    GameController::Instance()->Ui().AutoDaubers().ForceManuallyMode(); // he learns to daub by himself
    // On the first card, the one cell of the diagonal that OnGameInitialization kept out of the
    // prepared calls.
    round.AimPowerUp(0, {4, 4});
    StartRoutine(ShowCombinations());
}

Routine TutorialController::ShowCombinations()
{
    co_await Seconds(GoSeconds);
    ShowCombinationsPopup();
}

}
