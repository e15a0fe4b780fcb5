/*
 * Teaches the player to choose a card power, in the popup that comes before a round. TryPrepare
 * has to come first: it decides whether the lesson is due and gives chips for a first card. Play
 * then waits for the cards, sets the classic ones and runs the steps from the configuration.
 * Failures are reported and not passed on, so they can't stop the round.
 */
#include "tutorial/LetsPlayTutorial.h"
#include "analytics/Analytic.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/PersistenceManager.h"
#include "model/Player.h"
#include "round_ui/LetsPlayPopup.h"
#include "round_ui/LetsPlayPopupView.h"
#include "tutorial/TutorialStep.h"

namespace bingo {

namespace {

constexpr auto IsCompletedKey = "card_power_upgrade_tutorial_completed", HasChipsKey = "card_power_upgrade_tutorial_chips";
constexpr auto TopUpContext = "tutorial_bingo_topup";

// A failure is reported, and the round goes on without the lesson.
template<class F> bool Succeeds(const char* error, const char* complaint, const F& what)
{
    // An exception counts as false, just like a plain "no" from the function.
    try { return what(); }
    catch(...) { Analytic::ReportError(error, complaint, "GAME_LOGIC"); }
    return false;
}

bool HasChoice()
{
    auto& player = *Player::Instance();
    auto& owned = player.Purchases().Cards;
    // Counts the types that the player has bought or reached by level; a lesson about choosing
    // needs at least two. A type without a configuration counts only if it is bought.
    return std::ranges::count_if(AllCardTypes, [&](CardType type) {
        auto power = GameContext::BingoConfig->CardsConfig.FindCardConfig(type);
        return std::ranges::find(owned, type) != owned.end() || (power && player.Level() >= power->LevelToUnlock);
    }) > 1;
}

bool CanShow() { return Player::Instance()->Statistic().TutorialCompleted && !PersistenceManager::GetBool(IsCompletedKey, false) && HasChoice(); }

bool GiveFirstCard(const BingoRoomConfig& room)
{
    int price = GameContext::BingoConfig->CardsConfig.GetCardConfig(CardType::Classic).GetPrice(room.CardPrice);
    // The chips are given once, even if the lesson is broken off and begins again. A free card
    // needs none.
    if(price <= 0 || PersistenceManager::GetBool(HasChipsKey, false)) return true;
    PersistenceManager::SetBool(HasChipsKey, true); // stored together with the chips
    Player::Instance()->AddBingos(price, TopUpContext, false);
    return true;
}

bool BeginWithClassicCards(LetsPlayPopupView& view)
{
    view.SetCardPower(CardType::Classic);
    return true;
}

}

bool LetsPlayCardPowerUpgradeTutorial::TryPrepare(const BingoRoomConfig& room)
{
    if(!Succeeds("error_lp_check", "The lesson about card powers can't be prepared:", &CanShow)) return false;
    // The result is ignored on purpose: without the chips the lesson still takes place.
    Succeeds("error_lp_bingo_topup", "The chips for the lesson about card powers can't be given:", [&] { return GiveFirstCard(room); });
    return true;
}

Task<> LetsPlayCardPowerUpgradeTutorial::Play(Ref<LetsPlayPopupController> popup)
{
    auto token = popup->DestroyToken();
    Lesson lesson;
    Analytic::SendEvent("card_power_upgrade_tutorial_start");
    try {
        // The cards come after the choice of patterns.
        co_await Delay(Until([popup] { return !popup || popup->View()->Cards().IsActive(); }), token);
        if(!Succeeds("error_lp_set_classic", "The lesson can't begin with classic cards:", [&] { return BeginWithClassicCards(*popup->View()); }))
            co_return;
        for(auto& step : TutorialStep::Read("CardPowerUpgrade")) co_await TutorialStep::Execute(step, token);
        // Reached only after the last step. If the player leaves or a step fails, the key stays
        // unset and CanShow can offer the lesson again.
        PersistenceManager::SetBool(IsCompletedKey, true);
        PersistenceManager::Save();
        Analytic::SendEvent("card_power_upgrade_tutorial_finish");
    }
    catch(const Cancelled&) { Analytic::SendEvent("card_power_upgrade_tutorial_cancelled"); } // he has left the room
    catch(...) { Analytic::ReportError("error_cp_upgrade_exec", "Unexpected error during tutorial execution:", "GAME_LOGIC"); }
}

}
