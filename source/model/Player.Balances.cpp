/*
 * Adds to and takes from the player's balances and power-ups. BalanceOf ties a field to its
 * counter and its name in the analytics, Receive adds and reports, and Add also saves and
 * notifies. Purchases call Receive or ReceivePowerups themselves, so that the balance and the
 * round's statistic go out in one notification. While there is no profile data, Add does nothing,
 * and coins alone are put aside in coinsToAdd.
 */
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/BingoConfig.h"
#include "core/Saturating.h"
#include "engine/Json.h"
#include "model/Player.h"
#include "round/PowerUpsHelper.h"

namespace bingo {

namespace {

// The amount refers to the counter inside the PlayerData, so writing to it changes the profile. It
// must not be kept longer than that data.
struct Balance {
    std::int64_t& amount;
    const char* item; // as the analytics call it
};

Balance BalanceOf(PlayerData& data, PlayerField field)
{
    switch(field) {
    case PlayerField::Coins: return {data.Coins, AnalyticItem::Coins};
    case PlayerField::BingoChips: return {data.Bingo, AnalyticItem::BingoChips};
    case PlayerField::Keys: return {data.Keys, AnalyticItem::Keys};
    case PlayerField::ExtraTimes: return {data.ExtraTimes, AnalyticItem::ExtraTimes};
    case PlayerField::MagicBalls: return {data.MagicBalls, AnalyticItem::MagicBalls};
    // As a balance, the DailyBonus field means the elite spins inside it.
    case PlayerField::DailyBonus: return {data.DailyBonus.EliteSpins, AnalyticItem::EliteSpins};
    // Fields without a single counter, such as Powerups or Statistic, end here.
    default: throw std::invalid_argument("field");
    }
}

}

void Player::SetBalance(PlayerField field, std::int64_t value)
{
    // Sets the amount outright and reports nothing to the analytics. A negative value becomes 0.
    BalanceOf(Own(), field).amount = std::max<std::int64_t>(value, 0);
    SaveAndNotifyChanges({field});
}

// Neither saves nor notifies, so that a caller can join several changes. Each caller must pass the
// field to SaveAndNotifyChanges afterwards.
void Player::Receive(PlayerField field, std::int64_t count, const std::string& context, bool realMoney)
{
    auto balance = BalanceOf(Own(), field);
    balance.amount = Plus(balance.amount, count);
    // The balance reported here already includes the new count: 50 and 20 more are told as 70.
    Analytic::ItemAcquired(context, count, balance.item, balance.amount, realMoney);
}

void Player::Add(PlayerField field, std::int64_t count, const std::string& context, bool realMoney)
{
    if(!data) return;
    Receive(field, count, context, realMoney);
    SaveAndNotifyChanges({field});
}

void Player::AddBingos(std::int64_t count, const std::string& context, bool realMoney)
{
    Add(PlayerField::BingoChips, count, context, realMoney);
}

void Player::AddKeys(std::int64_t count, const std::string& context, bool realMoney)
{
    Add(PlayerField::Keys, count, context, realMoney);
}

void Player::AddExtraTimes(std::int64_t count, const std::string& context, bool realMoney)
{
    Add(PlayerField::ExtraTimes, count, context, realMoney);
}

void Player::AddEliteSpins(std::int64_t count, const std::string& context, bool realMoney)
{
    Add(PlayerField::DailyBonus, count, context, realMoney);
}

void Player::AddMagicBalls(std::int64_t count, const std::string& context, bool realMoney)
{
    Add(PlayerField::MagicBalls, count, context, realMoney);
}

void Player::AddCoins(std::int64_t count, const std::string& context, bool realMoney)
{
    // Add returns at once without data, so the coins are counted either here or there, never
    // twice.
    if(!data) coinsToAdd = Plus(coinsToAdd, count);
    Add(PlayerField::Coins, count, context, realMoney);
}

void Player::CoinsBought(int count, bool realMoney)
{
    // The round's statistic counts only coins bought for money, so the others take the plain way.
    if(!realMoney || !data) return AddCoins(count, TransactionContext::Shop, realMoney);
    Receive(PlayerField::Coins, count, TransactionContext::ShopRealMoney, true);
    data->Statistic.BoughtCoinsForMoneyInCurrentRound = Plus(data->Statistic.BoughtCoinsForMoneyInCurrentRound, count);
    SaveAndNotifyChanges({PlayerField::Coins, PlayerField::Statistic});
}

void Player::BingoBought(int count, bool realMoney)
{
    // The reverse of CoinsBought: the statistic counts chips bought for coins, so those bought for
    // money take the plain way.
    if(realMoney || !data) return AddBingos(count, TransactionContext::ShopRealMoney, realMoney);
    Receive(PlayerField::BingoChips, count, TransactionContext::Shop, false);
    data->Statistic.BoughtBingosForCoinsInCurrentRound = Plus(data->Statistic.BoughtBingosForCoinsInCurrentRound, count);
    SaveAndNotifyChanges({PlayerField::BingoChips, PlayerField::Statistic});
}

// The largest number stands for an unlimited supply. Callers may compare with it but must not add
// to it, since the sum would overflow.
std::int64_t Player::ExtraTimesOrVIPInfinity() const { return InVIPClub() ? std::numeric_limits<std::int64_t>::max() : ExtraTimes(); }

void Player::UseMagicBall()
{
    auto& balls = Own().MagicBalls;
    // The balance stops at 0, but the use still counts in the statistic and in the event.
    if(balls > 0) --balls;
    ++data->Statistic.MagicBallsUsed;
    Analytic::SendEvent("magic_ball_used", {{"magic_balls", balls}});
    SaveAndNotifyChanges({PlayerField::MagicBalls, PlayerField::Statistic});
}

// ---- Power-ups

bool Player::HasLittlePowerupsCount() const { return PowerupsCount() <= config->PowerupsConfig.LittleBoostersCount; }

// Like Receive, this leaves saving and notifying to the caller.
void Player::ReceivePowerups(int count, PowerUpType type, const std::string& context, bool realMoney)
{
    auto& owned = Own().Powerups;
    // The reported balance is the one before this change.
    Analytic::ItemAcquired(context, count, AnalyticItem::PowerUps, PowerupsCount(), realMoney, EnumName(type));
    // A named type gets the whole count. Undefined draws anew for each one, so 5 power-ups may
    // spread over several types.
    if(type != PowerUpType::Undefined) owned[type] = Plus(owned[type], count);
    else for(int i = 0; i < count; ++i) ++owned[PowerUpsHelper::GetRandomPowerUp()];
}

void Player::AddPowerups(int count, PowerUpType type, const std::string& context, bool realMoney)
{
    ReceivePowerups(count, type, context, realMoney);
    SaveAndNotifyChanges({PlayerField::Powerups});
}

void Player::SetPowerupsCount(PowerUpType type, int count)
{
    Own().Powerups[type] = std::max(count, 0);
    SaveAndNotifyChanges({PlayerField::Powerups});
}

void Player::PowerUpBought(int count, PowerUpType type, bool realMoney)
{
    ReceivePowerups(count, type, realMoney ? TransactionContext::ShopRealMoney : TransactionContext::Shop, realMoney);
    // The two ways of paying have separate counters for the round. The reference lets one addition
    // serve both.
    auto& bought = realMoney ? data->Statistic.BoughtBoostersForMoneyInCurrentRound : data->Statistic.BoughtBoostersForCoinsInCurrentRound;
    bought = Plus(bought, count);
    SaveAndNotifyChanges({PlayerField::Powerups, PlayerField::Statistic});
}

void Player::RemoveUsedPowerUp(PowerUpType type)
{
    // The caller must know that one of this type is left: the count isn't tested, and 0 would
    // become -1.
    --Own().Powerups.at(type);
    SaveAndNotifyChanges({PlayerField::Powerups});
}

}
