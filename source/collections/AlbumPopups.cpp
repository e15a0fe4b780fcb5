/*
 * Opens and fills five popups around a sticker album: a completed set, a completed album, one
 * sticker, the help pages and the invitation to an album still to be downloaded. Each Show
 * function hands PopupsManager a callback that calls Initialize on the new popup, while routines
 * and swipe handlers start in OnFirstFrame. The invitation leads on by itself: its PackDoor raises
 * Opened, which starts OpenAlbum, and the popup hides once the album's task has ended.
 */
#include "collections/AlbumPopups.h"
#include "collections/BingoAlbumManager.h"
#include "core/AudioManager.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "ui/InputWidgets.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(BingoAlbumStickerSetCompletedPopupController);
REGISTER(BingoAlbumCompletedPopupController);
REGISTER(BingoAlbumStickerInfoPopupController);
REGISTER(BingoAlbumInfoPopupController);
REGISTER(BingoAlbumPromoPopupController);

// ---- All of a set

Ref<BingoAlbumStickerSetCompletedPopupController> ShowBingoAlbumStickerSetCompletedPopup(const StickerSetConfig& set, const Mould& loaded)
{
    // The callback holds set by reference, so it may run only while this call lasts. The same goes
    // for the callbacks of the other Show functions here.
    return PopupsManager::Instance()->Open<BingoAlbumStickerSetCompletedPopupController>("BingoAlbumStickerSetCompleted", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(set); }, loaded);
}

void BingoAlbumStickerSetCompletedPopupController::Initialize(const StickerSetConfig& set)
{
    icon->SetPicture(set.IconPrefabName);
    setTitle->SetText(set.Title);
    rewardView->Initialize(set.CompletionReward);
    AudioManager::PlaySound("StickerSetCompleted");
}

// ---- All of an album

Ref<BingoAlbumCompletedPopupController> ShowBingoAlbumCompletedPopup(const StickerAlbumConfig& album, const Mould& loaded)
{
    return PopupsManager::Instance()->Open<BingoAlbumCompletedPopupController>("BingoAlbumCompleted", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(album); }, loaded);
}

void BingoAlbumCompletedPopupController::Initialize(const StickerAlbumConfig& newAlbum)
{
    // Kept as a copy because ShowStickers reads the album over several later frames, when the
    // caller's reference may be gone.
    album = newAlbum;
    rewardView->Initialize(album.CompletionReward);
    AudioManager::PlaySound("StickerSetCompleted");
    AudioManager::PlayVoice("CollectionCompleted");
}

void BingoAlbumCompletedPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    StartRoutine(ShowStickers());
}

// Fills the anchors from the first on, taking the sets from the last to the first. A set without a
// frame or stickers is passed over and uses up no anchor. When the anchors run out, the sets still
// to come, which are the earliest, are left out.
Routine BingoAlbumCompletedPopupController::ShowStickers()
{
    constexpr float Apart = 270;
    auto anchor = stickerAnchors->Children().begin(), end = stickerAnchors->Children().end();
    auto count = std::min(album.StickerSets.size(), stickerAnchors->Children().size());
    // Moves the row by half the width of the spare anchors. With 5 anchors and 3 sets that is 270
    // * 2 / 2 = 270, and with no anchor to spare it is 0.
    stickerAnchors->SetPosition({Apart * float(stickerAnchors->Children().size() - count) / 2, stickerAnchors->Position().y});
    for(auto set = album.StickerSets.rbegin(); set != album.StickerSets.rend() && anchor != end; ++set) {
        auto frame = FrameOf(album, *set);
        if(!frame || set->Stickers.empty()) continue;
        auto sticker = AddChild(frame, *anchor++);
        sticker->Initialize(set->Stickers.back(), false);
        sticker->Owner().SetScale(0.3f);
        ScaleTween::Begin(sticker->Owner(), 0.35f, {1, 1, 1})->SetEase(Ease::Back);
        co_await NextFrame();
    }
}

// ---- One sticker

Ref<BingoAlbumStickerInfoPopupController> ShowBingoAlbumStickerInfoPopup(const StickerAlbumConfig& album, const StickerSetConfig& set,
    int index, bool isOwned, const Mould& loaded)
{
    return PopupsManager::Instance()->Open<BingoAlbumStickerInfoPopupController>("BingoAlbumStickerInfo", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(album, set, index, isOwned); }, loaded);
}

void BingoAlbumStickerInfoPopupController::Initialize(const StickerAlbumConfig& album, const StickerSetConfig& set, int index, bool isOwned)
{
    // An index outside the set throws here, before any widget has changed. A negative one turns
    // into a huge unsigned number and throws too.
    auto& sticker = set.Stickers.at(std::size_t(index));
    title->SetText(sticker.Title);
    emptyStickerDescriptionView->SetActive(!isOwned);
    descriptionLabel->SetActive(isOwned);
    stickerViewEmpty->SetActive(!isOwned);
    if(!isOwned) return stickerViewEmpty->Initialize(sticker);
    descriptionLabel->SetText(sticker.Description);
    if(auto frame = FrameOf(album, set)) AddChild(frame, stickerViewAnchor)->Initialize(sticker, false);
}

// ---- Help

Ref<BingoAlbumInfoPopupController> ShowBingoAlbumInfoPopup(AlbumInfoPage page, const Mould& loaded)
{
    return PopupsManager::Instance()->Open<BingoAlbumInfoPopupController>("BingoAlbumInfo", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(page); }, loaded);
}

void BingoAlbumInfoPopupController::Initialize(AlbumInfoPage page)
{
    // Spreads one dot per page evenly around the middle: 5 pages give -136, -68, 0, 68 and 136.
    // ShowPage matches dots to pages by index, so both need the same order.
    for(int i = 0; i < int(pages->Children().size()); ++i)
        AddChild(dot, dots)->Owner().SetPosition({(float(i) - float(pages->Children().size() - 1) / 2) * 68, 0});
    ShowPage(0);
    // Page 0 is already showing, so if there is no stars page, this call changes nothing and the
    // popup still has a valid page.
    if(page == AlbumInfoPage::HowToGetStars) ShowPage(StarsPage);
}

void BingoAlbumInfoPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    SwipeDetector::SwipeLeft().Add(this, &BingoAlbumInfoPopupController::OnNextClick);
    SwipeDetector::SwipeRight().Add(this, &BingoAlbumInfoPopupController::OnPreviousClick);
}

void BingoAlbumInfoPopupController::ShowPage(int page)
{
    int count = int(pages->Children().size());
    // Swipes arrive even at the first and last page, where the button for that direction is
    // hidden, so the range must be checked here.
    if(page < 0 || page >= count) return;
    shownPage = page;
    for(auto& each : pages->Children()) each->SetActive(each->Index() == page);
    for(auto& each : dots->Children()) each->Get<Sprite>()->SetPicture(each->Index() == page ? "page_dot_on" : "page_dot");
    previousButton->SetActive(page > 0);
    nextButton->SetActive(page + 1 < count);
}

// ---- An album to come

Ref<BingoAlbumPromoPopupController> ShowBingoAlbumPromoPopup(const StickerAlbumConfig& album, const Mould& loaded)
{
    return PopupsManager::Instance()->Open<BingoAlbumPromoPopupController>("BingoAlbumPromo", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(album); }, loaded);
}

// The download's question and progress stand above the popup's own widgets.
int BingoAlbumPromoPopupController::SetDepth(int depth)
{
    // The return value counts in the layers of the download: if the base class returns 10, the
    // download gets 12 and the caller 14.
    int next = AnimatedPopupController::SetDepth(depth);
    download->SetUIDepth(next + 2);
    return next + 4;
}

void BingoAlbumPromoPopupController::Initialize(const StickerAlbumConfig& newAlbum)
{
    album = newAlbum;
    bingoRewardLabel->SetText(FormatUtility::FormatWithThousandsSeparator(album.CompletionReward.Bingos));
    download->Opened.Add(this, &BingoAlbumPromoPopupController::OnOpened);
    download->Guard(albumButton, {album.AssetBundle}, AlbumPreloadTitle);
}

Task<> BingoAlbumPromoPopupController::OpenAlbum()
{
    // The flag is never reset, so a second Opened can't open the album twice from the same popup.
    if(std::exchange(isOpening, true)) co_return;
    co_await Under(DestroyToken(), BingoAlbumManager::Instance()->ShowBingoAlbum(album));
    HideInternal(true);
}

}
