/*
 * Sends log lines to standard error and to one listener under a single lock, so that lines from
 * several threads don't mix.
 */
#include "engine/Log.h"
#include <cstdio>
#include <mutex>

namespace engine {

namespace {
std::recursive_mutex mutex; // a listener may log
Log::Listener listener;
LogLevel least = LogLevel::Info;
}

void Log::Write(LogLevel level, const std::string& line)
{
    static constexpr const char* Names[] = {"info", "warning", "error"};
    std::scoped_lock lock(mutex);
    if(level >= least) {
        auto text = fmt::format("{}: {}\n", Names[int(level)], line);
        std::fwrite(text.data(), 1, text.size(), stderr); // on a full disk it is lost, and the game goes on
    }
    // The listener also gets the lines below the least level.
    if(listener) listener(level, line);
}

Log::Listener Log::SetListener(Listener next)
{
    std::scoped_lock lock(mutex);
    return std::exchange(listener, std::move(next));
}

void Log::SetLeast(LogLevel level)
{
    std::scoped_lock lock(mutex);
    least = level;
}

// Rethrowing is the way to look inside an exception_ptr. It must hold an exception: rethrowing a
// null one is undefined.
std::string Describe(const std::exception_ptr& failure)
{
    try { std::rethrow_exception(failure); }
    catch(const std::exception& known) { return known.what(); }
    catch(...) { return "unknown failure"; }
}

}
