#pragma once
#include "engine/Common.h"

namespace bingo {

class ITagConfigProvider;

// Opens the game's page in the store. Its address comes from the configuration; without one nothing opens.
class StoreOpenningUtility {
public:
    static void OpenRatePage(const ITagConfigProvider& tags);
    static void OpenUpdatePage(const ITagConfigProvider& tags);
};

// The store's own page for subscriptions, where the player ends or changes them.
class SubscriptionManagementOpener {
public:
    static bool HasPage();
    static void Open();
    static void OpenWithAndroidProduct(const std::string& productId); // nothing without a product
};

}
