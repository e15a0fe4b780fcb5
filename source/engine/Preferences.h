#pragma once
#include "engine/Task.h"

namespace engine {

// Small values that stay on the device, each of one kind. A value read as another kind, or absent, is the default.
// They lie in one file of the data folder, replaced whole and readable by its owner alone. Setting writes nothing
// yet. Save is cheap: it is done beside the game, once for all that asked in the meantime. Flush is the write itself,
// and the engine sees to it when the game pauses or ends.
class Preferences {
public:
    int GetInt(const std::string& key, int otherwise = 0) const { return Find(Values().ints, key, otherwise); }
    float GetFloat(const std::string& key, float otherwise = 0) const { return Find(Values().floats, key, otherwise); }
    std::string GetString(const std::string& key, std::string otherwise = "") const { return Find(Values().texts, key, otherwise); }
    void SetInt(const std::string& key, int value) { Set(Values().ints, key, value); }
    void SetFloat(const std::string& key, float value) { Set(Values().floats, key, std::isfinite(value) ? value : 0); }
    void SetString(const std::string& key, std::string value) { Set(Values().texts, key, std::move(value)); }

    bool HasKey(const std::string& key) const;
    void DeleteKey(const std::string& key);
    void DeleteAll(); // and flushes

    void Save();
    void Flush();  // a failure is the caller's
    void Reload(); // forgets what isn't saved; the next reading opens the file of the data folder

    struct Stored { // the file
        std::map<std::string, int> ints;
        std::map<std::string, float> floats;
        std::map<std::string, std::string> texts;
    };

private:
    template<class T> static T Find(const std::map<std::string, T>& all, const std::string& key, const T& otherwise)
    {
        auto found = all.find(key);
        return found == all.end() ? otherwise : found->second;
    }
    template<class T> void Set(std::map<std::string, T>& all, const std::string& key, T value)
    {
        auto found = all.find(key);
        if(found != all.end() && found->second == value) return;
        DeleteKey(key);
        all.emplace(key, std::move(value));
        changed = true;
    }
    Stored& Values() const;
    Task<> SaveBeside();

    mutable Stored values;
    mutable bool loaded = false;
    bool changed = false, saving = false;
};
BOOST_DESCRIBE_STRUCT(Preferences::Stored, (), (ints, floats, texts))

extern Preferences preferences;

}
