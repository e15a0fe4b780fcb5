#pragma once
#include "engine/Component.h"
#include "services/TellingService.h"

namespace bingo {

using namespace engine;

struct Report {
    std::string kind, name;
    boost::json::object values;
};
BOOST_DESCRIBE_STRUCT(Report, (), (kind, name, values))

// What a service can't hear yet, since it doesn't know the player. It waits on the device, also over a restart, and follows in
// its order, ten reports a second; what comes meanwhile waits behind it.
class StoredReports : public Object {
public:
    StoredReports(std::string key, std::size_t most, Held<TellingService> service); // of more than that, the oldest go
    void Tell(Report report);
    void Open(Ref<Component> newHost); // the service knows the player
    bool IsOpen() const { return host && waiting.empty(); }

private:
    Routine SendWaiting();
    void Save();

    std::string key;
    std::size_t most;
    Held<TellingService> service;
    std::vector<Report> waiting;
    Ref<Component> host;
    RoutineHandle sending;
};

}
