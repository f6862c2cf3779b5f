#include "services/audio/AudioMusicLogic.h"

#include <iterator>

#include "platform/core/Clock.h"
#include "services/audio/AudioManager.h"
#include "services/audio/AudioPlayer.h"

namespace Game {

namespace {

struct Piece {
    SoundId id;
    int from = 0, until = 24;  // hours of the day; the evening goes on after midnight
    bool Suits(int hour) const { return from < until ? hour >= from && hour < until : hour >= from || hour < until; }
};
constexpr Piece pieces[] = {{SoundId::MusicBoard},        {SoundId::MusicMorning, 5, 12},
                            {SoundId::MusicNoon, 10, 18}, {SoundId::MusicEvening, 17, 5},
                            {SoundId::MusicRain},         {SoundId::MusicSupper, 12, 22}};

}

void AudioMusicLogic::PlayMusic(bool isRest) {
    if (!isRest && list.IsRunning()) return;
    list.Stop();
    list = Start(this, PlayList());
}

void AudioMusicLogic::StopMusic() {
    list.Stop();
    AudioManager::StopAllMusic();
}

// The silence is counted while nothing else plays either: a paused piece goes on later, and other music ends first.
Routine AudioMusicLogic::PlayList() {
    constexpr int delayTime = 4;  // seconds of silence between two pieces
    for (size_t i = 0;; i = (i + 1) % std::size(pieces)) {
        if (!pieces[i].Suits(Clock::ToLocal(Clock::DeviceMs()).hour)) continue;
        AudioManager::PlayMusic(pieces[i].id);
        for (int silence = -1; silence < delayTime;) {
            co_await Seconds(1);
            silence = AudioPlayer::Instance().CurrentMusic() ? -1 : silence + 1;
        }
    }
}

}

template class Framework::Manager<Game::AudioMusicLogic>;
