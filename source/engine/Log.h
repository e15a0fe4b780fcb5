#pragma once
#include "engine/Common.h"

namespace engine {

enum class LogLevel { Info, Warning, Error };

// The engine's log. Any thread may write; a line goes to standard error and to the listener.
// The listener of a test sees what the player never should.
class Log {
public:
    using Listener = std::function<void(LogLevel, const std::string&)>;
    static void Write(LogLevel level, const std::string& line);
    static Listener SetListener(Listener listener); // returns the former one
    static void SetLeast(LogLevel level); // lines below this level aren't written
};

template<class... Args> void LogInfo(fmt::format_string<Args...> text, Args&&... args)
{
    Log::Write(LogLevel::Info, fmt::format(text, std::forward<Args>(args)...));
}
template<class... Args> void LogWarning(fmt::format_string<Args...> text, Args&&... args)
{
    Log::Write(LogLevel::Warning, fmt::format(text, std::forward<Args>(args)...));
}
template<class... Args> void LogError(fmt::format_string<Args...> text, Args&&... args)
{
    Log::Write(LogLevel::Error, fmt::format(text, std::forward<Args>(args)...));
}

// What a caught failure says.
std::string Describe(const std::exception_ptr& failure);

}
