#include "services/audio/AudioMusicLogic.h"

#include <string>

#include "config/global/GlobalConfigManager.h"
#include "platform/SceneTest.h"
#include "platform/assets/Assets.h"
#include "services/audio/AudioManager.h"
#include "services/audio/AudioPlayer.h"

using namespace Game;

namespace {

class AudioMusicLogicTest : public SceneTest {
protected:
    AudioMusicLogicTest() {
        Audio::Begin(false);
        Assets::SetFolders({"assets"});
        Config::GlobalConfigManager::InitTableConfigs();
    }
    static std::string Heard() {
        SoundPtr clip = player().CurrentMusic();
        return clip ? clip->Name() : "-";
    }
    // What is heard in that time, one after the other.
    static std::string Hear(double seconds) {
        std::string all = Heard();
        for (double passed = 0; passed < seconds; passed += 0.5) {
            Frame(0.5);
            if (!all.ends_with(Heard())) all += " " + Heard();
        }
        return all;
    }
    static AudioPlayer& player() { return AudioPlayer::Instance(); }
    static AudioMusicLogic& Music() { return AudioMusicLogic::Instance(); }
};

}

TEST_F(AudioMusicLogicTest, ThePiecesSuitTheHourAndAreHeardApart) {
    for (auto [hour, pieces] : {std::pair(8, "board - lane-morning - lane-rain - board"),
                                {13, "board - lane-noon - lane-rain - lane-supper"},
                                {20, "board - lane-evening - lane-rain - lane-supper"},
                                {2, "board - lane-evening - lane-rain - board"}}) {
        Clock::UseManual(hour * 3'600'000LL);
        Music().PlayMusic();
        std::string heard = Hear(900);
        EXPECT_TRUE(heard.starts_with(pieces)) << hour << ": " << heard;
        Music().StopMusic();
        Frame(2);
    }
}

TEST_F(AudioMusicLogicTest, APieceIsNotBegunAnewAndGivesWayToOtherMusic) {
    Music().PlayMusic();
    Frame(2);
    const int id = player().GetMusicAudio(player().CurrentMusic())->audioID;
    Music().PlayMusic(/*isRest=*/false);
    EXPECT_TRUE(player().GetMusicAudio(id)->IsPlaying());
    EXPECT_EQ(player().CountPlaying(), 1);
    player().SetMusicClose(true);
    EXPECT_EQ(Hear(900), "board");
    player().SetMusicClose(false);
    EXPECT_TRUE(player().GetMusicAudio(id)->IsPlaying());
    AudioManager::PlayMusic("lane-supper");
    EXPECT_EQ(Hear(900), "lane-supper");
    Music().PlayMusic();
    EXPECT_EQ(Heard(), "board");
}

TEST_F(AudioMusicLogicTest, WhatBeginsInAPauseWaitsForItsEnd) {
    AudioManager::PauseAllMusic();
    Music().PlayMusic();
    Frame(1);
    EXPECT_FALSE(player().AnyMusicPlaying());
    AudioManager::ResumeAllMusic();
    EXPECT_TRUE(player().AnyMusicPlaying());
}
