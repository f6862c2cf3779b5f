#include "decoration/room/ui/RoomSound.h"

#include "config/global/GlobalConfigManager.h"
#include "decoration/room/model/RoomManager.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "sdk/asset/PathManager.h"
#include "services/audio/AudioManager.h"
#include "services/audio/AudioPlayer.h"

namespace Game {

RoomSound RoomSound::Play(int soundId) {
    const Room* room = RoomManager::Instance().CurrentInRoom();
    std::string name = Config::GlobalConfigManager::GetSoundName(soundId);
    if (!room || name.empty()) return {};
    SoundPtr clip =
        Assets::Load<Sound>(Format(PathManager::ROOM_SOUNDS_PATH, room->ResId(), room->ResId()) + "/" + name);
    int voice = clip ? AudioPlayer::Instance().PlaySound(clip) : -1;
    if (voice < 0) return {};
    AudioManager::PauseAllMusic();
    After(nullptr, clip->Length(), &AudioManager::ResumeAllMusic);
    return {voice, clip->Length()};
}

void RoomSound::Stop() const {
    if (voice >= 0) AudioManager::StopSoundById(voice);
    AudioManager::ResumeAllMusic();
}

}
