/*
 * Reads the card powers from the tag configuration and finds them by type or by the level that
 * unlocks them.
 */
#include "core/CardsConfig.h"
#include "core/ITagConfigProvider.h"
#include "core/MathUtility.h"

namespace bingo {

std::string CardTypeConfig::GetName() const
{
    // A context without a title throws; a title that is no string gives an empty name.
    auto& title = Context.at("Title");
    return title.is_string() ? std::string(title.get_string()) : "";
}

int CardTypeConfig::GetPrice(int roomCardPrice) const { return MathUtility::Round(CardPriceMultiplier * float(roomCardPrice)); }

void CardsConfig::Initialize(const ITagConfigProvider& tags) { tags.Read("cards_config", configs); }

const CardTypeConfig* CardsConfig::FindCardConfig(CardType type) const
{
    return configs.Find(type);
}

const CardTypeConfig& CardsConfig::GetCardConfig(CardType type) const
{
    if(auto found = FindCardConfig(type)) return *found;
    throw std::invalid_argument(fmt::format("Card config for type {} not found", engine::EnumName(type)));
}

// The start level is excluded and the end level included: going from 4 to 5 unlocks a card of
// level 5, going from 5 to 6 doesn't. If several qualify, the last one listed wins.
CardType CardsConfig::GetCardTypeForLevel(int levelStart, int levelEnd) const
{
    auto unlocked = CardType::None;
    for(auto& [type, config] : configs)
        if(config.LevelToUnlock > levelStart && config.LevelToUnlock <= levelEnd) unlocked = type;
    return unlocked;
}

}
