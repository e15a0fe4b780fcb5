/*
 * Raises the player's balances to what he brought from another game, then adds the bonus and tells
 * him about it. ProcessAsync reads the parameters, passes them to Apply and shows the popup last,
 * so the goods are booked even if the wait for it is cancelled.
 */
#include "lobby/InstallReferrerApplier.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/Configuration.h"
#include "core/FormatUtility.h"
#include "core/PowerUpType.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"

namespace bingo {

void InstallReferrerApplier::Apply(const InstallReferrerHandler::ReferrerParams& brought)
{
    auto& player = *Player::Instance();
    if(!brought.AppId.empty()) {
        Analytic::SendUniqueEvent("install_from_" + brought.AppId);
        player.PersonalData().Set(&PersonalDataFields::InstallSource, brought.AppId);
    }
    // Only the difference is added, so a larger balance stays. It comes before the reward, or the
    // reward would count towards it: with 300 coins, 500 brought and a reward of 100, the player
    // ends with 600, not 500.
    if(brought.Coins > player.Coins()) player.AddCoins(brought.Coins - player.Coins(), TransactionContext::InstallReferrer, false);
    if(brought.CoinsReward > 0) player.AddCoins(brought.CoinsReward, TransactionContext::InstallReferrer, false);
    if(brought.BingoChips > player.Bingo()) player.AddBingos(brought.BingoChips - player.Bingo(), TransactionContext::InstallReferrer, false);
    // In the order of AllPowerUpTypes, because the loop pairs both by index; a new type needs its
    // entry here too.
    const int powerups[]{brought.InstantBingoPowerups, brought.MoneyCellPowerups, brought.DoubleXpPowerups, brought.WildCellPowerups,
        brought.DoubleWildCellPowerups, brought.ChestCellPowerups, brought.DoubleMoneyPowerups};
    for(std::size_t i = 0; i < AllPowerUpTypes.size(); ++i) {
        int has = player.GetPowerupsCount(AllPowerUpTypes[i]);
        if(powerups[i] > has) player.AddPowerups(powerups[i] - has, AllPowerUpTypes[i], TransactionContext::InstallReferrer, false);
    }
}

Task<bool> InstallReferrerApplier::ProcessAsync(CancelToken token)
{
    auto brought = co_await InstallReferrerHandler::ReadReferrerParamsAsync(token);
    if(!brought) co_return false;
    Apply(*brought);
    auto message = fmt::format("Thank you for joining\n{}!\nWe transferred your balance and\nadded {} bonus coins!",
        Configuration::Instance().applicationNameForDialogs, FormatUtility::FormatWithThousandsSeparator(brought->CoinsReward));
    co_await Closed(ShowNotificationMessageBox(message, "Ok", "SUCCESSFUL!", {{RewardUtility::Coins, brought->CoinsReward}}), token);
    co_return false;
}

}
