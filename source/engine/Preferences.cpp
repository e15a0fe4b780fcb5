#include "engine/Preferences.h"
#include "engine/Files.h"
#include "engine/Json.h"

namespace engine {

Preferences preferences;

namespace {

FileTurns turns;

Files::Path File() { return Files::DataFolder() / "preferences.json"; }

void Write(const Files::Path& file, const Preferences::Stored& values, std::uint64_t turn)
{
    turns.Take(turn, [&] { Files::WriteAtomically(file, ToJson(values)); });
}

}

Preferences::Stored& Preferences::Values() const
{
    if(loaded) return values;
    auto text = Files::Exists(File()) ? Files::Read(File()) : "{}"; // one that is there but can't be read is never replaced
    loaded = true;
    try { values = FromJson<Stored>(text); }
    catch(const JsonError& failure) { // only a foreign hand can do this: what was written is always whole
        LogError("the preferences make no sense and are kept aside: {}", failure.what());
        Files::Write(File().string() + ".unreadable", text);
    }
    return values;
}

bool Preferences::HasKey(const std::string& key) const
{
    auto& all = Values();
    return all.ints.contains(key) || all.floats.contains(key) || all.texts.contains(key);
}

void Preferences::DeleteKey(const std::string& key)
{
    auto& all = Values();
    if(all.ints.erase(key) + all.floats.erase(key) + all.texts.erase(key)) changed = true;
}

void Preferences::DeleteAll()
{
    Values() = {};
    changed = true;
    Flush();
}

void Preferences::Save()
{
    if(changed && !std::exchange(saving, true)) SaveBeside().Forget();
}

Task<> Preferences::SaveBeside()
{
    struct Done { bool& saving; ~Done() { saving = false; } } done{saving};
    do {
        co_await EndOfFrame();
        if(!std::exchange(changed, false)) break;
        try { co_await OnWorker([file = File(), values = Values(), turn = turns.Next()] { Write(file, values, turn); }); }
        catch(const std::exception& failure) {
            LogError("the preferences aren't saved: {}", failure.what());
            changed = true;
            break;
        }
    } while(changed);
}

void Preferences::Flush()
{
    if(!changed && !saving) return;
    Write(File(), Values(), turns.Next());
    changed = false;
}

void Preferences::Reload()
{
    values = {};
    loaded = changed = saving = false;
}

}
