#pragma once
#include <map>
#include <memory>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/audio/Audio.h"

namespace Game {

// Everything that sounds, on two channels: music, of which a new piece fades in while the old one fades out, and
// sounds. Each channel has a volume and the player's off switch.
class AudioPlayer : public Manager<AudioPlayer> {
public:
    AudioPlayer() = default;
    AudioPlayer(const AudioPlayer&) = delete;

    // The number of what now plays. While music is off it waits for its switch; a sound is -1 while sounds are off.
    int PlayMusic(SoundPtr clip, float volume = 1, bool loop = false, float fadeInSeconds = 1,
                  float fadeOutSeconds = 1);
    int PlaySound(SoundPtr clip, float volume = 1, bool loop = false, float pitch = 1);

    void StopAllMusic(float fadeOutSeconds = -1);  // below 0: each in its own time
    void StopAllSounds();
    void StopSoundById(int id);
    void PauseAllMusic();
    void ResumeAllMusic();  // not while music is off

    bool MusicClose() const { return musicClose; }
    void SetMusicClose(bool closed);
    bool SoundClose() const { return soundClose; }
    void SetSoundClose(bool closed);
    void SetMusicVolume(float value) { musicVolume = value; }
    void SetSoundsVolume(float value) { soundsVolume = value; }
    int CountPlaying() const { return static_cast<int>(music.size() + sounds.size()); }

    void OnFrame() override;
    void OnPause(bool paused) override { paused ? PauseAllMusic() : ResumeAllMusic(); }

private:
    struct Playing {
        std::unique_ptr<Voice> voice;
        float volume = 0, target = 1, from = 0;  // of the fade under way
        float fadeTime = 0, fadeIn = 0, fadeOut = 0;
        bool paused = false, stopping = false;

        void FadeTo(float value);
        void Step(float seconds, float channelVolume);
        bool IsOver() const { return !paused && !voice->IsPlaying(); }
    };
    using Channel = std::map<int, Playing>;
    int Play(Channel& channel, SoundPtr clip, float volume, bool loop, float fadeIn, float fadeOut);
    static void StepChannel(Channel& channel, float channelVolume);

    Channel music, sounds;
    int nextId = 0;
    float musicVolume = 1, soundsVolume = 1;
    bool musicClose = false, soundClose = false;
};

}

extern template class Framework::Manager<Game::AudioPlayer>;
