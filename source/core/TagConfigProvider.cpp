/*
 * Keeps the tag configuration in force and replaces it with a downloaded one. The constructor
 * takes the cached text if the checker accepts it, else the shipped files. LoadConfig fetches the
 * remote values, ChooseConfig picks the entry for this player, and Download unpacks its file and
 * hands the text to Apply, which checks, stores and announces it. The stored key and the cache
 * file belong together: the key names the file whose text the cache holds, and without the key the
 * shipped configuration counts.
 */
#include "core/TagConfigProvider.h"
#include "analytics/Analytic.h"
#include "core/Configuration.h"
#include "core/Logger.h"
#include "core/PersistenceManager.h"
#include "core/UpdateUtilities.h"
#include "core/UrlUtilities.h"
#include "engine/Files.h"
#include "engine/Raised.h"
#include "engine/Resources.h"
#include "engine/Web.h"
#include "engine/Zip.h"

namespace bingo {

namespace {

constexpr auto ConfigFileKey = "ConfigFile";
constexpr double StallSeconds = 60;
// 4 << 20 is 4,194,304 bytes. Download applies it to the request and again to the unpacking,
// because a small archive can hold a large text.
constexpr std::size_t MostBytes = 4 << 20; // of a configuration, packed or not; the shipped one has 80 KB

Files::Path CacheFile() { return Files::DataFolder() / "config.data"; }

}

LocalTagConfigProvider::LocalTagConfigProvider(const std::string& text)
{
    auto document = ParseJson(text);
    if(!document.is_object()) throw JsonError("the configuration is no object");
    Tags = std::move(document.get_object());
}

std::string LocalTagConfigProvider::Serialize() const
{
    std::string text = "{\n";
    // The text starts as "{\n", which is 2 characters long, so only the first tag goes without the
    // separator.
    for(auto& tag : Tags) text += fmt::format("{}{}:{}", text.size() > 2 ? ",\n\n" : "", WriteJson(tag.key()), WriteJson(tag.value()));
    return text + "\n}";
}

// The shipped balance sheet lies in several files, one a theme.
boost::json::object ReadShippedTagConfig()
{
    boost::json::object tags;
    std::vector<Files::Path> files;
    for(auto& entry : std::filesystem::directory_iterator(Resources::Folder() / "Configuration" / "TagConfig")) files.push_back(entry.path());
    // A directory iterator gives no fixed order. Sorting makes the order of the tags, and the file
    // blamed for a duplicate, the same everywhere.
    std::sort(files.begin(), files.end());
    for(auto& file : files) {
        try {
            // The loop binds directly to a member of the temporary provider, which keeps the
            // provider alive until the loop ends. A getter that returns a reference wouldn't do
            // so. emplace leaves an existing tag alone, so a duplicate is noticed instead of
            // replacing the first.
            for(auto& tag : LocalTagConfigProvider(Files::Read(file)).Tags)
                if(!tags.emplace(tag.key(), tag.value()).second) throw JsonError("the tag " + std::string(tag.key()) + " stands twice");
        }
        catch(const std::exception& failure) { throw std::runtime_error(fmt::format("{}: {}", file.filename().string(), failure.what())); }
    }
    return tags;
}

TagConfigProvider::TagConfigProvider(IFirstLaunchDayTimeProvider& player, Held<ITagConfigChecker> checker, Held<RemoteConfig> remote,
    std::function<bool()> canLoad, std::function<void(std::function<Routine()>)> addNetworkRequest)
    : player(player), checker(std::move(checker)), remote(std::move(remote)), canLoad(std::move(canLoad)),
        addNetworkRequest(std::move(addNetworkRequest))
{
    // A new version of the game knows more than an old download.
    if(UpdateUtilities::IsUpdate(Configuration::Instance().applicationVersion)) PersistenceManager::DeleteKey(ConfigFileKey);
    // Comes after the key may have been deleted: FileInForce then gives the shipped name, and the
    // old cache isn't even opened.
    SetTagsFromLastConfig();
}

// ---- What was in force

std::string TagConfigProvider::FileInForce() const { return PersistenceManager::GetString(ConfigFileKey, Configuration::Instance().configFileName); }

void TagConfigProvider::SetTagsFromLastConfig()
{
    auto last = FileInForce();
    // The record starts as the shipped file and gets the last file's name only once its text has
    // passed the checker, so each way to TakeShipped leaves it right.
    loadedConfigData = ConfigData{"", "", Configuration::Instance().configFileName};
    if(last == Configuration::Instance().configFileName) return TakeShipped();
    auto text = Files::TryRead(CacheFile());
    if(!text || text->empty()) {
        Logger::LogError("SetTagsFromLastConfig error: the last configuration can't be read");
        return TakeShipped();
    }
    std::string error;
    auto checked = checker->CheckTagConfig(*text, error);
    if(checked) {
        tags = std::move(*checked);
        loadedConfigData->ConfigFile = last;
        return;
    }
    Report("error_local_wrong_config", last, error);
    Analytic::SendEvent("error_local_wrong_config", {{"file", last}, {"first_launch_unix", player.GetLaunchDayTime()}, {"error", error}});
    TakeShipped();
}

void TagConfigProvider::TakeShipped()
{
    // Without the key FileInForce gives the shipped name again. A rejected download therefore
    // counts as not in force, and ChooseConfig can have it downloaded afresh.
    PersistenceManager::DeleteKey(ConfigFileKey);
    PersistenceManager::Save();
    tags = ReadShippedTagConfig();
}

// ---- Remote values

std::optional<std::string> TagConfigProvider::TryGetValueFromFirebase(const std::string& key) const
{
    // Remote values count only after Load has activated them once; until then every key reads as
    // none.
    if(!isActivated) return {};
    auto keys = remote->Keys();
    // A key the remote side doesn't list is normal and gives none quietly. Only a listed one that
    // fails to read is reported.
    if(std::find(keys.begin(), keys.end(), key) == keys.end()) return {};
    try { return remote->Text(key); }
    catch(...) {
        Analytic::ReportError("frm_error_try_get_value", fmt::format("the remote value {} can't be read:", key), "TAG_CONFIG");
        return {};
    }
}

// The first fitting entry wins, so an entry with narrow limits has to stand before one without
// limits. Anything thrown on the way ends the search with none, even if a later entry would fit.
std::optional<FirebaseConfigItem> TagConfigProvider::GetFirebaseConfigItem() const
{
    auto text = TryGetValueFromFirebase("tag_configs").value_or("");
    if(text.empty()) return {};
    try {
        auto& version = Configuration::Instance().applicationVersion;
        for(auto& item : LocalTagConfigProvider(text).GetObjectByTag<std::vector<FirebaseConfigItem>>("all_configs")) {
            if(!item.MaxAppVersion.empty() && UpdateUtilities::IsLowerVersion(item.MaxAppVersion, version)) continue;
            // The limit itself still fits: with 1000, a player whose launch day time is 1000 gets
            // the entry and one with 1001 doesn't.
            if(!item.MaxUserCreationTime.empty() && player.GetLaunchDayTime() > ReadInteger(boost::json::value(item.MaxUserCreationTime))) continue;
            return item;
        }
    }
    catch(...) { Report("firebase_tag_configs_error", "", fmt::format("jsonText length: {}", text.size())); }
    return {};
}

// ---- Loading

void TagConfigProvider::LoadConfig()
{
    if(isLoading || !canLoad()) return;
    // Raised before Load starts, so that a second call is turned away while the first waits for
    // the network.
    isLoading = true;
    Load().Forget();
}

Task<> TagConfigProvider::Load()
{
    Analytic::SendEvent("fetch_firebase_remote_config", {{"first_launch_unix", player.GetLaunchDayTime()}, {"file", FileInForce()}});
    try {
        try { co_await remote->Fetch(); }
        catch(...) { Report("config_error", "", ""); } // the former values still hold
        co_await remote->Activate();
        // Set before the event and before ChooseConfig, since both may ask for remote values and
        // TryGetValueFromFirebase gives none without it.
        isActivated = true;
        FirebaseActivated();
        ChooseConfig();
    }
    catch(...) {
        // Without this a failed activation would leave the flag raised, and LoadConfig would do
        // nothing from then on.
        isLoading = false;
        Report("config_error", "", "");
    }
}

void TagConfigProvider::ChooseConfig()
{
    auto item = GetFirebaseConfigItem();
    if(!item) {
        Report("config_error_no_item_for_user", "", "");
        // Only the record of the loaded file is emptied. The tags and the stored key stay, so the
        // game goes on with the values it has.
        loadedConfigData.reset();
        isLoading = false;
        return;
    }
    ConfigData chosen{item->URL, item->Description, UrlUtilities::GetFileNameByUrl(item->URL)};
    // Only file names are compared: while "b.zip" is in force, an address that ends in "/b.zip"
    // isn't downloaded again, so new content needs a new name. isLoading isn't lowered on this
    // path, as Download takes over from here.
    if(chosen.ConfigFile != FileInForce()) return addNetworkRequest([this, chosen] { return Download(chosen); });
    // After a start only the file's name is known; here its address and description are added.
    loadedConfigData = chosen;
    isLoading = false;
    LogInfo("Firebase remote config fetched (changed:False file:{})", chosen.ConfigFile);
}

// Goes past the remote entries and the comparison of names, so even the file in force is
// downloaded again.
void TagConfigProvider::ForceLoadConfig(const std::string& url)
{
    if(!canLoad()) return Report("config_error", url, "nothing can be loaded now");
    ConfigData chosen{url, "", UrlUtilities::GetFileNameByUrl(url)};
    addNetworkRequest([this, chosen] { return Download(chosen); });
}

// The config is taken by value because the coroutine goes on after its caller has returned; a
// reference could dangle after the first co_await.
Routine TagConfigProvider::Download(ConfigData config)
{
    Raised loading(isLoading);
    // Asked again, as time may have passed between adding the request and running it.
    if(!canLoad()) co_return;
    auto url = config.ConfigUrl;
    if(url.starts_with("http://")) url.replace(0, 7, "https://");
    auto request = New<WebRequest>(url, WebOptions{{}, MostBytes, StallSeconds});
    co_await request->Done();
    if(request->GetResult() != WebRequest::Result::Success) {
        Report("config_error", url, request->Error());
        co_return;
    }
    // The worker gets its own copy of the archive. If nothing can be read from it, the text is
    // empty and goes to the checker like any other.
    try { Apply(co_await OnWorker([archive = request->Body()] { return Zip(archive).ReadFirst(MostBytes).value_or(""); }), config); }
    catch(...) { Report("config_error", config.ConfigFile, ""); }
}

// The new document is written, put in force and announced together, or not at all.
void TagConfigProvider::Apply(const std::string& text, const ConfigData& config)
{
    std::string error;
    auto checked = checker->CheckTagConfig(text, error);
    boost::json::object about{{"changed", true}, {"file", config.ConfigFile}, {"first_launch_unix", player.GetLaunchDayTime()}};
    if(!checked) {
        Analytic::ReportError("error_firebase_wrong_config", "Firebase wrong config: " + config.ConfigFile);
        about["error"] = error;
        return Analytic::SendEvent("firebase_remote_fetched_error", about);
    }
    // Writing comes first: if it throws, the key, the tags and the record still belong to the
    // former configuration.
    Files::WriteAtomically(CacheFile(), text);
    PersistenceManager::SetString(ConfigFileKey, config.ConfigFile);
    PersistenceManager::Save();
    // Pointers that FindTag gave out earlier lead into the replaced document and must not be used
    // after this.
    tags = std::move(*checked);
    loadedConfigData = config;
    LogInfo("Firebase remote config fetched (changed:True file:{})", config.ConfigFile);
    Analytic::SendEvent("firebase_remote_config_fetched", about);
    // Raised last, so that listeners already find the new tags and the new record.
    Changed();
}

void TagConfigProvider::Report(const std::string& name, const std::string& file, const std::string& error) const
{
    auto line = name;
    // Empty parts are left out: "config_error" with the file "b.zip" and no error gives
    // "config_error b.zip".
    for(auto& part : {file, error}) if(!part.empty()) line += " " + part;
    Analytic::ReportError(name, line, "TAG_CONFIG");
}

}
