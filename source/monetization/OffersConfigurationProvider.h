#pragma once
#include "core/ApplicationModes.h"
#include "core/ITagConfigProvider.h"
#include "core/OfferRecords.h"

namespace bingo {

// Reads the offers out of the configuration. What it lacks is none; what can't be meant is a failure.
class OffersConfigurationProvider {
public:
    OffersConfigurationProvider(const ITagConfigProvider& tags, OffersMode mode);

    std::optional<RawLocationConfig> GetOdLc(const std::string& location) const;
    std::optional<OfferData> GetOfferData(const std::string& id) const; // none, too, when its views lie in packs that this device does without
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
