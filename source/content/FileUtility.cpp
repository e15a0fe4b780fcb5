#include "content/FileUtility.h"
#include "analytics/Analytic.h"
#include "core/Logger.h"

namespace bingo {

using namespace engine;

Task<> FileUtility::WriteAllBytesAsync(Files::Path path, std::string bytes)
{
    try { co_await OnWorker([path, bytes = std::move(bytes)] { Files::WriteAtomically(path, bytes); }); }
    catch(const Cancelled&) { throw; }
    catch(...) {
        auto failure = std::current_exception();
        Logger::LogError(fmt::format("Error writing file {}: {}", path.string(), Describe(failure)), "CACHE");
        Analytic::SendError("error_file_write", failure);
        throw;
    }
}

}
