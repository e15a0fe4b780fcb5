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

}
