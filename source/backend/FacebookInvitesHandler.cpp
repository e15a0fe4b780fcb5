/*
 * Takes the invitations from the login data at each connection and works them off in one
 * coroutine. For each, it makes the sender a friend, drops the invitation from the list and then
 * deletes it in the network. The list may be replaced during any wait, so the loop looks at it
 * afresh each round.
 */
#include "backend/FacebookInvitesHandler.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "backend/FacebookManager.h"
#include "backend/FriendsList.h"
#include "backend/PlayFabManager.h"
#include "core/Logger.h"
#include "model/Player.h"

namespace bingo {

void FacebookInvitesHandler::Start() { friends->Connected.Add(this, &FacebookInvitesHandler::OnConnected); }

void FacebookInvitesHandler::OnConnected()
{
    auto login = server->GetLoginData();
    facebookInvites = login && login->FacebookFields ? login->FacebookFields->FacebookInvites : std::vector<FacebookInvite>();
    // If a run is under way, it goes on with the new list, and a second one would handle
    // invitations twice.
    if(!processed) ProcessAll().Forget();
}

Task<> FacebookInvitesHandler::ProcessAll()
{
    processed = true;
    while(!facebookInvites.empty()) {
        // A copy, because a reference into the list could dangle after a wait.
        auto invite = facebookInvites.front();
        auto& id = invite.Data.SenderId;
        EventParameters parameters{{"playfab_id", id}, {"invite_id", invite.Id}};
        AnalyticEventsHelper::AddDaysParams(parameters);
        Analytic::SendEvent("fb_invite_start_processing", parameters);
        if(!co_await Befriend(id)) break; // tried again with the next sign-in
        // Removed by id, since the invitation may no longer be the first.
        std::erase_if(facebookInvites, [&](auto& other) { return other.Id == invite.Id; });

        std::string failure;
        try { Analytic::SendEvent("fb_invite_deleted", {{"playfab_id", id}, {"result", co_await FacebookManager::RemoveInvite(invite.Id)}}); }
        catch(const std::exception& reason) { failure = fmt::format("Failed to delete invite from Facebook {}", reason.what()); }
        // A failed deletion is reported and the loop goes on with the next invitation.
        if(!failure.empty()) Analytic::ReportError("error_fb_invite_delete", failure, "FACEBOOK");
    }
    processed = false;
}

Task<bool> FacebookInvitesHandler::Befriend(std::string playFabId)
{
    if(!co_await friends->UpdateFromServer()) co_return false;
    auto known = friends->TryGetFriend(playFabId);
    if(known && !known->IsOnlyFacebookFriend()) co_return true;
    auto sender = known ? std::optional(*known) : std::nullopt;
    if(!sender) {
        auto answer = co_await friends->LoadPlayerProfile(playFabId);
        // A wrong id can't succeed later, so it counts as done; other failures return false and
        // keep the invitation.
        if(!answer.Friend) co_return answer.IsWrongUserId;
        sender = answer.Friend;
    }
    auto answer = co_await friends->AddFriend(*sender);
    co_return answer.IsAdded;
}

}
