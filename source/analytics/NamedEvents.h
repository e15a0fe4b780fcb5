/*
 * Reduces calls of both analytics interfaces to one function, Log, so that a service which takes
 * named events has little else to write. Calls that aren't overridden here, such as Purchase or
 * LevelUp, do nothing until the derived service overrides them.
 */
#pragma once
#include "analytics/IBingoAnalytic.h"

namespace bingo {

// For services that take events by their names. Most events have the same name and values in each of them.
class NamedEvents : public engine::Object, public IBingoAnalytic, public IBingoAnalyticAdvanced {
public:
    void SendEvent(const std::string& name, const EventParameters& parameters) override { Log(name, parameters); }
    // The id itself becomes the event's name. Nothing here remembers earlier ids, so a second call
    // logs the event again.
    void SendUniqueEvent(const std::string& id) override { Log(id, {}); }
    void FirstInteraction() override { Log("first_interaction", {}); }
    void LevelStart(const std::string& levelName, const std::string& type, std::int64_t balanceCoins) override;
    void LevelQuit(const std::string& levelName, const std::string& type, std::int64_t balanceCoins) override;
    void InitiatedCheckout(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price) override;
    void PurchaseCancelled(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price) override;
    void AdTimeOut(bool rewarded, const std::string& advertisingNetwork) override;

protected:
    virtual void Log(const std::string& name, const EventParameters& parameters) = 0;
    static EventParameters Of(const CurrencyAmounts& amounts, const std::string& prefix = "");
};

}
