#include "services/audio/AudioPlayer.h"

#include <algorithm>
#include <functional>
#include <vector>

#include "platform/SceneTest.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Camera.h"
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

TEST_F(AudioPlayerTest, AFadeIsHeardThroughTheChannelsVolumeAndTheGlobalOne) {
    player.globalVolume = player.globalMusicVolume = 0.5f;
    SoundPtr clip = AudioManager::LoadAudio(AudioType::MUSIC, "lane-morning");
    int id = player.PlayMusic(clip, {.volume = 0.8f, .fadeInSeconds = 0.4f});
    Frame(0.2);
    EXPECT_NEAR(player.GetAudio(id)->HeardVolume(), 0.1, 1e-3);
    player.GetAudio(clip)->SetVolume(0, /*seconds=*/0.2f, /*start=*/1);
    Frame(0.1);
    EXPECT_NEAR(player.GetAudio(id)->HeardVolume(), 0.125, 1e-3);
}

TEST_F(AudioPlayerTest, MusicThatIsPlayedOnceFadesOutTowardsItsEnd) {
    const SoundPtr clip = AudioManager::LoadAudio(AudioType::MUSIC, "lane-morning");
    const int id = player.PlayMusic(clip, {.fadeOutSeconds = 4});
    Frame(clip->Length() - 4.5);
    EXPECT_EQ(player.GetAudio(id)->HeardVolume(), 1);
    Frame(1);
    Frame(1);
    EXPECT_NEAR(player.GetAudio(id)->HeardVolume(), 0.5, 0.01);
}

TEST_F(AudioPlayerTest, APausedSoundStaysAndADuplicateCanBeIgnored) {
    player.ignoreDuplicateSounds = true;
    int id = AudioManager::PlaySound("sfx_button_m");
    EXPECT_EQ(AudioManager::PlaySound("sfx_button_m"), id);
    player.PauseAll();
    Frame(5);
    EXPECT_TRUE(player.GetSoundAudio(id));
    player.ResumeAll();
    Frame(5);
    Frame(0.1);
    EXPECT_FALSE(player.GetSoundAudio(id));
}

TEST_F(AudioPlayerTest, WhatArrivesInARowClimbsAndBeginsAnewAfterAPause) {
    auto pitches = [&](const char* sound) {
        std::vector<float> heard;
        for (double pause : {0.1, 0.1, 0.1, 1.0, 0.1}) {
            heard.push_back(player.GetAudio(AudioManager::PlaySound(sound))->options.pitch);
            Frame(pause);
        }
        return heard;
    };
    std::vector<float> coins = pitches("coin");
    EXPECT_TRUE(std::ranges::is_sorted(coins.begin(), coins.begin() + 4, std::less_equal<>()));
    EXPECT_EQ(coins[4], coins[0]);
    EXPECT_NE(pitches("select")[1], 1);
    EXPECT_EQ(pitches("sfx_ui_merge_tone_2"), std::vector<float>(5, 1)) << "notes stay in tune";
}

TEST_F(AudioPlayerTest, OfEqualSoundsThatBeginInOneFrameOneIsHeard) {
    auto volume = [&] { return player.GetAudio(AudioManager::PlaySound("sfx_button_m"))->HeardVolume(); };
    EXPECT_EQ(volume(), 1);
    EXPECT_EQ(volume(), 0);
    Frame(0.02);
    EXPECT_EQ(volume(), 1);
}

TEST_F(AudioPlayerTest, OnlyLoopingSoundsWaitInTheBackground) {
    SoundPtr clip = AudioManager::LoadAudio(AudioType::SOUND, "sfx_button_m");
    const int loop = player.PlaySound(clip, {.loop = true}), once = player.PlaySound(clip);
    App::Pause(true);
    EXPECT_TRUE(player.GetAudio(loop)->IsPaused());
    EXPECT_TRUE(player.GetAudio(once)->IsPlaying());
    App::Pause(false);
    EXPECT_TRUE(player.GetAudio(loop)->IsPlaying());
}

TEST_F(AudioPlayerTest, ASceneKeepsOnlyMusicThatPersistsOrHasJustBegun) {
    SoundPtr clip = AudioManager::LoadAudio(AudioType::MUSIC, "lane-morning");
    player.PlayMusic(clip);
    AudioManager::PlaySound("sfx_button_m", Playback::Loop);
    player.OnSceneLoaded();
    EXPECT_EQ(player.CountPlaying(), 1);
    Frame();
    player.OnSceneLoaded();
    EXPECT_FALSE(player.AnyMusicPlaying());
    AudioManager::PlayMusic("lane-noon");
    Frame();
    player.OnSceneLoaded();
    EXPECT_TRUE(player.AnyMusicPlaying());
}

TEST_F(AudioPlayerTest, ASoundOfANodeFadesWithDistanceAndEndsWithTheNode) {
    Node::Create("camera", &root)->Attach<Camera>()->SetRole(Camera::Role::Main);
    Node* hive = Node::Create("hive", &root);
    hive->SetPosition({4, 0, 0});
    int id =
        player.PlaySound(AudioManager::LoadAudio(AudioType::SOUND, "sfx_button_m"), {.loop = true, .source = hive});
    Frame();
    EXPECT_NEAR(player.GetAudio(id)->HeardVolume(), 0.25, 1e-3);
    hive->Destroy();
    Frame(), Frame();
    EXPECT_FALSE(player.GetAudio(id));
}

}
