#pragma once
#include "engine/Event.h"

namespace bingo {

using namespace engine;

class ITimeProvider;
class PlayFabManager;

// A list that the server keeps. The player's copy is refreshed when a screen asks for it, but not more often than it may be.
class ServerEntity : public Object {
public:
    ServerEntity(Ref<PlayFabManager> server, Ref<ITimeProvider> time, std::int64_t minUpdateInterval)
        : server(server), time(time), minUpdateInterval(minUpdateInterval) {}

    Event<> Connected; // each time that the server is there again: time to ask for the list
    Event<> Changed;

    bool IsConnected() const;
    bool WasUpdatedFromServer() const { return wasUpdated; } // since then
    Task<bool> UpdateFromServer(); // false: there was no answer. Another question meanwhile gets the same one
    void Invalidate();

protected:
    virtual Task<bool> Refresh();
    bool IsDue() const;
    virtual Task<bool> MakeRequest() = 0; // for all of it; true once it is here
    void OnConnected();

    Ref<PlayFabManager> server;
    Ref<ITimeProvider> time;

private:
    std::int64_t minUpdateInterval, lastUpdateTime = 0; // seconds
    bool wasUpdated = false;
    std::optional<Task<bool>> updating;
};

}
