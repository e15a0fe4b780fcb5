#pragma once
#include "core/Logger.h"
#include "engine/MessagePack.h"

namespace bingo {

// Reads and writes the records of files that are kept as MessagePack. A failure is logged and thrown on.
class MessagePackDataSerializer {
public:
    template<class T> static std::string Serialize(const T& record)
    {
        return Guarded("MessagePack serialization failed: ", [&] { return engine::ToMessagePack(record); });
    }
    template<class T> static std::optional<T> Deserialize(std::string_view bytes) // nothing when nothing was written
    {
        return Guarded("MessagePack deserialization failed: ", [&] { return engine::FromMessagePack<T>(bytes); });
    }

private:
    static auto Guarded(const char* failed, const auto& work)
    {
        try { return work(); }
        catch(const std::exception& failure) {
            Logger::LogError(failed + std::string(failure.what()));
            throw;
        }
    }
};

}
