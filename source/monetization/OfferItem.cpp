/*
 * Picks the popup in which an offer appears and compares offers by what the player would see.
 */
#include "monetization/OfferItem.h"

namespace bingo {

const OfferUIData* OfferItem::CurrentUIData() const
{
    if(auto own = Data.ui_data.Find(Layout)) return own;
    return Data.ui_data.empty() ? nullptr : &Data.ui_data.front().second;
}

bool OfferItem::operator==(const OfferItem& other) const
{
    // Without a popup or prefab data this is empty, and two empty views are equal.
    auto view = [](const OfferItem& offer) {
        auto popup = offer.CurrentUIData();
        auto data = popup ? popup->prefabData : std::nullopt;
        return data ? std::optional(std::tuple(data->prefabName, data->assetBundleUrl, data->crc)) : std::nullopt;
    };
    // Of a product only the Price counts, and the order matters.
    return std::ranges::equal(Products, other.Products, {}, &OfferProduct::Price, &OfferProduct::Price) && view(*this) == view(other);
}

}
