#include "engine/Preferences.h"
#include "engine/Files.h"
#include "engine/Json.h"

namespace engine {

Preferences preferences;

namespace {

Files::Path File() { return Files::DataFolder() / "preferences.json"; }

// The disk is slow: a frame doesn't wait for it. A later state is never overwritten by an earlier one.
std::mutex writing;
std::uint64_t latestWritten = 0, latest = 0;

void Write(const Files::Path& file, const std::string& text, std::uint64_t number)
{
    std::scoped_lock lock(writing);
    if(number <= latestWritten) return;
    Files::WriteAtomically(file, text);
    latestWritten = number;
}

}

std::map<std::string, Preferences::Value>& Preferences::Values() const
{
    if(std::exchange(loaded, true)) return values;
    auto text = Files::TryRead(File());
    if(!text) return values;
    try {
        auto document = ParseJson(*text);
        for(auto& entry : document.as_object()) {
            auto& value = entry.value();
            std::string key(entry.key());
            if(value.is_string()) values[key] = std::string(value.get_string());
            else if(value.is_double()) values[key] = float(value.get_double());
            else values[key] = int(ReadInteger(value));
        }
    }
    catch(const std::exception& failure) { // only a foreign hand can do this: what was written is always whole
        LogError("the preferences can't be read and are kept aside: {}", failure.what());
        Files::Write(File().string() + ".unreadable", *text);
    }
    return values;
}

void Preferences::Set(const std::string& key, Value value)
{
    auto [stored, isNew] = Values().try_emplace(key, value);
    if(!isNew && stored->second == value) return;
    stored->second = std::move(value);
    changed = true;
}

bool Preferences::HasKey(const std::string& key) const { return Values().contains(key); }

void Preferences::DeleteKey(const std::string& key)
{
    if(Values().erase(key)) changed = true;
}

void Preferences::DeleteAll()
{
    Values().clear();
    changed = true;
    Flush();
}

void Preferences::Save()
{
    if(changed && !std::exchange(saving, true)) SaveLater().Forget();
}

Task<> Preferences::SaveLater()
{
    co_await EndOfFrame();
    saving = false;
    if(!std::exchange(changed, false)) co_return;
    try { co_await OnWorker([file = File(), text = Text(), number = ++latest] { Write(file, text, number); }); }
    catch(const std::exception& failure) {
        LogError("the preferences aren't saved: {}", failure.what());
        changed = true;
    }
}

void Preferences::Flush()
{
    saving = false;
    if(latest == 0 && !changed) return;
    Write(File(), Text(), ++latest);
    changed = false;
}

std::string Preferences::Text() const
{
    boost::json::object document;
    for(auto& [key, value] : Values())
        std::visit([&, &name = key](auto& held) { document[name] = JsonOf(held); }, value);
    return WriteJson(document);
}

void Preferences::Reload()
{
    values.clear();
    loaded = changed = saving = false;
}

}
