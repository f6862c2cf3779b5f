#include "GameTest.h"
#include "services/audio/AudioManager.h"
#include "services/audio/AudioPlayer.h"
#include "ui/dialogs/CloseRoomViewController.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class CloseRoomTest : public GameTest {};

TEST_F(CloseRoomTest, TheLoneButtonClosesOnceAndStopsTheSounds) {
    StartGame();
    const int hum =
        AudioPlayer::Instance().PlaySound(AudioManager::LoadAudio(AudioType::SOUND, "sfx_button_m"), {.loop = true});
    int closings = 0;
    UIManager::Open<CloseRoomViewController>({Unowned([&] { ++closings; })});
    Run(0.5);
    Tap(UINameConst::CloseRoomView, "ButtonClose");
    Run(0.1);
    EXPECT_EQ(closings, 1);
    EXPECT_FALSE(IsOpen(UINameConst::CloseRoomView));
    EXPECT_FALSE(AudioPlayer::Instance().GetAudio(hum));
}

}
