#pragma once
#include "companion/CompanionRecords.h"

// What a pack of help contains and costs, for the owl's words.
namespace bingo {

struct AssistPurchaseInfo {
    std::int64_t seconds = 0; // for help that lasts a while
    int count = 0;            // for help that is used up piece by piece
    std::string priceLabel = {};
};
std::optional<AssistPurchaseInfo> TryGetAssistPurchaseInfo(AssistFeature feature, const std::string& sku); // from the shop's shelves

std::optional<CompanionPurchaseData> SelectCompanionOffer(AssistFeature feature); // one of the owl's own offers
bool AddPurchaseFacts(OfferDecision& decision);                                   // false: there is nothing to sell

}
