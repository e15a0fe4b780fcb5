#include "application/BingoTagConfigChecker.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/Logger.h"
#include "model/GameFlow.h"
#include "monetization/OffersManager.h"
#include "progression/TasksConfig.h"

namespace bingo {

std::optional<boost::json::object> BingoTagConfigChecker::CheckTagConfig(const std::string& text, std::string& error) const
{
    try {
        LocalTagConfigProvider provider(text);
        Check(provider);
        return std::move(provider.Tags);
    }
    catch(const std::exception& failure) { error = failure.what(); }
    Logger::LogError("Failed to read config: " + error);
    return {};
}

void BingoTagConfigChecker::Check(const ITagConfigProvider& provider) const
{
    New<BingoConfig>()->Initialize(provider);
    provider.GetRequiredObjectByTag<BingoTasksConfig>("daily_tasks");
    CheckRooms(provider);
    CheckOffers(provider);
}

void BingoTagConfigChecker::CheckRooms(const ITagConfigProvider& provider) const
{
    auto& identifier = Configuration::Instance().bundleIdentifier;
    if(provider.GetRequiredObjectByTag<std::vector<Held<Game>>>("games_" + identifier).empty()) throw std::runtime_error("there is no room to play in");
    provider.GetObjectByTag<std::vector<Held<Game>>>("vip_games_" + identifier);
    provider.GetObjectByTag<std::vector<Held<ExoticGame>>>("games_exotic_bingo");
    provider.GetRequiredObjectByTag<int>("privacy_policy_version");
}

void BingoTagConfigChecker::CheckOffers(const ITagConfigProvider& provider) const
{
    auto offersManager = OffersManager::Instance();
    for(auto& name : provider.GetRequiredObjectByTag<std::vector<std::string>>("od_oplconfig")) {
        auto offer = provider.GetRequiredObjectByTag<boost::json::object>("itm_" + name);
        auto looks = offer.if_contains("ui_data");
        if(!offersManager || !offersManager->KnowsLocalPopups() || !looks || !looks->is_object()) continue;
        for(auto& look : looks->get_object()) {
            auto data = look.value().is_object() ? look.value().get_object().if_contains("prefab_data") : nullptr;
            if(!data || !data->is_object()) continue;
            LocalTagConfigProvider about(data->get_object());
            auto address = about.GetObjectByTag<std::string>("url"), popup = about.GetObjectByTag<std::string>("name");
            if(address.empty() && !popup.empty() && !offersManager->TryGetLocalPopup(popup)) throw std::runtime_error("Unknown local popup " + popup);
        }
    }
}

}
