#include "services/settings/SettingManager.h"

#include "common/view/RunOSType.h"
#include "platform/data/Preferences.h"
#include "platform/device/Vibration.h"
#include "services/audio/AudioPlayer.h"

namespace Game {

namespace {

constexpr const char* kMusicClose = "SettingManager_kMusicClose";
constexpr const char* kSoundClose = "SettingManager_kSoundClose";
constexpr const char* kShakeClose = "SettingManager_kShakeClose";

void Store(const char* key, bool closed) {
    Preferences::SetInt(key, closed);
    Preferences::Flush();
}

void Shake(Vibration::Kind kind) {
    if (!SettingManager::ShakeClose()) Vibration::Play(kind);
}

}

void SettingManager::Init() {
    AudioPlayer::Instance().SetMusicClose(MusicClose());
    AudioPlayer::Instance().SetSoundClose(SoundClose());
}

bool SettingManager::MusicClose() {
    return Preferences::GetInt(kMusicClose) > 0;
}
bool SettingManager::SoundClose() {
    return Preferences::GetInt(kSoundClose) > 0;
}
bool SettingManager::ShakeClose() {
    return Preferences::GetInt(kShakeClose, RunOSType::IsAndroid || !Vibration::IsSupported()) > 0;
}

void SettingManager::SetMusicClose(bool closed) {
    Store(kMusicClose, closed);
    AudioPlayer::Instance().SetMusicClose(closed);
}

void SettingManager::SetSoundClose(bool closed) {
    Store(kSoundClose, closed);
    AudioPlayer::Instance().SetSoundClose(closed);
}

void SettingManager::SetShakeClose(bool closed) {
    Store(kShakeClose, closed);
}

void ShakeManager::ShakeLight() {
    Shake(Vibration::Kind::Light);
}
void ShakeManager::ShakeSelection() {
    Shake(Vibration::Kind::Selection);
}
void ShakeManager::ShakeMedium() {
    Shake(Vibration::Kind::Medium);
}

}
