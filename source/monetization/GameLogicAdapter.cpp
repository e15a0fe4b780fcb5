/*
 * Turns a reward into calls on the player and his purchases, one kind after another. Amounts and
 * times are multiplied first and go out with the context; the shop flag decides between the
 * "bought" and the "add" methods for coins, bingo chips and powerups. Membership and sticker packs
 * are raised as events for their subscribers instead.
 */
#include "monetization/GameLogicAdapter.h"
#include "core/TimeManager.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include <climits>

namespace bingo {

namespace {

void AddVIP(const VIPReward& reward)
{
    auto now = TimeManager::UtcTime();
    // A duration counts from now, so 3600 ends in one hour; without one, the fixed end in
    // ExpirationTime is taken.
    auto end = reward.Duration > 0 ? now + TimeSpan::Seconds(double(reward.Duration)) : DateTime::FromUnixTime(reward.ExpirationTime);
    // An end that has already passed grants nothing.
    if(end > now) GameLogicAdapter::VIPGranted(end);
}

}

void GameLogicAdapter::AddReward(const RewardDictionary& rewards, const std::string& context, bool shop, bool realMoney, int multiplier)
{
    using namespace RewardUtility;
    Check(rewards); // throws before anything is given
    auto player = Player::Instance();
    auto& purchases = player->Purchases();
    auto now = TimeManager::UnixTime();
    // Multiplied in 64 bits and then clamped: 2,000,000,000 times 2 gives INT_MAX instead of an
    // overflow.
    auto times = [multiplier](int amount) { return int(std::clamp<std::int64_t>(std::int64_t(amount) * multiplier, INT_MIN, INT_MAX)); };
    // An amount of zero or less after multiplying makes no call.
    auto give = [&](int amount, const auto& add) { if(int all = times(amount); all > 0) add(all); };
    // The timed boosts share one signature, so a member pointer picks the method, and they get the
    // same "now".
    auto run = [&](int seconds, auto add) {
        give(seconds, [&](int all) { (purchases.*add)(all, now, context, shop, realMoney, true); });
    };

    give(GetCoins(rewards), [&](int all) { shop ? player->CoinsBought(all, realMoney) : player->AddCoins(all, context, realMoney); });
    give(GetBingoChips(rewards), [&](int all) { shop ? player->BingoBought(all, realMoney) : player->AddBingos(all, context, realMoney); });
    for(auto& [type, count] : GetPowerups(rewards))
        shop ? player->PowerUpBought(times(count), type, realMoney) : player->AddPowerups(times(count), type, context, realMoney);
    give(GetExtraTime(rewards), [&](int all) { player->AddExtraTimes(all, context, realMoney); });
    give(GetKeys(rewards), [&](int all) { player->AddKeys(all, context, realMoney); });
    give(GetMagicBalls(rewards), [&](int all) { player->AddMagicBalls(all, context, realMoney); });
    give(GetEliteSpins(rewards), [&](int all) { player->AddEliteSpins(all, context, realMoney); });
    if(auto frame = GetFrame(rewards); !frame.empty()) purchases.AddFrame(frame, context, shop, realMoney);
    run(GetAutoDaubs(rewards), &PurchasesStatistic::AddAutoDaubs);
    run(GetDaubHints(rewards), &PurchasesStatistic::AddDaubHints);
    if(auto vip = GetVIP(rewards)) AddVIP(*vip);
    run(GetX2Puzzles(rewards), &PurchasesStatistic::AddX2Puzzle);
    run(GetX2Xp(rewards), &PurchasesStatistic::AddX2XP);
    if(auto type = GetCardPower(rewards); type != CardType::None) purchases.AddCardsPower(type, context, realMoney);
    if(auto pack = GetStickerPack(rewards); !pack.empty()) StickerPackGranted(pack, context);
}

std::int64_t GameLogicAdapter::GameBalance()
{
    // Without a player the balance counts as 0.
    auto player = Player::Instance();
    return player ? player->Coins() : 0;
}

}
