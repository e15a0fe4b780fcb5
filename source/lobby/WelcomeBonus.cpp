#include "lobby/WelcomeBonus.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "core/UpdateUtilities.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

Task<bool> WelcomeBonusHintsProcessor::ProcessAsync(CancelToken token)
{
    token.ThrowIfCancelled();
    auto& player = *Player::Instance();
    auto& config = GameContext::BingoConfig->PlayerConfig;
    if(player.Statistic().GotFreeBonusHints || player.Statistic().RoundsPlayed <= config.MinRoundsBeforeWelcomeHints) co_return false;
    int seconds = config.InitBonusHints;
    auto popup = ShowWelcomeBonusDaubHintsPopup(seconds);
    if(!popup) co_return false;
    Analytic::SendEvent("show_welcome_hints_dialog");
    co_await Closed(popup, token);
    Analytic::SendEvent("hide_welcome_hints_dialog");
    player.Statistic().Set(&PlayerStatistic::GotFreeBonusHints, true);
    player.Purchases().AddDaubHints(seconds, TimeManager::Instance()->UnixTime(), "welcome_hints", false, false, true);
    co_return true;
}

Task<bool> UpdateBonus::ProcessAsync(CancelToken token)
{
    auto& version = Configuration::Instance().applicationVersion;
    bool isUpdate = UpdateUtilities::IsUpdate(version);
    UpdateUtilities::SaveVersion(version);
    if(!isUpdate) co_return false;
    int coins = GameContext::BingoConfig->PlayerConfig.UpdateBonus;
    Player::Instance()->AddCoins(coins, TransactionContext::UpdateBonus, false); // paid first, in case the player closes the game
    co_await Closed(ShowUpdateBonusPopup(coins), token);
    co_return false;
}

Ref<MessagePopupController> ShowWelcomeBonusDaubHintsPopup(int daubHintsSeconds)
{
    return PopupsManager::Instance()->Open<MessagePopupController>("WelcomeBonusHints", PopupMode::Default,
        [&](auto& popup) { popup.Initialize("A gift for you", fmt::format("{} minutes", daubHintsSeconds / 60), "Thank you"); });
}

Ref<NotificationPopupController> ShowUpdateBonusPopup(std::int64_t coins)
{
    return ShowNotificationMessageBox("Thank you for updating!\nHere is your reward!", "Collect", "Update Bonus", {{RewardUtility::Coins, coins}});
}

}
