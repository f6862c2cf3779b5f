#include "GameTest.h"
#include "ads/buttons/UIAdRewardButton.h"
#include "config/global/ShopTables.h"
#include "events/kit/EventTrial.h"
#include "events/sketchbook/MomentsLightModel.h"
#include "events/sketchbook/UIMomentsLightDrawingController.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

using namespace Game;
using Status = MomentsLightModel::MomentsLightPicStatus;

namespace {

class SketchbookTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        StartGame();
        GoToBoard();
        EventTrials::RaiseLevelFor(Sketchbook());
        EventTrials::Schedule(Sketchbook(), {});
    }
    static void Tap(int doublings) {
        BoardHooks::Instance().energyTapped.Raise({.board = MergeBoardEnum::Main, .doublings = doublings});
    }
    static int Owned(int id) { return UserData::Instance().GetRes(id); }
    // Paints all that is left, and returns how many brushes that took.
    static int PaintAll() {
        int strokes = 0;
        while (const MomentsLightPic* pic = Sketchbook().PicInPlay()) {
            if (Sketchbook().GetBrush() < 1) Sketchbook().AddBrush(1);
            if (!Sketchbook().Paint(pic->Id)) break;
            ++strokes;
        }
        return strokes;
    }
};

TEST_F(SketchbookTest, EnergyBringsOneBrushATapAndKeepsTheSurplus) {
    Tap(3);
    EXPECT_EQ(Sketchbook().ToNextBrush(), (Progress{.have = 8, .need = 10}));
    Tap(3);
    EXPECT_EQ(Sketchbook().GetBrush(), 2);
    EXPECT_EQ(Sketchbook().ToNextBrush(), (Progress{.have = 6, .need = 14}));
    Sketchbook().Storage().taskIndex = 99;
    EXPECT_EQ(Sketchbook().ToNextBrush().need, 36);
}

TEST_F(SketchbookTest, ABrushIsSpentOnlyOnAPictureThatCanBePainted) {
    Sketchbook().AddBrush(9);
    for (int picId : {2, 99}) EXPECT_FALSE(Sketchbook().Paint(picId)) << picId;
    for (int step = 0; step < 4; ++step) EXPECT_EQ(Sketchbook().Paint(1)->isLast, step == 3);
    EXPECT_FALSE(Sketchbook().Paint(1));
    EXPECT_EQ(Sketchbook().GetBrush(), 6);
    EXPECT_EQ(Sketchbook().GetPicStatus(2), Status::Unlocked);
    EXPECT_EQ(Sketchbook().GetPicStatus(3), Status::Locked);
    Sketchbook().AddBrush(-6);
    EXPECT_FALSE(Sketchbook().Paint(2));
    EXPECT_EQ(Sketchbook().GetPicStatus(2), Status::Unlocked);
}

TEST_F(SketchbookTest, ANewFirstPictureLocksNoneThatFollow) {
    for (const MomentsLightPic* pic : {Sketchbook().GetMomentsLightPics()[0], Sketchbook().GetMomentsLightPics()[1]})
        Sketchbook().Storage().picStatusDic.GetOrAdd(pic->Id)->step = pic->Step;
    EXPECT_EQ(Sketchbook().GetPicStatus(2), Status::Locked);
    EventTrials::Schedule(Sketchbook(), {.end = 3600});
    EXPECT_EQ(Sketchbook().GetPicStatus(2), Status::Completed);
    EXPECT_EQ(Sketchbook().GetPicStatus(3), Status::Unlocked);
}

TEST_F(SketchbookTest, NewSheetsPayAPictureOnceHoweverManyStepsTheyAskFor) {
    auto changeSteps = [](int steps) {
        EventTrials::Schedule(Sketchbook(), {.end = 3600 * steps,
                                             .config = R"({"momentslightconfig": [], "momentslightbundleitem": [],
            "momentslightdailyitem": [], "momentslighttask": [{"Id": 1, "NeedCount": 10}], "momentslightpic": [
            {"Id": 2, "Pic": "Picture2", "Step": 4, "RewardItem": [], "RewardCount": []},
            {"Id": 1, "Pic": "Picture1", "RewardItem": [101], "RewardCount": [3], "Step": )" +
                                                       std::to_string(steps) + "}]}"});
    };
    const int gems = Owned(UserData::Diamond);
    Sketchbook().AddBrush(9);
    for (int step = 0; step < 3; ++step) EXPECT_FALSE(Sketchbook().Paint(1)->isLast);
    for (int steps : {2, 4, 2}) {
        changeSteps(steps);
        EXPECT_EQ(Sketchbook().GetPicStatus(1), Status::Completed) << steps;
        EXPECT_EQ(Sketchbook().StepsOf(1), steps);
        EXPECT_FALSE(Sketchbook().Paint(1));
    }
    EXPECT_EQ(Owned(UserData::Diamond), gems + 3);
    EXPECT_TRUE(Sketchbook().Paint(2));
}

TEST_F(SketchbookTest, BrushesThatAreLeftOrComeTooLateAreSwapped) {
    EXPECT_EQ(PaintAll(), 39);
    Tap(3);
    EXPECT_EQ(Sketchbook().Storage().exp, 0);
    Sketchbook().AddBrush(20);
    Play("option energy 1000", "clock +200000");
    for (int energy : {1100, 1200}) {
        for (int looks = 0; looks < 2; ++looks) Sketchbook().UpdateActivityState();
        EXPECT_EQ(Owned(UserData::Energy), energy);
        Sketchbook().AddBrush(20);
    }
    EventTrials::Schedule(Sketchbook(), {.id = "next"});
    EXPECT_EQ(Owned(UserData::Energy), 1300);
    EXPECT_EQ(Sketchbook().GetBrush(), 1);
    EXPECT_EQ(Sketchbook().GetPicStatus(1), Status::Unlocked);
}

TEST_F(SketchbookTest, NothingUnknownIsPaid) {
    EventTrials::Schedule(Sketchbook(), {.end = 3600, .config = R"({
        "momentslightconfig": [{"Id": 1, "ExchangeItem": 201, "ExchangeCount": 20}],
        "momentslightbundleitem": [], "momentslightdailyitem": [], "momentslighttask": [{"Id": 1, "NeedCount": 10}],
        "momentslightpic": [
            {"Id": 1, "Pic": "Picture1", "Step": 4, "RewardItem": [999999, 101], "RewardCount": [1, 3]}]})"});
    EXPECT_EQ(Sketchbook().GetMomentsLightExchangeResConfig(), (ResData{UserData::Energy, 20}));
    EXPECT_EQ(Sketchbook().FindPic(1)->Prize(), (ResList{{UserData::Diamond, 3}}));
}

TEST_F(SketchbookTest, BrushesThatArePaidForTooLateWaitForTheNextRun) {
    const Config::TableShop& bundle = *StoreModel::GetShopConfigById(4900);
    PaintAll();
    Sketchbook().Deliver(bundle);
    Play("option energy 1000", "clock +200000");
    Sketchbook().Deliver(bundle);
    for (int looks = 0; looks < 2; ++looks) Sketchbook().UpdateActivityState();
    EXPECT_EQ(Owned(UserData::Energy), 1615);  // of the bundle
    EventTrials::Schedule(Sketchbook(), {.id = "next"});
    Run(1.1);
    EXPECT_EQ(Sketchbook().GetBrush(), 41);
    EXPECT_EQ(Owned(UserData::Brush), 41);
}

TEST_F(SketchbookTest, EachDayBringsTheShopItsItemsOnce) {
    enum Places { Free, Video, Gems };
    UserData::Instance().SetRes(UserData::Diamond, 30, {});
    for (int day = 0; day < 2; ++day) {
        EXPECT_TRUE(Sketchbook().IsDailyShopHaveFreeItem());
        EXPECT_TRUE(Sketchbook().BuyDailyItem(Free));
        EXPECT_FALSE(Sketchbook().IsDailyShopHaveFreeItem());
        for (int place : {Free, Video}) EXPECT_FALSE(Sketchbook().BuyDailyItem(static_cast<size_t>(place)));
        Sketchbook().TakeForVideo(*Sketchbook().GetMomentsLightDailyItems()[Video]);
        EXPECT_EQ(Sketchbook().BuyDailyItem(Gems), true);
        EXPECT_EQ(Owned(UserData::Brush), 6 + 5 * day);
        Play("clock +86400");
    }
    EXPECT_EQ(Owned(UserData::Diamond), 6);
    EXPECT_FALSE(Sketchbook().BuyDailyItem(Gems));
    EXPECT_EQ(Owned(UserData::Diamond), 6);
}

TEST_F(SketchbookTest, AClockThatIsPutBackBringsNoSecondGiftUntilMidnight) {
    Play("clock +86400");
    EXPECT_TRUE(Sketchbook().BuyDailyItem(0));
    Play("set-clock -86400");
    EXPECT_TRUE(Sketchbook().IsRunning());
    EXPECT_FALSE(Sketchbook().IsDailyShopHaveFreeItem());
    Play("clock +86400");
    EXPECT_TRUE(Sketchbook().IsDailyShopHaveFreeItem()) << "what was taken by the wrong clock costs the next day's";
}

TEST_F(SketchbookTest, WhatIsSoldOutCountsDownToTheMomentWhenItComesBack) {
    Clock::UseManual(Clock::DeviceMs(), "Asia/Tokyo");  // a little after ten in the morning at the server
    EXPECT_TRUE(Sketchbook().GetRefreshText().starts_with("13h")) << Sketchbook().GetRefreshText();
}

TEST_F(SketchbookTest, NewSheetsChangeTheItemsOfTheDayButNotWhatIsTaken) {
    EXPECT_TRUE(Sketchbook().BuyDailyItem(0));
    UserData::Instance().SetRes(UserData::Diamond, 14, {});
    for (int64_t end : {3600, 7200}) {
        EventTrials::Schedule(Sketchbook(),
                              {.end = end, .config = R"({"momentslightconfig": [], "momentslightbundleitem": [],
            "momentslighttask": [{"Id": 1, "NeedCount": 10}],
            "momentslightpic": [{"Id": 1, "Pic": "Picture1", "Step": 4}], "momentslightdailyitem": [
                {"Id": 1, "ItemID": 904, "ItemCount": 2, "Price": 5, "BuyType": 0, "BuyLimit": 1},
                {"Id": 2, "ItemID": 904, "ItemCount": 9, "Price": 9, "BuyType": 0, "BuyLimit": 1},
                {"Id": 3, "ItemID": 904, "ItemCount": 1, "Price": 0, "BuyType": 2, "BuyLimit": 1}]})"});
        EXPECT_EQ(Sketchbook().BuyDailyItem(0), end == 3600);
        EXPECT_FALSE(Sketchbook().BuyDailyItem(2));
    }
    EXPECT_TRUE(Sketchbook().BuyDailyItem(1));
    EXPECT_EQ(Owned(UserData::Diamond), 0);
}

TEST_F(SketchbookTest, TheBookOpensAtThePictureInPlayAndBuildsOnlyWhatIsNear) {
    constexpr int picId = 5;
    while (Sketchbook().PicInPlay()->Id != picId) {
        Sketchbook().AddBrush(1);
        Sketchbook().Paint(Sketchbook().PicInPlay()->Id);
    }
    Play("option open Activity/MomentsLight/UIMomentsLightMain");
    Play("until node Activity/MomentsLight/UIMomentsLightMain \"Root/Scroll View/Viewport/Content/Page5\" 2");
    const UIWindow& window = *UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIMomentsLightMain);
    auto isBuilt = [&](int page) {
        return window.Child(Format("Root/Scroll View/Viewport/Content/Page{0}/Pic", page)).FindDeep("StepsLineGroup") !=
               nullptr;
    };
    EXPECT_TRUE(isBuilt(4) && isBuilt(picId));
    EXPECT_FALSE(isBuilt(1) || isBuilt(2) || isBuilt(6));
}

TEST_F(SketchbookTest, TheQuestionAboutBrushesEndsWithTheRun) {
    Sketchbook().AddBrush(-1);
    UIManager::Open<UIMomentsLightDrawingController>({.picId = 1});
    Run(1);
    GameTest::Tap(UINameConst::UIMomentsLightDrawing, "Root/NewItem");
    Run(1);
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupMomentsLightNotice));
    Play("clock +200000", "run 3");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupMomentsLightNotice));
}

TEST_F(SketchbookTest, TheIconCountsOnlyBrushes) {
    EXPECT_TRUE(Sketchbook().IsDailyShopHaveFreeItem());
    for (int brushes : {1, 0}) {
        Sketchbook().AddBrush(brushes - Sketchbook().GetBrush());
        Run(1.1);
        const Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry("Dc_GameMomentsLight");
        ASSERT_TRUE(icon);
        EXPECT_TRUE(icon->Child("Root/RedPoint").IsActive());
        EXPECT_EQ(icon->Child("Root/RedPoint/Label").IsActive(), brushes > 0);
    }
}

// The sheet counts the steps, the view has a surface for each.
TEST_F(SketchbookTest, EachPictureHasASurfaceForEveryColour) {
    for (const MomentsLightPic* pic : Sketchbook().GetMomentsLightPics()) {
        Node* view = Views::TryCreate(pic->View());
        ASSERT_TRUE(view) << pic->View();
        for (const char* part : {"Main/StepsFinishGroup/Steps{0}", "Main/StepsLineGroup/StepsLine{0}"}) {
            EXPECT_TRUE(view->Find(Format(part, pic->Step - 1))) << pic->View();
            EXPECT_FALSE(view->Find(Format(part, int{pic->Step}))) << pic->View();
        }
        view->DestroyNow();
    }
}

}
