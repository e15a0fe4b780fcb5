/*
 * Limits how often a list is loaded and lets simultaneous callers share one request.
 */
#include "backend/ServerEntity.h"
#include "backend/PlayFabManager.h"
#include "core/ITimeProvider.h"

namespace bingo {

bool ServerEntity::IsConnected() const { return server->IsConnected(); }

Task<bool> ServerEntity::UpdateFromServer()
{
    // A finished task is replaced, a running one is handed to the new caller too.
    if(!updating || updating->IsDone()) updating = Refresh();
    return *updating;
}

bool ServerEntity::IsDue() const { return time->GetUtcTime() - lastUpdateTime >= minUpdateInterval; }

Task<bool> ServerEntity::Refresh()
{
    // Too early counts as success, without a request or a Changed event.
    if(!IsDue()) co_return true;
    if(!co_await MakeRequest()) co_return false;
    wasUpdated = true;
    lastUpdateTime = time->GetUtcTime();
    Changed();
    co_return true;
}

void ServerEntity::Invalidate()
{
    // Zero makes the next refresh due at once.
    lastUpdateTime = 0;
    wasUpdated = false;
}

void ServerEntity::OnConnected()
{
    Invalidate();
    Connected();
}

}
