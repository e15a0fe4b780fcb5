#include "lobby/UnlockMoreLevelsPopup.h"
#include "analytics/Analytic.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "core/Configuration.h"
#include "core/FormatUtility.h"
#include "core/InstallReferrerHandler.h"
#include "engine/Class.h"
#include "engine/Platform.h"
#include "model/Player.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(ApplicationPortal);
REGISTER(UnlockMoreLevelsPopupController);

// ---- In the lobby

void ApplicationPortal::Setup(const ApplicationGame& application, std::int64_t newCoinsReward)
{
    item = application;
    coinsReward = newCoinsReward;
    ShowArt(this, "Portal", item.Portal, splashAnchor, splash).Forget();
}

void ApplicationPortal::OnPortalClick()
{
    Analytic::SendEvent("click_on_additional_portal");
    ShowUnlockMoreLevelsPopup(item, coinsReward);
}

// ---- The invitation

Ref<UnlockMoreLevelsPopupController> ShowUnlockMoreLevelsPopup(const ApplicationGame& game, std::int64_t coinsReward)
{
    return PopupsManager::Instance()->Open<UnlockMoreLevelsPopupController>("UnlockMoreLevels", PopupMode::Default,
        [&](auto& popup) { popup.Setup(game, coinsReward); });
}

void UnlockMoreLevelsPopupController::Setup(const ApplicationGame& game, std::int64_t newCoinsReward)
{
    packageId = game.BundleId;
    coinsReward = newCoinsReward;
    rewardLabel->SetText(FormatUtility::FormatWithThousandsSeparator(coinsReward) + " coins");
    ShowArt(this, "Background", game.Splash, splashParent, {}).Forget();
}

void UnlockMoreLevelsPopupController::OnDownloadClick()
{
    Analytic::SendEvent("click_on_install_popup");
    auto& player = *Player::Instance();
    auto count = [&](PowerUpType type) { return player.GetPowerupsCount(type); };
    auto ownId = Configuration::Instance().bundleIdentifier;
    std::ranges::replace(ownId, '.', '_');
    engine::Platform::OpenUrl(InstallReferrerHandler::GenerateUrl({player.Level(), player.Bingo(), player.Coins(), count(PowerUpType::InstantBingo),
        count(PowerUpType::MoneyCell), count(PowerUpType::DoubleXp), count(PowerUpType::WildCell), count(PowerUpType::DoubleWildCell),
        count(PowerUpType::ChestCell), count(PowerUpType::DoubleMoney), coinsReward, ownId}, packageId));
    HideInternal(true);
}

}
