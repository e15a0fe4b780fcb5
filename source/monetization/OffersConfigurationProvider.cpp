/*
 * Looks up offer records by tag, building some tag names from a location, an offer id or this
 * application's group. Single offers get extra treatment, as their views are checked against the
 * mode and pointed at the configured server; the other getters hand on what was read.
 */
#include "monetization/OffersConfigurationProvider.h"
#include "core/Configuration.h"

namespace bingo {

OffersConfigurationProvider::OffersConfigurationProvider(const ITagConfigProvider& tags, OffersMode mode)
    : tags(tags), mode(mode), server(tags.GetObjectByTag<std::string>("games_server")),
      group(tags.GetObjectByTag<std::string>("app_gr_" + Configuration::Instance().bundleIdentifier)) {}

std::optional<RawLocationConfig> OffersConfigurationProvider::GetOdLc(const std::string& location) const
{
    // Location "x" with group "g" reads "lc_x_g"; with an empty group it reads "lc_x".
    return tags.TryGetObjectByTag<RawLocationConfig>("lc_" + location + (group.empty() ? "" : "_" + group));
}

std::optional<OfferData> OffersConfigurationProvider::GetOfferData(const std::string& id) const
{
    auto offer = tags.TryGetObjectByTag<OfferData>("itm_" + id);
    if(!offer) return {};
    // These pointers lead into the local offer, so SetServer below changes the very record that is
    // returned.
    std::vector<PrefabData*> views;
    for(auto& [layout, popup] : offer->ui_data) if(popup.prefabData) views.push_back(&*popup.prefabData);
    if(offer->confirm_popup && offer->confirm_popup->prefabData) views.push_back(&*offer->confirm_popup->prefabData);
    if(offer->lobby_icon) views.push_back(&*offer->lobby_icon);
    for(auto view : views) {
        // One view that this mode can't show rejects the whole offer.
        if(!IsOfferAvailableForApplication(*view)) return {};
        view->SetServer(server);
    }
    return offer;
}

std::optional<std::map<std::string, ConditionItem>> OffersConfigurationProvider::GetConditionsPool() const
{
    return tags.TryGetObjectByTag<std::map<std::string, ConditionItem>>("offers_conditions");
}

std::optional<std::vector<std::string>> OffersConfigurationProvider::GetOffersPool() const
{
    return tags.TryGetObjectByTag<std::vector<std::string>>("od_oplconfig");
}

std::optional<std::map<std::string, PriceState>> OffersConfigurationProvider::GetPricePolicy() const
{
    return tags.TryGetObjectByTag<std::map<std::string, PriceState>>("price_policy");
}

}
