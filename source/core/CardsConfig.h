#pragma once
#include "core/CardType.h"
#include "engine/Type.h"

namespace bingo {

class ITagConfigProvider;

// What a card power costs, gives and needs.
struct CardTypeConfig {
    float CardPriceMultiplier = 0;
    std::string ForeverFreePrice; // the store's product that grants it for good
    int LevelToUnlock = 0;
    float ChestRewards = 0, XPMultiplier = 0;
    int FreeCells = 0;
    float BoosterCooldownTime = 0;
    boost::json::object Context; // "Title"
    std::string StickerPack;

    std::string GetName() const;
    int GetPrice(int roomCardPrice) const; // bingo chips for one card
};
BOOST_DESCRIBE_STRUCT(CardTypeConfig, (), (CardPriceMultiplier, ForeverFreePrice, LevelToUnlock, ChestRewards, XPMultiplier, FreeCells,
    BoosterCooldownTime, Context, StickerPack))

class CardsConfig {
public:
    void Initialize(const ITagConfigProvider& tags);
    const CardTypeConfig* FindCardConfig(CardType type) const;
    const CardTypeConfig& GetCardConfig(CardType type) const; // a missing one is a failure
    CardType GetCardTypeForLevel(int levelStart, int levelEnd) const; // the one that is unlocked between these levels

private:
    engine::OrderedMap<CardType, CardTypeConfig> configs; // the configuration's order decides between cards of one level
};

}
