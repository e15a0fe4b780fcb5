/*
 * Tells errors of the pack or the device from those of the network by their text.
 */
#include "content/AssetBundleLoadErrors.h"

namespace bingo {

bool AssetBundleLoadErrors::IsNonNetworkError(std::string_view error)
{
    for(std::string_view own : {NullAssetBundle, UnknownBundle, CanNotLoadBundle, NoDownloadLoader, NoPreloadLoader, UnloadBundle, DiskError})
        if(error == own) return true;
    // Compared by its beginning, since loaders append the file name and the source.
    return error.starts_with(FailedToLoad);
}

}
