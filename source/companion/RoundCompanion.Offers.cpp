#include "companion/RoundCompanion.h"
#include "analytics/Analytic.h"
#include "companion/CompanionChoicePopup.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Json.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/Shop.h"
#include "tutorial/TutorialController.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"

// What he asks when a round has been paid.
namespace bingo {

namespace {

struct Help {
    const char* feature;
    const char* picture;
    CompanionSituation askTrial, askOwn, askSale; // free rounds, what the player owns, new ones
    const char* offers;                           // in the configuration
    std::int64_t (Player::*balance)() const;
    int (*amount)(const RewardDictionary& reward);
};
constexpr Help MagicBallHelp{"MagicBall", "magic_ball", CompanionSituation::AskMagicBallTrial, CompanionSituation::AskOwnMagicBalls, CompanionSituation::AskMagicBallSale, "MagicBallsOffers", &Player::MagicBalls, &RewardUtility::GetMagicBalls};
constexpr Help ExtraTimeHelp{"ExtraTime", "owl_clock", CompanionSituation::AskExtraTimeTrial, CompanionSituation::AskOwnExtraTime, CompanionSituation::AskExtraTimeSale, "ExtraTimeOffers", &Player::ExtraTimesOrVIPInfinity, &RewardUtility::GetExtraTime};

// A pack that he may bring from the shop.
struct CompanionPurchaseData {
    std::string ProductId;
    RewardDictionary Reward;
};
BOOST_DESCRIBE_STRUCT(CompanionPurchaseData, (), (ProductId, Reward))

CompanionPurchaseData SelectCompanionOffer(const char* kind)
{
    std::vector<CompanionPurchaseData> offers;
    if(auto found = FindMember(GameContext::BingoConfig->ApplicationConfig.CompanionOffersConfig, kind)) ReadJson(*found, offers);
    return offers.empty() ? CompanionPurchaseData() : offers.front();
}

// False: the store has failed, and says so.
Task<bool> BuyAsync(Held<Shop> shop, std::string product)
{
    try { co_await shop->Buy(product); }
    catch(const std::exception& error) {
        LogError("Purchase: {}", error.what());
        ShowStorePurchaseErrorPopup();
        co_return false;
    }
    AudioManager::PlaySound("Purchase");
    co_return true;
}

Task<CompanionChoiceOutcome> AskAsync(CompanionChoicePlan plan, EventParameters parameters, CancelToken token)
{
    auto popup = ShowCompanionChoicePopup(plan);
    if(!popup) co_return CompanionChoiceOutcome::Timeout;
    Analytic::SendEvent("companion_message_shown", parameters);
    auto outcome = (co_await Closed(popup, token))->Outcome();
    parameters["response_value"] = outcome == CompanionChoiceOutcome::Accepted ? "yes" : outcome == CompanionChoiceOutcome::Declined ? "no" : "none";
    Analytic::SendEvent("companion_message_response", parameters);
    co_return outcome;
}

}

// A question that went away without an answer comes again after the next round.
Task<> RoundCompanion::AskAfterRound()
{
    auto assist = policy->Decide();
    if(!assist || TutorialController::IsTeaching()) co_return;
    auto& help = assist == &policy->MagicBall ? MagicBallHelp : ExtraTimeHelp;
    auto shop = Shop::Open();
    auto pack = SelectCompanionOffer(help.offers);
    auto owned = (player.Get()->*help.balance)();
    bool isTrial = assist->PendingOffer() == CompanionAssist::Offer::Trial, isSale = !isTrial && owned <= 0;
    if(isSale && shop->PriceText(pack.ProductId).empty()) co_return assist->Answer(false); // he has nothing to bring

    auto line = isTrial ? dialog.Next(help.askTrial, assist->TrialRounds()) : isSale ? dialog.Next(help.askSale, help.amount(pack.Reward)) : dialog.Next(help.askOwn, owned);
    if(!line) co_return;
    CompanionChoicePlan plan{line->text, "Yes, please", help.picture, ""};
    if(isSale) {
        plan.yes = shop->PriceText(pack.ProductId);
        plan.notice = shop->Notice();
    }
    auto outcome = co_await AskAsync(plan, {{"feature", help.feature}, {"variant", isTrial ? "trial_offer" : "purchase_offer"}}, DestroyToken());
    bool isAccepted = outcome == CompanionChoiceOutcome::Accepted;
    if(outcome == CompanionChoiceOutcome::Timeout || (isAccepted && isSale && !co_await BuyAsync(shop, pack.ProductId))) co_return;
    assist->Answer(isAccepted);
    hasPromised = isAccepted;
}

}
