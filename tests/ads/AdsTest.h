#pragma once
// Base of the tests of the ads: the real game on its board, with rows that a test may change.
#include <gmock/gmock.h>

#include "GameTest.h"
#include "ads/rules/AdLogicManager.h"
#include "ads/rules/AdShorthands.h"
#include "ads/rules/AdSubSystem.h"
#include "game/economy/ExperenceModel.h"
#include "protocol/AnalyticsNames.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

class AdsTest : public GameTest {
protected:
    static constexpr int64_t Second = 1000, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;
    static constexpr int64_t Midnight = StartTime + 14 * Hour;  // the first one

    static AdSubSystem& Ads() { return AdSubSystem::Instance(); }
    static Ad::Common& Segment() { return const_cast<Ad::Common&>(*Ad::Segment()); }
    static Ad::RVAd& VideoRow(std::string_view placement) { return const_cast<Ad::RVAd&>(*Ad::VideoRow(placement)); }
    static Ad::InterstitialAd& InterstitialRow(std::string_view placement) {
        return const_cast<Ad::InterstitialAd&>(*Ad::InterstitialRow(placement));
    }
    static void SetClock(int64_t time) { Clock::Shift(time - Clock::DeviceMs()); }
    static void SetLevel(int level) { SavedHome().level = level; }
    static int Get(const char* key, const std::string& argument = {}) { return Show(key, argument).As<int>(); }

    // For the rules alone: there is no network, and an ad always counts as loaded.
    void StartWithFill() {
        GoToBoard();
        SetLevel(10);
        for (auto type : {Bridgekit::AD_Type::RewardVideo, Bridgekit::AD_Type::Interstitial})
            AdLogicManager::Instance().RegisterFailDelegate(type, Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_NOFILL,
                                                            {});
    }
    // For plays: the mediation service has loaded a video, and plays each to its end.
    void StartWithAds() {
        StartGame(Network::LocalServers);
        GoToBoard();
        SetLevel(10);
        AwaitVideo();
    }
    void AwaitVideo() {
        Play("server ads watch");
        RunUntil([] { return Ads().IsRVReady(); });
    }
    void AwaitOutcome() {
        ASSERT_TRUE(Ads().IsPlayingAd());
        RunUntil([] { return !Ads().IsPlayingAd(); });
    }
    // Taps a window's video button once it can be used, and waits until the play has ended in that way.
    void Watch(std::string_view window, std::string_view button, const std::string& outcome = "watch") {
        AwaitVideo();
        Run(1.1);
        Play("server ads " + outcome);
        const int64_t requests = SavedHome().sendBiIndex;
        Tap(window, button);
        ASSERT_EQ(SavedHome().sendBiIndex, requests + 1);
        RunUntil([] { return !Ads().IsPlayingAd(); });
        UIManager::Instance().CloseWindow(UINameConst::UINotice, CloseMode::Destroy);  // that no video came
    }
    void CollectRewards() {
        Run(0.5);
        UIManager::Instance().CloseWindow(UINameConst::UIPopupReward, CloseMode::Destroy);
        Run(0.1);
    }
    template <class Condition>
    void RunUntil(Condition condition) {
        for (int step = 0; step < 1500 && !condition(); ++step) Run(0.05);
        ASSERT_TRUE(condition());
    }
};

}
