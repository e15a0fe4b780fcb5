#pragma once
#include "core/ITagConfigProvider.h"

namespace bingo {

class OffersConfiguration {
public:
    void Initialize(const ITagConfigProvider& tags);
    float SaleButtonOfferCheckTimeout = 5; // seconds from one look for an offer to the next
    int DatabaseMinItemsToCleanup = 200, DatabaseMaxItemsAfterCleanup = 100;
};

}
