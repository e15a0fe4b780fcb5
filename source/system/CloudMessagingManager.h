#pragma once
#include "services/PushMessages.h"

namespace bingo {

using namespace engine;

// Handles the push messages that we send to a player: a gift, a correction of his balances, a text or a link. Messages of other
// senders change nothing.
class CloudMessagingManager : public Object {
public:
    void Start();
    static const std::string& DeviceId() { return deviceId; } // the address for messages to this device; empty before Start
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
    std::optional<Data> lastReceivedData; // handled already, in case the player opens its notification later
    std::int64_t lastTime = 0;
};

}
