#include "game/economy/EconomyTest.h"
#include "game/economy/RewardedVideos.h"
#include "game/merge/rules/SpeedUp.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/Lessons.h"

using namespace Game;

namespace {

struct Videos : RewardedVideos {
    int GetRvSpeedUpFactor() const override { return 5; }
};

// Both producers rest for two hours, or for 20 gems. One is tapped, the other works by itself.
class SpeedUpTest : public EconomyTest {
protected:
    static constexpr int tree = 1, hive = 2, web = 3, bubble = 4, slowBox = 5, gemBox = 6;
    SpeedUpTest() {
        using enum GuideTriggerPosition;
        Tables::MergeItemList.Read(R"([
            {"id": 1, "type": 1, "next_level": -1, "output": [3], "power": [1], "output_amount": 1, "output_cost": [1, 1], "cd_time": 120,
                "cdspeed_cost": [1, 20], "rv_speedup": 1},
            {"id": 2, "type": 1, "next_level": -1, "timeOutput": [3], "timeOutputPower": [1], "timeOutput_cost": [2, 7200], "time_output_amount": 1,
                "time_max_output_amount": 9, "time_cdspeed_cost": [1, 20], "rv_speedup": 1, "rv_speed_count": 4},
            {"id": 3, "type": 1, "next_level": -1, "unlcok_cost_net": 6},
            {"id": 4, "type": 1, "next_level": -1, "unlcok_cost_bubble": 7},
            {"id": 5, "type": 2, "next_level": -1, "active_cost": [4, 10], "unlcok_cost_net": 6, "cdspeed_cost": [1, 8]},
            {"id": 6, "type": 2, "next_level": -1, "active_cost": [1, 9]}])");
        videos.Use();
        for (auto present : {BoxSpeedUp, CdProductSpeedUp, BubbleProductSpeedUp})
            GuideSubSystem::Instance().SaveStorage(present);
    }
    static CellOffer Offer() { return BoardRules::FindOffer(Main, 0); }
    static bool Take(bool byVideo = false) { return BoardRules::Take(Main, 0, Offer(), byVideo); }
    // A producer that has so many seconds to rest.
    static MergeItemPtr Tired(int id, int seconds) {
        MergeItemPtr item = Put(0, id);
        Merge().RecordProductInfo(0, Main, id == hive ? Source::timeProduct : Source::product);
        Pass(7200 - seconds);
        return item;
    }
    static int Gems() { return Data().GetRes(UserData::Diamond); }
    Videos videos;
};

TEST_F(SpeedUpTest, TheLastSecondsCostLeast) {
    for (int id : {tree, hive})
        for (auto [left, price] : {std::pair{7200, 20}, {1000, 3}, {1, 1}}) {
            Tired(id, left);
            EXPECT_EQ(Offer().kind, CellOffer::SpeedUp);
            EXPECT_EQ(Offer().gems, price) << id << ": " << left;
        }
    EXPECT_FALSE(Take());
    EXPECT_EQ(Offer().seconds, 1);
    Pass(1);
    EXPECT_EQ(Offer().kind, CellOffer::None);

    Data().AddRes(UserData::Diamond, 30, why);
    Tired(tree, 7200);
    EXPECT_TRUE(Take());
    EXPECT_EQ(Gems(), 10);
    EXPECT_EQ(Merge().GetLeftProductCount(0, Main), 1);
    EXPECT_FALSE(Take());
}

TEST_F(SpeedUpTest, WhoPaysKeepsWhatTheHiveStillHolds) {
    MergeItemPtr item = Tired(hive, 7200);
    item->timeStoreMax = 2;
    Data().AddRes(UserData::Diamond, 20, why);
    EXPECT_TRUE(Take());
    EXPECT_EQ(item->timeStoreMax, 3);
}

TEST_F(SpeedUpTest, VideosEndTheWaitBitByBit) {
    for (int id : {tree, hive}) {
        MergeItemPtr item = Tired(id, 5800);
        EXPECT_FALSE(Offer().forVideo);  // only the last half hour is for videos
        for (int watched = 0; watched < 4; ++watched) {
            EXPECT_EQ(Offer().videosWatched, watched);
            EXPECT_EQ(Offer().videosNeeded, 4);
            EXPECT_EQ(Offer().seconds, 5800 - watched * 1800);
            EXPECT_EQ(Offer().forVideo, watched == 3);
            EXPECT_TRUE(Take(true));
        }
        EXPECT_EQ(Offer().seconds, 0);
        EXPECT_EQ(item->timeStoreMax, id == hive ? 4 : 0);
    }
}

TEST_F(SpeedUpTest, WebsBubblesAndBoxesOpenForGems) {
    struct Case {
        int id;
        State state;
        int price;
        State after;
    };
    for (Case c : {Case{web, State::locked, 6, State::open},
                   {slowBox, State::locked, 6, State::time},
                   {bubble, State::bubble, 3, State::open},
                   {gemBox, State::time, 9, State::open}}) {
        Merge().SetNewBoardItem(0, c.id, c.state, Source::rewards, Main);
        Cell(0)->state = c.state;
        Cell(0)->bubbleDiscount = 50;
        Data().SetRes(UserData::Diamond, c.price - 1, why);
        EXPECT_FALSE(Take()) << c.id;
        EXPECT_EQ(Cell(0)->state, static_cast<int>(c.state));
        Data().SetRes(UserData::Diamond, c.price, why);
        EXPECT_TRUE(Take()) << c.id;
        EXPECT_EQ(Gems(), 0);
        EXPECT_EQ(Cell(0)->state, static_cast<int>(c.after)) << c.id;
    }
}

TEST_F(SpeedUpTest, TheFirstOfEachIsAPresentAlsoWithoutItsLesson) {
    struct Case {
        int lesson, id;
        State state;
    };
    for (Case c : {Case{1011, tree, State::open}, {1031, bubble, State::bubble}, {711, slowBox, State::time}}) {
        Lessons::Forget(c.lesson);
        for (bool isFirst : {true, false}) {
            c.id == tree ? Tired(tree, 7200) : Put(0, c.id, c.state);
            BoardRules::StartBox(Main, 0);
            EXPECT_EQ(Take(), isFirst) << c.lesson;
        }
    }
}

}
