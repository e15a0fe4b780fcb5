#pragma once
#include "core/PowerUpType.h"
#include "model/DailyBonus.h"
#include "model/Experience.h"
#include "model/FacebookData.h"
#include "model/GamesData.h"
#include "model/Gifts.h"
#include "model/PersonalData.h"
#include "model/PlayerStatistic.h"
#include "model/PurchasesStatistic.h"
#include "model/QuestData.h"
#include "model/SpecialPatterns.h"
#include "model/StickerInventory.h"

namespace bingo {

// A whole profile as a value: the player's own, a detached copy of it, or somebody else's from the server.
// Only the player's own is saved, by Player, so only Player changes that one.
struct PlayerData {
    std::int64_t Bingo = 0;  // bingo chips: they buy cards
    std::int64_t Coins = 0;
    std::int64_t Keys = 0;   // they open a room before its level
    std::int64_t MagicBalls = 0;
    std::int64_t ExtraTimes = 0;
    std::map<PowerUpType, int> Powerups;
    std::map<std::string, int> Puzzles; // by room, a mask of pieces
    bingo::StickerInventory StickerInventory;
    bingo::SpecialPatterns SpecialPatterns;

    bingo::Experience Experience;
    bingo::GamesData GamesData;
    bingo::PlayerStatistic Statistic;
    bingo::PurchasesStatistic Purchases;
    bingo::DailyBonus DailyBonus;
    bingo::Gifts Gifts;
    std::optional<DailyTasksData> DailyTasks; // none before the first day with tasks
    QuestData Quest;

    bingo::PersonalData PersonalData;
    bingo::FacebookData FacebookData;
    bool ConnectedToFacebook = false;
    int GameSpeed = 0; // of the calls; 3 for a new player

    std::uint64_t DataVersion = 0;  // grows with every saved change
    DateTime LastActivityDateUtc;   // of the last saved change
    std::uint64_t FileVersion = 0;  // of the server's copy that was last sent or taken

    int PowerupsCount() const;
    int GetPowerupsCount(PowerUpType type) const;
};

}
