/*
 * Guards the way to the social network and limits how often its popups appear. Init and
 * SetIsDisabled decide when the network starts, and Initialized then releases a login that waits
 * for it. Most calls ask IsAvailable first: actions that need an answer throw when it is false,
 * while logging and logout do nothing. The popup limits, the disabled switch and the remembered
 * login are kept in persistent storage.
 */
#include "backend/FacebookManager.h"
#include "analytics/Analytic.h"
#include "core/BingoResourcesManager.h"
#include "core/PersistenceManager.h"
#include "engine/Codecs.h"
#include "engine/Json.h"

namespace bingo {

namespace {

constexpr auto DisabledKey = "facebook_disabled_mode", LoggedPreviouslyKey = "facebook_is_logged_previously";
constexpr auto StatisticKey = "FacebookPopupsStatistic", StepsTag = "facebook_popups_delay";

// ---- How often the player is asked

using Timer = FacebookPopupsTimer;
using Statistics = std::map<std::string, Timer::Statistic>;

std::vector<Timer::Step> Steps()
{
    auto steps = BingoResourcesManager::Instance() ? BingoResourcesManager::Instance()->GetObjectByTag<std::vector<Timer::Step>>(StepsTag)
        : std::vector<Timer::Step>();
    // Without configured steps, three showings are followed by a pause of 4320 minutes, or 3 days,
    // and then single showings by pauses of 7200 minutes, or 5 days. The list is thus not empty,
    // which StepOf relies on.
    return steps.empty() ? std::vector<Timer::Step>{{3, 4320}, {1, 7200}} : steps;
}

Timer::Step StepOf(const Timer::Statistic& statistic)
{
    auto steps = Steps();
    // The stored index can run past the list, or be negative in damaged data. With two steps,
    // index 5 gives the second and index -1 the first.
    return steps[std::min(std::size_t(std::max(statistic.CurrentStepIndex, 0)), steps.size() - 1)];
}

Statistics LoadStatistics()
{
    // Unreadable statistics are reported and count as empty, so the limits start anew.
    try { return FromJson<Statistics>(PersistenceManager::GetString(StatisticKey, "{}")); }
    catch(...) { Analytic::ReportError("error_facebook_deserialize_popups", "Failed to deserialize facebook popups statistic."); }
    return {};
}

}

bool FacebookPopupsTimer::CanShowPopup(const std::string& popupName)
{
    auto statistic = LoadStatistics()[popupName];
    auto step = StepOf(statistic);
    // Allowed while the step has showings left, or once its pause has passed since the last one.
    // With a step of 3 and 4320, the fourth showing waits 259200 seconds. Asking changes nothing;
    // the showing must be recorded separately.
    return statistic.CountInCurrentStep < step.Count || (DateTime::UtcNow() - statistic.LastShowingTime).TotalSeconds() >= step.DelayMinutes * 60;
}

void FacebookPopupsTimer::RecordPopupShowing(const std::string& popupName)
{
    auto all = LoadStatistics();
    auto& statistic = all[popupName];
    if(statistic.CountInCurrentStep < StepOf(statistic).Count) ++statistic.CountInCurrentStep;
    else {
        // The showing that opens a new step is its first, so the count restarts at 1. With the
        // default steps, the fourth showing gives index 1 and count 1, and the fifth index 2,
        // which StepOf reads as the last step again.
        ++statistic.CurrentStepIndex;
        statistic.CountInCurrentStep = 1;
    }
    statistic.LastShowingTime = DateTime::UtcNow();
    // All popups share one key, so the whole map is written back.
    PersistenceManager::SetString(StatisticKey, ToJson(all));
    PersistenceManager::Save();
}

// ---- Whether there is one

// The exception has no message, since there is nothing to tell the player.
static void CheckAvailable() { if(!FacebookManager::IsAvailable()) throw std::runtime_error(""); }

void FacebookManager::SetNetwork(Held<SocialNetwork> value)
{
    network = value;
    // The new network hasn't been started, so the next Init may start it.
    wasStarted = false;
}

// Before Init the mode is empty, which doesn't equal Enabled, so the answer is false.
bool FacebookManager::IsAvailable() { return network->IsAvailable() && !IsDisabled() && mode == PlayfabMode::Enabled; }
// With nothing stored, the network counts as disabled.
bool FacebookManager::IsDisabled() { return PersistenceManager::GetBool(DisabledKey, true); }

void FacebookManager::SetIsDisabled(bool value)
{
    if(IsDisabled() == value) return;
    PersistenceManager::SetBool(DisabledKey, value);
    PersistenceManager::Save();
    if(mode) Init(*mode); // the network wasn't started while it was disabled
}

void FacebookManager::Init(PlayfabMode newMode)
{
    mode = newMode;
    // The exchange comes last, so the flag is set only when the network really starts. An Init
    // while it is disabled leaves the start open for later.
    if(network->IsAvailable() && !IsDisabled() && !std::exchange(wasStarted, true)) Start().Forget();
}

Task<> FacebookManager::Start()
{
    co_await network->Start();
    network->ActivateApp();
    // Raised after the start is complete, since LogIn waits for it before it uses the network.
    Initialized();
}

// ---- The player's account there

bool FacebookManager::IsLoggedPreviously() { return IsAvailable() && PersistenceManager::GetBool(LoggedPreviouslyKey, false); }

void FacebookManager::RememberLogin(bool value)
{
    PersistenceManager::SetBool(LoggedPreviouslyKey, value);
    PersistenceManager::Save();
}

Task<std::string> FacebookManager::LogIn()
{
    CheckAvailable();
    if(!network->IsStarted()) co_await Initialized.Next({});
    co_await NextFrame();
    // A remembered login skips the dialog and goes straight to the access token.
    if(!IsLoggedIn() && !IsLoggedPreviously()) {
        co_await network->LogIn({"public_profile", "email", "user_friends"});
        // Returning without a login is taken as the player's cancelling, and is passed on as an
        // exception. The login is remembered only after this check.
        if(!network->IsLoggedIn()) throw std::runtime_error(SocialNetwork::CanceledByUser);
        RememberLogin(true);
    }
    co_return co_await network->GetAccessToken();
}

void FacebookManager::LogOut()
{
    if(!IsAvailable()) return;
    network->LogOut();
    RememberLogin(false);
}

namespace {

// Follows these names into a document. Null if there is no such value.
Value At(const Value& document, std::initializer_list<const char*> names)
{
    // Walks by pointer, so only the value found is copied. A step into something that isn't an
    // object ends the walk with null.
    auto found = &document;
    for(auto name : names) {
        found = found->is_object() ? FindMember(found->get_object(), name) : nullptr;
        if(!found) return {};
    }
    return *found;
}

std::string TextAt(const Value& document, std::initializer_list<const char*> names)
{
    auto value = At(document, names);
    // Text comes without its quotes, other values as JSON: the number 12 gives "12", a missing
    // value gives "".
    return value.is_null() ? "" : value.is_string() ? std::string(value.get_string()) : WriteJson(value);
}

std::vector<FacebookInvite> ReadInvites(const Value& requests)
{
    std::vector<FacebookInvite> invites;
    if(!requests.is_array()) return invites;
    for(auto& request : requests.get_array()) {
        // The data is itself JSON inside a text, so it is parsed a second time. An invitation that
        // fails is reported and left out, and the others remain.
        try { invites.push_back({TextAt(request, {"id"}), FromJson<FacebookInviteData>(TextAt(request, {"data"}))}); }
        catch(...) { Analytic::ReportError("error_parse_fb_invite", "error_parse_fb_invite", "FACEBOOK"); }
    }
    return invites;
}

}

Task<FacebookFields> FacebookManager::GetFacebookUserInformation()
{
    CheckAvailable();
    // Outside the try block, so a failed request isn't reported as an unreadable answer.
    auto text = co_await network->Get("/me?fields=name,picture.width(256).height(256),first_name,last_name,email,apprequests");
    try {
        auto profile = ParseJson(text);
        FacebookData data{.Birthday = TextAt(profile, {"birthday"}), .Email = TextAt(profile, {"email"}),
            .FirstName = TextAt(profile, {"first_name"}), .ID = TextAt(profile, {"id"}), .LastName = TextAt(profile, {"last_name"}),
            .Name = TextAt(profile, {"name"}), .PictureUrl = TextAt(profile, {"picture", "data", "url"}), .Gender = TextAt(profile, {"gender"})};
        co_return FacebookFields{data, ReadInvites(At(profile, {"apprequests", "data"}))};
    }
    catch(...) {
        Analytic::ReportError("error_facebook_parse_data", "What the network says of the player can't be read:", "FACEBOOK");
        // The caller must learn of the failure too, as there are no fields to return.
        throw;
    }
}

// ---- Invitations

void FacebookManager::Invite(const std::string& message, const FacebookInviteData& data) { network->Invite(message, ToJson(data)); }

Task<std::string> FacebookManager::RemoveInvite(std::string id)
{
    CheckAvailable();
    co_return co_await network->Delete("/" + EscapeUrl(id)); // the id comes from outside
}

// ---- What the network is told of the game

void FacebookManager::LogAppEvent(const std::string& name, std::optional<float> valueToSum, const Dictionary& parameters)
{
    if(IsAvailable()) network->LogAppEvent(name, valueToSum, parameters);
}

void FacebookManager::LogPurchase(double price, const std::string& currency, const Dictionary& parameters)
{
    if(IsAvailable()) network->LogPurchase(price, currency, parameters);
}

}
