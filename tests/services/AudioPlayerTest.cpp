#include "services/audio/AudioPlayer.h"

#include "platform/SceneTest.h"
#include "platform/assets/Assets.h"
#include "services/audio/AudioManager.h"

using namespace Game;

namespace {

class AudioPlayerTest : public SceneTest {
protected:
    AudioPlayerTest() {
        Audio::Begin(false);
        Assets::SetFolders({"assets"});
    }
    AudioPlayer& player = AudioPlayer::Instance();
};

TEST_F(AudioPlayerTest, NewMusicFadesInWhileTheOldOneFadesOut) {
    float length = AudioManager::PlayMusic("lane-morning");
    ASSERT_GT(length, 10);
    Frame(0.5);
    AudioManager::PlayMusic("lane-noon");
    Frame(0.5);
    EXPECT_EQ(player.CountPlaying(), 2);
    Frame(0.6);
    Frame(0.1);
    EXPECT_EQ(player.CountPlaying(), 1);
}

TEST_F(AudioPlayerTest, SwitchesHoldMusicBackAndSilenceSounds) {
    player.SetMusicClose(true);
    player.SetSoundClose(true);
    EXPECT_EQ(AudioManager::PlaySound("sfx_button_m"), -1);
    EXPECT_GT(AudioManager::PlayMusic("lane-morning"), 0);
    Frame(2);
    EXPECT_EQ(player.CountPlaying(), 1);
    player.SetSoundClose(false);
    EXPECT_GE(AudioManager::PlaySound("sfx_button_m"), 0);
    EXPECT_EQ(player.CountPlaying(), 2);
    Frame(5);
    Frame(0.1);
    EXPECT_EQ(player.CountPlaying(), 1);  // a sound ends by itself, paused music stays
    EXPECT_EQ(AudioManager::PlaySound("nobody-knows"), -1);
}

}
