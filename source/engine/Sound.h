#pragma once
#include "engine/Task.h"

namespace engine {

// What the player hears. Effects and voices lie under their keys in resources/sounds and voices, music in music.
// An unknown key is silent, and so is everything on a machine without sound.
class Sound {
public:
    void Open();
    void Close();
    bool HasMixer() const { return open; }

    void Play(const std::string& key, float volume = 1);
    void Stop(const std::string& key); // wherever it sounds
    float Length(const std::string& key); // seconds
    bool IsPlaying(const std::string& key) const;

    void StartPlaylist(const std::string& name); // from its beginning, over and over
    void StopPlaylists();
    const std::string& Playlist() const { return playlist; }
    void SetMusicMaster(float volume);           // the player's switch
    Task<> FadePlaylist(float to, float seconds); // the fair's own loudness; a later fade ends this one

    ~Sound() { Close(); }

private:
    struct Chunk;
    Chunk* Find(const std::string& key);
    void ShowVolume();

    bool open = false;
    std::map<std::string, std::unique_ptr<Chunk>> chunks;
    std::string playlist;
    void* music = nullptr;
    float master = 1, playlistVolume = 1;
    int fades = 0;
};

extern Sound sound;

}
