/*
 * Passes reads straight to the engine's preferences and lets writes through only while a shared
 * flag is off. Blocked writes, deletions and saves return silently, so callers can't tell that
 * nothing was stored.
 */
#pragma once
#include "engine/Preferences.h"

namespace bingo {

// The door to the preferences on this device. After an account is deleted it stays shut for the rest of the run: whatever is
// still written then goes nowhere.
class PersistenceManager {
public:
    // The default goes in as 1 or 0, matching what SetBool stores.
    static bool GetBool(const std::string& key, bool otherwise) { return engine::preferences.GetInt(key, otherwise) > 0; }
    static int GetInt(const std::string& key, int otherwise) { return engine::preferences.GetInt(key, otherwise); }
    static std::int64_t GetLong(const std::string& key, std::int64_t otherwise);
    static float GetFloat(const std::string& key, float otherwise) { return engine::preferences.GetFloat(key, otherwise); }
    static std::string GetString(const std::string& key, const std::string& otherwise) { return engine::preferences.GetString(key, otherwise); }
    static bool HasKey(const std::string& key) { return engine::preferences.HasKey(key); }

    // Has no check of its own, since SetInt makes it; SetLong relies on SetString in the same way.
    static void SetBool(const std::string& key, bool value) { SetInt(key, value); }
    static void SetInt(const std::string& key, int value) { if(!isWriteBlocked) engine::preferences.SetInt(key, value); }
    // Kept as decimal text, so it has to be read with GetLong.
    static void SetLong(const std::string& key, std::int64_t value) { SetString(key, std::to_string(value)); }
    static void SetFloat(const std::string& key, float value) { if(!isWriteBlocked) engine::preferences.SetFloat(key, value); }
    static void SetString(const std::string& key, const std::string& value) { if(!isWriteBlocked) engine::preferences.SetString(key, value); }
    static void DeleteKey(const std::string& key) { if(!isWriteBlocked) engine::preferences.DeleteKey(key); }
    static void Save() { if(!isWriteBlocked) engine::preferences.Save(); }

    static void BlockWriteAndDeleteAll();
    // Passing false opens writing again, but brings back nothing that was deleted.
    static void SetIsWriteBlocked(bool value) { isWriteBlocked = value; }

private:
    // Lives in memory only, so each run starts with writing allowed.
    inline static bool isWriteBlocked = false;
};

}
