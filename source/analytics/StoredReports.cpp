/*
 * Passes reports to a service, or keeps them in a list saved under a key until a host arrives. The
 * constructor reads back what an earlier run left, Tell sends or queues, and Open starts the
 * routine that empties the list.
 */
#include "analytics/StoredReports.h"
#include "core/PersistenceManager.h"
#include "engine/Log.h"

namespace bingo {

namespace { constexpr float SecondsBetween = 0.1f; }

StoredReports::StoredReports(std::string key, std::size_t most, Held<TellingService> service)
    : key(std::move(key)), most(most), service(std::move(service))
{
    auto stored = PersistenceManager::GetString(this->key, "");
    if(stored.empty()) return;
    try { waiting = FromJson<std::vector<Report>>(stored); }
    catch(const std::exception& failure) { LogInfo("{} can't be read and begins anew: {}", this->key, failure.what()); }
}

void StoredReports::Tell(Report report)
{
    if(IsOpen()) return service->Tell(report.kind, report.name, report.values);
    waiting.push_back(std::move(report));
    while(waiting.size() > most) waiting.erase(waiting.begin());
    Save();
}

void StoredReports::Open(Ref<Component> newHost)
{
    host = newHost;
    // A routine still at work goes on with the list. A second one would take reports from it in
    // between and break the pace.
    if(!waiting.empty() && (!sending || sending->IsDone())) sending = host->StartRoutine(SendWaiting());
}

Routine StoredReports::SendWaiting()
{
    while(!waiting.empty()) {
        auto report = std::move(waiting.front());
        waiting.erase(waiting.begin());
        service->Tell(report.kind, report.name, report.values);
        // Saved after the telling, so a crash between the two repeats a report at the next start
        // instead of losing it.
        Save();
        co_await Seconds(SecondsBetween);
    }
}

void StoredReports::Save()
{
    if(waiting.empty()) PersistenceManager::DeleteKey(key);
    else PersistenceManager::SetString(key, ToJson(waiting));
    PersistenceManager::Save(); // a crash must not take what explains it
}

}
