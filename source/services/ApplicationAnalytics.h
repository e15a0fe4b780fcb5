#pragma once
#include "engine/Task.h"
#include "services/ServiceProject.h"
#include "services/TellingService.h"

namespace engine {

// Counts what all players of a game do. Before it is told anything, it checks whether the device supports it.
class ApplicationAnalytics : public TellingService {
public:
    static constexpr auto Available = "Available";
    virtual void Start(const ServiceProject& project) = 0;
    virtual Task<std::string> CheckDependencies() = 0; // Available, or what stands in the way
};

// Its stand-in on this machine, a notebook, needs nothing.
class LocalApplicationAnalytics : public ApplicationAnalytics {
public:
    void Start(const ServiceProject&) override {}
    Task<std::string> CheckDependencies() override { co_await NextFrame(); co_return Available; }
    void Tell(const std::string& kind, const std::string& name, const boost::json::object& values = {}) override
    {
        notebook->Tell(kind, name, values);
    }

private:
    Held<Notebook> notebook = New<Notebook>("application-analytics");
};

}
