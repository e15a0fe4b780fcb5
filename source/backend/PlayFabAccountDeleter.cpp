/*
 * Takes an account apart in a fixed order: it reads the links, removes those of devices, then
 * those of Facebook and Apple, and finally has the server delete the account. Each step waits for
 * the one before, and a failure other than a missing link stops the rest.
 */
#include "backend/PlayFabAccountDeleter.h"
#include "backend/Device.h"

namespace bingo {

using Error = GameServer::Error;
using Identity = GameServer::Identity;

Task<> PlayFabAccountDeleter::DeleteAccount()
{
    auto links = co_await requests->Call<std::map<Identity, std::string>>("GetAccountInfo", {},
        [](GameServer& server) { return server.GetAccountInfo(); });
    auto device = DeviceIdentity::GetDeviceId();
    bool isThisDevice = links[Identity::AndroidDevice] == device;
    for(auto kind : {Identity::AndroidDevice, Identity::IOSDevice, Identity::Custom}) if(!links[kind].empty()) co_await Unlink(kind, links[kind]);
    // This device's id is tried even when the account lists another one. If it wasn't linked,
    // Unlink lets that pass.
    if(!isThisDevice) co_await Unlink(Identity::AndroidDevice, device);
    for(auto kind : {Identity::Facebook, Identity::Apple}) if(!links[kind].empty()) co_await Unlink(kind, links[kind]);
    co_await requests->Execute("DeleteMyAccount");
}

// A link that is gone already is no failure. The identity isn't logged, since it opens the account.
Task<> PlayFabAccountDeleter::Unlink(Identity kind, std::string identity)
{
    auto isGone = [](Error error) {
        return error == Error::AccountNotLinked || error == Error::DeviceNotLinked || error == Error::CustomIdNotLinked
            || error == Error::IdentifierNotLinked;
    };
    try { co_await requests->Call<void>("Unlink", {}, [=](GameServer& server) { return server.Unlink(kind, identity); }, isGone); }
    catch(const GameServer::Failure& failure) { if(!isGone(failure.code)) throw; }
}

}
