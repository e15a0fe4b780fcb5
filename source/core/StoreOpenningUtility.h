#pragma once
#include "engine/Common.h"

namespace bingo {

class ITagConfigProvider;

// Opens the game's page in the store. Where it lies, the configuration says; without that, nothing opens.
class StoreOpenningUtility {
public:
    static void OpenRatePage(const ITagConfigProvider& tags);
    static void OpenUpdatePage(const ITagConfigProvider& tags);
};

// The store's own page for what the player pays for by the month: he ends or changes it there.
class SubscriptionManagementOpener {
public:
    static bool HasPage();
    static void Open();
    static void OpenWithAndroidProduct(const std::string& productId); // nothing without a product
};

}
