#include "GameTest.h"
#include "framework/Feature.h"
#include "framework/Presence.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/progress/ProgressSummary.h"
#include "sdk/storage/ProfileServer.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

// The server has a copy that this device never saw.
struct CopyServer : ProfileServer {
    explicit CopyServer(std::string json) : json(std::move(json)) {}
    bool HasNetwork() const override { return true; }
    bool HasLogin() const override { return true; }
    void Get(uint64_t known, OnAnswer onAnswer) override {
        onAnswer({Result::OtherVersion, "", "", {json, known + 5000}});
    }
    void Create(const ServerProfile&, OnAnswer) override {}
    void Update(const ServerProfile&, uint64_t, OnAnswer) override {}
    void Report(Protocol::CommonGameEventType, std::vector<std::string>) override {}
    std::string json;
};

class ProgressChoiceTest : public GameTest {
protected:
    static StorageManager& Storage() { return StorageManager::Instance(); }
    void Meet(std::string json) {
        Storage().SetProfileServer(std::make_unique<CopyServer>(std::move(json)));
        Storage().GetOrCreateProfile([](bool) {});
        Run(0.1);
    }
    void Press(std::string_view window, const char* button) {
        Run(0.6);  // until the window has opened
        Tap(window, button);
        Run(0.6);
    }
    static constexpr const char *server = "ChooseProgress/Progress1/Button", *local = "ChooseProgress/Progress2/Button";
};

}

TEST_F(ProgressChoiceTest, ACopyThatCannotBeReadChangesNothingAndLeavesTheOtherChoice) {
    ExpectError("StorageHome.exp");
    GoToBoard();
    for (int level : {1, 7}) {  // a beginner is asked too, then
        SCOPED_TRACE(level);
        SavedHome().level = level;
        Play("option coins 70");
        Meet(R"({"StorageCommon":{"updatedAt":5},"StorageHome":{"level":40,"exp":"many"}})");
        Press(UINameConst::UIPopupChooseProgress, server);
        Press(UINameConst::UIPopupConfirmProgress, server);
        EXPECT_EQ(UIManager::Instance().ShownWindows().back()->WindowName(), UINameConst::UIPopupHintTips)
            << "the player learns why they choose again";
        EXPECT_EQ(SavedHome().level, level);
        EXPECT_EQ(UserData::Instance().GetRes(UserData::Coin), 70);
        Press(UINameConst::UIPopupChooseProgress, local);
        Press(UINameConst::UIPopupConfirmProgress, local);
        EXPECT_FALSE(Storage().IsInConflict());
        EXPECT_FALSE(IsOpen(UINameConst::UIPopupChooseProgress) || IsOpen(UINameConst::UIPopupConfirmProgress));
        EXPECT_EQ(SavedHome().level, level);
        EXPECT_GT(StorageManager::LocalVersion(), 5000u);
    }
}

// Whoever plays on two devices at once is also told that the other one has signed in.
TEST_F(ProgressChoiceTest, TheConfirmationLiesOnTopOfANoticeAsTheChoiceDoes) {
    GoToBoard();
    SavedHome().level = 7;
    Play("option open Common/UIPopupNotice");
    Meet(R"({"StorageHome":{"level":40}})");
    Press(UINameConst::UIPopupChooseProgress, local);
    Press(UINameConst::UIPopupConfirmProgress, local);
    EXPECT_FALSE(Storage().IsInConflict());
}

// Each time is that of the last play on a device.
TEST_F(ProgressChoiceTest, ADeviceFollowsAnotherOneThatHasGoneOnFromItAndAsksOnlyWhenBothHavePlayed) {
    GoToBoard();
    struct Case {
        const char *about, *playedThere;
        bool asks;
    };
    for (const Case& one : {Case{"another device has gone on", R"({"phone":500,"tablet":900})", false},
                            {"played here since", R"({"phone":400,"tablet":900})", true},
                            {"never met", R"({"tablet":900})", true},
                            {"an older program", "{}", true}}) {
        for (uint32_t purchases : {0u, 1u}) {
            SCOPED_TRACE(one.about + std::string(purchases ? ", and paid here since" : ""));
            auto& common = SavedCommon();
            common.playedAt.Clear();
            common.playedAt.Set("phone", 500);
            common.revenueCount = purchases;
            SavedHome().level = 7;
            Storage().SetProfileServer(nullptr);
            Play("pause", "resume");
            EXPECT_EQ(ProgressSummary::OfThisDevice().time, 500);
            const bool asks = one.asks || purchases;
            Meet(R"({"StorageCommon":{"playerId":1,"playedAt":)" + std::string(one.playedThere) +
                 R"(},"StorageHome":{"level":40}})");
            EXPECT_EQ(IsOpen(UINameConst::UIPopupChooseProgress), asks);
            if (asks) {  // and the device that is not chosen need not ask again, unless a whole lane is at stake there
                Press(UINameConst::UIPopupChooseProgress, local);
                Press(UINameConst::UIPopupConfirmProgress, local);
                const bool haveMet = std::string_view(one.playedThere).find("phone") != std::string_view::npos;
                EXPECT_EQ(common.playedAt.ContainsKey("tablet"), haveMet);
            }
            EXPECT_EQ(SavedHome().level, asks ? 7 : 40);
        }
    }
}

// Whoever comes back from another device may tap before the server has told of it.
TEST_F(ProgressChoiceTest, OnlyFirstTapsThatHaveEarnedNothingGiveWayWithoutAQuestion) {
    GoToBoard();
    struct Case {
        const char* about;
        std::vector<std::string> next;
        bool asks;
    };
    for (const Case& one : {Case{"earned something", {"option earn 102 5"}, true},
                            {"left before the server could tell", {"pause", "resume"}, true},
                            {"stayed", {"run 10"}, true},
                            {"only came", {}, false}}) {
        SCOPED_TRACE(one.about);
        auto& playedAt = SavedCommon().playedAt;
        playedAt.Clear();
        playedAt.Set("phone", 500);
        SavedHome().level = 7;
        Storage().SetProfileServer(nullptr);
        Framework::Presence::Instance().Begin();
        Play("pause", "resume", "run 1", "tap cell 31");
        for (const std::string& line : one.next) Play(line);
        Framework::Presence::Instance().End();  // as the other device's login has ended this one's
        Run(0.1);
        EXPECT_EQ(playedAt.Count(), 2u);
        Meet(R"({"StorageCommon":{"playedAt":{"phone":500,"tablet":900}},"StorageHome":{"level":40}})");
        EXPECT_EQ(IsOpen(UINameConst::UIPopupChooseProgress), one.asks);
        if (one.asks) {
            Press(UINameConst::UIPopupChooseProgress, local);
            Press(UINameConst::UIPopupConfirmProgress, local);
        }
        EXPECT_EQ(SavedHome().level, one.asks ? 7 : 40);
    }
}

TEST_F(ProgressChoiceTest, DuringLoadingNothingIsAskedYet) {
    Launch();
    Run(0.1);
    SavedHome().level = 7;
    Meet(R"({"StorageHome":{"level":40}})");
    ASSERT_EQ(SceneFsm::Current(), StatusType::Loading);
    EXPECT_TRUE(Storage().IsInConflict());
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupChooseProgress));
}

TEST_F(ProgressChoiceTest, ACopyTakenDuringLoadingMeetsTheModelsBehindTheTables) {
    std::vector<int> levels;
    Feature::Create("Test").OnLoad(LoadStep::OtherModels, Unowned([&] { levels.push_back(SavedHome().level); }));
    Launch();
    Run(0.1);
    Meet(R"({"StorageHome":{"level":40}})");
    EXPECT_EQ(SavedHome().level, 40);
    Play("option home");
    EXPECT_EQ(levels, std::vector{40});
}

TEST_F(ProgressChoiceTest, ACopyIsSummedUpAsFarAsItCanBeRead) {
    ExpectError("[json] the other progress");
    struct Case {
        const char* json;
        double time;
        int level, coins;
    };
    for (
        const Case& one :
        {Case{
             R"({"StorageCommon":{"updatedAt":1700000000000},"StorageHome":{"level":12,"currency":{"currency_102":{"_vc0":12.5,"_vc1":3}}}})",
             1.7e12, 12, 103},
         {R"({"StorageHome":{"currency":{"currency_102":{"_vc0":12.4375,"_vc1":0}}}})", 0, 1, 100},
         {R"({"StorageCommon":{"updatedAt":9},"StorageHome":{"level":3,"currency":7}})", 9, 3, 0},
         {"", 0, 1, 0}}) {
        SCOPED_TRACE(one.json);
        ProgressSummary summary = ProgressSummary::Read(one.json);
        EXPECT_EQ(summary.time, one.time);
        EXPECT_EQ(summary.level, one.level);
        EXPECT_EQ(summary.coins, one.coins);
    }
}
