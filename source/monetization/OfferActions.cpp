/*
 * Small actions that a view carries as components, registered under the names that the
 * configuration uses. Build, or Show for the membership, binds buttons and labels through keys in
 * the action's context. A click then either ends in OnProcessed, which tells the screen the
 * result, or does its work and leaves the offer open, as the link, the daily gift and the wrapped
 * offer do. The daily gift and the wrapped offer also keep their buttons up to date with routines.
 */
#include "backend/FacebookManager.h"
#include "backend/PlayFabManager.h"
#include "core/StoreOpenningUtility.h"
#include "core/TimeManager.h"
#include "engine/Animator.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Platform.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/ActionsFactory.h"
#include "monetization/GameLogicAdapter.h"
#include "monetization/OffersManager.h"
#include "monetization/UserStatisticProvider.h"
#include "system/EMail.h"
#include "ui/PopupsManager.h"
#include "ui/PowerupView.h"
#include "ui/RewardPopup.h"
#include "ui/RewardViews.h"

// What offers and shop items can do that neither sells anything nor shows an advertisement.
namespace bingo {

// ---- Leaves the offer

class CloseAction : public OfferPopupAction {
protected:
    void Build(const ActionsFactory&) override { InitializeButton("ButtonId", this, &CloseAction::Close); }

private:
    // An empty result has UserAction 0 and Converted 0, so it isn't successful.
    void Close() { OnProcessed({}); }
};
REGISTER_ACTION("Close", CloseAction)

// ---- After an advertisement: says what it has brought

class ConfirmAction : public CloseAction {
    void Build(const ActionsFactory& factory) override
    {
        // Binds the close button, which is how this window reports back.
        CloseAction::Build(factory);
        // The reward comes from the factory and must be set before the label and the view below
        // read it.
        reward = factory.Reward;
        InitializeLabel("LabelId", RewardUtility::GetPrizeText(reward, data.context));
        // Checked first because a missing text would be set as an empty one and wipe what the
        // label shows.
        if(Find("MessageText")) InitializeLabel("MessageLabelId", Text("MessageText"));
        if(auto view = FindPart<RewardView>("RewardViewId")) view->Initialize(reward);
    }
};
REGISTER_ACTION("Confirm", ConfirmAction)

// ---- Leads out of the game; the offer stays

class LinkAction : public OfferPopupAction {
    void Build(const ActionsFactory&) override { InitializeButton("ButtonId", this, &LinkAction::OpenUrl); }
    // Raises no Processed, so the player can come back and click again.
    void OpenUrl() { if(Find("Url")) engine::Platform::OpenUrl(Text("Url")); }
};
REGISTER_ACTION("Link", LinkAction)

// ---- Writes to the support

class MailAction : public OfferPopupAction {
    void Build(const ActionsFactory&) override { InitializeButton("ButtonId", this, &MailAction::Mail); }
    void Mail()
    {
        EMail::Mail(Find("MailTitle") ? Text("MailTitle") : "Offer\n", GetSmallUserStatistic());
        // Reported as soon as the call returns; whether a mail was really sent isn't checked here.
        OnProcessed({.UserAction = 1, .Converted = 1});
    }
};
REGISTER_ACTION("Mail", MailAction)

// ---- Leads to where the store keeps the player's membership

class OpenSubscriptionAction : public OfferPopupAction {
    // Done in Show and not in Build because the action can finish at once, and by then the other
    // actions of the view are there.
    void Show() override
    {
        OfferPopupAction::Show();
        auto current = Player::Instance()->Purchases().GetCurrentSubscription();
        // Without a current subscription there is nothing to open: the button stays unbound and
        // the result is empty.
        if(!current) return OnProcessed({});
        product = current->Purchase.StoreSpecificId;
        // The name is asked for only after a Facebook login; an empty one is replaced by "Dear
        // player" in the text.
        auto name = FacebookManager::IsLoggedIn() ? Player::Instance()->FacebookData().Name : "";
        if(Find("TitleText")) InitializeLabel("LabelId", Format(Text("TitleText"), {name.empty() ? "Dear player" : name}));
        InitializeButton("ButtonId", this, &OpenSubscriptionAction::OpenUrl);
    }
    void OpenUrl()
    {
        if(product.empty()) return;
        SubscriptionManagementOpener::OpenWithAndroidProduct(product);
        OnProcessed({.UserAction = 1, .Converted = 1});
    }
    // Hides the optional product of the base class, so inside this action the name means the
    // store's id.
    std::string product; // as the store calls it
};
REGISTER_ACTION("OpenSubscription", OpenSubscriptionAction)

// ---- A gift, and the next one after a while

class DailyGiftAction : public OfferPopupAction {
    // Binds the parts, then lets CheckButtonState start the routine that switches between button
    // and timer. A click gives the gift and starts that routine again. Processed isn't raised, so
    // the offer stays.
    void Build(const ActionsFactory&) override
    {
        InitializeAdditionalLabels();
        delay = Find("Delay") ? ReadInteger(*Find("Delay")) : 0;
        buttonLabel = FindPart<Label>("LabelId");
        timerLabel = FindPart<Label>("TimerLabelId");
        animator = FindPart<Animator>("AnimatorId");
        button = InitializeButton("ButtonId", this, &DailyGiftAction::GiveDailyGift);
        CheckButtonState();
    }
    static std::int64_t TimeLeft() { return Player::Instance()->Gifts().SecondsToDailyGift(); }

    void CheckButtonState()
    {
        // The old countdown has to stop first, or two loops would write to the same label. This
        // ends whatever routine the component runs, so another one added here would stop too.
        StopAllRoutines();
        StartRoutine(ShowTimeLeft());
    }
    // Sets the state at once, counts down while there is time left, and then enables the button.
    // With no time left the loop is skipped; with a delay of 0 the button stays disabled in both
    // places.
    Routine ShowTimeLeft()
    {
        SetState(TimeLeft() == 0 && delay > 0);
        // The time is asked anew in each round instead of being counted here. 3725 seconds show as
        // 01:02:05.
        for(std::int64_t left; (left = TimeLeft()) > 0; co_await RealSeconds(1))
            if(timerLabel) timerLabel->SetText(fmt::format("{:02}:{:02}:{:02}", left / 3600 % 24, left / 60 % 60, left % 60));
        SetState(delay > 0);
    }
    // The button's label and the timer exclude each other. A view may lack any of these parts.
    void SetState(bool isHere)
    {
        if(buttonLabel) buttonLabel->SetActive(isHere);
        if(timerLabel) timerLabel->SetActive(!isHere);
        if(button) button->SetInteractable(isHere);
        if(animator) animator->SetBool("animated", isHere);
    }
    void GiveDailyGift()
    {
        if(TimeLeft() == 0) { // else it was taken in another window
            // Goes through the shop's way of giving, but without real money. A reward that fails
            // its check throws here, before the gift is marked as taken, so the player doesn't
            // lose his turn.
            GameLogicAdapter::AddReward(reward, "DailyGift", true, false);
            Player::Instance()->Gifts().TakeDailyGift(delay);
            ShowDailyGift(reward);
            PlayFabManager::Instance()->TrySendChanges();
        }
        // Also runs when nothing was given, so that a gift taken elsewhere brings the timer back
        // here.
        CheckButtonState();
    }

    std::int64_t delay = 0; // seconds; a gift without one would never end, and isn't given
    Ref<Label> buttonLabel, timerLabel;
    Ref<Button> button;
    Ref<Animator> animator;
};
REGISTER_ACTION("DailyGift", DailyGiftAction)

// ---- Opens another place, when there is something

class OfferWrapperAction : public OfferPopupAction {
    void Build(const ActionsFactory&) override
    {
        // The VIP location needs both the VIP mode and its key in the context; otherwise the
        // ordinary one is used.
        bool isVip = PopupsManager::Instance()->CurrentMode() == XPMode::VIP && Find("ScenarioLocationVIPId");
        auto name = Text(isVip ? "ScenarioLocationVIPId" : "ScenarioLocationId");
        // A name that is no ScenarioLocation leads to ReturnToLobby.
        location = EnumFromName<ScenarioLocation>(name).value_or(ScenarioLocation::ReturnToLobby);
        InitializeAdditionalLabels();
        OffersManager::Instance()->OfferFinished.Add(this, &OfferWrapperAction::OnOfferFinished);
        button = InitializeButton("ButtonId", this, &OfferWrapperAction::EnterToOfferLocation);
        // The second argument is the object's name when the context lacks the key.
        disabledState = FindObject("DisabledStateId", "DisabledState");
        enabledState = FindObject("EnabledStateId", "EnabledState");
        // With state objects the question is repeated every 5 seconds. Without them it is asked
        // now, and again when an offer of this location has finished.
        if(enabledState || disabledState) StartRoutine(KeepChecking());
        else CheckState();
    }
    Routine KeepChecking()
    {
        for(;; co_await Seconds(5)) CheckState();
    }
    void OnOfferFinished(const OfferFinishedEventArgs& result) { if(result.Location == location) CheckState(); }
    void EnterToOfferLocation() { OffersManager::Instance()->EnterToOfferLocation(location); }
    void CheckState()
    {
        bool isThere = OffersManager::Instance()->CanShowOffer(location);
        // lastState starts empty, which equals neither true nor false, so the first check sets the
        // view; later ones touch it only on a change.
        if(std::exchange(lastState, isThere) == isThere) return;
        if(enabledState) enabledState->SetActive(isThere);
        if(disabledState) disabledState->SetActive(!isThere);
        // The button is switched only when no state object can show the difference.
        if(!enabledState && !disabledState && button) button->SetInteractable(isThere);
    }

    ScenarioLocation location = {};
    Ref<SceneObject> enabledState, disabledState;
    Ref<Button> button;
    std::optional<bool> lastState;
};
REGISTER_ACTION("Offer", OfferWrapperAction)

// ---- Only has something to say

class DescriptionAction : public OfferPopupAction {
    void Build(const ActionsFactory&) override { InitializeAdditionalLabels(); }
};
REGISTER_ACTION("Description", DescriptionAction)

// ---- Shows what the player has

class UserBoostersAction : public OfferPopupAction {
    void Build(const ActionsFactory&) override
    {
        // Build shows the counts once; this keeps them current, and changes of other fields are
        // ignored.
        Player::Instance()->EntitiesChanged.Add(this, &UserBoostersAction::OnEntitiesChanged);
        ShowCounts();
    }
    void OnEntitiesChanged(const PlayerFields& fields, bool) { if(fields.Contains(PlayerField::Powerups)) ShowCounts(); }
    void ShowCounts() const
    {
        using enum PowerUpType;
        // Pairs a context key with the powerup to count. A key that the context lacks finds no
        // label and is passed over, so a view can show just some of them.
        for(auto [key, type] : {std::pair("InstantBingoId", InstantBingo), {"DoubleWildCellId", DoubleWildCell}, {"DoubleXpId", DoubleXp},
            {"DoublePayoutId", DoubleMoney},
                {"WildCellId", WildCell}, {"ChestCellId", ChestCell}, {"CoinsCellId", MoneyCell}})
            InitializeLabel(key, std::to_string(Player::Instance()->GetPowerupsCount(type)));
    }
};
REGISTER_ACTION("UserBoosters", UserBoostersAction)

class UserPowerupsAction : public OfferPopupAction {
    void Build(const ActionsFactory&) override
    {
        // Found by its type and not by a context key; without such a view nothing happens.
        if(auto view = Owner().GetBelow<ShopPowerupsView>()) view->Initialize(TimeManager::Instance(), this);
    }
};
REGISTER_ACTION("UserPowerups", UserPowerupsAction)

}
