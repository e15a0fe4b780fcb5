#pragma once
#include "engine/Object.h"

namespace bingo {

enum class CardType;

// What an event carries: texts, numbers and switches.
using EventParameters = boost::json::object;

// A service that wants to hear what happens in the game. It takes part in what it has its own version of.
class IBingoAnalytic {
public:
    virtual ~IBingoAnalytic() = default;

    virtual void SendEvent(const std::string& /*name*/, const EventParameters& /*parameters*/) {}
    virtual void SendError(const std::string& /*name*/, const std::exception_ptr& /*failure*/) {}
    virtual void LeaveBreadcrumb(const std::string& /*name*/, const EventParameters& /*parameters*/) {}

    struct Acquisition {
        std::string context; // where it came from
        std::int64_t amount = 0;
        std::string item;
        std::int64_t balance = 0;
        bool realMoney = false;
        std::string type;    // of the item, when there are several
        int day = -1, level = -1, levelVIP = -1; // of the player; unknown before he is there
    };
    virtual void ItemAcquired(const Acquisition& /*acquisition*/) {}
    virtual void VirtualCurrencyPayment(const std::string& /*purchaseId*/, const std::string& /*product*/, int /*amountOfProducts*/,
        int /*price*/, const std::string& /*currency*/) {}
};

// The one door through which the game tells what happens. Each service hears it in its turn; a service that fails
// harms neither the game nor the others, and without any service nothing happens.
class Analytic {
public:
    static void SetServices(std::vector<engine::Held<IBingoAnalytic>> services);

    static void SendEvent(const std::string& name, const EventParameters& parameters = {});
    static void SendError(const std::string& name, const std::exception_ptr& failure);
    static void SendBugsnagEvent(const std::string& name, const EventParameters& parameters = {}); // what a crash report tells of the time before

    // Money and things. Nothing is told of what came from nowhere: an empty context.
    static void ItemAcquired(const std::string& context, std::int64_t amount, const std::string& item, std::int64_t balance, bool realMoney,
        const std::string& type = "");
    static void VirtualCurrencyPayment(const std::string& purchaseId, const std::string& product, int amountOfProducts, int price,
        const std::string& currency);

private:
    template<class Call> static void ForEach(const std::string& name, const Call& call);
    static inline std::vector<engine::Held<IBingoAnalytic>> services;
};

}
