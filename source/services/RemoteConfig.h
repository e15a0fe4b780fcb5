#pragma once
#include "engine/Task.h"

namespace engine {

// Single values that the makers of a game can change from afar.
class RemoteConfig : public Object {
public:
    virtual bool IsProvided() const = 0; // false: there is nothing to fetch
    virtual Task<> Fetch() = 0;    // never from a cache
    virtual Task<> Activate() = 0; // what was fetched holds from now on
    virtual std::vector<std::string> Keys() const = 0;
    virtual std::string Text(const std::string& key) const = 0;
};

// Its stand-in on this machine: the values lie in the file remote-config.json of the data folder, if there is one.
class LocalRemoteConfig : public RemoteConfig {
public:
    bool IsProvided() const override;
    Task<> Fetch() override;
    Task<> Activate() override;
    std::vector<std::string> Keys() const override;
    std::string Text(const std::string& key) const override;

private:
    std::map<std::string, std::string> fetched, active;
};

}
