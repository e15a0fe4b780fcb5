#pragma once
#include "core/OfferRecords.h"

namespace bingo {

// One offer on its way to the player.
struct OfferItem {
    std::string Id;
    std::string Category;  // the key under which its place lists it
    OfferCategory CategoryType = OfferCategory::Monetization;
    std::string Sequence;  // the ids of all offers under that key
    OfferData Data = {};
    std::vector<OfferProduct> Products = {};
    std::int64_t ProductExpirationTime = -1; // Unix seconds; -1: their price doesn't end
    std::string Layout = {};

    const OfferUIData* CurrentUIData() const; // the popup of its layout, else the first one; none without any
    bool operator==(const OfferItem& other) const; // the same products in the same popup
};
BOOST_DESCRIBE_STRUCT(OfferItem, (), (Id, Category, CategoryType, Sequence, Data, Products, ProductExpirationTime, Layout))

// All offers that there are, by their ids.
struct OffersConfig {
    engine::OrderedMap<std::string, OfferData> Items;
};

}
