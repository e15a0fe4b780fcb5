/*
 * Finds out what a pack of help holds and costs, and adds this to an offer before the owl presents
 * it. AddPurchaseFacts takes one of the owl's own offers and reads its reward; if no help is found
 * in it, the shop's shelves are searched by product. Prices come from the payment manager.
 */
#include "companion/assist/AssistPurchase.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "engine/Format.h"
#include "model/RewardUtility.h"
#include "monetization/PaymentManager.h"
#include "monetization/ShopConfig.h"
#include "monetization/ShopOffer.h"

namespace bingo {

namespace {

// Timed help fills only the seconds, the other kinds only the count. Both at 0 means that the
// reward holds none of this help, which the callers check.
AssistPurchaseInfo ReadReward(AssistFeature feature, const RewardDictionary& reward)
{
    switch(feature) {
        case AssistFeature::DaubHint: return {.seconds = RewardUtility::GetDaubHints(reward)};
        case AssistFeature::AutoDaub: return {.seconds = RewardUtility::GetAutoDaubs(reward)};
        case AssistFeature::MagicBallAutoArm: return {.count = int(RewardUtility::GetMagicBalls(reward))};
        default: return {.count = int(RewardUtility::GetExtraTime(reward))};
    }
}

std::vector<const std::vector<ShopItemData>*> ShelvesOf(AssistFeature feature)
{
    // The result points into the shop's configuration and copies nothing. Shelves are searched in
    // the order given here.
    auto& shop = GameContext::BingoConfig->Get<ShopConfig>();
    switch(feature) {
        case AssistFeature::DaubHint: return {&shop.Shop.daubHints, &shop.ShopBeforePurchase.daubHints};
        case AssistFeature::AutoDaub: return {&shop.Shop.autoDaubs, &shop.ShopBeforePurchase.autoDaubs};
        case AssistFeature::MagicBallAutoArm: return {&shop.Shop.magicBalls, &shop.ShopBeforePurchase.magicBalls};
        default: return {&shop.Shop.extraTime, &shop.ShopBeforePurchase.extraTime, &shop.YouNeedMoreExtraTime};
    }
}

}

std::optional<AssistPurchaseInfo> TryGetAssistPurchaseInfo(AssistFeature feature, const std::string& sku)
{
    if(sku.empty()) return {};
    for(auto shelf : ShelvesOf(feature))
        for(auto& item : *shelf) {
            auto offer = ShopOffer::Read(item);
            // An item also matches by its OldPrice product, regardless of case. Contents and price
            // are still those of the current offer.
            if(LowerCase(offer.product) != LowerCase(sku) && LowerCase(item.product.OldPrice) != LowerCase(sku)) continue;
            auto info = ReadReward(feature, offer.reward);
            info.priceLabel = PaymentManager::Instance()->GetProductPriceById(offer.product);
            // A match without this kind of help is passed over, and the search goes on.
            if(info.seconds > 0 || info.count > 0) return info;
        }
    return {};
}

std::optional<CompanionPurchaseData> SelectCompanionOffer(AssistFeature feature)
{
    auto& config = GameContext::BingoConfig->ApplicationConfig.CompanionOffersConfig;
    // Automatic daubing shares the hints' offers.
    auto& offers = feature == AssistFeature::MagicBallAutoArm ? config.MagicBallsOffers
        : feature == AssistFeature::ExtraTime ? config.ExtraTimeOffers : config.DaubHintOffers;
    if(offers.empty()) return {};
    return MathUtility::SelectRandomValue(offers);
}

bool AddPurchaseFacts(OfferDecision& decision)
{
    auto& offer = decision.context;
    // A pack chosen earlier is kept, so a second call doesn't draw another at random.
    if(!decision.purchase) decision.purchase = SelectCompanionOffer(decision.feature);
    if(!decision.purchase) return false;
    auto holds = ReadReward(decision.feature, decision.purchase->Reward);
    // This must come before the next line, which replaces the sku that the shelves are searched
    // for.
    if(holds.seconds <= 0 && holds.count <= 0) holds = TryGetAssistPurchaseInfo(decision.feature, offer.sku).value_or(holds);
    offer.sku = decision.purchase->ProductId;
    offer.packCount = holds.count;
    offer.durationSeconds = holds.seconds;
    offer.priceLabel = PaymentManager::Instance()->GetProductPriceById(offer.sku);
    return !offer.priceLabel.empty();
}

}
