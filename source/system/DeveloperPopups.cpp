/*
 * Gives developers two popups, one for the running game's settings and one for trying out offers.
 * The first fills its widgets from the managers when it is created, and its handlers write
 * straight back to them, so changes go beyond the popup. It makes a row for each ad placement,
 * which follows the provider's events, and a routine renews the companion's line every second. Its
 * offers button opens the second popup, which makes a button for each listed offer.
 */
#include "system/DeveloperPopups.h"
#include "companion/AICompanionManager.h"
#include "content/DownloadManager.h"
#include "core/BingoConfig.h"
#include "core/BingoResourcesManager.h"
#include "core/Configuration.h"
#include "core/DebugManager.h"
#include "core/GameContext.h"
#include "core/QualityManager.h"
#include "core/TagConfigProvider.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/AdProvider.h"
#include "monetization/OffersManager.h"
#include "system/DevicePopups.h"
#include "system/PrivacyPolicyManager.h"
#include "ui/LayoutWidgets.h"
#include "ui/PopupsManager.h"
#include "ui/WidgetHelpers.h"

namespace bingo {

REGISTER(AdChecker);
REGISTER(TestAdsPopupController);
REGISTER(TestOfferButton);
REGISTER(TestOffersPopupController);

namespace {

TagConfigProvider& Tags() { return BingoResourcesManager::Instance()->Provider(); }

// The field must hold a finite number and nothing after it: "0.5" gives 0.5, while an empty field,
// "2x" and "inf" give nothing.
std::optional<float> Number(const TextInput& input)
{
    char* end = nullptr;
    float value = std::strtof(input.Text().c_str(), &end);
    return end != input.Text().c_str() && !*end && std::isfinite(value) ? std::optional(value) : std::nullopt;
}

}

Ref<TestAdsPopupController> ShowTestAds() { return PopupsManager::Instance()->Open<TestAdsPopupController>("TestAds", PopupMode::Unique); }

void TestAdsPopupController::OnCreated()
{
    DebugManager::wasDebugPanelOpened = true;
    debugPathLabel->SetText(DebugAddress());
    auto release = Tags().GetFirebaseConfigItem();
    releasePathLabel->SetText(release ? release->URL : "");
    forceToggle->SetValue(DebugManager::forceTimeScaleInGame, false);
    // The cast turns a negative level into a huge index, so one comparison keeps out levels beyond
    // either end. No toggle is set then.
    if(auto level = std::size_t(QualityManager::Instance()->QualityLevel()); level < qualityToggles.size())
        UIToggleExtensions::SetActiveInGroup(qualityToggles[level]);
    if(auto provider = OffersManager::Instance()->AdProvider())
        for(auto& placement : provider->Placements()) Instantiate(adChecker, placementsGrid)->Initialize(provider, placement);
    placementsGrid->Get<UIReposition>()->Reposition();
    StartRoutine(WatchCompanion());
}

// ---- The configuration

std::string TestAdsPopupController::DebugAddress() const { return Tags().TryGetValueFromFirebase("tag_config_url_debug").value_or(""); }

void TestAdsPopupController::OnDebugConfigClick()
{
    // Read anew at each click, since the value may have changed after the popup opened. An empty
    // address clears the label and loads nothing.
    auto address = DebugAddress();
    debugPathLabel->SetText(address);
    if(!address.empty()) Tags().ForceLoadConfig(address);
}

void TestAdsPopupController::OnReleaseConfigClick()
{
    auto release = Tags().GetFirebaseConfigItem();
    if(!release) return;
    releasePathLabel->SetText(release->URL);
    Tags().ForceLoadConfig(release->URL);
}

void TestAdsPopupController::OnLoadClick() { Tags().LoadConfig(); }

// ---- Advertising and offers

void TestAdsPopupController::ShowAdvertising()
{
    auto provider = OffersManager::Instance()->AdProvider();
    advertisingLabel->SetText(provider ? provider->StateMassage() : "No advertising");
}

void AdChecker::Initialize(Ref<AdProvider> newProvider, const PlacementData& newPlacement)
{
    provider = newProvider;
    placement = newPlacement;
    provider->AdLoaded.Add(this, &AdChecker::OnAdLoaded);
    // Fills the label at once instead of waiting for the first event. It reads provider and
    // placement, so both have to be set before.
    OnAdLoaded(placement.Name);
}

void AdChecker::OnAdLoaded(const std::string& name)
{
    // The event names the placement it is about, and each row heeds only its own.
    if(name != placement.Name) return;
    // The names are bound by position, so they depend on the order of the fields in PlacementData.
    // A placement "Start" of type "Video" reads "Start (Video): " and then its state; with the tag
    // "a" it reads "Start (Video, a): ".
    auto& [_, tag, kind] = placement;
    placementLabel->SetText(fmt::format("{} ({}{}{}): {}", name, kind, tag.empty() ? "" : ", ", tag, provider->GetPlacementState(name)));
}

// KindOf may know no kind for the placement's type; then this button and the two below do nothing.
void AdChecker::OnCheckClick() { if(auto kind = AdProvider::KindOf(placement.AdType)) provider->Check(*kind, placement.Name); }
void AdChecker::OnShowClick() { if(auto kind = AdProvider::KindOf(placement.AdType)) provider->ShowNow(*kind, placement.Name).Forget(); }
void AdChecker::OnLoadClick() { if(auto kind = AdProvider::KindOf(placement.AdType)) provider->Cache(*kind, placement.Name); }

void TestAdsPopupController::OnConsentClick() { PrivacyPolicyManager::Instance()->ForgetConsentForm(); }
void TestAdsPopupController::OnFreeSpaceClick() { ShowLowDiskSpacePopup(true); }
void TestAdsPopupController::OnPriceFlowClick() { OffersManager::Instance()->ToDebugPriceFlow(); }

void TestAdsPopupController::OnOffersClick()
{
    ShowTestOffers(testOffersToggle->Value());
    HideInternal(true);
}

// ---- Time and pictures

void TestAdsPopupController::OnTimeScaleChanged()
{
    // A text that is no number, such as one half typed, leaves the scale as it was.
    if(auto scale = Number(*timeScaleInput)) clocks.SetScale(*scale);
}

void TestAdsPopupController::OnForcedTimeChanged()
{
    // Switch and number are taken separately: with an unreadable number the switch still takes
    // effect, and the earlier forced scale stays.
    DebugManager::forceTimeScaleInGame = forceToggle->Value();
    if(auto scale = Number(*forceInput)) DebugManager::forcedTimeScale = *scale;
}

void TestAdsPopupController::OnQualityChanged()
{
    // The position of a toggle is its quality level, here as in OnCreated, so the list must be in
    // the order of the levels.
    for(int level = 0; level < int(qualityToggles.size()); ++level)
        if(qualityToggles[std::size_t(level)]->Value()) QualityManager::Instance()->SetQualityLevel(level);
}

// ---- The owl

Routine TestAdsPopupController::WatchCompanion()
{
    for(;;) {
        // Caught inside the loop, so that a failure shows for one round and the next one tries
        // again. Outside, the first exception would end the watch.
        try { companionStateLabel->SetText(CompanionState()); }
        catch(const std::exception&) { companionStateLabel->SetText("AI: error"); }
        co_await Seconds(1.);
    }
}

// The bundle's answer is turned round: a pack that still has to be preloaded reads "no", one that
// needn't be reads "yes", and "?" means that no address is configured. The time reads "True" only
// when the player's launch day lies after the configured minimum; at the very same second it is
// still "False".
std::string TestAdsPopupController::CompanionState() const
{
    auto word = [](bool value) { return value ? "True" : "False"; };
    auto companion = AICompanionManager::Instance();
    auto& pack = GameContext::BingoConfig->ApplicationConfig.AICompanionBundle.Url;
    return fmt::format("AI: {} | bundle: {} | time: {}", companion ? word(companion->IsStarted()) : "?",
        pack.empty() ? "?" : DownloadManager::Instance()->IsNeedToPreloadAssetBundle(pack) ? "no" : "yes",
        word(Configuration::Instance().aiCompanionMinimumLaunchUnixTime < Player::Instance()->Statistic().GetLaunchDayTime().ToUnixTime()));
}

// ---- Offers

Ref<TestOffersPopupController> ShowTestOffers(bool avoidDuplicates)
{
    return PopupsManager::Instance()->Open<TestOffersPopupController>("TestOffers", PopupMode::Unique,
        [&](auto& popup) { popup.Setup(avoidDuplicates); });
}

void TestOffersPopupController::Setup(bool avoidDuplicates)
{
    for(auto& [number, offer] : Listed(OffersManager::Instance()->GetDebugOffers(), avoidDuplicates))
        Instantiate(buttonTemplate, itemsGrid)->Initialize(offer, number);
    itemsGrid->Get<UIReposition>()->Reposition();
}

// Of offers that sell the same in the same popup, only one is listed: the last of the lobby's, or else the first.
std::vector<std::pair<int, OfferItem>> TestOffersPopupController::Listed(const std::vector<OfferItem>& offers, bool avoidDuplicates)
{
    std::vector<std::pair<int, OfferItem>> listed;
    for(int number = 1; auto& offer : offers) {
        auto popup = offer.CurrentUIData();
        // Only offers whose popup has prefab data can count as repeated. The others are listed
        // even when they equal an earlier one.
        bool canRepeat = avoidDuplicates && popup && popup->prefabData;
        auto same = canRepeat ? std::ranges::find(listed, offer, &std::pair<int, OfferItem>::second) : listed.end();
        // A lobby offer, known by "l_", takes over the entry but keeps its place and number: if
        // offer 1 is equalled by "l_a" as number 3, the button shows 1 and opens "l_a".
        if(same == listed.end()) listed.emplace_back(number, offer);
        else if(offer.Id.starts_with("l_")) same->second = offer;
        // Counts left-out offers too, so that a number keeps its meaning with and without
        // duplicates. If the second of three is left out, the buttons show 1 and 3.
        ++number;
    }
    return listed;
}

void TestOfferButton::Initialize(const OfferItem& item, int index)
{
    offer = item;
    // Only the first six characters of the layout are shown: "SummerSale" becomes "Summer...". The
    // dots follow a shorter layout as well.
    label->SetText(item.Layout.empty() ? item.Id : fmt::format("{} {}...", item.Id, item.Layout.substr(0, 6)));
    indexLabel->SetText(std::to_string(index));
}

void TestOfferButton::ShowOffer() { OffersManager::Instance()->ShowTestOffer(offer); }

}
