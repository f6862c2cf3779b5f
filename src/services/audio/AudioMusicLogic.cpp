#include "services/audio/AudioMusicLogic.h"

#include <iterator>
#include <string>

#include "config/global/GlobalConfigManager.h"
#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "sdk/asset/PathManager.h"
#include "services/audio/AudioManager.h"
#include "services/audio/AudioPlayer.h"

namespace Game {

namespace {

struct Piece {
    SoundId id;
    int from = 0, until = 24;  // hours of the day; the evening goes on after midnight
    bool Suits(int hour) const { return from < until ? hour >= from && hour < until : hour >= from || hour < until; }
};
constexpr Piece pieces[] = {
    {SoundId::MusicBoard},          {SoundId::MusicMorning, 5, 12}, {SoundId::MusicNoon, 10, 18},
    {SoundId::MusicEvening, 17, 5}, {SoundId::MusicRain},           {SoundId::MusicSupper, 12, 22},
};

size_t Next(size_t piece) {
    const int hour = Clock::ToLocal(Clock::DeviceMs()).hour;
    do piece = (piece + 1) % std::size(pieces);
    while (!pieces[piece].Suits(hour));
    return piece;
}

// Reading a piece takes longer than a frame, so a worker does it in the silence before.
void Prepare(size_t piece) {
    const std::string name = Config::GlobalConfigManager::GetSoundName(static_cast<int>(pieces[piece].id));
    Assets::LoadInBackground(PathManager::AudioPath("BGM", name), AssetKind::Sound, [](const Asset&) {});
}

bool IsSilent() {
    return !AudioPlayer::Instance().CurrentMusic();
}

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

Routine AudioMusicLogic::PlayList() {
    constexpr double delayTime = 4;
    for (size_t piece = 0;; piece = Next(piece)) {
        AudioManager::PlayMusic(pieces[piece].id);
        do {  // A paused piece goes on later, and other music may begin in the silence.
            co_await Until(&IsSilent);
            Prepare(Next(piece));
            co_await Seconds(delayTime);
        } while (!IsSilent());
    }
}

}

template class Framework::Manager<Game::AudioMusicLogic>;
