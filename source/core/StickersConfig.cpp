/*
 * Reads the sticker configuration from the tags and looks things up in it by name or index. Failed
 * lookups don't throw: IndexOf turns an unknown name into -1, and At turns an index outside the
 * list into null, so the two can be chained without a check between them.
 */
#include "core/StickersConfig.h"
#include "core/ITagConfigProvider.h"

namespace bingo {

namespace {
template<class T> int IndexOf(const std::vector<T>& all, std::string T::*name, const std::string& wanted)
{
    auto found = std::find_if(all.begin(), all.end(), [&](auto& one) { return one.*name == wanted; });
    return found == all.end() ? -1 : int(found - all.begin());
}
template<class T> const T* At(const std::vector<T>& all, int index)
{
    return index >= 0 && index < int(all.size()) ? &all[std::size_t(index)] : nullptr;
}
}

const StickerConfig* StickerSetConfig::GetStickerByIndex(int index) const { return At(Stickers, index); }

const StickerSetConfig* StickerAlbumConfig::GetStickerSetByName(const std::string& name) const
{
    return At(StickerSets, IndexOf(StickerSets, &StickerSetConfig::Name, name));
}
// An empty name means no set, so it gives -1 without a search.
int StickerAlbumConfig::GetSetIndex(const std::string& name) const { return name.empty() ? -1 : IndexOf(StickerSets, &StickerSetConfig::Name, name); }

int StickerAlbumConfig::GetTotalStickerCount() const
{
    int count = 0;
    for(auto& set : StickerSets) count += int(set.Stickers.size());
    return count;
}

void StickersConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("sticker_albums", Albums);
    tags.Read("sticker_packs", Packs);
    tags.Read("album_promo_config", PromoConfig);
}

void StickersConfig::SetServer(const std::string& server)
{
    // Only albums that are already in the list get the server, so this has to come after
    // Initialize.
    for(auto& album : Albums)
        for(auto bundle : {&album.AssetBundle, &album.IconAssetBundle, &album.PromoAssetBundle}) bundle->SetServer(server);
}

const StickerPackConfig* StickersConfig::GetPackByName(const std::string& name) const
{
    // An empty name is treated like an unknown one and gives null.
    auto found = name.empty() ? Packs.end() : Packs.find(name);
    return found == Packs.end() ? nullptr : &found->second;
}

}
