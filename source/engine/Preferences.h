#pragma once
#include "engine/Event.h"

namespace engine {

// Small values that stay on the device, each of one kind. A value read as another kind, or absent, is the default.
// They lie in one file of the data folder, replaced whole and readable by its owner alone. Setting writes nothing
// yet. Save is cheap: it is done beside the game, once for all that asked in the meantime. Flush is the write itself,
// and the engine sees to it when the game pauses or ends.
//
// The file as it was at the last start stays beside it, and stands in for whatever can't be read any more.
class Preferences {
public:
    int GetInt(const std::string& key, int otherwise = 0) const { return Find(Values().ints, key, otherwise); }
    float GetFloat(const std::string& key, float otherwise = 0) const { return Find(Values().floats, key, otherwise); }
    std::string GetString(const std::string& key, std::string otherwise = "") const { return Find(Values().texts, key, otherwise); }
    void SetInt(const std::string& key, int value) { Set(Values().ints, key, value); }
    void SetFloat(const std::string& key, float value) { Set(Values().floats, key, std::isfinite(value) ? value : 0); }
    void SetString(const std::string& key, std::string value) { Set(Values().texts, key, std::move(value)); }

    // For a text that holds more, a record say. One that the reader fails at is kept aside, with a line in the log under the
    // group, and he gets the earlier one, if there is any.
    void Read(const std::string& key, const std::function<void(const std::string&)>& reader, std::string_view group = "PREFERENCES");

    // This entry says that something couldn't be read and is as it was before. It is deleted after a comparison with a copy
    // elsewhere.
    static constexpr auto WasMended = "WasMended";

    bool HasKey(const std::string& key) const;
    void DeleteKey(const std::string& key);
    void DeleteAll(); // with what was kept beside, at once and for good

    Event<> NotSaved; // the disk is full, say. The next save tries again
    void Save();
    void Flush();  // a failure is the caller's
    void Reload(); // forgets what isn't saved; the next reading opens the file of the data folder

    // What is handed over once, and would be again if an earlier value came back on its own. Said before anything is read.
    static bool NeverComesBack(const std::string& key);

    struct Stored { // the file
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

    mutable Stored values, earlier; // the second only when the file was damaged
    mutable bool loaded = false;
    bool changed = false, saving = false;
};
BOOST_DESCRIBE_STRUCT(Preferences::Stored, (), (ints, floats, texts))

extern Preferences preferences;

}
