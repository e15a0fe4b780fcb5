/*
 * Hands out rewards and takes payments. Grant spreads a reward over balances, power-ups and timed
 * boosts and only collects the touched fields, so that each caller can add its own and save once.
 * CheckUserEntitiesCount and ConfirmPrice belong together in that order, because the second
 * subtracts without checking. UnlockGame does both steps itself, with keys.
 */
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/Price.h"
#include "core/RewardItems.h"
#include "core/Saturating.h"
#include "core/TimeManager.h"
#include "model/Player.h"
#include "model/StickerShop.h"

namespace bingo {

// ---- Rewards

void Player::Grant(const RewardItems& reward, bool realMoney, const std::string& context, PlayerFields& changed)
{
    // An amount of 0 or less is skipped, so that its field isn't marked as changed. The context is
    // a parameter of its own because extra times and keys pass an empty one.
    auto give = [&](PlayerField field, int count, const std::string& context) {
        if(count <= 0) return;
        Receive(field, count, context, realMoney);
        changed.Add(field);
    };
    give(PlayerField::Coins, reward.Coins, context);
    give(PlayerField::BingoChips, reward.Bingos, context);
    if(reward.Powerups > 0) {
        ReceivePowerups(reward.Powerups, PowerUpType::Undefined, context, realMoney);
        changed.Add(PlayerField::Powerups);
    }
    give(PlayerField::ExtraTimes, reward.ExtraTime, ""); // not reported, and neither are the keys
    give(PlayerField::Keys, reward.Keys, "");
    give(PlayerField::MagicBalls, reward.MagicBalls, context);

    // Takes a pointer to a member function, so the four boosts share one path and must keep the
    // same parameters. The amounts are durations in seconds, counted from the present time.
    auto run = [&](auto add, int seconds) {
        if(seconds <= 0) return;
        (data->Purchases.*add)(seconds, TimeManager::UnixTime(), context, false, realMoney, false);
        changed.Add(PlayerField::Purchases);
    };
    run(&PurchasesStatistic::AddX2XP, reward.X2Xp);
    run(&PurchasesStatistic::AddDaubHints, reward.DaubHints);
    run(&PurchasesStatistic::AddAutoDaubs, reward.AutoDaubs);
    run(&PurchasesStatistic::AddX2Puzzle, reward.X2Puzzles);
}

void Player::AddReward(const RewardItems& reward, bool realMoney, const std::string& context)
{
    PlayerFields changed;
    Grant(reward, realMoney, context, changed);
    SaveAndNotifyChanges(changed);
}

void Player::AddBonusWheelReward(const RewardItems& reward, bool isElite)
{
    PlayerFields changed;
    {
        // The inner braces end the batch before the changes are saved and told below.
        Batch batch(*this);
        // An elite turn costs one elite spin, while an ordinary one marks the daily wheel as
        // collected.
        if(isElite) --Own().DailyBonus.EliteSpins;
        else Own().DailyBonus.CollectBonusWheelReward();
        Grant(reward, false, isElite ? TransactionContext::EliteBonusWheel : TransactionContext::BonusWheel, changed);
    }
    // Both kinds of turn alter the daily bonus, which Grant doesn't know. Without this line an
    // empty reward would leave that change out of the set.
    changed.Add(PlayerField::DailyBonus);
    SaveAndNotifyChanges(changed);
}

void Player::CompleteGameEvent(const GameEvent& event)
{
    auto reward = Own().Statistic.CompleteEventStep(event);
    if(!reward) return;
    // Statistic is in the set from the start, because the event's step belongs to it. Grant adds
    // what the reward touches.
    PlayerFields changed{PlayerField::Statistic};
    Grant(*reward, false, "GameEvent", changed);
    SaveAndNotifyChanges(changed);
}

StickerPackResult Player::OpenStickerPack(const StickerPackConfig& pack, const StickerAlbumConfig& album)
{
    StickerPackResult result;
    PlayerFields changed{PlayerField::StickerInventory};
    {
        Batch batch(*this);
        result = StickerShop::OpenPack(Own().StickerInventory, pack, album);
        // A pack may bring no reward, and then only the sticker inventory is in the set.
        if(result.TotalRewards) Grant(*result.TotalRewards, false, TransactionContext::BingoAlbum, changed);
    }
    SaveAndNotifyChanges(changed);
    return result;
}

// ---- Prices

bool Player::CheckUserEntitiesCount(const Price& price) const
{
    switch(price.entityType) {
    // An exact balance is enough: 100 coins pay a price of 100.
    case EntityType::money: return Coins() >= price.entityCount;
    case EntityType::bingo: return Bingo() >= price.entityCount;
    default: return false;
    }
}

void Player::ConfirmPrice(const Price& price, const std::string& product, int amountOfProducts, const std::string& purchaseId)
{
    bool coins = price.entityType == EntityType::money;
    // A price in anything but coins or chips is passed over: nothing is subtracted, reported or
    // saved.
    if(!coins && price.entityType != EntityType::bingo) return;
    auto& balance = coins ? Own().Coins : Own().Bingo;
    balance = Plus(balance, -std::int64_t(price.entityCount));
    auto currency = coins ? AnalyticItem::Coins : AnalyticItem::BingoChips;
    // An empty product name takes the price without a payment event.
    if(!product.empty()) Analytic::VirtualCurrencyPayment(purchaseId, product, amountOfProducts, price.entityCount, currency);
    SaveAndNotifyChanges({coins ? PlayerField::Coins : PlayerField::BingoChips});
}

bool Player::UnlockGame(const std::string& game, int keysCountToUnlock)
{
    // An open room returns true before the keys are looked at, so a repeated call costs nothing.
    if(Purchases().HasUnlockedGame(game)) return true;
    if(Keys() < keysCountToUnlock) return false;
    data->Keys -= keysCountToUnlock;
    // Sent after the subtraction, so 5 keys and a price of 3 report a balance of 2.
    Analytic::SendEvent("room_unlock_with_keys", {{"room", game}, {"price", keysCountToUnlock}, {"balance_keys", data->Keys}});
    data->Purchases.AddUnlockedGame(game);
    SaveAndNotifyChanges({PlayerField::Purchases, PlayerField::Keys});
    return true;
}

}
