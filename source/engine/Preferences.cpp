#include "engine/Preferences.h"
#include "engine/Codecs.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Raised.h"
#include <sstream>

namespace engine {

Preferences preferences;

namespace {

FileTurns turns;

enum class Version { Now, Earlier, Unreadable };

Files::Path File(Version version = Version::Now)
{
    static constexpr const char* Endings[] = {"", ".earlier", ".unreadable"};
    return Files::DataFolder() / fmt::format("preferences.json{}", Endings[int(version)]);
}

// The last line is a checksum of the others.
std::string SumOf(std::string_view text) { return fmt::format("\n//{:08x}", Crc32(text)); }

bool IsAsWritten(std::string_view text)
{
    auto end = text.rfind('\n');
    return end != std::string_view::npos && text.substr(end) == SumOf(text.substr(0, end));
}

void Write(const Files::Path& file, const Preferences::Stored& values, std::uint64_t turn)
{
    turns.Take(turn, [&] {
        auto text = ToJson(values, true);
        Files::WriteAtomically(file, text + SumOf(text));
    });
}

void KeepEarlier()
{
    std::error_code ignored;
    std::filesystem::copy_file(File(), File(Version::Earlier), std::filesystem::copy_options::overwrite_existing, ignored);
}

std::set<std::string>& KeysThatNeverComeBack()
{
    static std::set<std::string> keys;
    return keys;
}

void Take(const std::string& key, const Value& value, Preferences::Stored& into)
{
    int whole = 0;
    float real = 0;
    if(value.is_double()) ReadJson(value, real);
    else if(!value.is_string()) ReadJson(value, whole);
    into.Erase(key);
    if(value.is_double()) into.floats[key] = real;
    else if(value.is_string()) into.texts[key] = value.get_string();
    else into.ints[key] = whole;
}

// Reads every entry that can be read into the record. Each has a line of its own, so that a damaged one
// spoils no other. False when one is damaged.
bool Take(const std::string& text, Preferences::Stored& into)
{
    bool isSound = true;
    auto take = [&](const Dictionary& entries) {
        for(auto& entry : entries)
            try { Take(entry.key(), entry.value(), into); }
            catch(const JsonError&) { isSound = false; }
    };
    try {
        auto document = ParseJson(text);
        for(auto& kind : document.as_object()) take(kind.value().as_object());
        return isSound;
    }
    catch(const std::exception&) {}
    std::istringstream lines(text);
    for(std::string line; std::getline(lines, line);)
        try { take(ParseJson("{" + line + "}").as_object()); }
        catch(const JsonError&) {}
    return false;
}

}

// ---- Reading

bool Preferences::NeverComesBack(const std::string& key) { return KeysThatNeverComeBack().insert(key).second; }

Preferences::Stored& Preferences::Values() const
{
    if(loaded) return values;
    auto text = Files::Exists(File()) ? Files::Read(File()) : ""; // a file that can't be read is never replaced
    loaded = true;
    if(!IsAsWritten(text)) Mend(text);
    else if(Take(text, values)) KeepEarlier();
    return values;
}

void Preferences::Mend(const std::string& text) const
{
    Take(Files::TryRead(File(Version::Earlier)).value_or(""), earlier);
    auto whole = earlier;
    for(auto& key : KeysThatNeverComeBack()) earlier.Erase(key);
    values = earlier;
    bool isSound = Take(text, values);
    if(values == earlier) values = whole; // nothing can be read, or nothing has happened since
    if(isSound || values == Stored()) return;
    LogError("the preferences are damaged: what can't be read is as it was before");
    values.ints[WasMended] = true;
    try { Files::Write(File(Version::Unreadable), text); }
    catch(const std::runtime_error&) {}
}

void Preferences::Read(const std::string& key, const std::function<void(const std::string&)>& reader, std::string_view group)
{
    auto text = GetString(key);
    if(text.empty()) return;
    try { return reader(text); }
    catch(const std::exception& failure) { LogError("[{}] {} can't be read and is kept aside: {}", group, key, failure.what()); }
    SetInt(WasMended, true);
    SetString(key + "Unreadable", text);
    SetString(key, std::exchange(earlier.texts[key], ""));
    Read(key, reader, group);
}

bool Preferences::HasKey(const std::string& key) const
{
    auto& all = Values();
    return all.ints.contains(key) || all.floats.contains(key) || all.texts.contains(key);
}

void Preferences::DeleteKey(const std::string& key)
{
    if(Values().Erase(key)) changed = true;
}

void Preferences::DeleteAll()
{
    values = earlier = {};
    loaded = true;
    changed = false;
    turns.Take(turns.Next(), [] {
        for(auto version : {Version::Earlier, Version::Unreadable, Version::Now}) std::filesystem::remove(File(version));
    });
}

// ---- Writing

void Preferences::Save()
{
    if(changed && !saving) SaveBeside().Forget();
}

Task<> Preferences::SaveBeside()
{
    Raised isSaving(saving);
    do {
        co_await EndOfFrame();
        if(!std::exchange(changed, false)) break;
        try { co_await OnWorker([file = File(), values = Values(), turn = turns.Next()] { Write(file, values, turn); }); }
        catch(const std::exception& failure) {
            LogError("the preferences aren't saved: {}", failure.what());
            changed = true;
            NotSaved();
            break;
        }
    } while(changed);
}

void Preferences::Flush()
{
    if(changed || saving) Write(File(), Values(), turns.Next());
    changed = false;
    if(loaded && !Files::Exists(File(Version::Earlier))) KeepEarlier(); // at the end of the first run
}

void Preferences::Reload()
{
    values = earlier = {};
    loaded = changed = saving = false;
}

}
