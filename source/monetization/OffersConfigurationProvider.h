#pragma once
#include "core/ApplicationModes.h"
#include "core/ITagConfigProvider.h"
#include "core/OfferRecords.h"

namespace bingo {

// Reads the offers from the configuration. What is missing there is none; what is invalid throws.
class OffersConfigurationProvider {
public:
    OffersConfigurationProvider(const ITagConfigProvider& tags, OffersMode mode);

    std::optional<RawLocationConfig> GetOdLc(const std::string& location) const;
    // Also none if its views lie in packs and this mode works without packs.
    std::optional<OfferData> GetOfferData(const std::string& id) const;
    std::optional<std::map<std::string, ConditionItem>> GetConditionsPool() const;
    std::optional<std::vector<std::string>> GetOffersPool() const;
    std::optional<std::map<std::string, PriceState>> GetPricePolicy() const;

private:
    bool IsOfferAvailableForApplication(const PrefabData& view) const { return mode == OffersMode::Full || view.assetBundleUrl.empty(); }

    const ITagConfigProvider& tags;
    OffersMode mode;
    std::string server, group;
};

}
