#include "core/AudioManager.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Sound.h"

namespace bingo {

REGISTER(AudioManager);

namespace {
constexpr float FadeSeconds = 1, PlaylistVolume = 0.5f;
}

// ---- Switches

void AudioManager::OnFirstFrame()
{
    auto isOn = [](const char* key) { return PersistenceManager::GetInt(key, 1) == 1; };
    SetMusic(isOn("Music"), false);
    SetSFX(isOn("SFX"), false);
    SetVoice(isOn("Voice"), true);
    SetRhymes(isOn("Rhymes"), true);
}

void AudioManager::Switch(bool& field, bool value, bool save, const std::string& key)
{
    field = value;
    if(!save) return;
    PersistenceManager::SetInt(key, value);
    PersistenceManager::Save();
}

void AudioManager::SetMusic(bool value, bool save)
{
    engine::sound.SetMusicMaster(value);
    Switch(music, value, save, "Music");
}

void AudioManager::PauseSound()
{
    auto manager = Instance();
    if(!manager || std::exchange(paused, true)) return;
    wasMusic = manager->music, wasSound = manager->sound;
    manager->SetMusic(false, false);
    manager->SetSFX(false, false);
}

void AudioManager::ResumeSound()
{
    auto manager = Instance();
    if(!manager || !std::exchange(paused, false)) return;
    manager->SetMusic(wasMusic, false);
    manager->SetSFX(wasSound, false);
}

// ---- Sounds

void AudioManager::PlaySound(const std::string& key, float volumePercentage)
{
    auto manager = Instance();
    if(!manager || !manager->sound || std::exchange(manager->soundFrames[key], clocks.Frame()) == clocks.Frame()) return;
    engine::sound.Play(key, volumePercentage);
}

void AudioManager::PlayVoice(const std::string& key)
{
    auto manager = Instance();
    if(!manager) return;
    manager->nextVoices.push_back(key);
    manager->SpeakNext();
}

void AudioManager::SpeakNext()
{
    if(nextVoices.empty() || engine::sound.IsPlaying(lastVoice)) return; // two voices at once can't be understood
    lastVoice = nextVoices.front();
    nextVoices.erase(nextVoices.begin());
    if(voice) engine::sound.Play(lastVoice);
}

void AudioManager::ForgetVoices()
{
    if(auto manager = Instance()) manager->nextVoices.clear();
}

void AudioManager::PlaySpeech(const std::string& samples)
{
    StopSound("speech");
    if(auto manager = Instance(); manager && manager->voice) engine::sound.PlaySamples("speech", samples, 24'000);
}

void AudioManager::StopSound(const std::string& key)
{
    engine::sound.Stop(key);
    if(auto manager = Instance()) std::erase(manager->nextVoices, key);
}

void AudioManager::StopAllPlaylist() { engine::sound.StopPlaylists(); }
void AudioManager::ChangePlaylist(const std::string& playlist) { Change(playlist).Forget(); }

Task<> AudioManager::Change(std::string playlist) // a later change ends this one
{
    co_await engine::sound.FadePlaylist(0, FadeSeconds);
    engine::sound.StartPlaylist(playlist);
    co_await engine::sound.FadePlaylist(PlaylistVolume, FadeSeconds);
}

}
