/*
 * Completes and compares the offer records after they are read.
 */
#include "core/OfferRecords.h"

namespace bingo {

void PrefabData::SetServer(const std::string& server)
{
    if(assetBundleUrl.empty()) return;
    // Keeps the configured address before the server is put in front.
    fileName = assetBundleUrl;
    assetBundleUrl = server + fileName;
}

bool PrefabData::operator==(const PrefabData& other) const
{
    // Within a pack, prefabName is ignored; crc never counts.
    return assetBundleUrl == other.assetBundleUrl && (!assetBundleUrl.empty() || prefabName == other.prefabName);
}

void ActionData::MergeContext(const boost::json::object& productContext)
{
    for(auto& [key, value] : productContext) context.insert_or_assign(key, value);
}

}
