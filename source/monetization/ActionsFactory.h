#pragma once
#include "monetization/OfferPopupAction.h"
#include "monetization/PurchaseSource.h"

namespace bingo {

class AdProvider;

// Adds the actions to the views of offers and shop items, one for each entry of "actionsData". A new kind registers itself in
// its own file, with REGISTER_ACTION("Mail", MailAction). Entries of an unknown name are skipped.
class ActionsFactory {
public:
    explicit ActionsFactory(PurchaseSource source = PurchaseSource::Unknown) : source(source) {}

    // Creates the actions in the order of the entries. An entry that needs a product gets the given one, or else the offer's
    // next. When none is left, the entry is skipped. The caller first subscribes to the actions, and then calls their Show.
    using Actions = std::vector<Ref<OfferPopupAction>>;
    Actions CreateActions(Ref<SceneObject> view, const OfferUIData& offerUI, const OfferProduct* product = nullptr,
        std::int64_t productExpirationTime = -1);

    PurchaseSource Source() const { return source; } // of purchases in these views
    double AdInterstitialTimeOutSeconds = 120, AdRewardedTimeOutSeconds = 120;

    // ---- The offer that they belong to
    std::string OfferName;
    void SetProducts(std::vector<OfferProduct> products, std::int64_t productExpirationTime);
    Ref<bingo::AdProvider> AdProvider; // null unless it has an advertisement to show
    std::string AdPlacement;
    RewardDictionary RewardContext; // from the screen that opened the place
    RewardDictionary Reward;        // shown by a confirming popup
    bool InterstitialInSeparateScene = false;

    template<std::derived_from<OfferPopupAction> T> static bool Register(const std::string& name)
    {
        return Add(name, [](SceneObject& view) -> Ref<OfferPopupAction> { return view.Add<T>(); });
    }

private:
    using Maker = Ref<OfferPopupAction> (*)(SceneObject& view);
    static bool Add(const std::string& name, Maker maker); // throws for a name that is used twice
    static std::map<std::string, Maker>& Makers();

    PurchaseSource source;
    std::vector<OfferProduct> currentProducts;
    std::size_t currentProductIndex = 0;
    std::int64_t currentProductExpirationTime = -1; // Unix seconds
};

#define REGISTER_ACTION(name, T) [[maybe_unused]] static const bool T##Registered = ActionsFactory::Register<T>(name);

}
