/*
 * Chooses the player's current album, opens sticker packs into it and shows the popups that
 * follow. An opened pack passes from GiveStickerPack to ShowPack, which waits for its turn, shows
 * the contents and may then go on to the album. The public screen methods wrap a private Open
 * method in Guarded, so a failing screen is reported and doesn't break its caller. Two pieces of
 * state are shared between running tasks: users counts the screens that need an asset pack, and
 * isShowingPack with packShown lines up the pack sequences.
 */
#include "collections/BingoAlbumManager.h"
#include "analytics/Analytic.h"
#include "collections/AlbumPopup.h"
#include "collections/AlbumPopups.h"
#include "collections/StarMarket.h"
#include "collections/StickersPackPopup.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "content/PopupFromPack.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/Logger.h"
#include "core/PersistenceManager.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/GameLogicAdapter.h"
#include "system/PrivacyPolicyManager.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(BingoAlbumManager);

namespace {

constexpr auto Area = "ALBUM";
constexpr auto AlbumPromoLastShowTime = "AlbumPromoLastShowTime";

// If the question throws, the error is reported and the answer is empty.
template<class Question> auto Ask(const char* error, const char* complaint, const Question& question) -> decltype(question())
{
    // The lambda's own return type decides what an empty answer is: nullptr for the album getters,
    // false for the checks of what is on the device.
    try { return question(); }
    catch(...) { Analytic::ReportError(error, complaint, Area); }
    return {};
}

// Errors of a screen are reported, and the game goes on.
Task<> Guarded(const char* error, const char* complaint, Task<> screen)
{
    // A cancelled screen ends quietly without a report, and the caller can't tell it from one that
    // was closed.
    try { co_await screen; }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError(error, complaint, Area); }
}

// Opens a popup that may come from the album's pack.
template<class Show> Task<std::invoke_result_t<Show, const Mould&>> FromAlbum(std::string name, std::string url, Show show, CancelToken token)
{
    // Name, URL and show are taken by value, because the coroutine may still need them after the
    // calling expression has ended. A missing popup is reported only if there was a URL to load it
    // from; the caller gets null either way.
    auto popup = co_await FromPack(name, url, show, token);
    if(!popup && !url.empty()) Analytic::ReportError("error_popup_load", "Error loading popup " + name, Area);
    co_return popup;
}

// Shows one popup of a sequence until it is closed. Errors are reported, so that the next one still comes.
template<class Show> auto Shown(const char* error, const char* complaint, std::string name, std::string url, Show show,
    CancelToken token) -> decltype(Closed(show(Mould())))
{
    // Cancellation is passed on, so the whole sequence stops. Any other error gives null, and the
    // sequence goes on with its next popup.
    try { co_return co_await Closed(co_await FromAlbum(name, url, show, token), token); }
    catch(const Cancelled&) { throw; }
    catch(...) { Analytic::ReportError(error, complaint, Area); }
    co_return nullptr;
}

// A pack without a URL has nothing to download and counts as present.
bool IsHere(const AssetBundleObject& pack) { return pack.Url.empty() || DownloadManager::Instance()->IsFileCachedOrLocal(pack.Url); }

// The packs of a round and of the daily bonus are extras: the player gets them only if the album can be shown.
bool IsPromised(const std::string& source) { return source != "RoundOver" && source != "DailyBonus"; }

}

void BingoAlbumManager::UniqueAwake() { GameLogicAdapter::StickerPackGranted.Add(this, &BingoAlbumManager::OnStickerPackGranted); }
void BingoAlbumManager::OnStickerPackGranted(const std::string& packName, const std::string& context)
{
    ShowStickerPackPopupSequence(packName, context).Forget();
}

// ---- Which one

const std::vector<StickerAlbumConfig>& BingoAlbumManager::GetAlbumConfig() const { return GameContext::BingoConfig->StickersConfig.Albums; }

const StickerAlbumConfig* BingoAlbumManager::GetActiveAlbum() const
{
    // Takes the first unfinished album in the order of the configuration: with 120 of 120 stickers
    // in the first and 80 of 120 in the second, the second is returned. An album without stickers
    // counts as finished, since 0 < 0 is false. The pointer leads into the configuration's own
    // list and is valid only as long as that list is unchanged.
    return Ask("error_album_get", "Error getting active album", [&]() -> const StickerAlbumConfig* {
        for(auto& album : GetAlbumConfig())
            if(Player::Instance()->StickerInventory().GetAlbumStickersCount(album.Name) < album.GetTotalStickerCount()) return &album;
        return nullptr;
    });
}

const StickerAlbumConfig* BingoAlbumManager::GetLastAlbum() const
{
    // With no albums, size() - 1 wraps round to the largest value, at() throws, and Ask turns that
    // into a report and nullptr.
    return Ask("error_album_get_last", "Error getting last album", [&] { return &GetAlbumConfig().at(GetAlbumConfig().size() - 1); });
}

const StickerAlbumConfig* BingoAlbumManager::GetActiveOrLastAlbum() const
{
    auto active = GetActiveAlbum();
    return active ? active : GetLastAlbum();
}

const StickerAlbumConfig* BingoAlbumManager::GetNextAlbum(const StickerAlbumConfig& album) const
{
    auto& albums = GetAlbumConfig();
    // Compares names because the caller may hold a copy of the album, whose address isn't in the
    // list. An unknown album and the last one both give nullptr.
    auto found = std::ranges::find(albums, album.Name, &StickerAlbumConfig::Name);
    return found != albums.end() && std::next(found) != albums.end() ? &*std::next(found) : nullptr;
}

// ---- What is on the device

bool BingoAlbumManager::CanShowAlbum(const StickerAlbumConfig& album) const
{
    // Needs the album's pack and its icon pack. If the check itself fails, the answer is false, so
    // the album counts as one that can't be shown.
    return Ask("error_album_check", "Error checking album", [&] { return IsHere(album.AssetBundle) && IsHere(album.IconAssetBundle); });
}

bool BingoAlbumManager::IsIconBundleReady(const StickerAlbumConfig& album) const
{
    return Ask("error_album_icon_check", "Error checking icon bundle", [&] { return IsHere(album.IconAssetBundle); });
}

// With a URL the icon comes from the icon pack; otherwise it is looked up among the templates
// under the album's name. The result is an empty Mould if there is no such template, so callers
// must be ready for that.
Task<Mould> BingoAlbumManager::LoadIcon(StickerAlbumConfig album, std::string name)
{
    if(!album.IconAssetBundle.Url.empty()) co_return co_await Packs()->LoadGameObjectAsync(name, album.IconAssetBundle.Url, DestroyToken());
    auto shipped = "albums/" + album.Name + "/" + name;
    co_return Templates::Has(shipped) ? Mould(shipped) : Mould();
}

Task<Mould> BingoAlbumManager::GetIconPrefabAsync(StickerAlbumConfig album)
{
    // A failed load costs only the picture: the caller gets an empty Mould and can go on.
    try { co_return co_await LoadIcon(album, "BingoAlbumIcon"); }
    catch(...) { Analytic::ReportError("error_album_icon_load", "Error getting icon prefab", Area); }
    co_return Mould();
}

Task<Mould> BingoAlbumManager::GetIconPromoPrefabAsync(StickerAlbumConfig album)
{
    try { co_return co_await LoadIcon(album, "BingoAlbumIconPromo"); }
    catch(...) { Analytic::ReportError("error_album_icon_promo_load", "Error getting icon promo prefab", Area); }
    co_return Mould();
}

Ref<AssetBundlesLoadersQueue> BingoAlbumManager::Packs() { return Owner().GetOrAdd<AssetBundlesLoadersQueue>(); }

// Holds an album's asset pack for as long as a screen needs it. The constructor counts the screen
// in and queues the pack, and the destructor counts it out, also when a coroutine ends by an
// exception. For an album without a URL both do nothing.
class BingoAlbumManager::Use {
public:
    Use(Ref<BingoAlbumManager> albums, const StickerAlbumConfig& album) : albums(albums), url(album.AssetBundle.Url)
    {
        if(url.empty()) return;
        ++albums->users[url];
        albums->Packs()->AddUrl(url);
    }
    ~Use()
    {
        // The manager may be gone before the screen's coroutine is, and then there is no count
        // left to lower.
        if(url.empty() || !albums) return;
        --albums->users[url];
        albums->DelayedBundleUnloadAsync(url).Forget();
    }
    // A copy would count out twice after counting in once, and the pack could be removed under a
    // screen that still uses it.
    Use(const Use&) = delete;

private:
    const Ref<BingoAlbumManager> albums;
    const std::string url;
};

// The delay keeps the pack loaded for a screen that follows at once.
Task<> BingoAlbumManager::DelayedBundleUnloadAsync(std::string url)
{
    constexpr float DelayedBundleUnloadTime = 2;
    co_await Delay(Seconds(DelayedBundleUnloadTime), DestroyToken());
    // The count is read after the delay, not before. If the album closes and the market opens a
    // second later, the count is back at 1 by now and the pack stays.
    if(users[url] == 0) Packs()->RemoveUrl(url);
}

// ---- Packs

std::optional<OpenedStickerPack> BingoAlbumManager::GiveStickerPack(const std::string& packName, const std::string& source)
{
    // A promised pack falls back on the last album when all are finished, while an extra needs an
    // unfinished one.
    bool isPromised = IsPromised(source);
    auto album = isPromised ? GetActiveOrLastAlbum() : GetActiveAlbum();
    if(!album || album->StickerSets.empty()) return {};
    bool canShow = CanShowAlbum(*album);
    // This must come before OpenStickerPack: an extra that can't be shown is dropped without being
    // opened.
    if(!canShow && !isPromised) return {};
    auto result = OpenStickerPack(*album, packName);
    if(!result) return {};
    SendStickerPackAnalytics(*album, packName, *result, source);
    // A promised pack has been opened and sent to analytics by now, even if its album can't be
    // shown. The empty result only means that no popups follow.
    if(!canShow) return {};
    return OpenedStickerPack{*album, *result, UnseenPrize(result->TotalRewards.value_or(RewardItems()))};
}

std::optional<StickerPackResult> BingoAlbumManager::OpenStickerPack(const StickerAlbumConfig& album, const std::string& packName)
{
    // An unknown or empty name is logged and gives an empty result, which makes GiveStickerPack
    // stop before it sends any analytics.
    if(auto pack = GameContext::BingoConfig->StickersConfig.GetPackByName(packName)) return Player::Instance()->OpenStickerPack(*pack, album);
    Logger::LogError("Cannot open sticker pack: " + (packName.empty() ? "pack name is null or empty" : "pack configuration not found for '"
        + packName + "'"), Area);
    return {};
}

void BingoAlbumManager::SendStickerPackAnalytics(const StickerAlbumConfig& album, const std::string& packName,
    const StickerPackResult& result, const std::string& source)
{
    auto player = Player::Instance();
    auto& owned = player->StickerInventory().GetOrCreateAlbum(album.Name);
    int level = player->Experience().Level, levelVIP = player->Experience().LevelVIP, day = player->Statistic().GetCurrentDay();
    Analytic::SendEvent("get_stickers", {{"album_name", album.Name}, {"sticker_pack", packName}, {"total_stickers", int(result.AllStickers.size())},
        {"unique_stickers", int(std::ranges::count(result.AllStickers, true, &StickerPackItem::IsNew))}, {"level", level},
        {"level_vip", levelVIP}, {"day", day}, {"collected_stickers", owned.GetCollectedStickersCount()}, {"source", source}});
    // Sends one event for each set. The completed_sets value comes from the inventory, so two sets
    // finished by the same pack carry the same number.
    for(auto& set : result.CompletedSets)
        Analytic::SendEvent("album_set_completed", {{"album_name", album.Name}, {"set_number", album.GetSetIndex(set.Name)},
            {"level", level}, {"level_vip", levelVIP}, {"day", day}, {"completed_sets", owned.GetCompletedSetsCount()}});
    if(result.IsAlbumCompleted)
        Analytic::SendEvent("album_completed", {{"album_name", album.Name}, {"level", level}, {"level_vip", levelVIP}, {"day", day}});
}

// ---- What a pack held

// A second pack's popups wait for those of the first, but not for the album that the player opens after them: he may have
// bought the second pack there.
class BingoAlbumManager::Turn {
public:
    explicit Turn(Ref<BingoAlbumManager> albums) : albums(albums) { albums->isShowingPack = true; }
    ~Turn()
    {
        if(!albums) return;
        // The flag must be cleared before the signal, or a waiting ShowPack could wake, find it
        // still set and go back to waiting.
        albums->isShowingPack = false;
        albums->packShown();
    }
    Turn(const Turn&) = delete;

private:
    const Ref<BingoAlbumManager> albums;
};

Task<> BingoAlbumManager::ShowStickerPackPopupSequence(std::optional<OpenedStickerPack> opened)
{
    if(!opened) return Done();
    return Guarded("error_album_sequence", "Error showing album sequence", ShowPack(std::move(*opened)));
}

Task<> BingoAlbumManager::ShowPack(OpenedStickerPack opened)
{
    // Copied, and the new sets collected, before opened is moved away below; both are needed for
    // the album afterwards.
    auto album = opened.album;
    std::set<std::string> newSets;
    for(auto& sticker : opened.result.AllStickers) if(sticker.IsNew) newSets.insert(sticker.SetName);
    // Taken before the wait, so the pack stays in use while this sequence is queued, between its
    // popups and until the album closes.
    Use use(this, album);
    // Declared outside the block below so that the album can outlast the Turn. The loop checks
    // again after each signal: if two sequences wake together, the first takes the Turn and the
    // second finds the flag set and waits on. Nothing may be awaited between the loop and the
    // Turn, or both could pass.
    std::optional<Task<>> open;
    while(isShowingPack) co_await packShown.Next(DestroyToken());
    {
        Turn turn(this);
        if(co_await ShowWhatItHeld(std::move(opened))) open = ReturnToAlbum(album, newSets);
    }
    // The Turn has ended with its block, so the next pack's popups can come while this album is
    // open.
    if(open) co_await *open;
}

Task<bool> BingoAlbumManager::ShowWhatItHeld(OpenedStickerPack opened)
{
    // These names refer into opened, which lives in this coroutine. The lambdas below capture them
    // by reference, which holds because each popup is awaited before the coroutine ends.
    auto& [album, result, prize] = opened;
    auto url = album.AssetBundle.Url;
    auto cover = co_await GetIconPromoPrefabAsync(album);
    auto showPack = [&](const Mould& loaded) { return ShowBingoAlbumStickersPackPopup(result, album, cover, loaded); };
    auto pack = co_await Shown("error_stickers_pack_show", "Error showing stickers pack", "BingoAlbumStickersPack", url, showPack, DestroyToken());
    for(auto& set : result.CompletedSets) {
        // Each set's own reward is passed on just before its popup opens. The call without a
        // reward follows once after the loop, even if no set was completed.
        prize.Show(set.CompletionReward);
        auto showSet = [&](const Mould& loaded) { return ShowBingoAlbumStickerSetCompletedPopup(set, loaded); };
        co_await Shown("error_sticker_set_completed_show", "Error showing sticker set completed", "BingoAlbumStickerSetCompleted", url,
            showSet, DestroyToken());
    }
    prize.Show();
    if(result.IsAlbumCompleted) {
        auto showAlbum = [&](const Mould& loaded) { return ShowBingoAlbumCompletedPopup(album, loaded); };
        co_await Shown("error_album_completed_show", "Error showing album completed", "BingoAlbumCompleted", url, showAlbum, DestroyToken());
    }
    // The pack's popup is null if it couldn't be shown, and then the album isn't opened either.
    co_return pack && pack->NeedToOpenAlbum();
}

// If the player has bought the pack in the album's market, the market is still open below.
Task<> BingoAlbumManager::ReturnToAlbum(StickerAlbumConfig album, std::set<std::string> newSets)
{
    auto popups = PopupsManager::Instance();
    if(auto market = popups->FindPopup<BingoAlbumMarketPopupController>()) popups->HidePopup(market, false);
    // If this album is still open, OpenAlbum only makes its new sets glow and ends at once.
    co_await ShowBingoAlbum(album, newSets);
}

// ---- Screens

bool BingoAlbumManager::IsAlbumShowing(const StickerAlbumConfig& album) const
{
    auto open = PopupsManager::Instance()->FindPopup<BingoAlbumPopupController>();
    return open && open->Album().Name == album.Name;
}

Task<> BingoAlbumManager::ShowBingoAlbum(StickerAlbumConfig album, std::set<std::string> newSets)
{
    return Guarded("error_album_show", "Error showing bingo album", OpenAlbum(album, newSets));
}

Task<> BingoAlbumManager::ShowBingoAlbumMarket(StickerAlbumConfig album)
{
    return Guarded("error_album_market_show", "Error showing album market", OpenMarket(album));
}
Task<> BingoAlbumManager::ShowBingoAlbumPromo(StickerAlbumConfig album)
{
    return Guarded("error_album_promo_show", "Error showing album promo", OpenPromo(album));
}

Task<> BingoAlbumManager::ShowBingoAlbumInfo(StickerAlbumConfig album, AlbumInfoPage page)
{
    return Guarded("error_album_info_show", "Error showing album info", OpenInfo(album, page));
}

Task<> BingoAlbumManager::ShowHowToGetStars()
{
    auto album = GetActiveOrLastAlbum();
    // The album matters only for the pack that the help popup may be loaded from. Without any
    // album there is nothing to show, and the task is already done.
    return album ? Guarded("error_album_how_to_get_stars", "Error showing how to get stars", OpenInfo(*album, AlbumInfoPage::HowToGetStars)) : Done();
}

Task<> BingoAlbumManager::ShowBingoAlbumStickerInfo(StickerAlbumConfig album, StickerSetConfig set, int index)
{
    return Guarded("error_sticker_info_show", "Error showing sticker info", OpenStickerInfo(album, set, index));
}

Task<> BingoAlbumManager::OpenAlbum(StickerAlbumConfig album, std::set<std::string> newSets)
{
    // A second request for the open album doesn't stack another popup. It ends immediately, so
    // whoever awaits it goes on without waiting for the album to close.
    if(IsAlbumShowing(album)) co_return PopupsManager::Instance()->FindPopup<BingoAlbumPopupController>()->ShowNew(newSets);
    Use use(this, album);
    auto following = GetNextAlbum(album);
    // The popup gets a copy of the following album, or nothing if this is the last one.
    auto next = following ? std::optional(*following) : std::nullopt;
    auto show = [&](const Mould& loaded) {
        auto popup = ShowBingoAlbumPopup(album, next, loaded);
        if(popup) popup->ShowNew(newSets);
        return popup;
    };
    // Waits until the popup is closed, which keeps the Use above alive for the whole visit.
    co_await Closed(co_await FromAlbum("BingoAlbum", album.AssetBundle.Url, show, DestroyToken()), DestroyToken());
}

Task<> BingoAlbumManager::OpenMarket(StickerAlbumConfig album)
{
    Use use(this, album);
    auto show = [&](const Mould& loaded) { return ShowBingoAlbumMarketPopup(album, loaded); };
    co_await Closed(co_await FromAlbum("BingoAlbumMarket", album.AssetBundle.Url, show, DestroyToken()), DestroyToken());
}

Task<> BingoAlbumManager::OpenPromo(StickerAlbumConfig album)
{
    auto show = [&](const Mould& loaded) { return ShowBingoAlbumPromoPopup(album, loaded); };
    // Calls FromPack directly with the promo's own pack, so a promo that doesn't load isn't
    // reported the way FromAlbum would do it.
    co_await Closed(co_await FromPack("BingoAlbumPromo", album.PromoAssetBundle.Url, show, DestroyToken()), DestroyToken());
}

Task<> BingoAlbumManager::OpenInfo(StickerAlbumConfig album, AlbumInfoPage page)
{
    auto show = [&](const Mould& loaded) { return ShowBingoAlbumInfoPopup(page, loaded); };
    // Ends as soon as the popup is open, unlike the album and the market, which wait for closing.
    // The sticker's popup does the same.
    co_await FromAlbum("BingoAlbumInfo", album.AssetBundle.Url, show, DestroyToken());
}

Task<> BingoAlbumManager::OpenStickerInfo(StickerAlbumConfig album, StickerSetConfig set, int index)
{
    // Looked up once on opening; the popup keeps this answer while it is showing.
    bool isOwned = Player::Instance()->StickerInventory().HasSticker(album.Name, set.Name, index);
    auto show = [&](const Mould& loaded) { return ShowBingoAlbumStickerInfoPopup(album, set, index, isOwned, loaded); };
    co_await FromAlbum("BingoAlbumStickerInfo", album.AssetBundle.Url, show, DestroyToken());
}

// ---- An album to come

Task<bool> BingoAlbumManager::TryShowAlbumPromoIfNoConsent()
{
    try {
        auto album = GetActiveAlbum();
        // An album without a URL needs no download, and one whose file already has consent needs
        // no invitation.
        if(!album || album->AssetBundle.Url.empty() || PrivacyPolicyManager::Instance()->HasFileConsent(album->AssetBundle.GetFileName()))
            co_return false;
        auto& promo = GameContext::BingoConfig->StickersConfig.PromoConfig;
        // A promo that was never shown has the time 0, which gives a huge number of minutes and so
        // passes the cooldown. With a cooldown of 60, a promo shown 1800 seconds ago gives 30 and
        // is held back.
        double minutes = double(TimeManager::UnixTime() - PersistenceManager::GetLong(AlbumPromoLastShowTime, 0)) / 60;
        // The rounds must exceed the minimum: with 5 configured, the promo can first come after
        // round 6.
        if(minutes < promo.CooldownMinutes || Player::Instance()->Statistic().RoundsPlayed <= promo.MinRoundsPlayed) co_return false;
        // Stored before the popup opens, so an attempt that fails also starts the cooldown.
        PersistenceManager::SetLong(AlbumPromoLastShowTime, TimeManager::UnixTime());
        co_await ShowBingoAlbumPromo(*album);
        // ShowBingoAlbumPromo handles its own errors, so true means that the promo was attempted,
        // not that the player saw it.
        co_return true;
    }
    catch(const Cancelled&) { throw; }
    catch(...) { Analytic::ReportError("error_album_promo_try_show", "Error trying to show album promo", Area); }
    co_return false;
}

}
