/*
 * Finds an update by comparing the version stored at the last save with the current one, which
 * SaveVersion does before it overwrites the former, as afterwards the two are equal.
 */
#include "core/UpdateUtilities.h"
#include "core/PersistenceManager.h"
#include <charconv>

namespace bingo {

namespace {

constexpr auto VersionKey = "previous_version";

std::vector<int> PartsOf(std::string_view version)
{
    std::vector<int> parts;
    for(auto rest = version;;) {
        auto part = rest.substr(0, rest.find('.'));
        int number = -1;
        auto [end, failure] = std::from_chars(part.data(), part.data() + part.size(), number);
        // Each part must be digits to its end: "1.2b", "1..2" and "1.2." all stop here, the last
        // because an empty part follows its dot.
        if(failure != std::errc() || end != part.data() + part.size() || number < 0) break;
        parts.push_back(number);
        if(part.size() < rest.size()) rest.remove_prefix(part.size() + 1);
        else if(parts.size() >= 2 && parts.size() <= 4) return parts;
        else break;
    }
    throw std::invalid_argument(fmt::format("\"{}\" is no version", version));
}

}

bool UpdateUtilities::IsLowerVersion(const std::string& version, const std::string& than) { return PartsOf(version) < PartsOf(than); }

bool UpdateUtilities::IsUpdate(const std::string& applicationVersion)
{
    // Without a stored version the default is the current one, which isn't lower than itself, so a
    // first run is no update.
    try { return IsLowerVersion(PersistenceManager::GetString(VersionKey, applicationVersion), applicationVersion); }
    catch(const std::invalid_argument&) { return false; } // a damaged version tells nothing
}

void UpdateUtilities::SaveVersion(const std::string& applicationVersion)
{
    if(IsUpdate(applicationVersion)) formerVersion = PersistenceManager::GetString(VersionKey, "");
    PersistenceManager::SetString(VersionKey, applicationVersion);
}

std::string UpdateUtilities::TakeFormerVersion() { return std::exchange(formerVersion, ""); }

}
