/*
 * Shows an album either as an overview of its sets or as the page of one set; ShowState switches
 * between the two. Initialize must run before the first frame, because OnFirstFrame starts
 * CreateSets, which reads the album. Counts are taken from the player's inventory, and
 * OnPlayerChanged refreshes them when it changes. The cover and the promo for the next album load
 * on their own and may arrive later.
 */
#include "collections/AlbumPopup.h"
#include "analytics/Analytic.h"
#include "collections/AlbumPopups.h"
#include "collections/BingoAlbumManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "profile/ProfilePopup.h"
#include "ui/InputWidgets.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(AlbumBubble);
REGISTER(BingoAlbumPopupController);

namespace { std::string InWords(std::int64_t count) { return FormatUtility::FormatWithThousandsSeparator(count); } }

Ref<BingoAlbumPopupController> ShowBingoAlbumPopup(const StickerAlbumConfig& album, const std::optional<StickerAlbumConfig>& next,
    const Mould& loaded)
{
    return PopupsManager::Instance()->Open<BingoAlbumPopupController>("BingoAlbum", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(album, next); }, loaded);
}

// ---- A bubble

void AlbumBubble::ShowFor(float seconds)
{
    // The former routine would otherwise end the new showing early: shown for 5 seconds at 0 and
    // again at 3, the bubble would go at 5 instead of 8.
    if(showing) showing->Stop();
    showing = StartRoutine(Show(seconds));
}

Routine AlbumBubble::Show(float seconds)
{
    Get<Animator>()->SetBool("show", true);
    co_await Seconds(seconds);
    Get<Animator>()->SetBool("show", false);
}

void AlbumBubble::Hide()
{
    // A stopped routine no longer reaches its last line, so the animation is switched off here.
    if(showing) showing->Stop();
    Get<Animator>()->SetBool("show", false);
}

// ---- The sets

void BingoAlbumPopupController::Initialize(const StickerAlbumConfig& newAlbum, const std::optional<StickerAlbumConfig>& next)
{
    album = newAlbum;
    nextAlbum = next;
    page->Initialize(album);
    // The first set stands for the whole album. The check for emptiness comes first because
    // front() of an empty list is undefined.
    auto own = album.StickerSets.empty() ? "" : album.StickerSets.front().BackgroundPrefabName;
    if(paper->HasPicture(own)) paper->SetPicture(own);
    rewardView->Initialize(album.CompletionReward);
    ShowState(PopupState::Content);
    // The set views don't exist yet, so this fills just the totals; CreateSets gives each view its
    // count.
    ShowContent();
    if(NeedToShowPromo()) LoadPromo().Forget();
    ShowCover().Forget();
}

void BingoAlbumPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    page->StickerClicked.Add(this, &BingoAlbumPopupController::OnStickerClicked);
    SwipeDetector::SwipeLeft().Add(this, &BingoAlbumPopupController::OnNextClick);
    SwipeDetector::SwipeRight().Add(this, &BingoAlbumPopupController::OnPreviousClick);
    Player::Instance()->EntitiesChanged.Add(this, &BingoAlbumPopupController::OnPlayerChanged);
    StartRoutine(CreateSets());
}

// The cover's picture and name come with the album.
Task<> BingoAlbumPopupController::ShowCover()
{
    // The token ends the wait when the popup is destroyed, so nothing is added to a popup that is
    // gone. An album without such an icon keeps its cover as it is.
    if(auto icon = co_await Under(DestroyToken(), BingoAlbumManager::Instance()->GetIconPromoPrefabAsync(album))) AddChild(icon, cover);
}

Routine BingoAlbumPopupController::CreateSets()
{
    constexpr float Apart = 352, Down = 396;
    // The grid is about square, but three sets share one row. Five sets give 3 per row and 2 rows;
    // ten give 4 per row and 3 rows, which the next line scales by the smaller of 3/4 and 2/3.
    int count = int(album.StickerSets.size()), perRow = count == 3 ? 3 : std::max(2, int(std::ceil(std::sqrt(count)))),
        rows = (count + perRow - 1) / perRow;
    setsParent->SetScale(std::min({1.f, 3.f / float(perRow), 2.f / float(rows)})); // the page has room for two rows of three
    for(auto& set : album.StickerSets) {
        int place = int(sets.size());
        auto shown = AddChild(stickerSet, setsParent);
        shown->Initialize(set, Player::Instance()->StickerInventory().GetOrCreateAlbum(album.Name).GetStickersCount(set.Name));
        shown->Clicked.Add(this, &BingoAlbumPopupController::OnSetClicked);
        // Centres the grid on its parent. With four sets in two rows, place 0 lies at (-176, 198)
        // and place 3 at (176, -198). A last row that isn't full begins at the left.
        shown->Owner().SetPosition({(float(place % perRow) - float(perRow - 1) / 2) * Apart, (float(rows - 1) / 2 - float(place / perRow)) * Down});
        shown->SetGlow(newSets.contains(set.Name));
        sets.push_back(shown);
        // One set per frame spreads the work. ShowNew and ShowContent can therefore run while some
        // views are still missing.
        co_await NextFrame();
    }
}

void BingoAlbumPopupController::ShowNew(const std::set<std::string>& setNames)
{
    // Kept for the views that CreateSets has yet to make; those already there are changed at once.
    newSets = setNames;
    for(auto& shown : sets) shown->SetGlow(newSets.contains(shown->StickerSet().Name));
}

void BingoAlbumPopupController::ShowContent()
{
    auto& inventory = Player::Instance()->StickerInventory();
    auto& owned = inventory.GetOrCreateAlbum(album.Name);
    int count = owned.GetCollectedStickersCount(), total = album.GetTotalStickerCount();
    for(auto& shown : sets) shown->UpdateCount(owned.GetStickersCount(shown->StickerSet().Name));
    progressLabel->SetText(InWords(count) + "/" + InWords(total));
    progressBar->SetValue(total > 0 ? float(count) / float(total) : 0);
    starsLabel->SetText(InWords(inventory.Stars));
    // An album without stickers is never complete, and its bar stays at 0 instead of dividing by
    // zero.
    bool isCompleted = total > 0 && owned.IsCompleted(album);
    albumCompleted->SetActive(isCompleted);
    chest->SetPicture(isCompleted ? "chest_3_open" : "chest_3");
}

void BingoAlbumPopupController::OnPlayerChanged(const PlayerFields& fields, bool)
{
    // Other changes of the player don't concern the album and would cause needless redrawing.
    if(!fields.Contains(PlayerField::StickerInventory)) return;
    ShowContent();
    page->InvalidateSet();
}

// ---- A page

void BingoAlbumPopupController::ShowState(PopupState next)
{
    state = next;
    HideBubbles();
    content->SetActive(state == PopupState::Content);
    pages->SetActive(state == PopupState::Page);
}

void BingoAlbumPopupController::OnSetClicked(StickerSetView* clicked)
{
    clicked->SetGlow(false);
    ShowState(PopupState::Page);
    ShowSet(album.GetSetIndex(clicked->StickerSet().Name));
}

void BingoAlbumPopupController::ShowSet(int index)
{
    // at() throws for an index outside the list, and a negative one becomes a huge number, so it
    // throws as well.
    auto& set = album.StickerSets.at(std::size_t(index));
    shownSet = index;
    HideBubbles();
    AudioManager::PlaySound("PageScroll");
    previousButton->SetActive(index > 0);
    nextButton->SetActive(index + 1 < int(album.StickerSets.size()));
    setChest->SetPicture(Player::Instance()->StickerInventory().IsSetComplete(album.Name, set.Name) ? "chest_2_open" : "chest_2");
    setRewardView->Initialize(set.CompletionReward);
    page->ShowSet(set);
}

void BingoAlbumPopupController::Leaf(int steps)
{
    int next = shownSet + steps;
    // Leafing past either end or outside a page does nothing, so callers needn't check.
    if(state != PopupState::Page || next < 0 || next >= int(album.StickerSets.size())) return;
    ShowSet(next);
    // The new page is already filled when it slides in: from 120 on the right for a step of 1,
    // from 120 on the left for -1.
    page->Owner().SetPosition({float(steps) * 120, 0});
    PositionTween::Begin(page->Owner(), 0.22f, {0, 0})->SetEase(Ease::Out);
}

void BingoAlbumPopupController::OnBackClick()
{
    AudioManager::PlaySound("PageScroll");
    ShowState(PopupState::Content);
}

void BingoAlbumPopupController::OnCloseClicked()
{
    // Closing takes two steps from a page: first back to the sets, then out of the popup.
    if(state == PopupState::Page) OnBackClick();
    else AnimatedPopupController::OnCloseClicked();
}

void BingoAlbumPopupController::HideBubbles()
{
    for(auto& bubble : {rewardBubble, setRewardBubble, promoBubble}) bubble->Hide();
}

// ---- To the others

void BingoAlbumPopupController::OnStickerClicked(const StickerSetConfig& set, int index)
{
    BingoAlbumManager::Instance()->ShowBingoAlbumStickerInfo(album, set, index).Forget();
}
void BingoAlbumPopupController::OnMarketClick() { BingoAlbumManager::Instance()->ShowBingoAlbumMarket(album).Forget(); }
void BingoAlbumPopupController::OnInfoClick() { BingoAlbumManager::Instance()->ShowBingoAlbumInfo(album, AlbumInfoPage::Default).Forget(); }
void BingoAlbumPopupController::OnAllAlbumsClick() { ShowProfilePopup(ProfilePage::Collections); }

// ---- What comes after this album

// The bubble shows only if the next album's icon is on the device already.
bool BingoAlbumPopupController::NeedToShowPromo() const
{
    int missing = Player::Instance()->StickerInventory().GetOrCreateAlbum(album.Name).GetRemainingStickersCount(album);
    // With a threshold of 10, the promo comes from 10 missing stickers down to 1, but not for a
    // full album. nextAlbum is tested first, as the last call dereferences it.
    return nextAlbum && missing > 0 && missing <= album.NextAlbumPromoThreshold && BingoAlbumManager::Instance()->IsIconBundleReady(*nextAlbum);
}

Task<> BingoAlbumPopupController::LoadPromo()
{
    try {
        // Relies on NeedToShowPromo having found a next album. A failure is reported, and the
        // popup goes on without the promo.
        auto icon = co_await Under(DestroyToken(), BingoAlbumManager::Instance()->GetIconPromoPrefabAsync(*nextAlbum));
        if(!icon) co_return;
        AddChild(icon, promoAnchor);
        StartRoutine(WaitAndShowPromo());
    }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError("error_album_popup_promo", "Error loading promo in popup:", "ALBUM"); }
}

Routine BingoAlbumPopupController::WaitAndShowPromo()
{
    co_await Seconds(PromoDelaySeconds);
    while(state != PopupState::Content) co_await NextFrame();
    // Counted anew, as stickers may have come in during the delay or while a page was open.
    int missing = Player::Instance()->StickerInventory().GetOrCreateAlbum(album.Name).GetRemainingStickersCount(album);
    promoCounter->SetText(FormatUtility::CountOf(missing, "more sticker") + " to go");
    promoBubble->ShowFor(PromoSeconds);
}

}
