#include "tutorial/LetsPlayTutorial.h"
#include "analytics/Analytic.h"
#include "application/ApplicationManager.h"
#include "core/PersistenceManager.h"
#include "model/Player.h"
#include "round_ui/LetsPlayPopup.h"
#include "round_ui/LetsPlayPopupView.h"
#include "tutorial/TutorialStep.h"

namespace bingo {

namespace { const std::string IsCompletedKey = "card_power_upgrade_tutorial_completed"; }

bool LetsPlayCardPowerUpgradeTutorial::CanShow()
{
    return Player::Instance()->Statistic().TutorialCompleted && !PersistenceManager::GetBool(IsCompletedKey, false);
}

Task<> LetsPlayCardPowerUpgradeTutorial::Play(Ref<LetsPlayPopupController> popup)
{
    auto token = popup->DestroyToken();
    co_await Delay(Until([popup] { return !popup || popup->View()->Cards().IsActive(); }), token); // first he says what a bingo is
    auto& cards = popup->View()->Cards();
    if(cards.AvailableCardTypes().size() < 2) co_return;
    ApplicationManager::Instance()->SetCanPauseGame(false, "Tutorial");
    Analytic::SendEvent("card_power_upgrade_tutorial_start");
    try {
        popup->View()->SetCardPower(CardType::Classic);
        PersistenceManager::SetBool(IsCompletedKey, true); // before the gift: it comes once
        PersistenceManager::Save();
        if(int price = cards.PriceOf(CardType::Classic)) Player::Instance()->AddBingos(price, "tutorial_bingo_topup", false);
        for(auto& step : TutorialStep::Read("CardPowerUpgrade")) co_await TutorialStep::Execute(step, token);
        Analytic::SendEvent("card_power_upgrade_tutorial_finish");
    }
    catch(const Cancelled&) { Analytic::SendEvent("card_power_upgrade_tutorial_cancelled"); } // he has left the room
    catch(...) { Analytic::ReportError("error_cp_upgrade_exec", "Unexpected error during tutorial execution:", "GAME_LOGIC"); }
    if(auto application = ApplicationManager::Instance()) application->SetCanPauseGame(true, "Tutorial");
}

}
