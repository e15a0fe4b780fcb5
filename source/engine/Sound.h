#pragma once
#include "engine/Resources.h"
#include "engine/Task.h"
#include <SDL2/SDL_mixer.h>

namespace engine {

// What the player hears. Effects, voices and music lie under their keys in resources/sounds, voices and music; an
// effect that can sound in several ways takes them in turn. An unknown key is silent. Without a sound card all goes on
// as ever, unheard.
class Sound {
public:
    void Open(bool unheard = false);
    void Close();

    void Play(const std::string& key, float volume = 1);
    void PlaySamples(const std::string& key, const std::string& samples, int rate); // 16 bits, one channel
    void Stop(const std::string& key);    // wherever it sounds
    float Length(const std::string& key); // seconds
    bool IsPlaying(const std::string& key) const; // or about to
    void SetPaused(bool value); // while the game is in the background

    void StartPlaylist(const std::string& name); // from its beginning, over and over
    void StopPlaylists(); // and a running fade
    const std::string& Playlist() const { return playlist; }
    void SetMusicMaster(float volume);            // the player's switch
    Task<> FadePlaylist(float to, float seconds); // the game's own volume, beside the player's; a later fade ends this one

    ~Sound();

private:
    using Chunk = std::shared_ptr<Mix_Chunk>;
    struct Group { // what one key stands for
        std::vector<Content> files;
        std::vector<Chunk> chunks; // of effects; a voice is read again each time, since there are hundreds
        std::size_t next = 0;
        int stops = 0, readings = 0;
    };
    struct Channel { std::string key; Chunk chunk; };

    Group* Find(const std::string& key);
    Task<> ReadAndPlay(std::string key, std::size_t way, float volume);
    void Start(const std::string& key, Chunk chunk, float volume);
    void ShowVolume();

    bool open = false, paused = false;
    std::map<std::string, Group> groups;
    std::vector<Channel> channels;
    std::string playlist;
    std::shared_ptr<Mix_Music> music;
    float master = 1, playlistVolume = 1;
    int fades = 0;
};

extern Sound sound;

}
