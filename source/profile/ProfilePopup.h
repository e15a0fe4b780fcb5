#pragma once
#include "content/AvatarView.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/TextInput.h"
#include "engine/Toggle.h"
#include "model/Looks.h"
#include "ui/PoolableScrollView.h"
#include "ui/PopupController.h"

namespace bingo {

class CollectionsTab;
class ProfileCard;
class Tabs;

// An avatar, frame or dauber. A tap chooses it; some must be bought first.
class LookView : public PoolableObject {
public:
    void Show(const Look& shown, const std::string& avatar, Colour colour); // a frame is shown around the avatar
    void OnChooseClick();
    void OnBuyClick();

private:
    Look look;
    Ref<AvatarPicture> thing, face;
    Ref<Sprite> currency;
    Ref<Label> number, price, level, noneLabel;
    Ref<SceneObject> tick, lock, buy;

    BOOST_DESCRIBE_CLASS(LookView, (PoolableObject), (OnChooseClick, OnBuyClick), (),
        (thing, face, currency, number, price, level, noneLabel, tick, lock, buy))
};

class LookItem : public ScrollItem<LookView, Look> {
protected:
    void InitializeView(LookView& view) override;
    BOOST_DESCRIBE_CLASS(LookItem, (ScrollItem), (), (), ())
};

// All looks of one kind.
class LooksList : public PoolableScrollView<LookItem, LookView, Look> {
public:
    void Show(const std::vector<Look>& looks, bool keepsPlace);
    void EnableScroll(bool enable) override { scrollView->SetEnabled(enable); }

protected:
    void InitializeItem(LookItem& item, const Look& look) override { item.Initialize(viewTemplate, viewsPool, look); }
    BOOST_DESCRIBE_CLASS(LooksList, (PoolableScrollView), (), (), ())
};

enum class ProfilePage { Default, Collections }; // with all sticker albums

// The player's card, his looks and his collections.
class ProfilePopupController : public AnimatedPopupController {
public:
    void SelectPage(ProfilePage page);
    void Hide(bool animate) override;
    void OnFlagClick() { ChooseFlag().Forget(); }
    void OnPublicChanged();
    void OnColourClick();
    void OnConnectClick(); // to the social network
    void OnChosen(const Look& look);
    void OnBuyClicked(const Look& look);
    Colour ColourOfDauber(int number) const;

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    Task<> BuyForMoney(Look look);
    void ShowTab(int tab);
    Task<> ChooseFlag();
    void ShowCard();
    void ShowLooks(LookKind kind, bool keepsPlace = false);
    void ShowName();
    void SaveName();
    void HoldDaubersPack();
    void OnAssetBundleLoaded(const std::string& url, const std::string& error);

    Held<Looks> looks;
    std::string daubersPack, daubersPackKey; // keep the pack loaded while the popup is open
    Ref<Tabs> tabs;
    Ref<CollectionsTab> collections;
    Ref<SceneObject> cardPage, colours, facebookConnectButton;
    Ref<ProfileCard> card;
    Ref<LooksList> choices;
    std::vector<Ref<Sprite>> colourButtons; // in the order of the colours
    Ref<Sprite> flag;
    Ref<TextInput> playerName;
    std::string shownName; // as the field shows it, perhaps shortened
    Ref<Label> country;
    Ref<Toggle> publicToggle;

    BOOST_DESCRIBE_CLASS(ProfilePopupController, (AnimatedPopupController), (OnFlagClick, OnPublicChanged, OnColourClick, OnConnectClick), (),
        (tabs, collections, cardPage, colours, facebookConnectButton, card, choices, colourButtons, flag, playerName, country, publicToggle))
};
Ref<ProfilePopupController> ShowProfilePopup(ProfilePage page = ProfilePage::Default);

// A tap on the player's level opens his card.
class ProfileDoor : public Component {
public:
    void OnProfileClick();
    BOOST_DESCRIBE_CLASS(ProfileDoor, (Component), (OnProfileClick), (), ())
};

}
