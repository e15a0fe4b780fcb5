/*
 * Puts the group in front of each message and writes it to the engine's log as an error. The plain
 * and the formatted variants differ only in how they build the line, and long messages are cut up
 * and sent through LogError piece by piece.
 */
#include "core/Logger.h"
#include "core/ConfigurationManager.h"
#include "engine/Log.h"

namespace bingo {

void Logger::LogError(const std::string& message, const std::string& debugGroup)
{
    engine::Log::Write(engine::LogLevel::Error, FullLogMessage(message, debugGroup));
}

void Logger::LogErrorFormat(const std::string& message, const std::string& debugGroup, const Arguments& arguments)
{
    engine::Log::Write(engine::LogLevel::Error, FullLogMessageFormat(message, debugGroup, arguments));
}

void Logger::LogErrorLongMessage(std::string_view message, const std::string& debugGroup, std::size_t maxLength)
{
    std::vector<std::string> parts;
    // Runs at least once, so that an empty message still gives a line.
    do {
        auto part = engine::Utf16Start(message, maxLength);
        if(part.empty()) part = engine::Utf16Start(message, 2); // a character that counts twice
        parts.emplace_back(part);
        message.remove_prefix(part.size());
    } while(!message.empty());

    if(parts.size() == 1) return LogError(parts[0], debugGroup);
    // With a maxLength of 1000, 2500 plain letters become parts 1/3 to 3/3, the last with 500. The
    // limit covers the text alone; the part number and the group come on top.
    for(std::size_t i = 0; i < parts.size(); ++i) LogError(fmt::format("[PART {}/{}] {}", i + 1, parts.size(), parts[i]), debugGroup);
}

std::string Logger::FullLogMessage(const std::string& message, const std::string& debugGroup)
{
    return fmt::format("[{}] {}", debugGroup, message);
}

std::string Logger::FullLogMessageFormat(const std::string& message, const std::string& debugGroup, const Arguments& arguments)
{
    // The arguments are filled in before the group is added, so braces in a group's name stay as
    // they are.
    return FullLogMessage(engine::Format(message, arguments), debugGroup);
}

const LoggerConfiguration& Logger::LoggerConfiguration()
{
    // Loaded at the first call and kept for the run. The defaults used after a failure are kept
    // too, with no second attempt.
    static const auto configuration = [] {
        try { return ConfigurationManager<bingo::LoggerConfiguration>::LoadConfiguration(ConfigFilePath); }
        catch(const std::exception& failure) {
            engine::LogError("Error loading logger configuration: {}.", failure.what());
            return bingo::LoggerConfiguration();
        }
    }();
    return configuration;
}

}
