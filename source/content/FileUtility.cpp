/*
 * Writes a file on a worker; cancellation passes through unreported, while any other failure is
 * reported and then thrown on to the caller.
 */
#include "content/FileUtility.h"
#include "analytics/Analytic.h"

namespace bingo {

using namespace engine;

Task<> FileUtility::WriteAllBytesAsync(Files::Path path, std::string bytes)
{
    try { co_await OnWorker([path, bytes = std::move(bytes)] { Files::WriteAtomically(path, bytes); }); }
    catch(const Cancelled&) { throw; }
    catch(...) {
        Analytic::ReportError("error_file_write", fmt::format("Error writing file {}:", path.string()), "CACHE");
        throw;
    }
}

}
