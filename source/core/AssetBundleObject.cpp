#include "core/AssetBundleObject.h"

namespace bingo {

void AssetBundleObject::SetServer(const std::string& server)
{
    if(Url.empty() || std::exchange(isServerSet, true)) return;
    fileName = Url;
    Url = server + Url;
}

}
