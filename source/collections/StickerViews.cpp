/*
 * Draws stickers, set tiles and the album page that holds one set. The page compares the player's
 * inventory with the set, shows the progress, and then has a routine fill the places one by one
 * with either an owned sticker or an empty place. Clicks travel from the sticker to the page,
 * which passes them on with the set and the sticker's index.
 */
#include "collections/StickerViews.h"
#include "content/DownloadManager.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "model/Player.h"

namespace bingo {

REGISTER(StickerViewEmpty);
REGISTER(StickerView);
REGISTER(StickerSetView);
REGISTER(BingoAlbumPageView);

// ---- A sticker

void StickerViewEmpty::Initialize(const StickerConfig& newSticker)
{
    sticker = newSticker;
    titleLabel->SetText(sticker.Title);
    ShowRarity(sticker.GetStarCount());
}

void StickerViewEmpty::ShowRarity(int count)
{
    if(!stars) return;
    // The index starts at 0, so a count of 3 shows the third group alone, and a count of 0 shows
    // none.
    for(auto& group : stars->Children()) group->SetActive(group->Index() + 1 == count);
}

void StickerView::Initialize(const StickerConfig& newSticker, bool isNew)
{
    // The base class calls ShowRarity, which is virtual, so this also picks the frame.
    StickerViewEmpty::Initialize(newSticker);
    icon->SetPicture(newSticker.PrefabName);
    newBadge->SetActive(isNew);
}

void StickerView::ShowRarity(int stars)
{
    // Keeps the picture name within the five frames: 0 gives frame 1, and 7 gives frame 5.
    frame->SetPicture(fmt::format("sticker_frame_{}", std::clamp(stars, 1, 5)));
}

Template<StickerView> FrameOf(const StickerAlbumConfig& album, const StickerSetConfig& set)
{
    // The shipped template wins, so the album's bundle is asked only for frames that the game
    // doesn't have.
    auto shipped = "popups/" + set.StickerPrefabName;
    if(Templates::Has(shipped)) return Template<StickerView>(shipped);
    return DownloadManager::Instance()->LoadAssetFromAssetBundle<StickerView>(set.StickerPrefabName, album.AssetBundle.Url);
}

// ---- A set

void StickerSetView::Initialize(const StickerSetConfig& newSet, int count)
{
    set = newSet;
    icon->SetPicture(set.IconPrefabName);
    title->SetText(set.Title);
    UpdateCount(count);
}

void StickerSetView::UpdateCount(int count)
{
    countLabel->SetText(fmt::format("{}/{}", count, StickersUtility::StickersPerSet));
    completed->SetActive(count >= StickersUtility::StickersPerSet);
}

void StickerSetView::SetGlow(bool isNew)
{
    if(!glow) return;
    glow->SetActive(isNew);
    glow->SetBool("highlight", isNew);
}

// ---- Its page

void BingoAlbumPageView::ShowSet(const StickerSetConfig& newSet)
{
    if(lastSet == newSet.Name) return;
    set = newSet;
    lastSet = set.Name;
    icon->SetPicture(set.IconPrefabName);
    title->SetText(set.Title);
    // If the picture is missing, the previous background stays.
    if(background->HasPicture(set.BackgroundPrefabName)) background->SetPicture(set.BackgroundPrefabName);

    int count = Player::Instance()->StickerInventory().GetOrCreateAlbum(album.Name).GetStickersCount(set.Name), size = int(set.Stickers.size());
    completedView->SetActive(count == size);
    progressView->SetActive(count != size);
    // An empty set would divide by zero.
    progressBar->SetValue(size > 0 ? float(count) / float(size) : 0);
    progressLabel->SetText(fmt::format("{}/{}", count, size));

    for(auto& place : stickerParents->Children())
        for(auto& old : place->Children()) old->Destroy();
    // The old routine reads the set from the member that has just changed. Left running, it would
    // add a second sticker to the same places.
    if(creating) creating->Stop();
    creating = StartRoutine(CreateStickers());
}

Routine BingoAlbumPageView::CreateStickers()
{
    co_await NextFrame();
    auto frame = FrameOf(album, set);
    auto places = stickerParents->Children();
    // Surplus places stay empty, and surplus stickers aren't drawn.
    for(std::size_t i = 0; i < std::min(places.size(), set.Stickers.size()); ++i) {
        Ref<StickerViewEmpty> shown;
        // Without a frame, even a sticker that the player owns is drawn as an empty place.
        if(frame && Player::Instance()->StickerInventory().HasSticker(album.Name, set.Name, int(i))) {
            auto owned = AddChild(frame, places[i]);
            owned->Initialize(set.Stickers[i], false);
            shown = owned;
        } else {
            shown = AddChild(emptySticker, places[i]);
            shown->Initialize(set.Stickers[i]);
        }
        shown->Clicked.Add(this, &BingoAlbumPageView::OnStickerClicked);
        shown->Owner().SetScale(0.9f);
        ScaleTween::Begin(shown->Owner(), 0.16f, {1, 1, 1})->SetEase(Ease::Out);
        co_await NextFrame();
    }
}

void BingoAlbumPageView::OnStickerClicked(StickerViewEmpty* sticker)
{
    // The view doesn't know its index, so the sticker's title is looked up in the set.
    auto found = std::ranges::find(set.Stickers, sticker->Sticker().Title, &StickerConfig::Title);
    if(found != set.Stickers.end()) StickerClicked(set, int(found - set.Stickers.begin()));
}

}
