#pragma once
#include "engine/Event.h"

namespace engine {

// Small values that stay on the device, each of one type. An absent value, or one of another type, reads as the default. They
// lie in one file of the data folder, which only its owner may read. Setting a value writes nothing yet. Save writes on
// another thread, once for all calls in the meantime. Flush writes at once; the engine calls it when the game pauses or ends.
//
// A copy from the last start lies beside the file. It replaces whatever can't be read any more.
class Preferences {
public:
    int GetInt(const std::string& key, int otherwise = 0) const { return Find(Values().ints, key, otherwise); }
    float GetFloat(const std::string& key, float otherwise = 0) const { return Find(Values().floats, key, otherwise); }
    std::string GetString(const std::string& key, std::string otherwise = "") const { return Find(Values().texts, key, otherwise); }
    void SetInt(const std::string& key, int value) { Set(Values().ints, key, value); }
    void SetFloat(const std::string& key, float value) { Set(Values().floats, key, std::isfinite(value) ? value : 0); }
    void SetString(const std::string& key, std::string value) { Set(Values().texts, key, std::move(value)); }

    // For a text that holds more, such as a record. If the reader fails, the text is kept aside, with a line in the log under
    // the group, and the reader gets the earlier text, if there is one.
    void Read(const std::string& key, const std::function<void(const std::string&)>& reader, std::string_view group = "PREFERENCES");

    // This entry is set when something couldn't be read and its earlier value is back. It is deleted
    // after a comparison with a copy elsewhere.
    static constexpr auto WasMended = "WasMended";

    bool HasKey(const std::string& key) const;
    void DeleteKey(const std::string& key);
    void DeleteAll(); // with all copies of the file, at once and for good

    Event<> NotSaved; // the disk is full, say. The next save tries again
    void Save();
    void Flush();  // writes now; throws when it can't
    void Reload(); // forgets what isn't saved; the next reading opens the file of the data folder

    // Marks a key whose earlier value must never come back by itself, since the game would then hand something over
    // twice. To be called before anything is read.
    static bool NeverComesBack(const std::string& key);

    struct Stored { // what the file holds
        std::map<std::string, int> ints;
        std::map<std::string, float> floats;
        std::map<std::string, std::string> texts;
        bool operator==(const Stored&) const = default;
        bool Erase(const std::string& key) { return ints.erase(key) + floats.erase(key) + texts.erase(key) > 0; }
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
    void Mend(const std::string& text) const;
    Task<> SaveBeside();

    mutable Stored values, earlier; // `earlier` only when the file was damaged
    mutable bool loaded = false;
    bool changed = false, saving = false;
};
BOOST_DESCRIBE_STRUCT(Preferences::Stored, (), (ints, floats, texts))

extern Preferences preferences;

}
