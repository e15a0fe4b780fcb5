#pragma once
#include "core/TimePeriod.h"
#include "engine/Type.h"

// What the configuration says of things that are offered or sold, under the names that it uses. Offers and the items of all
// shops are made of the same records. Maps keep the order of the configuration: what stands first comes first.
namespace bingo {

// ---- How it looks and what it does

// A view's template. Without an address it ships with the game.
struct PrefabData {
    std::string assetBundleUrl, prefabName;
    std::uint32_t crc = 0;
    std::string fileName = {}; // the address as configured

    void SetServer(const std::string& server); // once
    const std::string& GetFileName() const { return fileName; }
    bool operator==(const PrefabData& other) const; // views of one pack count as the same
};
BOOST_DESCRIBE_STRUCT(PrefabData, (), (assetBundleUrl, prefabName, crc, fileName))

// An active part of a view: a button, a label, a reward. The name says which kind of action it is, the context what it needs.
struct ActionData {
    std::string name;
    boost::json::object context;

    void MergeContext(const boost::json::object& productContext); // the product's values replace its own
};
BOOST_DESCRIBE_STRUCT(ActionData, (), (name, context))

// The countdown of an offer that ends. The ids name elements of its view.
struct TimerData {
    bool supportTray = false; // an offer that is closed early waits behind the timer icon
    bool fullFormat = false;  // hours, minutes and seconds
    std::string timeLabelId, ordinaryBlockId, clockBlockId, clockBlockTimeIsUpId, clockTextId;
};
BOOST_DESCRIBE_STRUCT(TimerData, (), (supportTray, fullFormat, timeLabelId, ordinaryBlockId, clockBlockId, clockBlockTimeIsUpId, clockTextId))

struct OfferUIData {
    std::optional<TimerData> timerData;
    std::vector<ActionData> actionsData;
    std::optional<PrefabData> prefabData;
    std::string hideAnimationName = "Hide Fall", showAnimationName = "Show Fall";
};
BOOST_DESCRIBE_STRUCT(OfferUIData, (), (timerData, actionsData, prefabData, hideAnimationName, showAnimationName))

// ---- What it sells

struct OfferProduct {
    std::string Price;         // the id of the product in the store
    std::string OldPrice;      // another product's id: its price is shown as the old one
    std::string State, Layout; // of the price policy, when it comes from there
    bool IsSmartOffer = false; // whether it comes from there
    boost::json::object Context; // for the view's actions
};
BOOST_DESCRIBE_STRUCT(OfferProduct, (), (Price, OldPrice, State, Layout, IsSmartOffer, Context))

// One item of a shop: how it is shown and what it does, and the product that it sells.
struct ShopItemData {
    OfferUIData uiData;
    OfferProduct product;
};
BOOST_DESCRIBE_STRUCT(ShopItemData, (), (uiData, product))

// One step of the price policy. Times are seconds.
struct PriceState {
    std::int64_t Showtime = 0;
    std::int64_t ConversionDelay = 0, ExpirationDelay = 0; // the pause after a purchase, and after none
    std::string Layout, LevelDown; // the step that follows when nothing was bought
    std::vector<OfferProduct> Products;
    std::map<std::string, std::string> LevelUp; // the step that follows a purchase, by product
};
BOOST_DESCRIBE_STRUCT(PriceState, (), (Showtime, ConversionDelay, ExpirationDelay, Layout, LevelDown, Products, LevelUp))

// ---- The advertisement that it shows

struct AdProviderAndPlacementData {
    std::string provider, placement, placement_light, tag;
};
BOOST_DESCRIBE_STRUCT(AdProviderAndPlacementData, (), (provider, placement, placement_light, tag))

struct AdData {
    std::vector<AdProviderAndPlacementData> adProviders; // the first that has one ready shows it
    std::string adType; // "Interstitial", "RewardedVideo"
};
BOOST_DESCRIBE_STRUCT(AdData, (), (adProviders, adType))

// One of a provider's places in the advertising network.
struct PlacementData {
    std::string Name, Tag, AdType;
    bool operator==(const PlacementData& other) const { return Name == other.Name; }
};

// ---- An offer

enum class OfferCategory { Monetization, Ad, Social };
BOOST_DESCRIBE_ENUM(OfferCategory, Monetization, Ad, Social)

// Whom an offer is for: a query to the offers' database, whose answer is compared with the value.
struct ConditionItem {
    std::string query, op;
    int value = 0;
    std::optional<std::vector<TimePeriod>> time_periods; // none: always
};
BOOST_DESCRIBE_STRUCT(ConditionItem, (), (query, op, value, time_periods))

struct OfferData {
    std::int64_t time = 0; // seconds until it ends; 0: it doesn't
    std::string locale = "*"; // of the device
    std::vector<OfferProduct> products; // none: those of the price policy
    std::vector<ConditionItem> conditions;
    std::vector<std::string> conditions_aliases; // more conditions, by name
    std::optional<AdData> ad_data;
    engine::OrderedMap<std::string, OfferUIData> ui_data; // by layout
    bool purchase_successful_popup = false;
    std::optional<OfferUIData> confirm_popup; // after an advertisement that brought a reward
    std::optional<PrefabData> lobby_icon;
};
BOOST_DESCRIBE_STRUCT(OfferData, (), (time, locale, products, conditions, conditions_aliases, ad_data, ui_data, purchase_successful_popup,
    confirm_popup, lobby_icon))

// ---- A place

struct RawLocationConfig {
    using Sequences = std::vector<std::vector<std::string>>; // of offers, by id

    engine::OrderedMap<std::string, std::vector<std::vector<OfferCategory>>> scenarios; // the first one counts
    engine::OrderedMap<OfferCategory, engine::OrderedMap<std::string, Sequences>> offersCategories;
    int cooldown = 0; // seconds from one offer here to the next
};
BOOST_DESCRIBE_STRUCT(RawLocationConfig, (), (scenarios, offersCategories, cooldown))

}
