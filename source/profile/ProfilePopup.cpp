/*
 * Runs the profile popup: the card, the lists of looks and the collections. Each shown tab reaches
 * ShowTab, which activates its part and fills it. A tap on a look goes up to the popup, which
 * changes the shared Looks object and rebuilds the list from it, so the views keep no more than a
 * copy of their look. The name is saved when it is submitted or the popup hides, and TellChanges
 * is called on a change of tab and on hiding.
 */
#include "profile/ProfilePopup.h"
#include "analytics/Analytic.h"
#include "backend/FacebookManager.h"
#include "backend/PlayFabManager.h"
#include "content/DownloadManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Codecs.h"
#include "engine/Format.h"
#include "model/CountryCodes.h"
#include "model/Player.h"
#include "monetization/PaymentManager.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "monetization/ShopPopup.h"
#include "profile/CollectionsTab.h"
#include "profile/ProfileCard.h"
#include "profile/SelectCountryPopup.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"
#include "ui/Tabs.h"

namespace bingo {

REGISTER(LookView);
REGISTER(LookItem);
REGISTER(LooksList);
REGISTER(ProfilePopupController);
REGISTER(ProfileDoor);

namespace {
constexpr float FaceInFrame = 170, FrameWidth = 255, AvatarWidth = 220, DauberWidth = 180, BesideCurrency = 26;
constexpr int LooksTab = 1, CollectionsTabs = 4; // the first tabs of each; before them is the card
}

// ---- A choice

void LookView::Show(const Look& shown, const std::string& avatar, Colour colour)
{
    look = shown;
    bool isFrame = look.kind == LookKind::Frame, isDauber = look.kind == LookKind::Dauber;
    bool isLocked = look.state == Look::State::Locked, isForSale = look.state == Look::State::ForSale;
    // A frame's picture is a key that FramesConfig turns into an address; other pictures are used
    // as they are.
    thing->Show(isFrame ? GameContext::BingoConfig->FramesConfig.AddressOf(look.picture) : look.picture, false);
    float side = isFrame ? FrameWidth : isDauber ? DauberWidth : AvatarWidth;
    thing->SetSize({side, side});
    // One list shows the kinds in turn and reuses its views, so a look that isn't a dauber must
    // get the default colour back.
    thing->SetColour(isDauber ? colour : Colour());
    thing->SetAlpha(isLocked ? 0.6f : 1);
    face->SetActive(isFrame);
    if(isFrame) {
        face->Show(avatar, true);
        face->SetSize({FaceInFrame, 0});
        face->SetAlpha(isLocked ? 0.6f : 1);
    }
    // A frame with an empty picture is the choice to have no frame.
    noneLabel->SetActive(isFrame && look.picture.empty());
    number->SetActive(isDauber && !isLocked);

    // Only an owned look can be tapped. The chosen one is in use already, a locked one waits for
    // its level, and one for sale goes through the buy button.
    Get<Button>()->SetEnabled(look.state == Look::State::Owned);
    tick->SetActive(look.state == Look::State::Chosen);
    lock->SetActive(isLocked);
    level->SetText(isLocked ? fmt::format("Level {}", look.level) : "");
    buy->SetActive(isForSale);
    if(!isForSale) return;
    // A look with a product is sold for real money. The others cost coins or chips, so their price
    // moves aside to leave room for the currency's picture.
    currency->SetActive(look.product.empty());
    price->Owner().SetPosition({look.product.empty() ? BesideCurrency : 0, price->Owner().Position().y});
    if(!look.product.empty()) {
        auto store = PaymentManager::Instance();
        // The store's own price text comes first. Until the store is initialized, or if it has no
        // text for the product, the cost in the look is shown after a dollar sign.
        auto text = store->IsInitialized() ? store->GetProductPriceById(look.product) : "";
        return price->SetText(text.empty() ? fmt::format("$ {}", look.cost) : text);
    }
    price->SetText(FormatUtility::FormatWithThousandsSeparator(look.price.entityCount));
    currency->SetPicture(look.price.entityType == EntityType::money ? "coin" : "chip");
}

// A copy, because the view may go meanwhile.
void LookView::OnChooseClick() { GetAbove<ProfilePopupController>()->OnChosen(Look(look)); }
void LookView::OnBuyClick() { GetAbove<ProfilePopupController>()->OnBuyClicked(Look(look)); }

void LookItem::InitializeView(LookView& view)
{
    view.Show(Model(), Player::Instance()->PersonalData().CurrentAvatar, GetAbove<ProfilePopupController>()->ColourOfDauber(Model().dauber));
}

void LooksList::Show(const std::vector<Look>& looks, bool keepsPlace)
{
    Clear();
    AddItems(looks);
    // The size can be judged only after the items are added.
    EnableScroll(IsContentSizeBiggerViewSize());
    // A refill after a choice or a purchase keeps the place, or the player would be thrown back to
    // the top.
    if(!keepsPlace) ResetScrollView();
}

// ---- The popup

void ProfileDoor::OnProfileClick() { ShowProfilePopup(); }

Ref<ProfilePopupController> ShowProfilePopup(ProfilePage page)
{
    return PopupsManager::Instance()->Open<ProfilePopupController>("Profile", PopupMode::Default, [&](auto& popup) {
        popup.SelectPage(page);
        Analytic::SendEvent("inventory_show");
    });
}

void ProfilePopupController::OnCreated()
{
    auto player = Player::Instance();
    // ShowTab and Hide use this object, so it is made before the tabs are subscribed.
    looks = New<Looks>(*GameContext::BingoConfig, player);
    ShowName();
    playerName->submitted.Add(this, &ProfilePopupController::SaveName);
    publicToggle->SetValue(player->PersonalData().IsPublic, false);
    facebookConnectButton->SetActive(FacebookManager::IsAvailable() && !player->ConnectedToFacebook());
    // Buttons count from 0 and colours from 1: the first button gets colour 1.
    for(std::size_t i = 0; i < colourButtons.size(); ++i) colourButtons[i]->SetColour(ColourOf({0, int(i) + 1}));
    tabs->Shown.Add(this, &ProfilePopupController::ShowTab);
}

void ProfilePopupController::SelectPage(ProfilePage page) { tabs->Show(page == ProfilePage::Collections ? CollectionsTabs : 0); }

void ProfilePopupController::Hide(bool animate)
{
    // A name that was typed but not submitted is saved here, or it would be lost.
    SaveName();
    looks->TellChanges();
    AnimatedPopupController::Hide(animate);
}

void ProfilePopupController::ShowName()
{
    playerName->SetText(Player::Instance()->PersonalData().CurrentName);
    // Read back from the field, which may hold less than the full name. SaveName compares with
    // this text, so a name the player hasn't touched isn't replaced by its shortened form.
    shownName = playerName->Text();
}

// The player can't be without a name: if he enters none, the old one stays.
void ProfilePopupController::SaveName()
{
    if(playerName->Text() == shownName) return;
    auto& personal = Player::Instance()->PersonalData();
    std::string name(Trimmed(playerName->Text()));
    if(!name.empty() && name != personal.CurrentName) {
        personal.SetName(name, name != Player::Instance()->FacebookData().Name);
        PlayFabManager::Instance()->SetDisplayName(name);
    }
    // Puts the stored name back in the field, trimmed or old, and renews shownName for the next
    // comparison.
    ShowName();
}

void ProfilePopupController::OnConnectClick()
{
    HideInternal(true);
    PlayFabManager::Instance()->FacebookLogin();
}

// Tab 0 is the card, 1 to 3 are looks, and the collections start at 4. Taking away the first index
// of a group gives the kind: tab 2 is LookKind(1), tab 5 is CollectionKind(1). The tabs must
// therefore keep the order of these enums.
void ProfilePopupController::ShowTab(int tab)
{
    looks->TellChanges();
    cardPage->SetActive(tab < LooksTab);
    choices->SetActive(tab >= LooksTab && tab < CollectionsTabs);
    colours->SetActive(tab == LooksTab + int(LookKind::Dauber));
    collections->SetActive(tab >= CollectionsTabs);
    if(tab < LooksTab) ShowCard();
    else if(tab < CollectionsTabs) ShowLooks(LookKind(tab - LooksTab));
    else collections->Show(CollectionKind(tab - CollectionsTabs));
}

// ---- The card

Task<> ProfilePopupController::ChooseFlag()
{
    co_await SelectCountryPopupController::AskPlayer(DestroyToken());
    ShowCard();
}

void ProfilePopupController::ShowCard()
{
    auto& personal = Player::Instance()->PersonalData();
    // An unsupported code is replaced in the player's data too, not just on the card, and the
    // label then invites him to choose a flag.
    if(!CountryCodes::IsSupported(personal.CountryCode)) personal.Set(&PersonalDataFields::CountryCode, CountryCodes::Unknown);
    FlagSpriteHelper::Apply(flag, personal.CountryCode);
    country->SetText(personal.CountryCode == CountryCodes::Unknown ? "Your flag" : CountryCodes::NameOf(personal.CountryCode));
    card->Show(Player::Instance()->Data(), PlayFabManager::Instance()->PlayFabId());
}

void ProfilePopupController::OnPublicChanged() { Player::Instance()->PersonalData().Set(&PersonalDataFields::IsPublic, publicToggle->Value()); }

// ---- Choices

Colour ProfilePopupController::ColourOfDauber(int number) const { return ColourOf({number, looks->DauberColour()}); }

// Takes one reference to the daubers' pack, under a key of this popup's own, when the daubers are
// first shown. Later calls return early, so OnDestroyed has a single reference to give back.
void ProfilePopupController::HoldDaubersPack()
{
    auto& url = GameContext::BingoConfig->DaubersConfig.AssetBundle.Url;
    if(url.empty() || !daubersPack.empty()) return;
    // Set before the reference is added: if the loaded event comes during that call, ShowLooks
    // calls this method again and must find the pack held.
    daubersPack = url;
    daubersPackKey = "DaubersTab_" + NewGuid();
    // Subscribed first, so that a load which ends at once isn't missed.
    DownloadManager::Instance()->AssetBundleLoaded.Add(this, &ProfilePopupController::OnAssetBundleLoaded);
    DownloadManager::Instance()->AddReferenceToAssetBundle(daubersPack, daubersPackKey);
}

void ProfilePopupController::OnAssetBundleLoaded(const std::string& url, const std::string& error)
{
    // The event carries the url of the loaded pack, which may be another one. The colours are
    // active only on the daubers' tab, so the list isn't refilled with daubers after the player
    // has moved on.
    if(url == daubersPack && error.empty() && colours->IsActive()) ShowLooks(LookKind::Dauber, true);
}

void ProfilePopupController::OnDestroyed()
{
    // There is nothing to give back if the daubers were never shown, and the manager may be gone
    // before the popup.
    if(auto packs = DownloadManager::Instance(); packs && !daubersPack.empty()) packs->RemoveReferenceFromAssetBundle(daubersPack, daubersPackKey);
}

void ProfilePopupController::ShowLooks(LookKind kind, bool keepsPlace)
{
    if(kind == LookKind::Dauber) HoldDaubersPack();
    choices->Show(looks->All(kind), keepsPlace);
    for(std::size_t i = 0; i < colourButtons.size(); ++i) colourButtons[i]->Owner().Find("tick")->SetActive(int(i) + 1 == looks->DauberColour());
}

void ProfilePopupController::OnColourClick()
{
    AudioManager::PlaySound("TabClick");
    // The colour is the place of the tapped button's sprite plus 1, so the third button gives 3.
    // Each button that calls this handler must be in colourButtons, or the search ends past the
    // last one and gives a colour that has no button.
    looks->SetDauberColour(int(std::ranges::find(colourButtons, Button::Executing()->Get<Sprite>()) - colourButtons.begin()) + 1);
    ShowLooks(LookKind::Dauber, true);
}

void ProfilePopupController::OnChosen(const Look& look)
{
    looks->Choose(look);
    ShowLooks(look.kind, true);
}

// The look is taken by value, since a reference could dangle while the coroutine waits for the
// store.
Task<> ProfilePopupController::BuyForMoney(Look look)
{
    if(!PaymentManager::Instance()->IsInitialized()) {
        ShowStoreConnectionErrorPopup();
        co_return;
    }
    RewardDictionary reward{{"Frame", look.picture}};
    auto wish = TransactionData::Of(look.product, "Frame", reward, PurchaseSource::Inventory, {{"Title", "A frame for your picture"}});
    // The frame is put on only after delivery; any other outcome leaves the list and the choice as
    // they were.
    if(co_await PaymentManager::Instance()->Purchase(wish, DestroyToken()) != PurchaseOutcome::Delivered) co_return;
    looks->Choose(look);
    ShowLooks(look.kind, true);
    ShowPurchaseSuccessfulPopup(reward, "", {{"FrameLabelText", "FRAME"}});
}

void ProfilePopupController::OnBuyClicked(const Look& look)
{
    // Real money takes the store's path, which finishes later; the other currencies are settled at
    // once by Looks.
    if(!look.product.empty()) return BuyForMoney(look).Forget();
    if(looks->Buy(look)) {
        AudioManager::PlaySound("Purchase");
        return ShowLooks(look.kind, true);
    }
    bool forCoins = look.price.entityType == EntityType::money;
    // A refused purchase is treated as a lack of money: the shop opens on the tab of the currency
    // needed, and then the message follows.
    ShowShopBestSellersPopup(forCoins ? ShopTab::Coins : ShopTab::Bingos);
    ShowNotEnoughMoneyPopup(forCoins ? "coins" : "bingos");
}

}
