/*
 * Fills the popup that compares card powers and reports what the player chose. ShowCardInfoPopup
 * hands the models to Initialize, which gives one to each view and hides the views left over. On
 * the first frame the list is centred on the current card type, and whenever a card is centred the
 * banner is rewritten for it. A buy button and the banner both end in Answer, which raises an
 * event and closes the popup.
 */
#include "round_ui/CardInfoPopup.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "monetization/PaymentManager.h"
#include "round_ui/CardPowerIcon.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(CardPowerGains);
REGISTER(CardInfoView);
REGISTER(CardInfoPopupController);

Ref<CardInfoPopupController> ShowCardInfoPopup(const std::vector<CardInfoModel>& models, CardType currentCardType)
{
    // The callback holds references to the arguments, so it has to run before this function
    // returns.
    return PopupsManager::Instance()->Open<CardInfoPopupController>("CardInfo", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(models, currentCardType); });
}

// ---- One power

void CardPowerGains::Show(const CardTypeConfig& power)
{
    constexpr float NoBonus = 1;
    ShowProperty(*chestRewards, power.ChestRewards > 0, fmt::format("x{}", power.ChestRewards));
    // Turns a factor into a percentage: 1.25 gives 0.25 * 100, shown as "+ 25%". It is rounded
    // because 0.15 has no exact binary form, and cutting it off could show 14.
    ShowProperty(*xpMultiplier, power.XPMultiplier > NoBonus, fmt::format("+ {}%", std::lrint((power.XPMultiplier - NoBonus) * 100)));
    ShowProperty(*extraFreeCells, power.FreeCells > 0, std::to_string(power.FreeCells));
}

// Without the bonus, its line is pale.
void CardPowerGains::ShowProperty(Label& label, bool isThere, const std::string& value)
{
    label.SetText(isThere ? value : "-");
    // The alpha goes to the label's parent, so what else stands under it fades too. That parent
    // must have a Widget.
    label.Owner().Parent()->Get<Widget>()->SetAlpha(isThere ? 1 : 0.4f);
}

void CardInfoView::Initialize(const CardInfoModel& model)
{
    // The copy is what CardInfo() returns later, when the caller's vector may be gone.
    cardInfo = model;
    auto& power = *model.CardTypeConfig;
    icon->SetCardType(model.CardType);
    nameLabel->SetText(power.GetName());
    activeView->SetActive(model.IsActive);
    inactiveView->SetActive(!model.IsActive);
    chip->SetActive(!model.IsFree);
    bingoPriceLabel->SetText(model.IsFree ? "Free" : std::to_string(model.FullPrice));
    levelLabel->SetText(fmt::format("Level {}", power.LevelToUnlock));
    gains->Show(power);
}

// ---- All of them

void CardInfoPopupController::Initialize(const std::vector<CardInfoModel>& models, CardType type)
{
    currentCardType = type;
    // Bounded by both lists. With 5 views and 3 models, views 0 to 2 are filled here and the loop
    // below hides 3 and 4.
    for(std::size_t i = 0; i < cards.size() && i < models.size(); ++i) {
        cards[i]->Initialize(models[i]);
        cards[i]->Owner().Find("owlAtTheEnd")->SetActive(i + 1 == models.size());
        cards[i]->BuyButtonClick.Add(this, &CardInfoPopupController::OnBuyButtonClick);
    }
    for(std::size_t i = models.size(); i < cards.size(); ++i) cards[i]->SetActive(false);
}

void CardInfoPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    // Subscribed before CentreOn, so that the first centring can already fill the banner.
    list->Centred.Add(this, &CardInfoPopupController::OnCentred);
    auto current = std::ranges::find(cards, currentCardType, [](auto& card) { return card->CardInfo().CardType; });
    // Without a view of the current type, the list is left where it is.
    if(current == cards.end()) return;
    list->CentreOn(Ref(&(*current)->Owner()), true);
}

void CardInfoPopupController::OnCentred(SceneObject* card) { ShowBanner(card->Get<CardInfoView>()->CardInfo()); }

void CardInfoPopupController::ShowBanner(const CardInfoModel& model)
{
    title->SetText(model.CardTypeConfig->GetName() + " cards");
    auto& product = model.CardTypeConfig->ForeverFreePrice;
    auto price = model.IsFree || product.empty() ? "" : PaymentManager::Instance()->GetProductPriceById(product);
    // The price is empty for a free card and for one without a product, and then there is nothing
    // to offer.
    banner->SetActive(!price.empty());
    // Remembered for OnBannerClick, so that a tap buys the type the banner is showing.
    bannerType = model.CardType;
    bannerIcon->SetCardType(model.CardType);
    bannerLabel->SetText(fmt::format("{} cards, free forever!", model.CardTypeConfig->GetName()));
    bannerPrice->SetText(price);
}

// Listeners hear the choice before the hiding starts. Taps that come after that are dropped, so
// one opening gives one answer.
void CardInfoPopupController::Answer(Event<CardType>& event, CardType type)
{
    if(!IsShowing()) return; // the popup is closing
    event(type);
    HideInternal(true);
}

}
