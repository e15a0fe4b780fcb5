#include "analytics/Analytic.h"
#include "engine/Log.h"
#include "model/Player.h"

namespace bingo {

void Analytic::SetServices(std::vector<engine::Held<IBingoAnalytic>> newServices) { services = std::move(newServices); }

template<class Call> void Analytic::ForEach(const std::string& name, const Call& call)
{
    for(auto& service : services) {
        try { call(*service); }
        catch(...) { engine::LogWarning("[ANALYTIC] Failed to send event {} {}", name, engine::Describe(std::current_exception())); }
    }
}

void Analytic::SendEvent(const std::string& name, const EventParameters& parameters)
{
    ForEach(name, [&](IBingoAnalytic& service) { service.SendEvent(name, parameters); });
}

void Analytic::SendError(const std::string& name, const std::exception_ptr& failure)
{
    ForEach(name, [&](IBingoAnalytic& service) { service.SendError(name, failure); });
}

void Analytic::SendBugsnagEvent(const std::string& name, const EventParameters& parameters)
{
    ForEach(name, [&](IBingoAnalytic& service) { service.LeaveBreadcrumb(name, parameters); });
}

void Analytic::ItemAcquired(const std::string& context, std::int64_t amount, const std::string& item, std::int64_t balance, bool realMoney,
    const std::string& type)
{
    if(context.empty()) return;
    IBingoAnalytic::Acquisition acquisition{context, amount, item, balance, realMoney, type};
    if(auto player = Player::Instance(); player && player->IsInitialized()) {
        acquisition.day = player->Statistic().GetCurrentDay();
        acquisition.level = player->Experience().Level;
        acquisition.levelVIP = player->Experience().LevelVIP;
    }
    ForEach(item, [&](IBingoAnalytic& service) { service.ItemAcquired(acquisition); });
}

void Analytic::VirtualCurrencyPayment(const std::string& purchaseId, const std::string& product, int amountOfProducts, int price,
    const std::string& currency)
{
    ForEach(purchaseId, [&](IBingoAnalytic& service) {
        service.VirtualCurrencyPayment(purchaseId, product, amountOfProducts, price, currency);
    });
}

}
