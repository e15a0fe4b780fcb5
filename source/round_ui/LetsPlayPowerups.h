#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "model/PlayerField.h"
#include "monetization/ShopTab.h"

namespace bingo {

using namespace engine;

class GlobalGrid;
class Player;

// The player's stock of one thing that helps in a round, with a button to buy more.
class LetsPlayPowerupView : public Component {
public:
    Event<LetsPlayPowerupView*> BuyButtonClicked;
    void OnBuyClick() { BuyButtonClicked(this); }

    bingo::ShopTab ShopTab() const { return shopTab; }
    const std::string& AnalyticsName() const { return analyticsName; }
    void SetAmountValue(std::int64_t amount) { amountLabel->SetText(std::to_string(amount)); }

private:
    bingo::ShopTab shopTab{};
    std::string analyticsName;
    Optional<Label> amountLabel;
    BOOST_DESCRIBE_CLASS(LetsPlayPowerupView, (Component), (OnBuyClick), (), (shopTab, analyticsName, amountLabel))
};

// Everything that the player can use in the round. The amounts follow his purchases.
class LetsPlayPowerupsView : public Component {
public:
    Event<bingo::ShopTab> BuyButtonClicked;
    void Initialize();

protected:
    void OnFirstFrame() override;

private:
    void Refresh();
    void OnEntitiesChanged(const PlayerFields& fields, bool);
    void OnBuyClicked(LetsPlayPowerupView* view);

    std::vector<Ref<LetsPlayPowerupView>> items;
    Ref<LetsPlayPowerupView> extraTimeView, boostersView, magicBallsView;
    Ref<GlobalGrid> itemsGrid;
    Ref<Player> player;
    BOOST_DESCRIBE_CLASS(LetsPlayPowerupsView, (Component), (), (), (items, extraTimeView, boostersView, magicBallsView, itemsGrid))
};

}
