#pragma once
#include "engine/Task.h"

namespace engine {

// Small values that stay on the device, each of one kind. A value read as another kind, or absent, is the default.
// They lie in one file of the data folder, replaced whole and readable by its owner alone. Setting writes nothing
// yet; Save is cheap, since all saves of a frame are one write, and Flush is the write itself.
class Preferences {
public:
    int GetInt(const std::string& key, int otherwise = 0) const { return Get(key, otherwise); }
    float GetFloat(const std::string& key, float otherwise = 0) const { return Get(key, otherwise); }
    std::string GetString(const std::string& key, std::string otherwise = "") const { return Get(key, std::move(otherwise)); }
    void SetInt(const std::string& key, int value) { Set(key, value); }
    void SetFloat(const std::string& key, float value) { Set(key, value); }
    void SetString(const std::string& key, std::string value) { Set(key, std::move(value)); }

    bool HasKey(const std::string& key) const;
    void DeleteKey(const std::string& key);
    void DeleteAll(); // and saves

    void Save();  // by the end of this frame
    void Flush(); // now: before a purchase, on pause, at the end
    void Reload(); // forgets what isn't saved; the next reading opens the file of the data folder

private:
    using Value = std::variant<int, float, std::string>;
    template<class T> T Get(const std::string& key, T otherwise) const
    {
        auto found = Values().find(key);
        auto value = found == Values().end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : otherwise;
    }
    void Set(const std::string& key, Value value);
    std::string Text() const;
    Task<> SaveLater();
    std::map<std::string, Value>& Values() const;

    mutable std::map<std::string, Value> values;
    mutable bool loaded = false;
    bool changed = false, saving = false;
};

extern Preferences preferences;

}
