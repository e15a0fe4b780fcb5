/*
 * Declares the card power popup as three nested components. Models travel down: the popup gives
 * one to each view, and the view passes its configuration on to its gains. Choices travel up: a
 * view's event reaches the popup, which raises its own event with the card type. Initialize has to
 * come before the first frame, because OnFirstFrame looks for the type stored there.
 */
#pragma once
#include "engine/Label.h"
#include "engine/ScrollView.h"
#include "round_ui/LetsPlayCards.h"
#include "ui/PopupController.h"

namespace bingo {

// What one card power gives, line by line.
class CardPowerGains : public Component {
public:
    void Show(const CardTypeConfig& power);

private:
    static void ShowProperty(Label& label, bool isThere, const std::string& value);

    Ref<Label> chestRewards, xpMultiplier, extraFreeCells;
    BOOST_DESCRIBE_CLASS(CardPowerGains, (Component), (), (), (chestRewards, xpMultiplier, extraFreeCells))
};

// One card power, and what it costs.
class CardInfoView : public Component {
public:
    // Carries the view itself; the popup reads the card type from its CardInfo().
    Event<CardInfoView*> BuyButtonClick;
    void OnBuyClick() { BuyButtonClick(this); }

    void Initialize(const CardInfoModel& model);
    const CardInfoModel& CardInfo() const { return cardInfo; }

private:
    Ref<CardPowerIcon> icon;
    Ref<CardPowerGains> gains;
    Ref<Label> nameLabel, bingoPriceLabel, levelLabel;
    Ref<SceneObject> activeView, inactiveView, chip;
    // Holds default values until Initialize, so CardInfo() means nothing before that.
    CardInfoModel cardInfo{};
    BOOST_DESCRIBE_CLASS(CardInfoView, (Component), (OnBuyClick), (),
        (icon, gains, nameLabel, bingoPriceLabel, levelLabel, activeView, inactiveView, chip))
};

// All card powers side by side. The player chooses one for the coming round, or buys the one in the middle permanently.
class CardInfoPopupController : public AnimatedPopupController {
public:
    // The popup just reports the choice and closes; carrying it out is up to the listener.
    Event<CardType> BannerClicked, BuyButtonClicked;
    void OnBannerClick() { Answer(BannerClicked, bannerType); }

    void Initialize(const std::vector<CardInfoModel>& models, CardType currentCardType);

protected:
    void OnFirstFrame() override;

private:
    void OnCentred(SceneObject* card);
    void OnBuyButtonClick(CardInfoView* card) { Answer(BuyButtonClicked, card->CardInfo().CardType); }
    void Answer(Event<CardType>& event, CardType type);
    void ShowBanner(const CardInfoModel& model);

    // Initialize never adds views, so their number limits how many models can be shown.
    std::vector<Ref<CardInfoView>> cards;
    Ref<CentreOnChild> list;
    Ref<SceneObject> banner;
    Ref<CardPowerIcon> bannerIcon;
    Ref<Label> title, bannerLabel, bannerPrice;
    // The first is where the list starts and stays as Initialize set it; the second follows the
    // centred card.
    CardType currentCardType = CardType::Classic, bannerType = CardType::None;
    BOOST_DESCRIBE_CLASS(CardInfoPopupController, (AnimatedPopupController), (OnBannerClick), (),
        (cards, list, banner, bannerIcon, title, bannerLabel, bannerPrice))
};
Ref<CardInfoPopupController> ShowCardInfoPopup(const std::vector<CardInfoModel>& models, CardType currentCardType);

}
