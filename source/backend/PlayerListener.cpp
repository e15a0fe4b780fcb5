/*
 * Carries the player's changes to the server during a session, and the facts of the session into
 * his profile. Start subscribes to the events first and then writes what the sign-in has brought.
 * Changed fields only gather in changes; nothing leaves the device until SendChanges is called,
 * which uploads the containers they belong to. Several events start CheckPolicy, but it alone
 * decides whether the player may be asked now.
 */
#include "backend/PlayerListener.h"
#include "analytics/Analytic.h"
#include "backend/FriendData.h"
#include "backend/PlayerSynchronisation.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/BingoResourcesManager.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/TagConfigProvider.h"
#include "model/CountryCodes.h"
#include "model/Player.h"
#include "monetization/OffersConfiguration.h"
#include "monetization/OffersManager.h"
#include "system/PrivacyPolicyManager.h"

namespace bingo {

void PlayerListener::Start(bool canPause)
{
    canPauseGame = canPause;
    wasPublic = player->PersonalData().IsPublic;
    player->EntitiesChanged.Add(this, &PlayerListener::OnPlayerChanged);
    PrivacyPolicyManager::Instance()->PrivacyPolicyUpdated.Add(this, &PlayerListener::WriteConsent);
    BingoResourcesManager::Instance()->Changed.Add(this, &PlayerListener::OnTagConfigChanged);
    // Comes after the subscriptions, so that what it writes into the profile can reach
    // OnPlayerChanged.
    WriteSessionFacts();
    CheckPolicy().Forget();
}

void PlayerListener::SetCanPauseGame(bool value)
{
    // Only the step from false to true starts a check; setting true again does nothing.
    if(std::exchange(canPauseGame, value) != value && value) CheckPolicy().Forget();
}

// ---- What goes to the server

// When the player makes his profile public or private, its public parts are sent again with the new permission.
void PlayerListener::OnPlayerChanged(const PlayerFields& fields, bool)
{
    for(auto field : fields) changes.Add(field);
    if(std::exchange(wasPublic, player->PersonalData().IsPublic) == wasPublic) return;
    // These fields bring in the four containers that PlayFabManager::GetFriendInfo asks for.
    for(auto field : {PlayerField::Experience, PlayerField::PersonalData, PlayerField::Puzzles, PlayerField::Statistic}) changes.Add(field);
}

void PlayerListener::SendChanges()
{
    // The fields are taken out before the texts are made, so later changes wait for the next call.
    // The texts hold present values: if the coins change twice between two calls, only the last
    // amount is sent.
    auto data = converter.ToDictionary(player->Data(), std::exchange(changes, {}));
    if(!data.empty()) requests->Upload(data, PermissionOf(player->Data()));
}

// ---- What the session knows

void PlayerListener::WriteSessionFacts()
{
    // Read before CheckInactivityTime(), so that login keeps the date from before that call.
    login.LastActivityDateUtc = player->FormerActivityDateUtc();
    player->CheckInactivityTime();
    auto& personal = player->PersonalData();
    if(personal.CountryCode.empty()) FindCountry().Forget();
    WriteFacebookData();
    WriteConsent();
    CleanUpOffers();
    personal.AddDevice(PlayFabDeviceUtility::ThisDevice().Id);
    WriteTagConfig();
    personal.Set(&PersonalDataFields::AndroidAppVersion, Configuration::Instance().applicationVersion);
}

// A country that the player has chosen meanwhile stays.
Task<> PlayerListener::FindCountry()
{
    std::string country;
    try {
        auto profile = co_await requests->Call<GameServer::PlayerProfile>("GetPlayerProfile", {{"PlayFabId", login.PlayFabId}},
            [id = login.PlayFabId](GameServer& server) { return server.GetPlayerProfile(id); });
        if(!profile.Locations.empty()) country = profile.Locations.front();
    }
    catch(const std::exception&) { co_return; } // the session tries again
    // A profile without locations gives CountryCodes::Unknown. A failed request has returned above
    // without writing, so the code stays empty and the next start asks again.
    if(auto& personal = player->PersonalData(); personal.CountryCode.empty())
        personal.Set(&PersonalDataFields::CountryCode, country.empty() ? CountryCodes::Unknown : country);
}

void PlayerListener::WriteFacebookData()
{
    // After a dialog the flag follows the way of signing in, so it can be cleared here too. Any
    // other sign-in leaves it alone.
    if(login.FromDialog) player->SetConnectedToFacebook(login.LoginWithFacebook);
    if(!player->ConnectedToFacebook() || !login.FacebookFields || login.FacebookFields->FacebookData.IsEmpty()) return;
    auto& data = login.FacebookFields->FacebookData;
    // Has to come before SetFacebookData, which ends the empty state that marks a first
    // connection.
    if(player->FacebookData().IsEmpty()) Analytic::FacebookConnect();
    player->SetFacebookData(data);
    auto& personal = player->PersonalData();
    // Without a dialog, a player who uses his guest avatar keeps it, and his name stays as well.
    if(login.FromDialog || personal.CurrentAvatar != personal.GuestAvatar) personal.Set(&PersonalDataFields::CurrentAvatar, data.PictureUrl);
    if(login.FromDialog) personal.SetName(data.Name, false);
}

void PlayerListener::WriteConsent()
{
    auto& policy = PrivacyPolicyManager::Instance()->Data();
    player->Statistic().AddPrivacyPolicyConsent(policy.GDPRConsentLog, policy.PrivacyPolicyVersion);
}

// Deletes old entries from the offers' database.
void PlayerListener::CleanUpOffers()
{
    auto& limits = GameContext::BingoConfig->Get<OffersConfiguration>();
    auto offers = OffersManager::Instance();
    // Without an offers manager there are no numbers, and the statistic in the profile stays as it
    // was.
    auto left = offers ? offers->CleanUp(limits.DatabaseMinItemsToCleanup, limits.DatabaseMaxItemsAfterCleanup) : std::nullopt;
    if(!left) return Analytic::SendEvent("db_statistic_is_null");
    player->Statistic().Set(&PlayerStatisticFields::DatabaseStatistic, left);
    Analytic::SendEvent("database_statistic", {{"offers", left->Offers}, {"purchases", left->Purchases}, {"sessions", left->Sessions}});
}

void PlayerListener::WriteTagConfig()
{
    if(auto& loaded = BingoResourcesManager::Instance()->Provider().LoadedConfigData())
        player->PersonalData().SetTagConfig(loaded->Description, loaded->ConfigFile);
}

void PlayerListener::OnTagConfigChanged()
{
    WriteTagConfig();
    CheckPolicy().Forget();
}

// Waits until the new scene is there, since the question would close with the old one.
Task<> PlayerListener::CheckPolicy()
{
    co_await Until([] { return !ScenesManager::Instance()->IsLoading(); });
    // Read after the wait, since it can change meanwhile. A check that is skipped here is made up
    // for when SetCanPauseGame(true) starts another.
    if(canPauseGame) PrivacyPolicyManager::Instance()->CheckConfigVersion(player->Statistic().PrivacyPolicyVersion);
}

}
