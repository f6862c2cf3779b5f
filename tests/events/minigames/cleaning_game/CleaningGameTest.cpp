#include "decoration/room/RoomTest.h"
#include "decoration/room/model/RoomHooks.h"
#include "events/minigames/cleaning_game/FlushGameManager.h"
#include "events/minigames/cleaning_game/FsmParamFlush.h"
#include "events/minigames/cleaning_game/UIFlushGameController.h"
#include "platform/core/Format.h"
#include "platform/input/Input.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class CleaningGameTest : public RoomTest {
protected:
    using Cleaning = UIFlushGameController;
    static constexpr auto Path = UINameConst::UIWin_FlashGame_Main;

    void Begin(int level) {
        FlushGameManager::Instance().InitAsmrGame(level, Unowned([this] { ++bought; }));
        Run(1);
    }
    static Cleaning& Level() { return *UIManager::Opened<Cleaning>(); }
    static std::string Bar() { return Level().Child<Text>("UIRoot/Image_BarBg/Text_BarNum").GetText(); }
    static bool Shows(const char* path) { return Level().Child(path).IsActive(); }
    static int Cleaned() { return Show("cleaned").As<int>(); }
    static Vec2 OnPicture(Vec2 units) { return WorldToScreen(Level().Painter()->Child("Picture_Mask").ToWorld(units)); }

    void ClearClutter(int step) {
        Node& button = *Level().GetNode().FindDeep(Format("Step{0}", step));
        ASSERT_TRUE(button.IsActive());
        Touch(TouchPhase::Began, WorldToScreen(button.Position()));
        Touch(TouchPhase::Ended, WorldToScreen(button.Position()));
        Run(1.1);
    }
    static void Touch(TouchPhase phase, Vec2 at) {
        Input::Feed(0, phase, at);
        Frame();
    }
    // Returns the percentage that was clean when the step was last seen running.
    int WipeUntil(int percent) {
        int last = 0;
        Vec2 finger = OnPicture({-320, 360});
        Touch(TouchPhase::Began, finger);
        for (int i = 0; i < 2000 && Cleaned() >= 0 && (last = Cleaned()) < percent; ++i)
            Touch(TouchPhase::Moved,
                  finger = OnPicture({float(std::abs(i % 20 - 10) * 64 - 320), float(360 - i * 6 % 720)}));
        Touch(TouchPhase::Ended, finger);
        return last;
    }
    void Answer(const char* button) {
        Run(0.6);
        Node& answer = *UIManager::Instance().ShownWindows().back()->GetNode().FindDeep(button);
        Touch(TouchPhase::Began, WorldToScreen(answer.Position()));
        Touch(TouchPhase::Ended, WorldToScreen(answer.Position()));
        Run(0.6);
    }

    int bought = 0;
};

}

TEST_F(CleaningGameTest, TheToolFollowsTheFingerAndTheStepEndsAtItsThreshold) {
    StartGame();
    Begin(1);
    EXPECT_FALSE(Shows(Cleaning::ReturnButton));
    EXPECT_TRUE(Level().Painter()->Child("Guide").IsActive());
    const DirtMask& mask = *Level().Painter()->Mask();
    const CleaningTool& tool = *Level().GetNode().GetInChildren<CleaningTool>().front();
    Vec3 rest = tool.TouchPoint();

    Touch(TouchPhase::Began, OnPicture({-100, 100}));
    EXPECT_EQ(mask.Alpha(240, 480), 0);
    Touch(TouchPhase::Moved, OnPicture({100, 100}));
    EXPECT_LT((WorldToScreen(tool.TouchPoint()) - OnPicture({100, 100})).Length(), 0.1);
    EXPECT_GE(mask.Alpha(340, 480), 180);
    EXPECT_EQ(mask.Alpha(340, 280), 0);
    EXPECT_FALSE(Level().Painter()->Child("Guide").IsActive());
    Touch(TouchPhase::Ended, OnPicture({100, 100}));
    EXPECT_EQ(tool.TouchPoint(), rest);

    EXPECT_NEAR(WipeUntil(100), 92, 1);
    Play("back", "run 3");
    EXPECT_EQ(Bar(), "50/100");
    Play("until cleaned = 0");
    WipeUntil(100);
    Run(4);
    EXPECT_EQ(Bar(), "100/100");
    EXPECT_EQ(bought, 0);
    Run(0.5);
    EXPECT_FALSE(IsOpen(Path));
    EXPECT_TRUE(FlushGameManager::Instance().OnCheckCurLevelIsFinish());
    FlushGameManager::Instance().ExitGame(EGameBackToHomeType::None);
    EXPECT_EQ(bought, 1);
}

TEST_F(CleaningGameTest, TheReturnQuestionPausesAndLeavingBuysNothing) {
    StartGame();
    Begin(3);
    Tap(Path, Cleaning::ReturnButton);
    Answer("ButtonReturn");
    EXPECT_EQ(Cleaned(), -1);  // The clutter comes first.
    for (int step : {1, 2, 3}) {
        ClearClutter(step);
        EXPECT_EQ(Bar(), Format("{0}0/100", step));
    }
    Play("until cleaned = 0", "back", "run 0.1", "expect cleaned = -1");
    Answer("ButtonReturn");
    EXPECT_EQ(WipeUntil(10) / 10, 1);
    Play("back");
    Answer("ButtonNew");
    EXPECT_FALSE(IsOpen(Path));
    EXPECT_EQ(bought, 0);
    EXPECT_FALSE(FlushGameManager::Instance().OnCheckCurLevelIsFinish());
}

TEST_F(CleaningGameTest, TheFinishButtonEndsOneStepOrALevelOfClicks) {
    StartGame();
    ASSERT_TRUE(Config::FlushGameConfigManager::Instance().FlushGameLevelList.Read(
        R"([{"Id": 2, "ClickStep": [1, 99, 2], "SkipPercent": 10},
            {"Id": 3, "ClickStep": [1], "FlushStep": [31, 31], "SkipPercent": 0}])"));
    Begin(2);
    EXPECT_FALSE(Shows(Cleaning::PaintingArea) || Shows(Cleaning::FinishButton));
    ClearClutter(1);
    Tap(Path, Cleaning::FinishButton);
    Run(1.2);
    EXPECT_EQ(bought, 1);

    Begin(3);
    EXPECT_FALSE(Shows(Cleaning::FinishButton));
    ClearClutter(1);
    Tap(Path, Cleaning::FinishButton);  // The tool is still entering.
    Play("run 2", "expect cleaned = -1", "until cleaned = 0");
    EXPECT_EQ(Bar(), "45/100");
    EXPECT_FALSE(Shows(Cleaning::ReturnButton));
    Tap(Path, Cleaning::FinishButton);
    Run(6);
    EXPECT_EQ(bought, 2);

    Begin(77);
    EXPECT_FALSE(IsOpen(Path));
    EXPECT_EQ(bought, 3);
}

TEST_F(CleaningGameTest, TheSimplePlayerPaysForTheSinkWhenItIsClean) {
    ArriveInKitchen();
    SkipRoomStories();
    for (int node : {80101, 80102, 80103, 80104, 80106}) Decorate(node, 1);
    RoomScreens::Get().UpdateBubble();
    Play("option level 40", "option coins 110", "run 1.5", "tap room-bubble 80105", "run 0.6");
    Play("option play 2", "until idle", "run 1.5", "expect coins = 5");
    EXPECT_EQ(ShownAt(80105), "80105_1");
    EXPECT_TRUE(FlushGameManager::Instance().OnCheckCurLevelIsFinish());

    Play("tap furniture 80105", "run 0.6");
    Tap(UINameConst::UIMainHome, "Root/Views/UIDecorationMain/SelectUI/LayoutGroup/FurnituresLayout/FurnitureItem1");
    Play("run 0.1", "expect room-style = 80105_2");
}

TEST_F(CleaningGameTest, TheOtherLevelsCanBePlayedToTheirEnd) {
    StartGame();
    for (int level : {2, 3, 4}) {
        Begin(level);
        Play("option play 0.1", "run 1.2");
    }
    EXPECT_EQ(bought, 3);
}

TEST_F(CleaningGameTest, TheSceneStateFreesTheInputAfterHalfASecond) {
    StartGame();
    SceneFsm::Get()->ChangeState(StatusType::Transition, {StatusType::FlushGame, FsmParamFlush{.level = 1}});
    Play("until state FlushGame");
    EXPECT_TRUE(Input::IsLocked());
    Run(0.6);
    EXPECT_FALSE(Input::IsLocked());
}
