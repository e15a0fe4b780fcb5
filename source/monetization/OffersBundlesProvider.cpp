/*
 * Turns the views of offers into a list of packs to load, one entry for each pack address. A
 * collector first merges the views that share an address and joins the time periods and layouts of
 * their offers; then each merged pack is marked as required or not for the given day and layout.
 */
#include "monetization/OffersBundlesProvider.h"
#include "core/AssetBundleObject.h"
#include "monetization/Database.h"

namespace bingo {

namespace {

struct OfferBundleData {
    PrefabData view;
    std::optional<std::vector<TimePeriod>> timePeriods; // of all its offers; none: always
    std::set<std::string> supportedLayouts; // none: all
};

class Collector {
public:
    void Add(const OfferData& offer, const std::optional<PrefabData>& view, const std::string& layout = "")
    {
        if(!view || view->assetBundleUrl.empty()) return;
        auto found = std::ranges::find(all, view->assetBundleUrl, [](auto& one) { return one.view.assetBundleUrl; });
        // The first view with an address supplies the crc; later ones add only their periods and
        // layouts.
        auto& bundle = found == all.end() ? all.emplace_back(OfferBundleData{*view, {}, {}}) : *found;
        if(!layout.empty()) bundle.supportedLayouts.insert(layout);
        for(auto& condition : offer.conditions) {
            if(!condition.time_periods) continue;
            auto& periods = bundle.timePeriods ? *bundle.timePeriods : bundle.timePeriods.emplace();
            periods.insert(periods.end(), condition.time_periods->begin(), condition.time_periods->end());
        }
    }
    std::vector<OfferBundleData> all;
};

}

AssetBundleData OffersBundlesProvider::DataOf(const PrefabData& view, bool required)
{
    AssetBundleObject pack;
    pack.Url = view.assetBundleUrl;
    return {pack.Url, pack.GetFileName(), view.crc, 0, required};
}

std::vector<AssetBundleData> OffersBundlesProvider::GetBundles(const OffersConfig& offers, int monthDay, const std::string& layout)
{
    Collector bundles;
    for(auto& [id, offer] : offers.Items) {
        bundles.Add(offer, offer.lobby_icon);
        // With a single layout the name is left out, so it sets no limit. With layouts "a" and "b"
        // in separate packs, a player on "b" requires only the second.
        for(auto& [name, popup] : offer.ui_data) bundles.Add(offer, popup.prefabData, offer.ui_data.size() > 1 ? name : "");
        if(offer.confirm_popup) bundles.Add(offer, offer.confirm_popup->prefabData);
    }
    std::vector<AssetBundleData> all;
    for(auto& [view, periods, layouts] : bundles.all) {
        bool isRequired = OffersUtils::CheckOfferTimePeriods(periods, monthDay) && (layouts.empty() || layouts.contains(layout));
        all.push_back(DataOf(view, isRequired));
    }
    return all;
}

}
