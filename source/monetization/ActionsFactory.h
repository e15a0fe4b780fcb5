#pragma once
#include "monetization/OfferPopupAction.h"
#include "monetization/PurchaseSource.h"

namespace bingo {

class AdProvider;

// Makes views of offers and of shop items alive: each entry of "actionsData" becomes the action of its name. A new kind
// registers itself in its own file, with REGISTER_ACTION("Mail", MailAction); entries of an unknown name are passed over.
class ActionsFactory {
public:
    explicit ActionsFactory(PurchaseSource source = PurchaseSource::Unknown) : source(source) {}

    // The entries in their order. An entry that needs a product gets this one, or else the offer's next. When none is left,
    // the entry is passed over. The caller listens to them, and then shows them.
    using Actions = std::vector<Ref<OfferPopupAction>>;
    Actions CreateActions(Ref<SceneObject> view, const OfferUIData& offerUI, const OfferProduct* product = nullptr, std::int64_t productExpirationTime = -1);

    PurchaseSource Source() const { return source; } // of purchases in these views
    double AdInterstitialTimeOutSeconds = 120, AdRewardedTimeOutSeconds = 120;

    // ---- The offer that they belong to
    std::string OfferName;
    void SetProducts(std::vector<OfferProduct> products, std::int64_t productExpirationTime);
    Ref<bingo::AdProvider> AdProvider; // that has an advertisement for it, if any
    std::string AdPlacement;
    RewardDictionary RewardContext; // that came with the place
    RewardDictionary Reward;        // that a confirming popup shows
    bool InterstitialInSeparateScene = false;

    template<std::derived_from<OfferPopupAction> T> static bool Register(const std::string& name)
    {
        return Add(name, [](SceneObject& view) -> Ref<OfferPopupAction> { return view.Add<T>(); });
    }

private:
    using Maker = Ref<OfferPopupAction> (*)(SceneObject& view);
    static bool Add(const std::string& name, Maker maker); // a name used twice is a failure
    static std::map<std::string, Maker>& Makers();

    PurchaseSource source;
    std::vector<OfferProduct> currentProducts;
    std::size_t currentProductIndex = 0;
    std::int64_t currentProductExpirationTime = -1; // Unix seconds
};

#define REGISTER_ACTION(name, T) [[maybe_unused]] static const bool T##Registered = ActionsFactory::Register<T>(name);

}
