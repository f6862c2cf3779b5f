#include "ui/windows/PressSound.h"

#include <string_view>

#include "platform/scene/Tree.h"
#include "services/audio/AudioManager.h"
#include "services/audio/AudioPlayer.h"

namespace Game {

PressSound::PressSound(bool shows)
    : shows(shows), firstSound(AudioPlayer::Instance().NextId()), picture(Tree::Changes()) {}

PressSound::~PressSound() {
    constexpr std::string_view besideClick[] = {"sfx_ui_inferface_open", "sfx_ui_inferface_close"};
    const AudioPlayer& player = AudioPlayer::Instance();
    const bool hasAnswer = shows || Tree::Changes() != picture || player.NextId() != firstSound;
    if (hasAnswer && !player.HasSoundSince(firstSound, besideClick)) AudioManager::PlaySound("sfx_button_m");
}

}
