#pragma once
#include "companion/CompanionRecords.h"

// What a pack of help holds and costs, so that the owl can say it.
namespace bingo {

struct AssistPurchaseInfo {
    std::int64_t seconds = 0; // of help that works for a time
    int count = 0;            // of the others
    std::string priceLabel = {};
};
std::optional<AssistPurchaseInfo> TryGetAssistPurchaseInfo(AssistFeature feature, const std::string& sku); // from the shop's shelves

std::optional<CompanionPurchaseData> SelectCompanionOffer(AssistFeature feature); // one of those that he may bring
bool AddPurchaseFacts(OfferDecision& decision);                                   // false: there is nothing to sell

}
