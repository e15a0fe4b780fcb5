#include "core/StoreOpenningUtility.h"
#include "core/BingoResourcesManager.h"
#include "core/Configuration.h"
#include "core/ITagConfigProvider.h"
#include "engine/Codecs.h"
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

namespace {

void OpenSubscriptions(const std::string& start)
{
    auto& game = Configuration::Instance();
    auto address = BingoResourcesManager::Instance()->TryGetObjectByTag<std::string>("android_subscriptions_" + game.bundleIdentifier);
    if(address) engine::Platform::OpenUrl(*address + "?" + start + "package=" + engine::EscapeUrl(game.androidBundleIdentifier));
}

}

void SubscriptionManagementOpener::Open() { OpenSubscriptions(""); }

void SubscriptionManagementOpener::OpenWithAndroidProduct(const std::string& productId)
{
    if(!productId.empty()) OpenSubscriptions("sku=" + engine::EscapeUrl(productId) + "&");
}

}
