/*
 * Declares the developers' tools for trying out ads and offers: a panel with settings and test
 * buttons, a checker for one ad placement, and a popup that lists offers. The panel and the offers
 * popup each hold a template for their repeated entries and a grid object beside it. An AdChecker
 * or TestOfferButton gets its data through Initialize, so that call has to come before its buttons
 * are of use. The panel also asks for the advertising message again on each update.
 */
#pragma once
#include "engine/Label.h"
#include "engine/TextInput.h"
#include "engine/Toggle.h"
#include "monetization/OfferItem.h"
#include "ui/PopupController.h"

namespace bingo {

// A forward declaration is enough, because this header only passes and holds Refs to the provider.
class AdProvider;

// One ad placement, with buttons to test it.
class AdChecker : public Component {
public:
    void Initialize(Ref<AdProvider> provider, const PlacementData& placement);
    void OnCheckClick(); // the provider shows a message with the result
    void OnShowClick();
    void OnLoadClick();

private:
    // Missing from the described methods below, so it is reached from code and not through
    // reflection.
    void OnAdLoaded(const std::string& name);

    Ref<AdProvider> provider;
    PlacementData placement;
    Ref<Label> placementLabel;
    // The last list names the private members open to reflection. The provider and the placement
    // are left out, since Initialize supplies them. Renaming a listed member without changing this
    // line breaks the build.
    BOOST_DESCRIBE_CLASS(AdChecker, (Component), (OnCheckClick, OnShowClick, OnLoadClick), (), (placementLabel))
};

// The developers' panel for advertising, configurations, offers and time. Players don't find the way here.
class TestAdsPopupController : public AnimatedPopupController {
public:
    void OnDebugConfigClick();
    void OnReleaseConfigClick();
    void OnLoadClick();
    void OnConsentClick();
    void OnFreeSpaceClick();
    void OnPriceFlowClick();
    void OnOffersClick();
    void OnTimeScaleChanged();
    void OnForcedTimeChanged();
    void OnQualityChanged();

protected:
    void OnCreated() override;
    void Update() override { ShowAdvertising(); }

private:
    std::string DebugAddress() const;
    void ShowAdvertising(); // the provider's last message
    Routine WatchCompanion();
    std::string CompanionState() const;

    Ref<Label> debugPathLabel, releasePathLabel, companionStateLabel, advertisingLabel;
    Ref<TextInput> timeScaleInput, forceInput;
    Ref<Toggle> forceToggle, testOffersToggle;
    std::vector<Ref<Toggle>> qualityToggles; // by level
    Ref<SceneObject> placementsGrid;
    Template<AdChecker> adChecker;

    // A new click handler or scene reference has to be added here too, or reflection doesn't see
    // it.
    BOOST_DESCRIBE_CLASS(TestAdsPopupController, (AnimatedPopupController),
        (OnDebugConfigClick, OnReleaseConfigClick, OnLoadClick, OnConsentClick, OnFreeSpaceClick, OnPriceFlowClick, OnOffersClick,
        OnTimeScaleChanged, OnForcedTimeChanged, OnQualityChanged), (),
        (debugPathLabel, releasePathLabel, companionStateLabel, advertisingLabel, timeScaleInput, forceInput, forceToggle,
        testOffersToggle, qualityToggles, placementsGrid, adChecker))
};
Ref<TestAdsPopupController> ShowTestAds();

// Shows one offer at once.
class TestOfferButton : public Component {
public:
    void Initialize(const OfferItem& item, int index);
    void ShowOffer();

private:
    // Held as a member of its own, because ShowOffer takes no arguments and runs long after
    // Initialize.
    OfferItem offer;
    Ref<Label> label, indexLabel;
    BOOST_DESCRIBE_CLASS(TestOfferButton, (Component), (ShowOffer), (), (label, indexLabel))
};

class TestOffersPopupController : public AnimatedPopupController {
public:
    // Takes the same flag as Listed, which is static and so can be called without an open popup.
    void Setup(bool avoidDuplicates);
    // Returns the offers with their numbers.
    static std::vector<std::pair<int, OfferItem>> Listed(const std::vector<OfferItem>& offers, bool avoidDuplicates);

private:
    Ref<SceneObject> itemsGrid;
    Template<TestOfferButton> buttonTemplate;
    BOOST_DESCRIBE_CLASS(TestOffersPopupController, (AnimatedPopupController), (), (), (itemsGrid, buttonTemplate))
};
Ref<TestOffersPopupController> ShowTestOffers(bool avoidDuplicates);

}
