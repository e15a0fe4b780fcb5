#include "core/TimeManager.h"
#include "engine/Format.h"
#include "engine/Platform.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/ActionsFactory.h"
#include "ui/PowerupView.h"
#include "ui/RewardViews.h"

// What offers and shop items can do that neither sells anything nor shows an advertisement.
namespace bingo {

// ---- Leaves the offer

class CloseAction : public OfferPopupAction {
protected:
    void Build(const ActionsFactory&) override { InitializeButton("ButtonId", this, &CloseAction::Close); }

private:
    void Close() { OnProcessed({}); }
};
REGISTER_ACTION("Close", CloseAction)

// ---- After an advertisement: says what it has brought

class ConfirmAction : public CloseAction {
    void Build(const ActionsFactory& factory) override
    {
        CloseAction::Build(factory);
        reward = factory.Reward;
        InitializeLabel("LabelId", RewardUtility::GetPrizeText(reward, data.context));
        if(Find("MessageText")) InitializeLabel("MessageLabelId", Text("MessageText"));
        if(auto view = FindPart<RewardView>("RewardViewId")) view->Initialize(reward);
    }
};
REGISTER_ACTION("Confirm", ConfirmAction)

// ---- Leads out of the game; the offer stays

class LinkAction : public OfferPopupAction {
    void Build(const ActionsFactory&) override { InitializeButton("ButtonId", this, &LinkAction::OpenUrl); }
    void OpenUrl() { if(Find("Url")) engine::Platform::OpenUrl(Text("Url")); }
};
REGISTER_ACTION("Link", LinkAction)

// ---- Only has something to say

class DescriptionAction : public OfferPopupAction {
    void Build(const ActionsFactory&) override { InitializeAdditionalLabels(); }
};
REGISTER_ACTION("Description", DescriptionAction)

// ---- Shows what the player has

class UserBoostersAction : public OfferPopupAction {
    void Build(const ActionsFactory&) override
    {
        Player::Instance()->EntitiesChanged.Add(this, &UserBoostersAction::OnEntitiesChanged);
        ShowCounts();
    }
    void OnEntitiesChanged(const PlayerFields& fields, bool) { if(fields.Contains(PlayerField::Powerups)) ShowCounts(); }
    void ShowCounts() const
    {
        using enum PowerUpType;
        for(auto [key, type] : {std::pair("InstantBingoId", InstantBingo), {"DoubleWildCellId", DoubleWildCell}, {"DoubleXpId", DoubleXp}, {"DoublePayoutId", DoubleMoney},
                {"WildCellId", WildCell}, {"ChestCellId", ChestCell}, {"CoinsCellId", MoneyCell}})
            InitializeLabel(key, std::to_string(Player::Instance()->GetPowerupsCount(type)));
    }
};
REGISTER_ACTION("UserBoosters", UserBoostersAction)

class UserPowerupsAction : public OfferPopupAction {
    void Build(const ActionsFactory&) override
    {
        if(auto view = Owner().GetBelow<ShopPowerupsView>()) view->Initialize(TimeManager::Instance(), this);
    }
};
REGISTER_ACTION("UserPowerups", UserPowerupsAction)

}
