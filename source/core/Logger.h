#pragma once
#include "engine/Format.h"

namespace bingo {

enum class DebugLevel { All, ErrorsAndWarnings, Errors };
BOOST_DESCRIBE_ENUM(DebugLevel, All, ErrorsAndWarnings, Errors)

struct LogGroup {
    std::string Name;
    bool IsActive = false;
    bool operator<(const LogGroup& other) const { return Name < other.Name; }
};
BOOST_DESCRIBE_STRUCT(LogGroup, (), (Name, IsActive))

struct LoggerConfiguration {
    bingo::DebugLevel DebugLevel = bingo::DebugLevel::All;
    std::vector<LogGroup> LogGroups{{"UNGROUPED", true}};
};
BOOST_DESCRIBE_STRUCT(LoggerConfiguration, (), (DebugLevel, LogGroups))

// The game's log. Each line begins with a group: "[PLAY_FAB] no answer". Only errors are written. Any thread may
// write, and a failure to do so is never thrown.
class Logger {
public:
    using Arguments = std::vector<engine::FormatValue>; // for "{0}"

    static void LogError(const std::string& message, const std::string& debugGroup = "UNGROUPED");
    static void LogErrorFormat(const std::string& message, const std::string& debugGroup, const Arguments& arguments);
    static void LogErrorLongMessage(std::string_view message, const std::string& debugGroup, std::size_t maxLength); // in pieces

    static std::string FullLogMessage(const std::string& message, const std::string& debugGroup);
    static std::string FullLogMessageFormat(const std::string& message, const std::string& debugGroup, const Arguments& arguments);

    // ---- What ships as Configuration/loggerConfig. It can be read, but it doesn't change the rules above.
    static constexpr auto ConfigFilePath = "loggerConfig";
    static const bingo::LoggerConfiguration& LoggerConfiguration();
};

}
