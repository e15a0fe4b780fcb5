#pragma once
#include "engine/Event.h"

namespace bingo {

using namespace engine;

class ITimeProvider;
class PlayFabManager;

// A list that the server keeps. Screens ask for a refresh, which happens at most once in each minUpdateInterval.
class ServerEntity : public Object {
public:
    ServerEntity(Ref<PlayFabManager> server, Ref<ITimeProvider> time, std::int64_t minUpdateInterval)
        : server(server), time(time), minUpdateInterval(minUpdateInterval) {}

    Event<> Connected; // whenever the server is connected again; then it is time to ask for the list
    Event<> Changed;

    bool IsConnected() const;
    bool WasUpdatedFromServer() const { return wasUpdated; } // since the last connection
    Task<bool> UpdateFromServer(); // false without an answer; calls in the meantime share the same request
    void Invalidate();

protected:
    virtual Task<bool> Refresh();
    bool IsDue() const;
    virtual Task<bool> MakeRequest() = 0; // for the whole list; true once it is here
    void OnConnected();

    Ref<PlayFabManager> server;
    Ref<ITimeProvider> time;

private:
    std::int64_t minUpdateInterval, lastUpdateTime = 0; // seconds
    bool wasUpdated = false;
    std::optional<Task<bool>> updating;
};

}
