#pragma once
#include <map>
#include <span>
#include <string_view>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "services/audio/PlayingAudio.h"

namespace Game {

// Plays everything that sounds, on two channels: music, of which a new piece fades in while the old one fades out, and
// sounds. Each channel has a volume and the player's off switch.
class AudioPlayer : public Manager<AudioPlayer> {
public:
    AudioPlayer() = default;
    AudioPlayer(const AudioPlayer&) = delete;

    // Both return the id of what now plays. Music waits for its switch while that is off; a sound gives -1 then.
    // A fade-out below 0 lets each piece of music end in its own time.
    int PlayMusic(SoundPtr clip, const AudioOptions& options = {.fadeInSeconds = 1, .fadeOutSeconds = 1},
                  float currentMusicFadeOutSeconds = -1);
    int PlaySound(SoundPtr clip, const AudioOptions& options = {});

    void StopAll(float fadeOutSeconds = -1) { StopAllMusic(fadeOutSeconds), StopAllSounds(); }
    void StopAllMusic(float fadeOutSeconds = -1);
    void StopAllSounds() { sounds.clear(); }
    void StopSoundById(int id) { sounds.erase(id); }
    void PauseAll() { PauseAllMusic(), PauseAllSounds(); }
    void PauseAllMusic();  // what begins before the music is resumed waits, too
    void PauseAllSounds();
    void ResumeAll() { ResumeAllMusic(), ResumeAllSounds(); }
    void ResumeAllMusic();  // does nothing while music is off
    void ResumeAllSounds();
    void OnSceneLoaded();  // drops all sounds, and the music that does not persist unless it began in this frame

    // These find an audio by its id or its clip, or return null. Do not keep the pointer; keep the id.
    template <class Key>
    PlayingAudio* GetMusicAudio(const Key& key) {
        return Find(music, key);
    }
    template <class Key>
    PlayingAudio* GetSoundAudio(const Key& key) {
        return Find(sounds, key);
    }
    template <class Key>
    PlayingAudio* GetAudio(const Key& key) {
        PlayingAudio* found = Find(music, key);
        return found ? found : Find(sounds, key);
    }
    int NextId() const { return nextId; }
    // Returns true if a sound that has none of these names plays under this id or a later one.
    bool HasSoundSince(int id, std::span<const std::string_view> otherThan) const;
    bool AnyMusicPlaying() const;
    SoundPtr CurrentMusic() const;  // the latest piece, also while it is paused; null in silence
    int CountPlaying() const { return static_cast<int>(music.size() + sounds.size()); }

    // Ids for sounds that the device plays itself count down, so they never meet ours.
    int GetNativeAudioId() { return nextNativeId--; }

    bool MusicClose() const { return musicClose; }
    void SetMusicClose(bool closed);
    bool SoundClose() const { return soundClose; }
    void SetSoundClose(bool closed);

    float globalVolume = 1, globalMusicVolume = 1, globalSoundsVolume = 1;
    bool ignoreDuplicateMusic = false, ignoreDuplicateSounds = false;  // a clip that plays is not started again

    void OnFrame() override;
    void OnPause(bool paused) override;

private:
    using Channel = std::map<int, PlayingAudio>;
    int Play(Channel& channel, SoundPtr clip, const AudioOptions& options);
    float VolumeOf(const Channel& channel) const;
    static PlayingAudio* Find(Channel& channel, int id);
    static PlayingAudio* Find(Channel& channel, const SoundPtr& clip);

    Channel music, sounds;
    int nextId = 0, nextNativeId = -100;
    bool musicClose = false, soundClose = false, isMusicPaused = false;
};

}

extern template class Framework::Manager<Game::AudioPlayer>;
