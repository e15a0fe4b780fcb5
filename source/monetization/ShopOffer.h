#pragma once
#include "core/OfferRecords.h"
#include "core/RewardDictionary.h"

namespace bingo {

class ShopConfig;

// What a shelf says of an item: what it brings, and how good a bargain it is.
struct ShopOffer {
    std::string product, title, picture;
    int coins = 0, stars = 0; // its price, when it doesn't cost real money
    RewardDictionary reward;
    bool isSale = false, isBest = false; // the best of its kind for the money
    int bonus = 0;                       // per cent more for the money than the worst bargain of its kind

    bool IsExchange() const { return coins > 0 || stars > 0; }
    static ShopOffer Read(const ShopItemData& item);
    void Compare(const ShopConfig& config, int purchases); // with the shop's other items
};

}
