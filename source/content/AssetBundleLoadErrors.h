#pragma once
#include "engine/Common.h"

namespace bingo {

// Why a pack couldn't be loaded. Any other error comes from the network: the HTTP status, or the connection's own message.
class AssetBundleLoadErrors {
public:
    static constexpr auto NullAssetBundle = "AssetBundle is null", UnknownBundle = "Unknown Bundle", CanNotLoadBundle = "Can't Load Bundle",
        NoDownloadLoader = "Can't creat download loader", NoPreloadLoader = "Can't creat preload loader", UnloadBundle = "UnloadBundle",
        DiskError = "DiskError", FailedToLoad = "Failed to load bundle", NullWebRequest = "WebRequest is null", ResponseCode = "ResponseCode-",
        Missing = "ResponseCode-404"; // the server doesn't have it

    static bool IsNonNetworkError(std::string_view error);
};

}
