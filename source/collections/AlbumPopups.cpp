#include "collections/AlbumPopups.h"
#include "collections/BingoAlbumManager.h"
#include "collections/StarMarket.h"
#include "core/AudioManager.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(StickerView);
REGISTER(BingoAlbumPopupController);
REGISTER(BingoAlbumStickersPackPopupController);
REGISTER(BingoAlbumCompletedPopupController);
REGISTER(BingoAlbumStickerInfoPopupController);
REGISTER(BingoAlbumIcon);

namespace {

std::string FrameOf(const StickerConfig& sticker) { return fmt::format("sticker_frame_{}", sticker.GetStarCount()); }

// Two pages of three columns and two rows. The first place is the set's title, the last its reward.
Vector3 PlaceOf(int sticker)
{
    int place = sticker + 1, column = place % 3, row = place / 3 % 2;
    return {(place < 6 ? -928.f : 264.f) + float(column) * 332, row == 0 ? 192.f : -252.f};
}

}

// ---- Opening

Ref<BingoAlbumPopupController> ShowBingoAlbumPopup(const StickerAlbumConfig& album)
{
    return PopupsManager::Instance()->Open<BingoAlbumPopupController>("BingoAlbum", PopupMode::Unique, [&](auto& popup) { popup.Initialize(album); });
}

Ref<BingoAlbumStickerInfoPopupController> ShowBingoAlbumStickerInfoPopup(const StickerConfig& sticker)
{
    return PopupsManager::Instance()->Open<BingoAlbumStickerInfoPopupController>("BingoAlbumStickerInfo", PopupMode::Unique, [&](auto& popup) { popup.Initialize(sticker); });
}

Ref<BingoAlbumStickersPackPopupController> ShowBingoAlbumStickersPackPopup(const StickerPackResult& result, const StickerAlbumConfig& album)
{
    return PopupsManager::Instance()->Open<BingoAlbumStickersPackPopupController>("BingoAlbumStickersPack", PopupMode::Unique, [&](auto& popup) { popup.Initialize(result, album); });
}

Ref<BingoAlbumCompletedPopupController> ShowBingoAlbumCompletedPopup(const std::string& title, const std::string& text, const RewardItems& reward)
{
    return PopupsManager::Instance()->Open<BingoAlbumCompletedPopupController>("BingoAlbumCompleted", PopupMode::Default, [&](auto& popup) { popup.Initialize(title, text, reward); });
}

// ---- A sticker

void StickerView::Initialize(const StickerConfig& newSticker)
{
    sticker = newSticker;
    icon->SetPicture(sticker.PrefabName);
    frame->SetPicture(FrameOf(sticker));
    title->SetText(sticker.Title);
}

void StickerView::OnStickerClick()
{
    ShowBingoAlbumStickerInfoPopup(sticker);
}

void BingoAlbumStickerInfoPopupController::Initialize(const StickerConfig& sticker)
{
    title->SetText(sticker.Title);
    name->SetText(sticker.Title);
    text->SetText(sticker.Description);
    icon->SetPicture(sticker.PrefabName);
    frame->SetPicture(FrameOf(sticker));
}

// ---- The book

void BingoAlbumPopupController::Initialize(const StickerAlbumConfig& newAlbum)
{
    album = newAlbum;
    Player::Instance()->EntitiesChanged.Add(this, &BingoAlbumPopupController::OnPlayerChanged);
    ShowStars();

    // The set that the player is filling; a full album shows its last.
    auto& owned = Player::Instance()->StickerInventory().GetOrCreateAlbum(album.Name);
    auto set = std::ranges::find_if(album.StickerSets, [&](auto& each) { return !owned.IsSetComplete(each.Name); });
    shownSet = int(std::min(set - album.StickerSets.begin(), std::ssize(album.StickerSets) - 1));
    ShowSet();
}

void BingoAlbumPopupController::ShowStars() { starsLabel->SetText(FormatUtility::FormatWithThousandsSeparator(Player::Instance()->StickerInventory().Stars)); }
void BingoAlbumPopupController::OnMarketClick() { ShowBingoAlbumMarketPopup(album); }
void BingoAlbumPopupController::OnInfoClick() { ShowBingoAlbumInfoPopup(); }

void BingoAlbumPopupController::Leaf(int sets)
{
    shownSet = std::clamp(shownSet + sets, 0, int(album.StickerSets.size()) - 1);
    AudioManager::PlaySound("PageScroll");
    ShowSet();
}

void BingoAlbumPopupController::ShowSet()
{
    auto& set = album.StickerSets.at(std::size_t(shownSet));
    auto& owned = Player::Instance()->StickerInventory().GetOrCreateAlbum(album.Name);
    previousButton->SetActive(shownSet > 0);
    nextButton->SetActive(shownSet + 1 < int(album.StickerSets.size()));
    for(auto& old : stickers->Children()) old->Destroy();
    icon->SetPicture(set.IconPrefabName);
    title->SetText(set.Title);
    progress->SetText(fmt::format("{} / {}", owned.GetStickersCount(set.Name), set.Stickers.size()));
    for(int i = 0; i < int(set.Stickers.size()); ++i) {
        Ref<SceneObject> shown;
        if(owned.HasSticker(set.Name, i)) {
            auto view = AddChild(sticker, stickers);
            view->Initialize(set.Stickers[std::size_t(i)]);
            shown = &view->Owner();
        } else {
            shown = AddChild(slot, stickers);
            shown->Find("title")->Get<Label>()->SetText(fmt::format("No. {}", i + 1));
        }
        shown->SetPosition(PlaceOf(i));
    }
    bool isComplete = owned.IsSetComplete(set.Name);
    chest->SetPicture(isComplete ? "chest_2_open" : "chest_2");
    rewardTitle->SetText(isComplete ? "All ten!" : "All ten:");
    reward->SetText(isComplete ? "Collected" : FormatUtility::FormatWithThousandsSeparator(set.CompletionReward.Coins) + " coins");
}

// ---- A pack

void BingoAlbumStickersPackPopupController::Initialize(const StickerPackResult& result, const StickerAlbumConfig& album)
{
    sortedStickers = result.AllStickers;
    std::ranges::stable_partition(sortedStickers, &StickerPackItem::IsNew);
    for(auto& item : sortedStickers) shown.push_back(*album.GetStickerSetByName(item.SetName)->GetStickerByIndex(item.StickerIndex));
    progress = fmt::format("{}/{} stickers in your album", Player::Instance()->StickerInventory().GetAlbumStickersCount(album.Name), album.GetTotalStickerCount());
    pack->SetPicture(result.PackIcon);
    buttons->SetActive(false);
    rays->SetActive(false);
}

void BingoAlbumStickersPackPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    StartRoutine(OpenPack());
}

Routine BingoAlbumStickersPackPopupController::OpenPack()
{
    auto& packObject = pack->Owner();
    co_await Seconds(0.7f);
    for(float angle : {-7.f, 7.f, -9.f, 9.f, 0.f}) {
        TurnTween::Begin(packObject, 0.08f, angle);
        co_await Seconds(0.09f);
    }
    AudioManager::PlaySound("GiftOpen");
    pack->SetPicture("sticker_pack_torn");
    rays->SetActive(true);
    AddChild(effect, stickers)->SetPosition({0, 0});
    PositionTween::Begin(packObject, 0.35f, {0, -345})->SetEase(Ease::InOut);
    ScaleTween::Begin(packObject, 0.35f, {0.62f, 0.62f, 1})->SetEase(Ease::InOut);
    co_await Seconds(0.3f);

    int count = int(shown.size());
    float apart = count > 4 ? 440 : 520;
    for(int i = 0; i < count; ++i) {
        auto view = AddChild(sticker, stickers);
        view->Initialize(shown[std::size_t(i)]);
        bool isNew = sortedStickers[std::size_t(i)].IsNew;
        auto news = view->Owner().Find("news");
        news->SetActive(true);
        news->Get<Label>()->SetText(isNew ? "New sticker!" : "You have it");
        view->Owner().SetPosition({0, -250});
        view->Owner().SetScale(0.2f);
        PositionTween::Begin(view->Owner(), 0.45f, {(float(i) - float(count - 1) / 2) * apart, 60})->SetEase(Ease::Out);
        ScaleTween::Begin(view->Owner(), 0.5f, {1.05f, 1.05f, 1})->SetEase(Ease::Back);
        AudioManager::PlaySound("StickerDealt");
        co_await Seconds(0.5f);
        if(isNew) AudioManager::PlaySound("StickerLand");
        co_await Seconds(0.15f);
    }
    message->SetText(progress);
    buttons->SetActive(true);
}

void BingoAlbumStickersPackPopupController::OnOpenAlbumClick()
{
    needToOpenAlbum = true;
    HideInternal(true);
}

// ---- All of them

void BingoAlbumCompletedPopupController::Initialize(const std::string& newTitle, const std::string& newText, const RewardItems& reward)
{
    title->SetText(newTitle);
    text->SetText(newText);
    rewardView->Initialize(reward);
    AddChild(effect, front);
    AudioManager::PlaySound("StickerSetCompleted");
}

// ---- The lobby

void BingoAlbumIcon::OnAlbumClick() { BingoAlbumManager::Instance()->ShowBingoAlbum(); }

}
