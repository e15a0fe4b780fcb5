#pragma once
#include "core/Singleton.h"

namespace bingo {

// The player's four switches. All sounds of the game go through here and obey them.
class AudioManager : public Singleton<AudioManager> {
public:
    bool Music() const { return music; }
    bool Sound() const { return sound; }
    bool Voice() const { return voice; }
    bool Rhymes() const { return rhymes; } // the caller adds a phrase to the number
    void SetMusic(bool value) { if(music != value) SetMusic(value, true); }
    void SetSound(bool value) { if(sound != value) SetSFX(value, true); }
    void SetVoice(bool value) { if(voice != value) SetVoice(value, true); }
    void SetRhymes(bool value) { if(rhymes != value) SetRhymes(value, true); }

    void SetMusic(bool value, bool save);
    void SetSFX(bool value, bool save) { Switch(sound, value, save, "SFX"); }
    void SetVoice(bool value, bool save) { Switch(voice, value, save, "Voice"); }
    void SetRhymes(bool value, bool save) { Switch(rhymes, value, save, "Rhymes"); }

    // ---- At any time, also before there is a manager
    // A volume of 1 is full. The same sound is played only once in a frame.
    static void PlaySound(const std::string& key, float volumePercentage = 1);
    static void PlayVoice(const std::string& key); // waits until the voices before it have ended
    static void ForgetVoices(); // that still wait
    static void PlaySpeech(const std::string& samples); // 24,000 samples a second; ends the speech before
    static void StopSound(const std::string& key);
    static void ChangePlaylist(const std::string& playlist); // fades from one to the other
    static void StopAllPlaylist();
    static void PauseSound(); // for an advertisement; the switches come back as they were
    static void ResumeSound();

protected:
    void OnFirstFrame() override;
    void Update() override { SpeakNext(); }

private:
    static void Switch(bool& field, bool value, bool save, const std::string& key);
    static Task<> Change(std::string playlist);
    void SpeakNext();

    bool music = true, sound = true, voice = true, rhymes = true;
    std::string lastVoice;
    std::vector<std::string> nextVoices;
    std::map<std::string, std::uint64_t> soundFrames; // the frame in which each was last played
    inline static bool paused = false, wasMusic = true, wasSound = true;

    BOOST_DESCRIBE_CLASS(AudioManager, (Component), (), (), ())
};

}
