/*
 * Reads 64-bit numbers back from the text that SetLong stores, and wipes the preferences.
 */
#include "core/PersistenceManager.h"
#include "engine/Json.h"

namespace bingo {

std::int64_t PersistenceManager::GetLong(const std::string& key, std::int64_t otherwise)
{
    auto text = GetString(key, "");
    try { return text.empty() ? otherwise : engine::ReadInteger(boost::json::value(text)); }
    catch(const engine::JsonError&) { return otherwise; }
}

void PersistenceManager::BlockWriteAndDeleteAll()
{
    // Shut first; the wipe then goes straight to the engine, past the block.
    isWriteBlocked = true;
    engine::preferences.DeleteAll();
}

}
