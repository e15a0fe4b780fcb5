#pragma once
#include "engine/Json.h"
#include "engine/Object.h"
#include <fstream>

namespace engine {

// A service that hears what happens in the game: analytics, attribution, crash reports. What it is told has a kind ("event",
// "property"), a name, and values.
class TellingService : public Object {
public:
    virtual void Tell(const std::string& kind, const std::string& name, const boost::json::object& values = {}) = 0;
};

// Its stand-in on this machine: a file of the data folder in which a developer reads the session, a line for each thing.
// It begins anew with each run.
class Notebook : public TellingService {
public:
    explicit Notebook(std::string service) : service(std::move(service)) {}
    void Tell(const std::string& kind, const std::string& name, const boost::json::object& values = {}) override;

private:
    static constexpr std::streamoff LargestFile = 8 << 20;
    std::string service;
    std::ofstream file;
};

}
