/*
 * Holds three popups that lead out of the game: to the store for a newer version, to a rating, and
 * to a mail for the support. Two of them have a static method that first decides whether the popup
 * is due, then opens it and waits until it is closed. Tags made from the game's bundle identifier
 * tell whether there is a newer version or a page for rating, and the mail recipient decides
 * whether writing is offered. The rating popup walks through several stages in one window, and its
 * result is stored with the player's statistic only after it has closed.
 */
#include "system/StorePopups.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "core/BingoConfig.h"
#include "core/BingoResourcesManager.h"
#include "core/BrivoBridge.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/Localisation.h"
#include "core/StoreOpenningUtility.h"
#include "core/UpdateUtilities.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "engine/Platform.h"
#include "engine/Web.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/UserStatisticProvider.h"
#include "system/EMail.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(UpdatePopupController);
REGISTER(RateUsPopupController);
REGISTER(SupportPopupController);

// When the player is asked if he likes the game.
struct PopupsData {
    void Initialize(const ITagConfigProvider& tags)
    {
        tags.Read("popups_rate_us_level", RateUsLevel);
        tags.Read("popups_rate_us_frequency", RateUsLevelFrequency);
        tags.Read("popups_ios_native_rate_us_level_stages", IOSNativeRateUsLevelStages);
    }
    int RateUsLevel = 0, RateUsLevelFrequency = 0;
    std::vector<int> IOSNativeRateUsLevelStages;
};
REGISTER_SECTION(PopupsData)

namespace {

// The bundle identifier completes the tag, so games that share the same resources can have
// different values. Empty if there is no such tag, which callers take as "not offered".
std::optional<std::string> TagOfGame(const std::string& start)
{
    return BingoResourcesManager::Instance()->TryGetObjectByTag<std::string>(start + Configuration::Instance().bundleIdentifier);
}

// False: there is no network, and the player has been told.
bool SendMail(const std::string& form)
{
    if(Web::GetReachability() == Web::Reachability::None) {
        TryShowCheckInternetConnectionPopup(true);
        return false;
    }
    // True means only that the mail was handed over; whether the player sends it isn't known here.
    EMail::Mail(form, GetSmallUserStatistic());
    return true;
}

}

// ---- A newer game

Ref<UpdatePopupController> ShowUpdatePopup(std::int64_t coinsReward)
{
    return PopupsManager::Instance()->Open<UpdatePopupController>("Update", PopupMode::Unique, [&](auto& popup) { popup.Setup(coinsReward); });
}

// The label's own text is the pattern for the reward, so this should run once per popup:
// afterwards the placeholder has been replaced.
void UpdatePopupController::Setup(std::int64_t coinsReward) { text->SetText(Format(text->Text(), {coinsReward})); }
void UpdatePopupController::OnOkClick() { StoreOpenningUtility::OpenUpdatePage(*BingoResourcesManager::Instance()); }

Task<> UpdatePopupController::ShowIfRequired(CancelToken token)
{
    auto newest = TagOfGame("full_version_");
    // No tag, or an installed version that isn't lower than the newest, ends the check without a
    // popup.
    if(!newest || !UpdateUtilities::IsLowerVersion(Configuration::Instance().applicationVersion, *newest)) co_return;
    auto least = BingoResourcesManager::Instance()->TryGetObjectByTag<int>("min_update_android_api_level");
    int own = BrivoBridge::Instance()->ApiLevel();
    // With a least level of 24, a device at 23 isn't asked. If the tag is missing or the device's
    // level is 0 or less, there is nothing to compare, and the popup is shown.
    if(least && own > 0 && own < *least) co_return; // the new version wouldn't run here
    co_await Closed(ShowUpdatePopup(GameContext::BingoConfig->PlayerConfig.UpdateBonus), token);
}

// ---- What he thinks of it

Ref<RateUsPopupController> ShowRateUsPopup()
{
    return PopupsManager::Instance()->Open<RateUsPopupController>("RateUs", PopupMode::Default, [](auto& popup) { popup.Setup(); });
}

void RateUsPopupController::Setup() { Say(Stage::Question); }

// Moves to a stage by filling the same popup with new texts. The stage is stored first because
// OnOkClick goes by it: the same button means "yes", "write", "rate" or "close".
void RateUsPopupController::Say(Stage next)
{
    stage = next;
    using L = Localisation;
    auto words = [](const char* key, const std::string& argument = "") { return Format(L::GetString(key), {argument}); };
    switch(stage) {
        case Stage::Question:
            return Initialize("", fmt::format("Do you like {}?\n{}", Configuration::Instance().applicationNameForDialogs,
                words(L::RateUsAlert_doYouLikeQuestionDescription)), words(L::RateUsAlert_doYouLikeQuestionYesBtn),
                words(L::RateUsAlert_doYouLikeQuestionNo));
        case Stage::ConnectWithUs:
            return Initialize("", words(L::RateUsAlert_connectWithUsDescription), words(L::RateUsAlert_connectWithUsBtnTitle));
        case Stage::Rate:
            return Initialize("", words(L::RateUsAlert_shareAchDescription1) + "\n" + words(L::RateUsAlert_shareAchDescription2, "Google Play"),
                words(L::RateUsAlert_rateOnGoogleBtnTitle, "Google"));
        case Stage::Thanks:
            return Initialize("", words(L::RateUsAlert_shareAchDescription1) + "\n" + words(L::RateUsAlert_thankDescription),
                words(L::RateUsAlert_thankOkBtnTitle));
    }
}

void RateUsPopupController::OnOkClick()
{
    switch(stage) {
        case Stage::Question:
            // Returning through Say keeps the popup open with its next question; the cases that
            // break reach HideInternal below.
            if(TagOfGame("android_rate_")) return Say(Stage::Rate);
            missionCompleted = true; // without a store page, his answer is all
            return Say(Stage::Thanks);
        case Stage::ConnectWithUs:
            // Without a network the popup stays at this stage, so the player can press again
            // later, and the mission isn't counted as done.
            if(!SendMail("Rate\n")) return;
            missionCompleted = true;
            break;
        case Stage::Rate:
            // Opening the store page is enough to count, since the rating itself can't be seen
            // from here.
            missionCompleted = true;
            StoreOpenningUtility::OpenRatePage(*BingoResourcesManager::Instance());
            break;
        case Stage::Thanks: break;
    }
    HideInternal(true);
}

void RateUsPopupController::OnNoClick()
{
    // With no recipient there is nobody to write to, so "no" closes the popup. The mission stays
    // open, and ShowIfDue will ask again at a later level.
    if(EMail::Recipient().empty()) HideInternal(true);
    else Say(Stage::ConnectWithUs);
}

Task<bool> RateUsPopupController::ShowIfDue(CancelToken token)
{
    auto player = Player::Instance();
    auto& statistic = player->Statistic();
    auto& when = GameContext::BingoConfig->Get<PopupsData>();
    // The higher of the two levels decides. With RateUsLevel 10 and a frequency of 5, a player who
    // declines at level 12 gets RateUsPopupsLevel 17 and isn't asked before that.
    if(statistic.RateUsMissionComplete || player->Level() < std::max(statistic.RateUsPopupsLevel, when.RateUsLevel)) co_return false;
    auto popup = co_await Closed(ShowRateUsPopup(), token);
    // Without a popup nothing is recorded, so the next call may try again.
    if(!popup) co_return false;
    bool isDone = popup->MissionCompleted();
    Analytic::SendEvent(isDone ? "rate_in_store_yes" : "rate_in_store_no");
    if(isDone) statistic.Set(&PlayerStatisticFields::RateUsMissionComplete, true);
    else statistic.Set(&PlayerStatisticFields::RateUsPopupsLevel, player->Level() + when.RateUsLevelFrequency);
    co_return true;
}

// ---- Help

Ref<SupportPopupController> ShowSupportPopup()
{
    return PopupsManager::Instance()->Open<SupportPopupController>("Support", PopupMode::Default, [](auto& popup) {
        auto title = Localisation::GetString(Localisation::SupportAlert_Title);
        // The recipient is checked here for the words and again in OnOkClick for the action; the
        // two have to agree, or the button would promise a mail that can't be written.
        if(EMail::Recipient().empty())
            return popup.Initialize(title, "There is no address yet that you could write to.\nPerhaps “How to play” knows an answer.", "Ok");
        popup.Initialize(title, Localisation::GetString(Localisation::SupportAlert_Description),
            Localisation::GetString(Localisation::SupportAlert_contactUsBtnTitle), "Not now");
    });
}

void SupportPopupController::OnOkClick()
{
    if(EMail::Recipient().empty()) return HideInternal(true);
    Analytic::SendEvent("menu_contact_us_clicked");
    // The popup closes only once the mail has been handed over; without a network it stays for
    // another try.
    if(SendMail("Support\n")) HideInternal(true);
}

}
