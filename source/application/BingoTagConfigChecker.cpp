/*
 * Tries out a configuration text by reading it into the game's own types and following the names
 * that one part of it uses for another. CheckTagConfig wraps the text in a provider and hands it
 * to Check, which goes through the rewards, the rooms and then the offers. The steps report a
 * mistake by throwing, so the first one ends the whole check. CheckTagConfig turns that exception
 * into an error text and an empty result, while direct callers of Check get the exception itself.
 */
#include "application/BingoTagConfigChecker.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/Logger.h"
#include "model/GameFlow.h"
#include "model/RewardUtility.h"
#include "monetization/OffersConfigurationProvider.h"
#include "monetization/OffersManager.h"
#include "monetization/ShopOffer.h"

namespace bingo {

namespace {

// A context without a "Reward" entry passes, since actions and products may do something other
// than give a reward.
void CheckContext(const boost::json::object& context)
{
    if(auto reward = context.if_contains("Reward")) RewardUtility::Check(reward->as_object());
}

// Checks the rewards of gifts, and those that the albums sell for stars.
void CheckRewards(const BingoConfig& config)
{
    auto& gifts = config.SocialConfig;
    for(auto gift : {&gifts.BingosGiftReward, &gifts.PowerupsGiftReward, &gifts.GiftFromGameReward, &gifts.GiftFromVIPReward,
        &gifts.InviteFriendReward,
            &gifts.InvitedByFriendReward, &config.ApplicationConfig.WelcomeBackSettings.Reward}) RewardUtility::Check(*gift);
    for(auto& album : config.StickersConfig.Albums)
        for(auto& item : album.Market) RewardUtility::Check(ShopOffer::Read(item).reward);
}

// A popup's name is looked up only if it has no bundle address. With an empty address and the name
// "sale", "sale" must be a known local popup; with an address, the name isn't looked up. The
// lookup is also skipped while there is no OffersManager or it doesn't know the local popups, so
// passing doesn't prove that the popup exists.
void CheckPopup(const OfferUIData& popup)
{
    for(auto& action : popup.actionsData) CheckContext(action.context);
    auto offers = OffersManager::Instance();
    bool isShipped = popup.prefabData && popup.prefabData->assetBundleUrl.empty() && !popup.prefabData->prefabName.empty();
    if(offers && isShipped && offers->KnowsLocalPopups() && !offers->TryGetLocalPopup(popup.prefabData->prefabName))
        throw std::runtime_error("Unknown local popup " + popup.prefabData->prefabName);
}

}

std::optional<boost::json::object> BingoTagConfigChecker::CheckTagConfig(const std::string& text, std::string& error) const
{
    try {
        LocalTagConfigProvider provider(text);
        Check(provider);
        // The tags are moved out only after Check has returned, because the checks read them
        // through this provider.
        return std::move(provider.Tags);
    }
    catch(const std::exception& failure) { error = failure.what(); }
    Logger::LogError("Failed to read config: " + error);
    return {};
}

void BingoTagConfigChecker::Check(const ITagConfigProvider& provider) const
{
    auto config = New<BingoConfig>();
    config->Initialize(provider);
    CheckRewards(*config);
    CheckRooms(provider);
    CheckOffers(provider);
}

void BingoTagConfigChecker::CheckRooms(const ITagConfigProvider& provider) const
{
    auto& identifier = Configuration::Instance().bundleIdentifier;
    if(provider.GetRequiredObjectByTag<std::vector<Held<Game>>>("games_" + identifier).empty())
        throw std::runtime_error("there is no room to play in");
    // The results are dropped, as these calls only try whether the values can be read. Unlike the
    // list above, these lists aren't tested for being empty.
    provider.GetObjectByTag<std::vector<Held<Game>>>("vip_games_" + identifier);
    provider.GetObjectByTag<std::vector<Held<ExoticGame>>>("games_exotic_bingo");
    provider.GetRequiredObjectByTag<int>("privacy_policy_version");
}

// Checks that each offer can be shown: its views exist, and its actions, conditions and prices are known.
void BingoTagConfigChecker::CheckOffers(const ITagConfigProvider& provider) const
{
    OffersConfigurationProvider configuration(provider, OffersMode::Full);
    for(auto& place : TypeOf<ScenarioLocation>().enumerators) configuration.GetOdLc(place.name);
    // Without a pool the map is empty, so offers without conditions still pass, and the first
    // alias that an offer names is reported.
    auto conditions = configuration.GetConditionsPool().value_or(std::map<std::string, ConditionItem>());
    for(auto& id : provider.GetRequiredObjectByTag<std::vector<std::string>>("od_oplconfig")) {
        auto offer = configuration.GetOfferData(id);
        if(!offer) throw std::runtime_error("there is no offer " + id);
        for(auto& alias : offer->conditions_aliases)
            if(!conditions.contains(alias)) throw std::runtime_error(id + " has the unknown condition " + alias);
        for(auto& product : offer->products) CheckContext(product.Context);
        for(auto& [layout, popup] : offer->ui_data) CheckPopup(popup);
        if(offer->confirm_popup) CheckPopup(*offer->confirm_popup);
    }
    auto prices = configuration.GetPricePolicy();
    // A configuration without a price policy is accepted.
    if(!prices) return;
    auto check = [&](const std::string& state) { if(!prices->contains(state)) throw std::runtime_error("price_policy has no state " + state); };
    check("welcome");
    // The states form a graph, and each step up or down must lead to a key of the same map. If
    // "welcome" has the LevelDown "low" and there is no "low", this throws "price_policy has no
    // state low".
    for(auto& [id, price] : *prices) {
        check(price.LevelDown);
        for(auto& [product, next] : price.LevelUp) check(next);
        for(auto& product : price.Products) CheckContext(product.Context);
    }
}

}
