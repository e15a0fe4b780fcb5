#include "analytics/Analytic.h"
#include "companion/CompanionChoicePopup.h"
#include "companion/RoundCompanion.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Json.h"
#include "model/Player.h"
#include "monetization/RewardUtility.h"
#include "monetization/Shop.h"
#include "tutorial/TutorialController.h"
#include "ui/PopupsManager.h"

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

}

// A question that went away without an answer comes again after the next round.
Task<> RoundCompanion::AskAfterRound()
{
    auto assist = policy->Decide();
    if(!assist || TutorialController::IsTeaching()) co_return;
    auto& help = assist == &policy->MagicBall ? MagicBallHelp : ExtraTimeHelp;
    bool isTrial = assist->PendingOffer() == CompanionAssist::Offer::Trial;
    auto owned = (player.Get()->*help.balance)();
    bool isSale = !isTrial && owned <= 0;
    auto shop = Shop::Open();
    auto pack = SelectCompanionOffer(help.offers);
    auto price = isSale ? shop->PriceText(pack.ProductId) : "";
    if(isSale && price.empty()) co_return assist->Answer(false); // he has nothing to bring

    auto line = isTrial ? dialog.Next(help.askTrial, assist->TrialRounds()) : isSale ? dialog.Next(help.askSale, help.amount(pack.Reward)) : dialog.Next(help.askOwn, owned);
    auto popup = line ? PopupsManager::Instance()->ShowCompanionChoicePopup({line->text, isSale ? price : "Yes, please", help.picture}) : nullptr;
    if(!popup) co_return;
    EventParameters parameters{{"feature", help.feature}, {"variant", isTrial ? "trial_offer" : "purchase_offer"}};
    Analytic::SendEvent("companion_message_shown", parameters);
    bool isAccepted = co_await IsConfirmed(popup, DestroyToken());
    parameters["response_value"] = isAccepted ? "yes" : "no";
    Analytic::SendEvent("companion_message_response", parameters);

    if(isAccepted && isSale) {
        co_await Under(DestroyToken(), shop->Buy(pack.ProductId));
        isAccepted = (player.Get()->*help.balance)() > 0; // he may have thought better of it
    }
    assist->Answer(isAccepted);
    hasPromised = isAccepted;
}

}
