/*
 * Shows advertisements through AdProvider, either for a reward or between two screens, and reports
 * how each went. Build copies the settings out of the factory, so it has to run before Show. Show
 * starts a coroutine that awaits ShowAd, where the advertisement races against a countdown that
 * Update keeps. Finish then raises OnProcessed with the outcome and with the state that ShowAd
 * left in lastState.
 */
#include "analytics/Analytic.h"
#include "content/ScenesManager.h"
#include "core/Logger.h"
#include "engine/Clocks.h"
#include "engine/Json.h"
#include "model/RewardUtility.h"
#include "monetization/ActionsFactory.h"
#include "monetization/AdProvider.h"
#include "monetization/GameLogicAdapter.h"
#include "ui/LoadingScreen.h"
#include "ui/RewardViews.h"

// The actions that show an advertisement. They always answer, even if the advertisement never ends.
namespace bingo {

class AdAction : public OfferPopupAction {
protected:
    void Build(const ActionsFactory& factory) override
    {
        provider = factory.AdProvider;
        placement = factory.AdPlacement;
        auto view = FindPart<RewardView>("RewardViewId");
        if(!view) return;
        view->Initialize(reward);
        if(!Text("LabelText").empty()) view->SetActive(false); // the label names the prize
    }

    // None if it takes too long. A later answer is ignored.
    Task<std::optional<AdClosedEventArgs>> ShowAd(std::string adType, double patience)
    {
        // The destructor clears the stored state on each way out of ShowAd, by return, timeout or
        // exception. A state found at the next start therefore comes from a game that ended in
        // between.
        struct Record {
            explicit Record(const AdInfo& info) { AdInfo::RecordStateBeforeAd(info); }
            ~Record() { AdInfo::RemoveLastState(); }
        };
        // KindOf is dereferenced unchecked, so adType has to be one of the two names it knows.
        auto kind = *AdProvider::KindOf(adType);
        lastState = provider->GetAdState(placement, adType);
        Record record(lastState);
        CancelSource end(DestroyToken());
        auto showing = provider->Show(kind, placement);
        // This has to be set before the wait below is created: its condition holds as soon as
        // secondsLeft is 0 or less, which is also the field's initial value.
        secondsLeft = patience;
        auto isTooLong = Delay(Until([this] { return secondsLeft <= 0; }), end.Token());
        // WhenAny gives the index of the task that ended first. 0 means the advertisement, whose
        // result is then taken from the finished task; 1 means that patience ran out, and the code
        // below reports it.
        if(!co_await Under(end.Token(), WhenAny(showing, isTooLong))) co_return co_await showing;
        bool isRewarded = kind == AdProvider::Kind::Rewarded;
        Logger::LogErrorFormat(isRewarded ? "AdTimeOut Rewarded {0}" : "AdTimeOut Interstitial {0}", "AD_PLUGINS", {AdProvider::Name});
        Analytic::AdTimeOut(isRewarded, AdProvider::Name);
        co_return std::nullopt;
    }

    void Finish(const RewardDictionary& given, int userAction, int converted, bool userSkipAd = false)
    {
        OnProcessed({.Reward = given, .UserAction = userAction, .Converted = converted, .UserSkipAd = userSkipAd, .AdProvider = lastState.Provider,
            .AdPlacement = lastState.Placement, .AdType = lastState.AdType, .AdResponseId = lastState.ResponseId});
    }

    Ref<AdProvider> provider;
    std::string placement;

private:
    // The time stands still while the game is in the background: the player may be called away, and watch the rest later.
    void OnApplicationPause(bool paused) override { isInSight = !paused; }
    // Unscaled time keeps the countdown going even if the game's own time is slowed or stopped
    // during the advertisement.
    void Update() override { if(isInSight) secondsLeft -= clocks.UnscaledDelta(); }

    AdInfo lastState;
    bool isInSight = true;
    double secondsLeft = 0;
};

// ---- For a reward. Without a button it begins by itself.

class RewardedVideoAdAction : public AdAction {
    void Build(const ActionsFactory& factory) override
    {
        AdAction::Build(factory);
        adTimeOut = factory.AdRewardedTimeOutSeconds;
        if(!provider) return;
        provider->AdBlockedChanged.Add(this, &RewardedVideoAdAction::ShowState);
        // The entry's own reward goes first; the context of the offer only fills in when there is
        // none. The multiplier below applies to whichever was chosen.
        if(reward.empty()) reward = factory.RewardContext;
        RewardUtility::Check(reward); // nobody looks at an advertisement for what can't be given
        if(auto multiplier = Find("Multiplier")) RewardUtility::ApplyMultiplier(reward, ReadNumber(*multiplier));
        ShowState(provider->AdBlocked());
        auto button = InitializeButton("ButtonId", this, &RewardedVideoAdAction::OnClick);
        // Without a button nobody could start the video, so Show does it at once.
        skipPopup = !button;
        if(button && Find("LabelText")) InitializeLabel("LabelId", Format(Text("LabelText"), {RewardUtility::GetPrize(reward)}));
    }
    // Serves both as the listener of AdBlockedChanged and as a direct call from Build. It ignores
    // the argument and asks CanShow, which also covers loading and the placement. A view that
    // lacks either of the two objects is left as it is.
    void ShowState(bool)
    {
        auto enabledState = FindObject("EnabledStateId"), disabledState = FindObject("DisabledStateId");
        if(!enabledState || !disabledState) return;
        enabledState->SetActive(CanShow());
        disabledState->SetActive(!CanShow());
    }
    bool CanShow() const { return provider && provider->CanShow(AdProvider::Kind::Rewarded, placement); }

    void Show() override
    {
        AdAction::Show();
        // Without a provider the action still answers, with no user action and no conversion, so
        // that a listener isn't left waiting.
        if(!provider) Finish(reward, 0, 0);
        else if(skipPopup) OnClick();
    }
    // The flag turns further clicks away while a video is running. ShowVideo clears it once ShowAd
    // has answered.
    void OnClick() { if(!std::exchange(isShowing, true)) ShowVideo().Forget(); }
    Task<> ShowVideo()
    {
        std::optional<AdClosedEventArgs> closed;
        if(CanShow()) closed = co_await ShowAd("RewardedVideo", adTimeOut);
        isShowing = false;
        // Reached both when nothing could be shown and when ShowAd gave up waiting. AddReward
        // isn't called on this path.
        if(!closed) co_return Finish(reward, 0, 0);
        // A video closed early reports an empty reward and is marked as skipped by the user.
        if(closed->WasTerminated) co_return Finish({}, 0, 1, true);
        // An exception from here is reported and goes no further, so Finish below still runs and
        // the listeners get their answer.
        try { GameLogicAdapter::AddReward(reward, "RewardedVideo", false, false); }
        catch(...) { Analytic::ReportError("error_ad_reward", "Who heard of a video's reward has failed:", "AD_PLUGINS"); }
        Finish(reward, 1, 1);
    }

    double adTimeOut = 0;
    bool skipPopup = false, isShowing = false;
};
REGISTER_ACTION("RewardedVideo", RewardedVideoAdAction)

// ---- Between two screens

class InterstitialAdAction : public AdAction {
    void Build(const ActionsFactory& factory) override
    {
        AdAction::Build(factory);
        adTimeOut = factory.AdInterstitialTimeOutSeconds;
        separateScene = factory.InterstitialInSeparateScene;
    }
    void Show() override
    {
        AdAction::Show();
        ShowInterstitial().Forget();
    }
    Task<> ShowInterstitial()
    {
        if(separateScene && provider) co_await LoadAdScene();
        if(!provider) co_return Finish(reward, 0, 0);
        auto closed = co_await ShowAd("Interstitial", adTimeOut);
        // After a timeout closed is empty, which counts as 0. The same number serves as user
        // action and as conversion.
        int paid = closed && closed->WasPay;
        Finish(reward, paid, paid);
    }
    Task<> LoadAdScene() // leaves the room first, which frees its memory on a weak device
    {
        auto scenes = ScenesManager::Instance();
        Scene ad;
        ad.Name = Scene::Ad;
        scenes->LoadCustomScene(ad);
        // Both conditions are needed: the scene may have loaded while the loading screen still
        // covers it. The token ends the wait if this action is destroyed meanwhile.
        co_await Delay(Until([=] { return !scenes->IsLoading() && !LoadingScreen::Instance()->IsShowing(); }), DestroyToken());
    }

    double adTimeOut = 0;
    bool separateScene = false;
};
REGISTER_ACTION("Interstitial", InterstitialAdAction)

}
