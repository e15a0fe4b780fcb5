#include "engine/Platform.h"
#include "engine/Codecs.h"
#include "engine/Files.h"
#include <SDL2/SDL_clipboard.h>
#include <spawn.h>
#include <sys/sysinfo.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <thread>

extern char** environ;

namespace engine {

namespace {

std::string lastUrl;
bool opensNothing = false;

std::string FirstOf(const Files::Path& file, const std::string& key) // a line KEY="value"
{
    auto text = Files::TryRead(file).value_or("");
    auto at = text.find(key + "=");
    if(at == std::string::npos) return "";
    auto value = text.substr(at + key.size() + 1, text.find('\n', at) - at - key.size() - 1);
    std::erase(value, '"');
    return value;
}

}

bool Platform::OpenUrl(const std::string& url)
{
    bool isKnown = url.starts_with("https://") || url.starts_with("http://") || url.starts_with("mailto:");
    if(!isKnown || url.find_first_of("\n\r") != std::string::npos) return false;
    lastUrl = url;
    if(opensNothing) return true;
    const char* arguments[] = {"xdg-open", url.c_str(), nullptr};
    pid_t opener = 0;
    if(posix_spawnp(&opener, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ)) return false;
    std::thread([opener] { waitpid(opener, nullptr, 0); }).detach();
    return true;
}

const std::string& Platform::LastOpenedUrl() { return lastUrl; }
void Platform::SetOpensNothing(bool value) { opensNothing = value; }

void Platform::CopyText(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

std::string Platform::OperatingSystem()
{
    utsname about{};
    uname(&about);
    auto name = FirstOf("/etc/os-release", "PRETTY_NAME");
    return fmt::format("{} {}{}", about.sysname, about.release, name.empty() ? "" : " (" + name + ")");
}

std::string Platform::DeviceModel()
{
    auto name = Files::TryRead("/sys/devices/virtual/dmi/id/product_name").value_or("");
    name.erase(name.find_last_not_of(" \n") + 1);
    return name.empty() ? "Desktop" : name;
}

std::string Platform::DeviceId()
{
    auto machine = Files::TryRead("/etc/machine-id").value_or("");
    return machine.empty() ? "" : Sha256("night-fair:" + machine);
}

int Platform::TotalMegabytes()
{
    struct sysinfo about{};
    return sysinfo(&about) ? 0 : int(about.totalram * about.mem_unit >> 20);
}

int Platform::UsedMegabytes()
{
    auto text = Files::TryRead("/proc/self/statm").value_or("");
    auto pages = text.find(' ');
    return pages == std::string::npos ? 0 : int(std::strtoll(text.c_str() + pages, nullptr, 10) * 4 >> 10);
}

std::string Platform::Locale()
{
    for(auto name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        auto value = std::getenv(name);
        if(!value || !*value) continue;
        std::string locale(value);
        locale = locale.substr(0, locale.find_first_of(".@")); // "de_DE.UTF-8@euro"
        return locale == "C" || locale == "POSIX" ? "en" : locale;
    }
    return "en";
}

}
