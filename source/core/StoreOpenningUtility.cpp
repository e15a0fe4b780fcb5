/*
 * Puts together addresses of store pages and has the platform open them. Each address is found
 * under a tag made of a prefix and the bundle identifier, so every identifier needs tags of its
 * own. The rate and update pages use the provider that is passed in, the subscriptions page uses
 * BingoResourcesManager.
 */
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

std::string SubscriptionsPage()
{
    return BingoResourcesManager::Instance()->GetObjectByTag<std::string>("android_subscriptions_" + Configuration::Instance().bundleIdentifier);
}

void OpenSubscriptions(const std::string& start)
{
    if(!SubscriptionManagementOpener::HasPage()) return;
    // A start that isn't empty brings its own "&" at the end: the product "gold" gives
    // "?sku=gold&package=...", an empty start gives "?package=...". Both values are escaped, as
    // they stand inside a query.
    engine::Platform::OpenUrl(SubscriptionsPage() + "?" + start + "package=" + engine::EscapeUrl(Configuration::Instance().androidBundleIdentifier));
}

}

void StoreOpenningUtility::OpenRatePage(const ITagConfigProvider& tags) { Open(tags, "android_rate_"); }
void StoreOpenningUtility::OpenUpdatePage(const ITagConfigProvider& tags) { Open(tags, "android_update_"); }

bool SubscriptionManagementOpener::HasPage() { return !SubscriptionsPage().empty(); }
void SubscriptionManagementOpener::Open() { OpenSubscriptions(""); }

void SubscriptionManagementOpener::OpenWithAndroidProduct(const std::string& productId)
{
    if(!productId.empty()) OpenSubscriptions("sku=" + engine::EscapeUrl(productId) + "&");
}

}
