#include "engine/Sound.h"
#include "engine/Clocks.h"
#include "engine/Math.h"
#include "engine/Resources.h"
#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

namespace engine {

Sound sound;

struct Sound::Chunk {
    Mix_Chunk* data = nullptr;
    float length = 0;
    ~Chunk() { if(data) Mix_FreeChunk(data); }
};

namespace {
constexpr int Rate = 44100, Channels = 24;
}

void Sound::Open()
{
    if(open || SDL_InitSubSystem(SDL_INIT_AUDIO)) return LogInfo("there is no sound: {}", SDL_GetError());
    if(Mix_OpenAudio(Rate, AUDIO_S16SYS, 2, 1024)) return LogInfo("there is no sound: {}", Mix_GetError());
    Mix_AllocateChannels(Channels);
    open = true;
    ShowVolume();
}

void Sound::Close()
{
    if(!std::exchange(open, false)) return;
    StopPlaylists();
    Mix_HaltChannel(-1);
    chunks.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Sound::Chunk* Sound::Find(const std::string& key)
{
    if(!open) return nullptr;
    auto [found, isNew] = chunks.try_emplace(key);
    if(!isNew) return found->second.get();
    for(auto folder : {"sounds", "voices"}) {
        auto file = Resources::Folder() / folder / (key + ".ogg");
        if(!Files::Exists(file)) continue;
        auto data = Mix_LoadWAV(file.c_str());
        if(!data) break;
        found->second = std::make_unique<Chunk>();
        found->second->data = data;
        found->second->length = float(data->alen) / (Rate * 2 * 2);
        return found->second.get();
    }
    LogInfo("nothing sounds like {}", key);
    return nullptr;
}

void Sound::Play(const std::string& key, float volume)
{
    auto chunk = Find(key);
    if(!chunk) return;
    int channel = Mix_PlayChannel(-1, chunk->data, 0);
    if(channel >= 0) Mix_Volume(channel, int(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
}

void Sound::Stop(const std::string& key)
{
    auto found = chunks.find(key);
    if(found == chunks.end() || !found->second) return;
    for(int channel = 0; channel < Channels; ++channel)
        if(Mix_Playing(channel) && Mix_GetChunk(channel) == found->second->data) Mix_HaltChannel(channel);
}

bool Sound::IsPlaying(const std::string& key) const
{
    auto found = chunks.find(key);
    if(found == chunks.end() || !found->second) return false;
    for(int channel = 0; channel < Channels; ++channel)
        if(Mix_Playing(channel) && Mix_GetChunk(channel) == found->second->data) return true;
    return false;
}

float Sound::Length(const std::string& key)
{
    auto chunk = Find(key);
    return chunk ? chunk->length : 0;
}

// ---- Music

void Sound::StartPlaylist(const std::string& name)
{
    StopPlaylists();
    playlist = name;
    if(!open) return;
    auto file = Resources::Folder() / "music" / (name + ".ogg");
    music = Mix_LoadMUS(file.c_str());
    if(!music) return LogInfo("there is no music called {}", name);
    Mix_PlayMusic(static_cast<Mix_Music*>(music), -1);
    ShowVolume();
}

void Sound::StopPlaylists()
{
    playlist.clear();
    if(!music) return;
    Mix_HaltMusic();
    Mix_FreeMusic(static_cast<Mix_Music*>(std::exchange(music, nullptr)));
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
