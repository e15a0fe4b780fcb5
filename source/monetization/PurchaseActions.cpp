#include "collections/StarMarket.h"
#include "core/FormatUtility.h"
#include "core/Price.h"
#include "core/TimeManager.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Screen.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/ActionsFactory.h"
#include "monetization/GameLogicAdapter.h"
#include "monetization/PaymentManager.h"
#include "monetization/ShopPopup.h"
#include "ui/MessagePopup.h"

// What offers and shop items sell: for real money, for the game's coins, and for an album's stars.
namespace bingo {

class ShopAction : public OfferPopupAction {
public:
    void Show() override
    {
        OfferPopupAction::Show();
        if(Find("LabelText")) InitializeLabel("LabelId", Text("LabelText"));
        button = InitializeButton("ButtonId", this, &ShopAction::OnButtonClick);
        for(auto badge : {"Badge", "BadgeDiscount"})
            if(auto isShown = Find(fmt::format("Show{}", badge)); isShown && isShown->is_bool())
                if(auto object = FindObject(fmt::format("{}Id", badge))) object->SetActive(isShown->get_bool());
        InitializeAdditionalLabels();
    }

protected:
    virtual void OnButtonClick() = 0;
    void Build(const ActionsFactory& factory) override { offerName = factory.OfferName; }

    std::string offerName;
    Ref<Button> button;
};

// ---- For real money

class PurchaseAction : public ShopAction {
public:
    bool TakesProduct() const override { return true; }

    void Show() override
    {
        ShopAction::Show();
        loading = FindObject("LoadingId");
        timerLabel = FindPart<Label>("TimerLabelId");
        if(auto timer = FindObject("TimerId"); timer && productExpirationTime < 0) timer->SetActive(false);
        if(auto view = FindPart<RewardView>("RewardViewId")) view->Initialize(reward);
        OnStoreReady();
        if(!PaymentManager::Instance()->IsInitialized()) PaymentManager::Instance()->Initialized.Add(this, &PurchaseAction::OnStoreReady);
    }

    void TimeOut() override
    {
        auto otherwise = FindObject("DisabledButtonId");
        if(otherwise) otherwise->SetActive(true);
        if(!button) return;
        if(otherwise) button->SetActive(false);
        else button->SetInteractable(false);
    }

protected:
    void Build(const ActionsFactory& factory) override
    {
        ShopAction::Build(factory);
        source = factory.Source();
        Required("AnalyticItemName");
        count = int(ReadInteger(Required("AnalyticItemsCount")));
    }

    void Update() override
    {
        auto left = std::max<std::int64_t>(0, productExpirationTime - TimeManager::UnixTime());
        if(!timerLabel || productExpirationTime < 0 || std::exchange(shownTime, left) == left) return;
        timerLabel->SetText(FormatUtility::FormatToTime(left, FormatUtility::TimeFormat::HMS));
    }

private:
    void OnStoreReady()
    {
        bool isReady = PaymentManager::Instance()->IsInitialized();
        if(button) button->SetInteractable(isReady);
        if(loading) loading->SetActive(!isReady);
        ShowPrice("RealProductIsLabelId", "RealProductPriceTemplate", product->Price);
        ShowPrice("RealProductWasLabelId", "RealProductWasTemplate", product->OldPrice);
    }

    void ShowPrice(const char* label, const char* format, const std::string& productId)
    {
        if(productId.empty()) return;
        auto price = PaymentManager::Instance()->GetProductPriceById(productId);
        InitializeLabel(label, Text(format).empty() ? price : engine::Format(Text(format), {price}));
    }

    void OnButtonClick() override { Buy().Forget(); }
    Task<> Buy()
    {
        auto payment = PaymentManager::Instance();
        bool isReady = payment->IsInitialized(); // otherwise the player is told so, and the offer stays
        auto outcome = co_await payment->Purchase({.source = source, .content = Text("AnalyticItemName"), .count = count, .offerName = offerName,
            .offerState = product->State, .reward = reward, .product = *product, .context = data.context}, DestroyToken());
        if(!isReady) co_return;
        bool isBought = outcome == PurchaseOutcome::Delivered;
        OnProcessed({.Reward = reward, .UserAction = 1, .Converted = isBought, .Product = product,
            .Context = isBought ? data.context : boost::json::object()});
    }

    PurchaseSource source = PurchaseSource::Unknown;
    int count = 1;
    Ref<SceneObject> loading;
    Ref<Label> timerLabel;
    std::int64_t shownTime = -1;
};
REGISTER_ACTION("Purchase", PurchaseAction)

// ---- For coins

class ExchangeAction : public ShopAction {
    void Build(const ActionsFactory& factory) override
    {
        ShopAction::Build(factory);
        price = {EntityType::money, int(ReadInteger(Required("CoinsPrice")))};
        Required("AnalyticItemName");
        RewardUtility::Check(reward);
    }

    void OnButtonClick() override
    {
        auto player = Player::Instance();
        if(!player->CheckUserEntitiesCount(price)) {
            ShowShopBestSellersPopup(ShopTab::Coins);
            ShowNotEnoughMoneyPopup("coins");
            return;
        }
        player->ConfirmPrice(price, Text("AnalyticItemName"), RewardUtility::GetPrize(reward), "powerups_by_coins");
        GameLogicAdapter::AddReward(reward, "Exchange", true, false);
        OnProcessed({.Reward = reward, .UserAction = 1, .Converted = 1, .Context = data.context});
    }

    Price price;
};
REGISTER_ACTION("Exchange", ExchangeAction)

// ---- For the stars of doubles

class StarsExchangeAction : public ShopAction {
    void Build(const ActionsFactory& factory) override
    {
        ShopAction::Build(factory);
        price = ReadInteger(Required("StarsPrice"));
        RewardUtility::Check(reward);
    }

    void OnButtonClick() override
    {
        if(screen.IsClickedAgain()) return; // no thanks cover the button: who taps twice would pay twice
        auto& inventory = Player::Instance()->StickerInventory();
        if(inventory.Stars < price) {
            ShowNotEnoughStarsPopup(inventory.Stars, price);
            return;
        }
        inventory.Set(&StickerInventoryFields::Stars, inventory.Stars - price);
        GameLogicAdapter::AddReward(reward, "StarsExchange", true, false);
        OnProcessed({.Reward = reward, .UserAction = 1, .Converted = 1, .Context = data.context});
    }

    std::int64_t price = 0;
};
REGISTER_ACTION("StarsExchange", StarsExchangeAction)

}
