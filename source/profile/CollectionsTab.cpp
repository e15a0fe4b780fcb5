#include "profile/CollectionsTab.h"
#include "collections/BingoAlbumManager.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "engine/Button.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "monetization/VIPManager.h"
#include "profile/ProfilePopup.h"
#include "round_ui/InfoPopups.h"
#include "round_ui/PatternView.h"
#include "round_ui/PuzzleView.h"

namespace bingo {

REGISTER(CollectionItemView);
REGISTER(CollectionItem);
REGISTER(CollectionsSubTab);
REGISTER(AlbumCollectionItem);
REGISTER(AlbumsSubTab);
REGISTER(CollectionsTab);

namespace {

void ShowFolded(Sprite& arrow, bool isExpanded) { arrow.SetPicture(isExpanded ? "arrow_down" : "arrow_right"); }

// A locked room counts as empty. What the player has found there comes back when the room opens.
template<class Games> std::vector<CollectionModel> ModelsOf(const Games& games, CollectionKind kind)
{
    auto player = Player::Instance();
    std::vector<CollectionModel> rooms;
    for(auto& game : games) {
        bool isPattern = kind == CollectionKind::Patterns;
        if(isPattern && game->SpecialPattern.IsEmpty()) continue;
        bool isLocked = player->IsRoomLocked(*game, *GameContext::GameFlow);
        rooms.push_back({kind, game, isLocked ? 0 : isPattern ? player->GetSpecialPatterns(game->Name) : player->GetPuzzlesCount(game->Name),
            isPattern ? GameContext::BingoConfig->RoomsConfig.SpecialPatternTaskCount : PuzzlesUtility::FullCollectionPuzzlesCount, isLocked});
    }
    return rooms;
}

}

// ---- A room

void CollectionItemView::Show(const CollectionModel& shown)
{
    model = shown;
    auto& game = *model.Game;
    bool isPattern = model.Kind == CollectionKind::Patterns;
    title->SetText(isPattern ? game.SpecialPattern.Name : game.Title);
    puzzleView->SetActive(!isPattern);
    patternView->SetActive(isPattern);
    if(isPattern) patternView->Initialize(game.SpecialPattern);
    else {
        // A locked room shows the whole picture.
        puzzleView->Show(game, model.IsLocked ? PuzzlesUtility::AllCollected : Player::Instance()->GetPuzzlesValue(game.Name));
        puzzleView->Owner().Find("picture")->Get<Sprite>()->SetAlpha(model.IsLocked ? 0.5f : 1);
    }
    lockedState->SetActive(model.IsLocked);
    completedState->SetActive(model.IsCompleted());
    unlockedState->SetActive(!model.IsLocked);
    progressLabel->SetText(fmt::format("{}/{}", std::min(model.Count, model.MaxCount), model.MaxCount));
    progressBar->SetValue(float(model.Count) / float(std::max(model.MaxCount, 1)));
}

void CollectionItemView::OnItemClick()
{
    if(model.Kind == CollectionKind::Patterns) ShowPatternInfo(model.Game, model.Count, model.MaxCount);
    else ShowPuzzleInfo(model.Game, model.IsLocked);
}

// ---- Rooms of a kind

void CollectionsSubTab::Initialize(const std::string& newTitle, const std::vector<CollectionModel>& rooms)
{
    SetActive(!rooms.empty());
    title->SetText(newTitle);
    progressLabel->SetText(fmt::format("{}/{}", std::ranges::count_if(rooms, [](auto& room) { return room.Count >= room.MaxCount; }), rooms.size()));
    Clear();
    AddItems(rooms);
}

void CollectionsSubTab::OnFoldClick()
{
    bool isExpanded = !grid->Owner().IsActiveSelf();
    grid->SetActive(isExpanded);
    ShowFolded(*arrow, isExpanded);
    Changed();
}

// ---- Albums

void AlbumCollectionItem::Initialize(const StickerAlbumConfig& shown, int collected, int total)
{
    album = shown;
    progressLabel->SetText(fmt::format("{}/{}", collected, total));
    progressBar->SetValue(total ? float(collected) / float(total) : 0);
    completedState->SetActive(total && collected >= total);
    ShowCover(shown).Forget();
    download->Opened.Add(this, &AlbumCollectionItem::OnDownloaded);
    Get<Button>()->SetInteractable(download->Guard({}, {album.AssetBundle}, AlbumPreloadTitle));
}

Task<> AlbumCollectionItem::ShowCover(StickerAlbumConfig shown)
{
    if(auto cover = co_await Under(DestroyToken(), BingoAlbumManager::Instance()->GetIconPromoPrefabAsync(shown))) AddChild(cover, albumIconParent);
}

void AlbumCollectionItem::OnDownloaded() { Get<Button>()->SetInteractable(true); }

void AlbumCollectionItem::OnAlbumClick()
{
    auto albums = BingoAlbumManager::Instance();
    if(albums->IsAlbumShowing(album)) return GetAbove<ProfilePopupController>()->HideInternal(true); // the album is open below
    albums->ShowBingoAlbum(album).Forget();
}

void AlbumsSubTab::Initialize()
{
    constexpr float Apart = 466;
    for(auto& old : items->Children()) old->Destroy();
    auto& albums = GameContext::BingoConfig->StickersConfig.Albums;
    SetActive(!albums.empty());
    int complete = 0;
    bool isAvailable = true; // the first one, and each after a complete one
    float x = 0;
    for(auto& album : albums) {
        int collected = Player::Instance()->StickerInventory().GetAlbumStickersCount(album.Name), total = album.GetTotalStickerCount();
        if(isAvailable) {
            auto view = AddChild(item, items);
            view->Owner().SetPosition({x, 0});
            view->Initialize(album, collected, total);
            x += Apart;
        }
        isAvailable = total > 0 && collected >= total;
        complete += isAvailable;
    }
    progressLabel->SetText(fmt::format("{}/{}", complete, albums.size()));
}

void AlbumsSubTab::SetValue(bool isExpanded)
{
    items->SetActive(isExpanded);
    ShowFolded(*arrow, isExpanded);
    Changed();
}

// ---- All of them

void CollectionsTab::OnCreated()
{
    albumsSubTab->Changed.Add(this, &CollectionsTab::OnFolded);
    for(auto& rooms : {classicSubTab, vipSubTab, exoticBingoSubTab}) rooms->Changed.Add(this, &CollectionsTab::OnFolded);
}

// The puzzles keep their scroll position if they can, the patterns go back to the top.
void CollectionsTab::OnFolded() { Arrange(shownKind == CollectionKind::Patterns); }

void CollectionsTab::Arrange(bool fromTheTop)
{
    table->Reposition();
    bool scrolls = UIScrollViewUtilities::IsContentSizeBiggerViewSize(*window, true);
    window->SetEnabled(scrolls);
    if(fromTheTop || !scrolls) UIScrollViewUtilities::ResetScrollView(*window);
}

void CollectionsTab::Show(CollectionKind kind)
{
    shownKind = kind;
    auto& rooms = *GameContext::GameFlow;
    bool isPattern = kind == CollectionKind::Patterns;
    auto club = Configuration::Instance().vipClubName + (isPattern ? " Patterns" : " Collections");
    if(isPattern) albumsSubTab->SetActive(false);
    else albumsSubTab->Initialize();
    classicSubTab->Initialize(isPattern ? "Patterns" : "Collections", ModelsOf(rooms.Games(), kind));
    vipSubTab->Initialize(club, VIPManager::Instance()->IsGameSupportVIP() ? ModelsOf(rooms.GamesVIP(), kind) : std::vector<CollectionModel>());
    exoticBingoSubTab->Initialize("Wonder Rooms", isPattern ? std::vector<CollectionModel>() : ModelsOf(rooms.ExoticGames(), kind));
    Arrange(true);
}

}
