/*
 * Provides the game's one message object, whose Start posts a local registration; the posted
 * function holds the object until it has run.
 */
#include "services/PushMessages.h"
#include "engine/Platform.h"
#include "engine/Task.h"

namespace engine {

Held<PushMessages>& PushMessages::Instance()
{
    static Held<PushMessages> messages = New<LocalPushMessages>();
    return messages;
}

void LocalPushMessages::Start(const ServiceProject&)
{
    loop.Post([self = Held<LocalPushMessages>(this)] { self->Registered("local-" + Platform::DeviceId()); });
}

}
