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

// Reports for a service that doesn't know the player yet. They wait on the device, also over a restart. Then they are sent in
// their order, ten a second, and new ones wait behind them.
class StoredReports : public Object {
public:
    StoredReports(std::string key, std::size_t most, Held<TellingService> service); // beyond `most`, the oldest are dropped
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
