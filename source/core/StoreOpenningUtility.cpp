#include "core/StoreOpenningUtility.h"
#include "core/Configuration.h"
#include "core/ITagConfigProvider.h"
#include "engine/Platform.h"

namespace bingo {

namespace {

void Open(const ITagConfigProvider& tags, const std::string& page)
{
    if(auto address = tags.TryGetObjectByTag<std::string>(page + Configuration::Instance().bundleIdentifier)) engine::Platform::OpenUrl(*address);
}

}

void StoreOpenningUtility::OpenRatePage(const ITagConfigProvider& tags) { Open(tags, "android_rate_"); }
void StoreOpenningUtility::OpenUpdatePage(const ITagConfigProvider& tags) { Open(tags, "android_update_"); }

}
