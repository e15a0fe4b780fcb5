/*
 * Puts items for sale into a popup and handles what the player takes. A subclass first chooses the
 * purchase source, then adds items. An item that passes the checks gets a view, either the shop's
 * own template filled from a ShopOffer or one loaded later from a pack into a waiting place, and
 * the factory makes its actions. Their results come back through OnProcessed, which passes
 * successful ones with a reward on to the virtual OnPurchase.
 */
#include "monetization/ShopItemsPopup.h"
#include "analytics/Analytic.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "core/Application.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/OffersManager.h"
#include "monetization/PaymentManager.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "monetization/ShopConfig.h"

namespace bingo {

REGISTER(ShopOfferView);

namespace {

constexpr int PerRow = 3;
constexpr float UnitWidth = 80;

struct Contents { const char* icon; int amount; };
// The first kind with a positive amount wins, in the order of the list: 500 coins with 2 keys give
// {"coin", 500}. If there is none, the empty icon tells Initialize to treat the item as a bag.
Contents ContentsOf(const RewardDictionary& given)
{
    auto reward = RewardUtility::GetItems(given);
    for(auto& contents : {Contents{"coin", reward.Coins}, {"chip", reward.Bingos}, {"key", reward.Keys}, {"magic_ball", reward.MagicBalls},
            {"icon_time", reward.ExtraTime}})
        if(contents.amount > 0) return contents;
    return {"", reward.Powerups};
}

// Shifts from the present position, so repeated calls add up. Initialize must therefore run just
// once for a view.
void MoveBy(Component& part, float x) { part.Owner().SetPosition(part.Owner().Position() + Vector3{x, 0, 0}); }

// An item names the parts that its actions need. In the shop's own template, these parts always have the same names.
void AddCommonParts(boost::json::object& context, const ShopOffer& offer)
{
    for(auto [key, part] : {std::pair("ButtonId", "buy"), {"LabelId", "price"}, {"RealProductIsLabelId", "price"},
        {"RealProductWasLabelId", "oldPrice"},
            {"LoadingId", "loading"}, {"BadgeId", "bestTag"}, {"BadgeDiscountId", "saleTag"}, {"BadgeDiscountLabelId", "saleTag"}})
        context.emplace(key, part); // unless the item says so itself
    context.emplace("Icon", offer.picture);
    if(offer.IsExchange()) context.emplace("LabelText", FormatUtility::FormatWithThousandsSeparator(std::max(offer.coins, offer.stars)));
}

// Items that invite friends are left out where the game has no friends.
bool HasActions(const ShopItemData& item)
{
    auto& actions = item.uiData.actionsData;
    auto application = Application::Instance();
    bool hasFriends = !application || application->Mode().friendsMode != FriendsMode::Disabled;
    // One such action is enough to drop the whole item, whatever else it has. An item without
    // actions is dropped too, and IsSoldOut relies on that.
    return !actions.empty()
        && (hasFriends || std::ranges::none_of(actions,
            [](auto& action) { return action.name == "InviteFriends" || action.name == "RequestButton"; }));
}

// The store has named its products, and this one isn't among them.
bool IsSoldOut(const ShopItemData& item)
{
    auto payment = PaymentManager::Instance();
    // Until the payment manager is initialised nothing counts as sold out, so a price that isn't
    // known yet doesn't hide an item.
    return item.uiData.actionsData[0].name == "Purchase" && payment && payment->IsInitialized()
        && payment->GetProductPriceById(item.product.Price).empty();
}

}

// ---- An item

void ShopOfferView::Initialize(const ShopOffer& offer)
{
    bool isExchange = offer.IsExchange();
    auto contents = ContentsOf(offer.reward);
    bool isBag = !*contents.icon; // of mixed things: its name says more than a number
    pile->SetPicture(offer.picture);
    amount->SetText(isBag ? "" : FormatUtility::FormatWithThousandsSeparator(contents.amount));
    title->SetText(isBag ? offer.title : "");
    if(isBag) bonus->SetText(RewardUtility::InWords(RewardUtility::GetItems(offer.reward)));
    else bonus->SetText(offer.bonus > 0 && !offer.isSale ? fmt::format("+{} %", offer.bonus) : "");
    coin->SetActive(isExchange);
    coin->SetPicture(offer.stars > 0 ? "album_star" : "coin");
    if(isExchange) MoveBy(*price, 28);

    if(offer.isBest && glowsWhenBest) {
        Get<Sprite>()->SetPicture("offer_best");
        amount->SetStyle("counter");
        title->SetColour({255, 246, 224});
        bonus->SetColour({255, 226, 122});
        oldPrice->Get<Label>()->SetColour({255, 196, 214});
    }
    bestTag->SetActive(offer.isBest);
    saleTag->SetActive(offer.isSale && !offer.isBest);
    oldPrice->SetActive(offer.isSale); // crossed out
    loading->SetActive(false);

    unit->SetActive(!isBag);
    // The title also takes the room of the missing bonus.
    if(isBag && bonus->Text().empty()) title->Owner().SetPosition(Mix(title->Owner().Position(), bonus->Owner().Position(), 0.7f));
    if(isBag) return;
    unit->SetPicture(contents.icon);
    // Must come after the amount's text is set, because the width of the words decides the shift.
    PutTogether(*unit, *amount);
}

void ShopOfferView::PutTogether(Sprite& unit, Label& amount)
{
    // If both are centred on 0 and the text is 120 wide, the 80 wide icon moves to -60 and covers
    // -100 to -20, and the text moves to 40 and covers -20 to 100. Together they are centred on 0
    // again.
    MoveBy(unit, -amount.WordsSize().x / 2);
    MoveBy(amount, UnitWidth / 2);
}

// ---- The shelf

void ShopItemsPopupController::SetSource(PurchaseSource source)
{
    auto offers = OffersManager::Instance();
    factory = offers ? offers->CreateActionsFactory(source) : ActionsFactory(source);
}

Ref<SceneObject> ShopItemsPopupController::AddItem(const ShopItemData& item, Ref<SceneObject> parent)
{
    // The order counts: IsSoldOut looks at the first action, so HasActions must have ruled out an
    // empty list before.
    if(!HasActions(item) || !item.uiData.prefabData || IsSoldOut(item)) return {};
    if(!item.uiData.prefabData->assetBundleUrl.empty()) {
        auto place = AddChild(Template<>("widgets/waiting"), parent);
        // The load goes on by itself while the place is returned at once, so the caller can
        // position it now. LoadItem takes the item by value, since the caller's reference may be
        // gone by then.
        LoadItem(item, place).Forget();
        return place;
    }
    auto view = AddChild(offer, parent);
    auto& config = GameContext::BingoConfig->Get<ShopConfig>();
    auto look = ShopOffer::Read(item);
    look.Compare(config, Player::Instance()->Statistic().PurchaseCount);
    view->Initialize(look);
    AddActions(&view->Owner(), item);
    return &view->Owner();
}

// Loads the item's view from a pack. It takes the place of a loading sign.
Task<> ShopItemsPopupController::LoadItem(ShopItemData item, Ref<SceneObject> place)
{
    auto queue = Owner().GetOrAdd<AssetBundlesLoadersQueue>();
    auto mould = co_await queue->LoadGameObjectAsync(item.uiData.prefabData->prefabName, item.uiData.prefabData->assetBundleUrl, DestroyToken());
    if(!place) co_return; // the shop has been closed
    // Hidden before the view is added, or the view would be hidden with them. If the load brings
    // nothing, the place stays without a sign.
    for(auto& sign : place->Children()) sign->SetActive(false);
    if(mould) AddActions(AddChild(Template<>(mould), place), item);
}

void ShopItemsPopupController::AddActions(Ref<SceneObject> view, const ShopItemData& item)
{
    // A copy, because the contexts are filled in below and the configured item must stay as it is.
    auto offerUI = item.uiData;
    for(auto& action : offerUI.actionsData) AddCommonParts(action.context, ShopOffer::Read(item));
    try {
        auto actions = factory.CreateActions(view, offerUI, &item.product);
        // The actions are all subscribed before the first is shown, so a result that comes during
        // Show isn't missed.
        for(auto& action : actions) action->Processed.Add(this, &ShopItemsPopupController::OnProcessed);
        for(auto& action : actions) action->Show();
    }
    catch(...) { // the other items can still be bought
        Analytic::ReportError("error_shop_item", fmt::format("the item {} can't be sold:", item.product.Price), "BILLING");
        view->SetActive(false);
    }
}

void ShopItemsPopupController::ShowItems(const std::vector<ShopItemData>& items, int most)
{
    for(auto& old : offers->Children()) old->Destroy();
    // Counts only the items shown, so a dropped one leaves no gap and doesn't use up the limit.
    int place = 0;
    for(auto& item : items) {
        if(place >= most) break;
        auto view = AddItem(item, offers);
        if(!view) continue;
        // Columns run from -1 to 1 around the middle: place 4 gives 4 % 3 - 1 = 0 and row 1, so
        // {0, -apart.y}.
        view->SetPosition({float(place % PerRow - 1) * apart.x, float(place / PerRow) * -apart.y});
        ++place;
    }
}

// ---- What the player takes

void ShopItemsPopupController::OnProcessed(const OfferActionEventArgs& result)
{
    if(result.Successful() && !result.Reward.empty()) OnPurchase(result);
}

Ref<AnimatedPopupController> ShopItemsPopupController::ShowThanks(const OfferActionEventArgs& result)
{
    AudioManager::PlaySound("Purchase");
    AudioManager::PlayVoice("ThankYou");
    return ShowPurchaseSuccessfulPopup(result.Reward, result.Product ? result.Product->Price : "", result.Context);
}

void ShopItemsPopupController::OnPurchase(OfferActionEventArgs result)
{
    ShowThanks(result);
    // A result without a product leaves the popup open, so the player can go on choosing.
    if(result.Product) HideInternal(false);
}

}
