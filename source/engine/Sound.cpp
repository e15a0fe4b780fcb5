#include "engine/Sound.h"
#include "engine/Clocks.h"
#include "engine/Math.h"
#include <SDL2/SDL.h>

namespace engine {

Sound sound;

namespace {

constexpr int Rate = 44100, Channels = 24;

std::mutex reading; // the mixer's readers can't work side by side

SDL_RWops* Stream(const Content& content)
{
    return content.bytes ? SDL_RWFromConstMem(content.bytes->data(), int(content.bytes->size())) : SDL_RWFromFile(content.file.c_str(), "rb");
}

std::shared_ptr<Mix_Chunk> ReadChunk(const Content& content)
{
    std::scoped_lock lock(reading);
    auto chunk = Mix_LoadWAV_RW(Stream(content), true);
    return chunk ? std::shared_ptr<Mix_Chunk>(chunk, Mix_FreeChunk) : nullptr;
}

std::shared_ptr<Mix_Music> ReadMusic(const Content& content)
{
    std::scoped_lock lock(reading);
    auto music = Mix_LoadMUS_RW(Stream(content), true);
    // The content is kept, since the mixer reads on while it plays.
    return music ? std::shared_ptr<Mix_Music>(music, [content](auto done) { Mix_FreeMusic(done); }) : nullptr;
}

bool OpenDevice(const char* driver)
{
    if(driver) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE); // also where the player prefers another one
    if(SDL_InitSubSystem(SDL_INIT_AUDIO)) return false;
    if(Mix_OpenAudio(Rate, AUDIO_S16SYS, 2, 1024) == 0) return true;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

}

void Sound::Open(bool unheard)
{
    if(open) return;
    open = (!unheard && OpenDevice(nullptr)) || OpenDevice("dummy");
    if(!open) return LogInfo("there is no sound: {}", SDL_GetError());
    channels.resize(std::size_t(Mix_AllocateChannels(Channels)));
    for(auto folder : {"sounds", "voices"})
        for(auto& entry : std::filesystem::directory_iterator(Resources::Folder() / folder))
            groups[entry.path().stem().stem().string()].files.push_back({entry.path()}); // "Daubing.2.ogg" belongs to "Daubing"
    for(auto& [key, group] : groups) std::sort(group.files.begin(), group.files.end(), [](auto& a, auto& b) { return a.file < b.file; });
    ShowVolume();
}

Sound::~Sound() { Close(); }

void Sound::Close()
{
    if(!open) return;
    loop.FinishWork(); // a sound may be on its way
    StopPlaylists();
    channels.clear();
    groups.clear();
    open = paused = false;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Sound::Group* Sound::Find(const std::string& key)
{
    if(!open) return nullptr;
    auto [found, isNew] = groups.try_emplace(key);
    auto& files = found->second.files;
    for(auto folder : {"sounds/", "voices/"}) // a content pack may have brought it meanwhile
        if(files.empty()) if(auto content = Resources::Find(folder + key + ".ogg")) files.push_back(*content);
    if(isNew && files.empty()) LogInfo("nothing sounds like {}", key); // once
    return files.empty() ? nullptr : &found->second;
}

// ---- Effects and voices

void Sound::Play(const std::string& key, float volume)
{
    auto group = Find(key);
    if(!group || paused) return;
    auto way = group->next++ % group->files.size();
    group->chunks.resize(group->files.size());
    if(group->chunks[way]) Start(key, group->chunks[way], volume);
    else ReadAndPlay(key, way, volume).Forget();
}

Task<> Sound::ReadAndPlay(std::string key, std::size_t way, float volume)
{
    int stops = Find(key)->stops;
    auto file = Find(key)->files[way];
    ++Find(key)->readings;
    auto chunk = co_await OnWorker([file] { return ReadChunk(file); });
    auto group = Find(key);
    if(group) --group->readings;
    if(!chunk || !group || group->chunks.size() <= way) co_return;
    if(file.file.parent_path().filename() == "sounds") group->chunks[way] = chunk;
    if(stops == group->stops) Start(key, chunk, volume);
}

void Sound::PlaySamples(const std::string& key, const std::string& samples, int rate)
{
    if(!open || paused || samples.empty()) return;
    auto bytes = std::make_shared<std::string>();
    auto add = [&](std::uint32_t value, std::size_t size) { bytes->append(reinterpret_cast<const char*>(&value), size); };
    *bytes += "RIFF";
    add(std::uint32_t(36 + samples.size()), 4);
    *bytes += "WAVEfmt ";
    for(auto [value, size] : std::initializer_list<std::pair<int, std::size_t>>{{16, 4}, {1, 2}, {1, 2}, {rate, 4}, {rate * 2, 4}, {2, 2}, {16, 2}})
        add(std::uint32_t(value), size);
    *bytes += "data";
    add(std::uint32_t(samples.size()), 4);
    *bytes += samples;
    if(auto chunk = ReadChunk({{}, bytes})) Start(key, chunk, 1);
}

void Sound::Start(const std::string& key, Chunk chunk, float volume)
{
    int channel = Mix_GroupAvailable(-1);
    if(channel < 0) channel = Mix_GroupOldest(-1);
    Mix_Volume(channel, int(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
    Mix_PlayChannel(channel, chunk.get(), 0);
    channels[std::size_t(channel)] = {key, chunk};
}

void Sound::Stop(const std::string& key)
{
    auto found = groups.find(key);
    if(found != groups.end()) ++found->second.stops;
    for(std::size_t i = 0; i < channels.size(); ++i) if(channels[i].key == key) Mix_HaltChannel(int(i));
}

bool Sound::IsPlaying(const std::string& key) const
{
    for(std::size_t i = 0; i < channels.size(); ++i) if(channels[i].key == key && Mix_Playing(int(i))) return true;
    auto found = groups.find(key);
    return found != groups.end() && found->second.readings > 0;
}

float Sound::Length(const std::string& key)
{
    auto group = Find(key);
    auto read = group ? ReadMusic(group->files[0]) : nullptr;
    return read ? float(Mix_MusicDuration(read.get())) : 0;
}

void Sound::SetPaused(bool value)
{
    if(!open || std::exchange(paused, value) == value) return;
    (value ? Mix_Pause : Mix_Resume)(-1);
    (value ? Mix_PauseMusic : Mix_ResumeMusic)();
}

// ---- Music

void Sound::StartPlaylist(const std::string& name)
{
    StopPlaylists();
    playlist = name;
    if(!open) return;
    auto file = Resources::Find("music/" + name + ".ogg");
    music = file ? ReadMusic(*file) : nullptr;
    if(!music) return LogInfo("there is no music called {}", name);
    Mix_PlayMusic(music.get(), -1);
    if(paused) Mix_PauseMusic();
    ShowVolume();
}

void Sound::StopPlaylists()
{
    ++fades;
    playlist.clear();
    if(!music) return;
    Mix_HaltMusic();
    music.reset();
}

void Sound::ShowVolume()
{
    if(open) Mix_VolumeMusic(int(master * playlistVolume * MIX_MAX_VOLUME));
}

void Sound::SetMusicMaster(float volume)
{
    master = std::clamp(volume, 0.f, 1.f);
    ShowVolume();
}

Task<> Sound::FadePlaylist(float to, float seconds)
{
    int fade = ++fades;
    float from = playlistVolume, passed = 0;
    while(passed < seconds) {
        co_await NextFrame();
        if(fade != fades) throw Cancelled();
        passed += clocks.UnscaledDelta();
        playlistVolume = Mix(from, to, std::min(passed / seconds, 1.f));
        ShowVolume();
    }
    playlistVolume = to;
    ShowVolume();
}

}
