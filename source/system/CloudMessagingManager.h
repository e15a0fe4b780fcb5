#pragma once
#include "services/PushMessages.h"

namespace bingo {

using namespace engine;

// What the fair's own office sends to a player: a gift, a correction of what he owns, a few words, a link. Nobody else's messages
// change anything.
class CloudMessagingManager : public Object {
public:
    void Start();
    static const std::string& DeviceId() { return deviceId; } // by which messages find this device; empty before
    std::int64_t LastCloudMessagingTime() const { return lastTime; } // Unix seconds; 0 before

private:
    using Data = std::map<std::string, std::string>;

    void InitializeMessagingService();
    void OnRegistered(const std::string& id) { deviceId = id; }
    void OnRegistrationFailed(const std::string& error);
    void OnReceived(const PushMessages::Message& message);
    void OnInvisibleReceived(const PushMessages::Message& message);
    void OnOpened(const PushMessages::Message& message);

    void Receive(const PushMessages::Message& message);
    void HandleNotification(const Data& data);
    static void ApplyAdditionalData(const Data& data);
    static void ShowMessageBox(const Data& data);

    inline static std::string deviceId;
    std::optional<Data> lastReceivedData; // acted on already, should the player open its notice later
    std::int64_t lastTime = 0;
};

}
