/*
 * Plays the opening of a sticker pack whose contents are in the inventory already. Initialize
 * works back to the counts and stars from before the pack; then OnFirstFrame starts OpenPack,
 * which shakes and tears the pack, deals the cards and sends them flying. New stickers fly to
 * their set's tile and duplicates to the market, and each landing raises the number shown there.
 * The buttons appear after the last landing.
 */
#include "collections/StickersPackPopup.h"
#include "core/AudioManager.h"
#include "core/FormatUtility.h"
#include "core/Logger.h"
#include "core/MathUtility.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(BingoAlbumStickersPackPopupController);

namespace {
// New stickers are sorted to the front, so in a bigger pack the duplicates are the first to go
// without a card.
constexpr int MostCards = 10, PerRow = 5;
std::string InWords(std::int64_t count) { return FormatUtility::FormatWithThousandsSeparator(count); }
}

Ref<BingoAlbumStickersPackPopupController> ShowBingoAlbumStickersPackPopup(const StickerPackResult& result, const StickerAlbumConfig& album,
    const Mould& albumIcon, const Mould& loaded)
{
    return PopupsManager::Instance()->Open<BingoAlbumStickersPackPopupController>("BingoAlbumStickersPack", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(result, album, albumIcon); }, loaded);
}

// ---- What was before the pack

void BingoAlbumStickersPackPopupController::Initialize(const StickerPackResult& result, const StickerAlbumConfig& newAlbum, const Mould& albumIcon)
{
    album = newAlbum;
    sortedStickers = result.AllStickers;
    // New ones come first, otherwise in the pack's order: duplicate A, new B, duplicate C, new D
    // become B, D, A, C.
    std::ranges::stable_partition(sortedStickers, &StickerPackItem::IsNew);

    auto& inventory = Player::Instance()->StickerInventory();
    auto& owned = inventory.GetOrCreateAlbum(album.Name);
    ShowPackIcon(result.PackIcon);
    ShowSets();
    if(albumIcon) AddChild(albumIcon, albumIconParent);
    albumProgressLabel->SetText(InWords(owned.GetCollectedStickersCount()) + "/" + InWords(album.GetTotalStickerCount()));
    // The inventory includes this pack's stars. With 50 now and 8 earned, the label starts at 42,
    // and Land adds the stars back.
    marketBalance = inventory.Stars - result.StarsEarned;
    ShowStars(0);

    auto count = sortedStickers.size();
    // The text is only known at run time, so fmt can't check it while compiling.
    messageLabel->SetText(count == 1 ? oneSticker : fmt::format(fmt::runtime(manyStickers), count));
    // Hidden until OpenPack has finished.
    buttons->SetActive(false);
    rays->SetActive(false);
}

void BingoAlbumStickersPackPopupController::ShowPackIcon(const std::string& name)
{
    auto picture = LowerCase(name);
    if(pack->HasPicture(picture)) pack->SetPicture(picture);
    else LogWarning("No pack icon found for pack name: {}", name);
}

// A tile for each set that gets new stickers, in the order of the stickers.
void BingoAlbumStickersPackPopupController::ShowSets()
{
    auto& places = stickerSetViews->Children();
    std::size_t used = 0;
    for(auto& item : sortedStickers) {
        // One new sticker is enough to handle its whole set; the rest of that set is skipped.
        if(!item.IsNew || stickersCount.contains(item.SetName)) continue;
        auto isNewHere = [&](auto& other) { return other.IsNew && other.SetName == item.SetName; };
        int now = Player::Instance()->StickerInventory().GetOrCreateAlbum(album.Name).GetStickersCount(item.SetName);
        // The count from before the pack: if the player has 5 of the set now and 2 are new here,
        // the tile starts at 3.
        int& count = stickersCount[item.SetName] = now - int(std::ranges::count_if(sortedStickers, isNewHere));
        auto set = album.GetStickerSetByName(item.SetName);
        // The count is kept even for a set without a tile, so Land can still raise it.
        if(!set || used >= places.size()) continue;
        auto tile = places[used++]->Get<StickerSetView>();
        tile->Initialize(*set, count);
        tiles[item.SetName] = tile;
    }
    for(std::size_t i = 0; i < places.size(); ++i) {
        constexpr float Apart = 300;
        places[i]->SetActive(i < used);
        // Centres the tiles in use: two stand at -150 and 150, three at -300, 0 and 300.
        places[i]->SetPosition({(float(i) - float(used - 1) / 2) * Apart, 0});
    }
}

const StickerConfig* BingoAlbumStickersPackPopupController::Find(const StickerPackItem& item) const
{
    auto set = album.GetStickerSetByName(item.SetName);
    // Null if the album doesn't know the set. Callers must check the result.
    return set ? set->GetStickerByIndex(item.StickerIndex) : nullptr;
}

void BingoAlbumStickersPackPopupController::ShowStars(int added)
{
    marketBalanceLabel->SetText(InWords(marketBalance));
    marketAdditionalStarsLabel->SetText(added > 0 ? fmt::format("+{}", added) : "");
}

// ---- It is opened

void BingoAlbumStickersPackPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    if(!titleTemplates.empty()) {
        auto& title = MathUtility::SelectRandomValue(titleTemplates);
        titleLabel->SetText(title.Text);
        if(!title.Voiceover.empty()) AudioManager::PlayVoice(title.Voiceover);
    }
    StartRoutine(OpenPack());
}

Routine BingoAlbumStickersPackPopupController::OpenPack()
{
    auto& packObject = pack->Owner();
    co_await Seconds(0.5f);
    // Rocks the pack and ends upright. Each wait is slightly longer than its turn, so the turns
    // don't overlap.
    for(float angle : {-7.f, 7.f, -9.f, 9.f, 0.f}) {
        TurnTween::Begin(packObject, 0.07f, angle);
        co_await Seconds(0.08f);
    }
    AudioManager::PlaySound("GiftOpen");
    // The torn picture is optional; without it the pack fades as it is.
    if(pack->HasPicture(pack->PictureName() + "_torn")) pack->SetPicture(pack->PictureName() + "_torn");
    rays->SetActive(true);
    confetti->SetActive(true);
    AlphaTween::Begin(packObject, 0.3f, 0.f, 0.25f);
    co_await Seconds(0.2f);
    // Waits for the whole deal, so the list of cards is complete before the first one flies.
    co_await StartRoutine(Deal());

    co_await Seconds(0.5f);
    for(auto& card : cards) {
        // Flights start 0.28 seconds apart but take 0.5, so they overlap. That is why landings are
        // counted instead of waiting for the last flight.
        StartRoutine(Fly(card));
        co_await Seconds(0.28f);
    }
    while(landed < cards.size()) co_await NextFrame();
    buttons->SetActive(true);
}

Routine BingoAlbumStickersPackPopupController::Deal()
{
    // Rounds the rows up: 7 cards give (7 + 4) / 5 = 2 rows.
    int count = std::min(int(sortedStickers.size()), MostCards), rows = (count + PerRow - 1) / PerRow;
    float scale = rows > 1 ? 0.58f : count > 4 ? 0.95f : 1.1f;
    for(int i = 0; i < count; ++i) {
        auto& item = sortedStickers[std::size_t(i)];
        auto set = album.GetStickerSetByName(item.SetName);
        auto sticker = Find(item);
        auto frame = set ? FrameOf(album, *set) : Template<StickerView>();
        if(!sticker || !frame) {
            Logger::LogError(fmt::format("Sticker config not found for set: {} index: {}", item.SetName, item.StickerIndex), "ALBUM");
            // The card is left out and its place stays free. It isn't in the list either, so
            // OpenPack doesn't wait for it to land.
            continue;
        }
        // Each row is centred by its own length. With 7 cards the second row holds 2, at half a
        // step to the left and right of the middle.
        int row = i / PerRow, inRow = std::min(count - row * PerRow, PerRow);
        auto view = AddChild(frame, stickers);
        view->Initialize(*sticker, item.IsNew);
        view->Owner().SetScale(0.2f);
        PositionTween::Begin(view->Owner(), 0.3f,
            {(float(i % PerRow) - float(inRow - 1) / 2) * 420 * scale, (float(rows - 1) / 2 - float(row)) * 470 * scale})->SetEase(Ease::Out);
        ScaleTween::Begin(view->Owner(), 0.34f, {scale, scale, 1})->SetEase(Ease::Back);
        AudioManager::PlaySound("StickerDealt");
        // Points into sortedStickers, which therefore must not change while the cards are in use.
        cards.push_back({&item, view, frame});
        co_await Seconds(0.22f);
    }
}

// A copy flies, so that the card itself stays in view.
Routine BingoAlbumStickersPackPopupController::Fly(Card card)
{
    constexpr float Duration = 0.5f;
    auto tile = tiles.find(card.item->SetName);
    // Duplicates keep this target, because they turn into stars.
    Ref<SceneObject> target = marketAnimationTarget;
    // Without a tile, the sticker is only counted.
    if(card.item->IsNew) target = tile != tiles.end() ? &tile->second->Owner() : nullptr;
    if(target) {
        auto sticker = AddChild(card.frame, stickers);
        sticker->Initialize(card.view->Sticker(), false);
        auto& flying = sticker->Owner();
        // The copy has the same parent as the card, so the card's local position and scale can be
        // taken over directly.
        flying.SetPosition(card.view->Owner().Position());
        flying.SetScale(card.view->Owner().Scale());
        WorldPositionTween::Begin(flying, Duration, target->WorldPosition())->SetEase(Ease::InOut);
        ScaleTween::Begin(flying, Duration, {0.2f, 0.2f, 1})->SetEase(Ease::In);
        co_await Seconds(Duration);
        flying.Destroy();
    }
    // The numbers change only now, when the copy has arrived, or at once if there was nowhere to
    // fly.
    Land(*card.item);
    // Counted even if Land returned early; otherwise OpenPack would wait forever and the buttons
    // would stay hidden.
    ++landed;
}

void BingoAlbumStickersPackPopupController::Land(const StickerPackItem& item)
{
    auto jump = [](SceneObject& object) {
        object.SetScale(1.18f);
        ScaleTween::Begin(object, 0.3f, {1, 1, 1})->SetEase(Ease::Out);
    };
    if(item.IsNew) {
        // Raised before looking for the tile, so sets without one are counted too.
        int count = ++stickersCount[item.SetName];
        auto tile = tiles.find(item.SetName);
        if(tile == tiles.end()) return;
        tile->second->UpdateCount(count);
        jump(tile->second->Owner());
        AudioManager::PlaySound("StickerLand");
        return;
    }
    auto sticker = Find(item);
    int stars = sticker ? sticker->GetStarCount() : 0;
    // Only the number on show changes; the player's inventory isn't touched.
    marketBalance += stars;
    ShowStars(stars);
    jump(*marketAnimationTarget);
    AudioManager::PlaySound("StarCollected");
}

void BingoAlbumStickersPackPopupController::OnOpenAlbumClick()
{
    // Set before hiding, so the choice is in place by the time the popup closes.
    needToOpenAlbum = true;
    HideInternal(true);
}

}
