#include "lobby/PortalInfoPopup.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/Localisation.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "monetization/Shop.h"
#include "round/CollectionRewards.h"
#include "round_ui/PatternView.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(PortalInfoPopupController);

void PortalInfoPopupController::Initialize(Ref<Game> newGame, int newKeysCountToUnlock)
{
    GameLoadPopupController::Initialize(newGame);
    keysCountToUnlock = newKeysCountToUnlock;
    auto room = game->BingoRoomConfig();
    if(!room) throw std::runtime_error("the room " + game->Name + " has no configuration");

    playersCount = room->GetPlayersCount();
    picture->SetPicture("room_" + game->Name);
    roomName->SetText(game->Title);
    cardCostLabel->SetText(Localisation::GetString(Localisation::PortalInfoAlert_CardCost));
    priceLabel->SetText(std::to_string(room->CardPrice));
    ShowCollections();

    bool isLocked = Player::Instance()->IsRoomLocked(*game, *GameContext::GameFlow);
    ShowLock(isLocked);
    if(!isLocked) LetIn();
}

void PortalInfoPopupController::ShowCollections()
{
    auto& player = *Player::Instance();
    auto& flow = *GameContext::GameFlow;
    auto& config = GameContext::BingoConfig->RoomsConfig;
    puzzleLabel->SetText(fmt::format("{}/{}", player.GetPuzzlesCount(game->Name), PuzzlesUtility::FullCollectionPuzzlesCount));
    ShowReward(*puzzleReward, CollectionRewards::ForPuzzle(*game, flow, config));

    patternPanel->SetActive(!game->SpecialPattern.IsEmpty());
    if(game->SpecialPattern.IsEmpty()) return;
    int task = config.SpecialPatternTaskCount;
    std::vector<GridPosition> cells;
    for(auto [column, row] : game->SpecialPattern.GetValue()) cells.push_back({column, row});
    pattern->Show(cells);
    patternName->SetText(game->SpecialPattern.Name);
    patternLabel->SetText(fmt::format("{}/{}", std::min(player.GetSpecialPatterns(game->Name), task), task));
    patternTooltipLabel->SetText(fmt::format("This room has a special pattern game mode.\n\nClaim bingo with this pattern {} times to get a reward.", task));
    ShowReward(*patternReward, CollectionRewards::ForSpecialPattern(*game, flow, config));
}

// What there is most of, and what comes with it.
void PortalInfoPopupController::ShowReward(SceneObject& place, const RewardItems& reward)
{
    struct Part { const char* icon; int amount; };
    std::size_t shown = 0;
    for(auto& [icon, amount] : {Part{"coin", reward.Coins}, {"pow_rocket", reward.Powerups}, {"magic_ball", reward.MagicBalls}, {"key", reward.Keys},
            {"extra_time", reward.ExtraTime}, {"chip", reward.Bingos}}) {
        if(amount <= 0 || shown == place.Children().size()) continue;
        auto& part = *place.Children()[shown++];
        part.GetBelow<Sprite>()->SetPicture(icon);
        part.GetBelow<Label>()->SetText(std::to_string(amount));
    }
    for(std::size_t i = shown; i < place.Children().size(); ++i) place.Children()[i]->SetActive(false);
}

void PortalInfoPopupController::OnTooltipClick() { patternTooltip->SetActive(!patternTooltip->IsActiveSelf()); }

// ---- Locked

void PortalInfoPopupController::ShowLock(bool isLocked)
{
    frame->SetPicture(isLocked ? "portal_off" : "portal_" + game->PortalColor);
    picture->SetColour(isLocked ? Colour{142, 132, 184} : Colour());
    lockGroup->SetActive(isLocked);
    playersLabel->SetText(fmt::format("{} players", playersCount));
    if(!isLocked) return;
    ShowPlayButton(false);
    playersLabel->SetText(Format(Localisation::GetString(Localisation::PortalInfoAlert_LockedGroup_Title), {game->Level()}));
    unlockLabel->SetText(fmt::format("Unlock with {}x", keysCountToUnlock));
}

Task<> PortalInfoPopupController::UnlockWithKeys()
{
    auto& player = *Player::Instance();
    auto& popups = *PopupsManager::Instance();
    if(player.Keys() < keysCountToUnlock) {
        if(!popups.ShowYouNeedMoreKeysPopup()) popups.ShowShopBestSellersPopup(ShopTab::Keys);
        co_return;
    }
    auto question = popups.ShowUnlockRoomWithKeys(game, keysCountToUnlock);
    if(!question || !(co_await WaitHiddenEventAsync(Held(question.Get()), DestroyToken()))->IsOk()) co_return;
    if(!player.UnlockGame(game->Name, keysCountToUnlock)) co_return;
    ShowLock(false);
    LetIn();
    game->OnGameUnlockedChanged();
    popups.ShowUnlockSuccessful(game);
}

Ref<PortalInfoPopupController> PopupsManager::ShowPortalInfoPopup(Ref<Game> game, PopupMode mode, int keysCountToUnlock)
{
    return Open<PortalInfoPopupController>("PortalInfo", mode, [&](auto& popup) { popup.Initialize(game, keysCountToUnlock); });
}

}
