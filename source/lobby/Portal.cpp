/*
 * Draws the lobby's booths: picture, frame, lock and progress of a room, and the countdown for the
 * next one. A Portal gets its game in Setup, which must come before the first frame, and redraws
 * its lock whenever the game reports a change. Its RoomBooth picks the frame and leaves the
 * picture to RoomPicture, which takes its pack from a shared queue and returns it as the booth
 * moves in and out of sight.
 */
#include "lobby/Portal.h"
#include "analytics/Analytic.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Screen.h"
#include "engine/Type.h"
#include "lobby/GameLoader.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"

namespace bingo {

REGISTER(RoomPicture);
REGISTER(RoomBooth);
REGISTER(Portal);
REGISTER(ComingSoonPortal);

namespace {

// Usually, PortalColor is the name of a frame. A VIP room can have a colour such as "#d92038"
// instead, which tints the pale frame.
std::optional<Colour> OwnColour(const Game& game)
{
    if(!game.PortalColor.starts_with('#')) return {};
    auto colour = ColourFromText(game.PortalColor);
    if(!colour) LogError("Invalid Portal color {} {}", game.Name, game.PortalColor);
    return colour;
}

std::string FrameOf(const Game& game, bool isPale)
{
    // A room with a colour of its own counts as one of the club, so it gets the club's frames,
    // pale or not.
    bool isOfTheClub = game.PortalColor == "vip" || game.PortalColor.starts_with('#');
    if(isPale) return isOfTheClub ? "vip_off" : "off";
    if(dynamic_cast<const ExoticGame*>(&game)) return "special"; // also the rooms of quests with their own rules
    return isOfTheClub ? "vip" : game.PortalColor;
}

}

void RoomPicture::Show(const Game& game, const std::string& pack)
{
    // This must come before packUrl changes, because GiveBack returns the pack under the old
    // address.
    if(pack != packUrl) GiveBack();
    pictureName = "room_" + game.Name;
    packUrl = pack;
    // The queue is looked up and subscribed to once, and only when a picture needs a pack.
    if(!pack.empty() && !queue && (queue = GetAbove<AssetBundlesLoadersQueue>())) queue->Loaded.Add(this, &RoomPicture::OnPackLoaded);
    ShowPicture();
}

void RoomPicture::Update()
{
    if(packUrl.empty() || !queue) return;
    float beyond = picture->Size().x * Owner().WorldScale().x;
    // The screen is widened by the picture's full width on both sides: with a screen of 1920 and a
    // picture of 400, the pack is held within 1360 of the middle.
    bool isInSight = std::abs(Owner().WorldPosition().x) < screen.Size().x / 2 + beyond;
    // The queue only hears of changes, so each AddUrl is matched by one RemoveUrl.
    if(isInSight == holdsPack) return;
    if(isInSight) {
        holdsPack = true;
        queue->AddUrl(packUrl);
    } else GiveBack();
    ShowPicture();
}

void RoomPicture::GiveBack() { if(std::exchange(holdsPack, false) && queue) queue->RemoveUrl(packUrl); }

void RoomPicture::OnPackLoaded(const std::string& url)
{
    // The queue announces every pack to all its listeners.
    if(url != packUrl) return;
    ShowPicture();
    if(!missingEvent.empty() && !picture->HasPicture(pictureName)) Analytic::SendEvent(missingEvent, {{"url", url}, {"prefab_name", pictureName}});
}

void RoomPicture::ShowPicture()
{
    bool mayGo = !packUrl.empty() && queue && !holdsPack; // this view doesn't hold the pack, so the picture may be unloaded
    bool isThere = !mayGo && picture->HasPicture(pictureName);
    if(isThere) picture->SetPicture(pictureName);
    picture->SetActive(isThere);
    splash->SetActive(!isThere);
}

void RoomBooth::Show(const Game& game, bool isLocked)
{
    roomPicture->Show(game, game.Portal.Url);
    roomPicture->SetColour(isLocked ? lockedColour : Colour());
    auto colour = isLocked ? std::nullopt : OwnColour(game);
    // A valid own colour needs the pale frame as well, as it is tinted below. An open room with
    // "#d92038" gets portal_vip_off in that colour; when locked, it gets the same frame untinted.
    auto own = "portal_" + FrameOf(game, isLocked || colour);
    frame->SetPicture(frame->HasPicture(own) ? own : "portal_indigo");
    frame->SetColour(colour.value_or(Colour()));
    lightSign->SetActive(colour.has_value());
    roomName->SetText(game.Title);
}

// ---- A room

void Portal::Setup(Ref<Game> newGame, int newKeysCountToUnlock)
{
    game = newGame;
    keysCountToUnlock = newKeysCountToUnlock;
    game->GameUnlockedChanged.Add(this, &Portal::ShowLock);
}

void Portal::OnFirstFrame()
{
    auto player = Player::Instance();
    levelLabel->SetText(fmt::format("Level {}", game->Level()));
    unlockPriceLabel->SetText(fmt::format("{}x", keysCountToUnlock));
    if(auto room = game->BingoRoomConfig()) price->SetText(std::to_string(room->CardPrice));
    puzzleLabel->SetText(fmt::format("{}/{}", player->GetPuzzlesCount(game->Name), PuzzlesUtility::FullCollectionPuzzlesCount));
    int patterns = GameContext::BingoConfig->RoomsConfig.SpecialPatternTaskCount;
    // The count can pass the goal: 7 patterns with a goal of 5 show as 5/5.
    patternLabel->SetText(fmt::format("{}/{}", std::min(player->GetSpecialPatterns(game->Name), patterns), patterns));
    pattern->SetActive(!game->SpecialPattern.IsEmpty());
    UpdateLock();
}

void Portal::UpdateLock()
{
    bool isLocked = Player::Instance()->IsRoomLocked(*game, *GameContext::GameFlow);
    isOpened = !isLocked;
    booth->Show(*game, isLocked);
    lockedView->SetActive(isLocked);
    playButton->SetActive(!isLocked);
    progressView->SetActive(!isLocked);
    // The first level's rooms never count as new.
    newMark->SetActive(!isLocked && game->Level() > 1 && !GameLoader::WasEntered(*game));
}

// ---- The next one

void ComingSoonPortal::OnFirstFrame()
{
    auto& flow = *GameContext::GameFlow;
    // The number of rooms shown is also the index of the next one, which relies on both lists
    // having the same order. With 12 shown, it is AllGames()[12]; once all are shown, the list
    // isn't read.
    auto shown = flow.Games().size();
    auto next = shown < flow.AllGames().size() ? "room_" + flow.AllGames()[shown]->Name : "";
    if(picture->HasPicture(next)) picture->SetPicture(next);
    levelLabel->SetText(fmt::format("Level {}", flow.GetGameLevelByIndex(XPMode::Classic, int(shown))));
    StartRoutine(CountDown());
}

Routine ComingSoonPortal::CountDown()
{
    for(;;) {
        ShowTime();
        co_await RealSeconds(1);
    }
}

void ComingSoonPortal::ShowTime()
{
    auto& flow = *GameContext::GameFlow;
    // Read afresh every second instead of counted down here, so the display can't drift.
    int left = flow.IsNeedToWaitGame() ? int(flow.RemainingSeconds) : 0;
    timer->SetActive(left > 0);
    levelLabel->SetActive(left <= 0);
    // Days, hours, minutes, seconds: 93784 seconds become 01:02:03:04.
    timer->SetText(fmt::format("{:02}:{:02}:{:02}:{:02}", left / 86400, left / 3600 % 24, left / 60 % 60, left % 60));
}

}
