#pragma once
#include "engine/Task.h"
#include "services/TellingService.h"

namespace engine {

class Store;

// Follows the game's economy, and keeps a card of each player.
class GameAnalytics : public TellingService {
public:
    virtual void Start(const std::string& key, const std::string& userId, int level) = 0;
    virtual Task<std::string> GetUserId() = 0;
    virtual void SetUserId(const std::string& userId, bool isSamePlayer) = 0; // the same one under another name, or somebody else

    // ---- Subscriptions, which it follows in the store itself
    virtual void SetStore(Ref<Store> store) = 0;
    virtual Task<bool> NeedsSubscriptionHistory() = 0;
};

// Its stand-in on this machine is a notebook. It has missed no subscription, since nobody else sells any.
class LocalGameAnalytics : public GameAnalytics {
public:
    void Start(const std::string&, const std::string& newUserId, int) override { userId = newUserId; }
    Task<std::string> GetUserId() override { return Done(userId); }
    void SetUserId(const std::string& newUserId, bool) override { userId = newUserId; }
    void SetStore(Ref<Store>) override {}
    Task<bool> NeedsSubscriptionHistory() override { return Done(false); }
    void Tell(const std::string& kind, const std::string& name, const boost::json::object& values = {}) override
    {
        notebook->Tell(kind, name, values);
    }

private:
    Held<Notebook> notebook = New<Notebook>("game-analytics");
    std::string userId;
};

}
