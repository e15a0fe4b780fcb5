#include "core/AssetBundleObject.h"
#include "core/UrlUtilities.h"

namespace bingo {

void AssetBundleObject::SetServer(const std::string& server)
{
    if(Url.empty() || std::exchange(isServerSet, true)) return;
    Url = server + Url;
}

std::string AssetBundleObject::GetFileName() const { return UrlUtilities::GetFileNameByUrl(Url); }

}
