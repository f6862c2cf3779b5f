#include <set>

#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "debug/options/NumberEditor.h"
#include "debug/panels/DebugConsole.h"
#include "debug/panels/OptionsPage.h"
#include "decoration/room/model/RoomManager.h"
#include "events/kit/EventTrial.h"
#include "framework/DebugEntries.h"
#include "framework/Registry.h"
#include "game/merge/model/MergeManager.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "platform/input/Input.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Screen.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Ads.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "sdk/storage/records/Rooms.h"
#include "store/model/PurchaseTrial.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

class DebugOptionsTest : public GameTest {
protected:
    static const OptionEntry& Entry(const std::string& name) {
        const OptionEntry* entry = Registry<OptionEntry>::Find(&OptionEntry::name, name);
        if (!entry) throw std::logic_error("there is no option " + name);
        return *entry;
    }

    void Touch(Vec2 at, double seconds) {
        Input::Feed(0, TouchPhase::Began, at);
        Run(seconds);
        Input::Feed(0, TouchPhase::Ended, at);
        Run(0.1);
    }
    void TapControl(int index) { Play(Format("tap panel {0}", index), "run 0.1"); }
    void Search(const std::string& text) {
        TapControl(0);
        Play("type " + text, "run 0.1");
    }
};

TEST_F(DebugOptionsTest, AFingerOpensThePanelEditsAValueAndPressesAButton) {
    GoToBoard();
    Play("option panel-handle");
    Touch({384, 1360}, 0.05);
    ASSERT_TRUE(DebugConsole::IsOpen());

    const InputLock lock(nullptr, "the game is stuck");
    Search("DiamondNum");
    TapControl(2);  // below the search field and the header
    Play("type 777", "run 0.1");
    EXPECT_NE(Show("gems").As<int>(), 777);
    Input::FeedText("\b\n");
    Run(0.2);
    EXPECT_EQ(Show("gems").As<int>(), 77);

    Search("ShowRate");
    TapControl(2);
    EXPECT_TRUE(IsOpen("Home/UIPopupRateUs"));
    EXPECT_FALSE(DebugConsole::IsOpen());
    EXPECT_TRUE(Input::IsLocked());
}

TEST_F(DebugOptionsTest, ADragScrollsThePanelAndPressesNothing) {
    GoToBoard();
    Play("option panel on", "run 0.1");
    Search("1_");  // unfolds the long first category
    const auto before = OptionsPage::instance->Controls();
    Play("drag panel 19 16", "run 0.2");  // begins on ClearEnergy
    EXPECT_GT(Show("energy").As<int>(), 0);
    EXPECT_NE(OptionsPage::instance->Controls(), before);
}

TEST_F(DebugOptionsTest, ANumberMovesByItsStepAndStaysWithinItsBounds) {
    GoToBoard();
    Registry<NumberEditor>::Add({.option = "PayNum", .NumberRange = {.Min = 0, .Max = 4}, .Increment = 2.5});
    Play("option panel on", "run 0.1");
    Search("PayNum");
    constexpr int field = 2, minus = 3, plus = 4;
    for (const auto& [button, value] : {std::pair{plus, 2.5f}, {plus, 4.f}, {minus, 1.5f}, {minus, 0.f}}) {
        TapControl(button);
        EXPECT_EQ(Show("option", "PayNum").As<float>(), value);
    }
    TapControl(field);
    Input::FeedText("99\n");
    Run(0.2);
    EXPECT_EQ(Show("option", "PayNum").As<float>(), 4);
}

TEST_F(DebugOptionsTest, MadeUpPaymentsGoIntoThePastDaysAndLeaveTheGroupAlone) {
    GoToBoard();
    const StorageAdConfigLocal& saved = AdLocalConfigHandle::Storage();
    const int group = saved.curGroup;
    for (int day = 1; day <= 31; ++day) Play(Format("option PayNum {0}", day), "option EnergyUserGroup_1");
    EXPECT_EQ(saved.lastPayData.Count(), 30u);
    EXPECT_EQ(*saved.lastPayData.begin(), 2);
    EXPECT_EQ(saved.curDayPay.Get(), 0);

    Play("option AddProgress 1", "option EnergyUserGroup_16", "option EnergyUserGroup_15");
    EXPECT_TRUE(saved.lastPayData.IsEmpty());
    EXPECT_EQ(saved.judgingData->energyNum.Get(), 1);
    EXPECT_THROW(Entry("ad-group").set("1"), ScriptFailure);
    EXPECT_EQ(saved.curGroup.Get(), group);
}

TEST_F(DebugOptionsTest, ValuesFollowTheirOwnRules) {
    GoToBoard();
    const struct {
        const char *name, *written, *read;
    } steps[] = {{"coin", "5", "5"},
                 {"coin", "0", "5"},
                 {"coin", "-3", "8"},
                 {"EnergyNum", "900", "900"},
                 {"IsRoomBTest", "on", "true"},
                 {"IsRoomBTest", "off", "true"},
                 {"Country", "on", "true"},
                 {"Country", "off", "false"},
                 {"CurPayLevelDay", "12.0", "12"},
                 {"CurPayLevelDay", "12.5", "0"}};
    for (const auto& step : steps) {
        Play(Format("option {0} {1}", step.name, step.written));
        EXPECT_EQ(Show("option", step.name).As<std::string>(), step.read) << step.name << " " << step.written;
    }

    SavedHome().diamondConsume->recordTime.Add(StartTime);
    Play("option ResetRecordTime", "option ResetRecordTime");
    EXPECT_EQ(*SavedHome().diamondConsume->recordTime.begin(), StartTime - 2 * 86'400'000);

    const size_t queued = Show("queue").Count();
    Play("option AddMergeItem", "option AddMergeId 11003", "option AddBagItem", "expect bag has 11003");
    EXPECT_EQ(Show("queue").Count(), queued + 1);
}

TEST_F(DebugOptionsTest, ASwitchThatHasBeenSetOverridesItsRuleEitherWay) {
    GoToBoard();
    Play("expect guide-finished 1021 = true", "option DebugClearBubbleGuide", "expect guide-finished 1021 = false");
    Play("option IsSkipGuide on", "expect guide-finished 1021 = true", "option guide-finish");
    Play("option IsSkipGuide off", "expect guide-finished 1021 = false");

    MergeManager& merge = MergeManager::Instance();
    for (bool isOn : {true, false}) {
        Play(isOn ? "option DebugBubblRate on" : "option DebugBubblRate off");
        for (int draw = 0; draw < 50; ++draw) EXPECT_EQ(merge.IsCanOccurBubble(11003), isOn);
        EXPECT_EQ(merge.TodayIsCanProductBubble(11003), isOn);
    }
    EXPECT_NE(Show("option", "BubbleInfo").As<std::string>().find("randomRate:0"), std::string::npos);
}

TEST_F(DebugOptionsTest, WhatIsWipedBeforeAQuitStaysWiped) {
    GoToBoard();
    Play("option UserLevel 9");
    Entry("ClearMergeBoard").set("");
    Frame();
    EXPECT_TRUE(App::QuitRequested());
    RestartGame();
    GoToBoard();
    EXPECT_EQ(Show("board").Count(), 0u);
    EXPECT_EQ(Show("level").As<int>(), 9);

    Entry("DeleteAllStorage").set("");
    Frame();
    RestartGame();
    EXPECT_EQ(Show("level").As<int>(), 1);
}

TEST_F(DebugOptionsTest, FinishingNodesOfARoomDoesNotCountThoseWithAStyle) {
    StartGame();
    Play("option guide-finish", "option rooms", "run 1", "option home", "option CurrentRoom_N_Node 2");
    auto countDecorated = [] {
        int count = 0;
        for (const auto& [id, node] : RoomManager::Instance().GetStorageRoom()->roomNodes) count += node->status >= 2;
        return count;
    };
    const int before = countDecorated();
    Play("option GoToFinishRoomNodes");
    EXPECT_EQ(countDecorated(), before + 2);
    Play("option GoToFinishRoomNodes");
    EXPECT_GT(countDecorated(), before + 2);
    Play("option FinishRoomNodes", "until window Home/UIUnlockRoom 2");
}

TEST_F(DebugOptionsTest, TheFrameRateSwitchOutlastsARestart) {
    StartGame();
    Play("option fps on");
    RestartGame();
    Play("expect option fps = true", "option fps off");
    RestartGame();
    Play("expect option fps = false");
}

TEST_F(DebugOptionsTest, TheCameraFliesWhileAButtonIsHeldAndReturnsAtTheExit) {
    StartGame();
    Play("option guide-finish", "option rooms", "run 1", "option home", "run 2");
    ASSERT_TRUE(Camera::Main());
    Node& camera = Camera::Main()->GetNode();
    const float start = camera.Position().x;
    Play("option fly-camera", "run 0.5");
    Touch(WorldToScreen(Find("Common/UICameraDebug", "ButtonLeft").Position()), 2);
    EXPECT_NEAR(camera.Position().x, start - 2, 0.05);
    Tap("Common/UICameraDebug", "ButtonExit");
    EXPECT_EQ(camera.Position().x, start);
}

enum class Place { Lane, Rooms, Events };

// Calls every option of every feature: on the board, at home in the rooms, and on the board with all events joined
// and all offers on sale.
class EveryOptionLong : public DebugOptionsTest, public testing::WithParamInterface<Place> {
protected:
    void TakePlace() {
        Play("option ship-all", "option guide-finish");
        if (GetParam() != Place::Rooms) GoToBoard();
        if (GetParam() == Place::Events) {
            for (const RegisteredEvent& event : Registry<RegisteredEvent>::All())
                EventTrials::StartAndJoin(*event.model);
            PutOffersOnSale();
            Run(0.2);
        }
        if (GetParam() != Place::Rooms) return;
        if (!RoomManager::Instance().CurrentInRoom()) Play("option rooms", "run 1", "option home");
        ASSERT_TRUE(RoomManager::Instance().CurrentInRoom());
    }

    // An offer that an earlier option has ended or sold out gets a new run.
    void PutOffersOnSale() {
        for (const PurchaseTrial& trial : Registry<PurchaseTrial>::All()) {
            if (Config::GlobalConfigManager::GetTableShopByType(int(trial.type)).empty()) continue;
            if (trial.offer().shopId != 0) continue;
            if (!trial.event.empty())
                EventTrials::Schedule(*EventTrials::Find(trial.event).model, {.id = std::to_string(++newRuns)});
            EXPECT_NE(trial.offer().shopId, 0) << "nothing of product type " << int(trial.type) << " is on sale";
        }
    }

    // A value that can be read back is raised by one, and a switch goes on and off again.
    static std::vector<std::string> ValuesFor(const OptionEntry& option) {
        static const std::pair<std::string, std::set<std::string>> samples[] = {
            {"11003", {"AddMergeId", "item", "balloon-item", "order", "ready-order"}},
            {"31=11003", {"cell"}},
            {"4=11007", {"slot-order"}},
            {"99", {"RandomLevelId"}},
            {"101", {"AreaId"}},
            {"102 300", {"earn"}},
            {"1011011", {"world-build", "deco-pay"}},
            {"802", {"room"}},
            {"102001", {"story", "DebugStoryId"}},
            {"901", {"ad-group", "AdConfigLocalGroup"}},
            {"Home/UIPopupRateUs", {"open"}},
            {"postcard_day", {"event-join", "event-earn", "event-reset"}},
            {"melon3", {"melon-lessons"}},
            {"de", {"language"}},
            {"pass3", {"season-collect"}},
        };
        for (const auto& [value, names] : samples)
            if (names.contains(option.name)) return {value};
        if (option.kind == OptionEntry::Kind::Button) return {""};
        if (option.kind == OptionEntry::Kind::Switch) return {"on", "off"};
        return {std::to_string(option.get ? option.get().As<int>() + 1 : 1)};
    }

    void Call(const OptionEntry& option) {
        if (option.get) option.get();
        if (!option.set) return;
        if (option.name == "event-earn") EventTrials::StartAndJoin(*EventTrials::Find("postcard_day").model);
        for (const std::string& value : ValuesFor(option)) {
            try {
                option.set(value);
            } catch (const std::runtime_error& refusal) {
                // An option that refuses has not been tried. The mailed code needs a window that is not open here.
                EXPECT_EQ(option.name, "type-mailed-code") << refusal.what();
            }
            for (int frame = 0; frame < 4 && (frame == 0 || !App::QuitRequested()); ++frame) Frame(0.1);
        }
    }

    int newRuns = 0;
};

TEST_P(EveryOptionLong, NoneLogsAnErrorOrBreaksTheSave) {
    StartGame(Network::LocalServers);
    Play("option coins 1000");  // One option pays for a look.
    std::vector<std::string> names;
    for (const OptionEntry& option : Registry<OptionEntry>::All()) names.push_back(option.name);
    std::erase(names, "kill-after");                             // It ends the process on purpose.
    if (GetParam() != Place::Rooms) std::erase(names, "rooms");  // There is no way back to the lane.
    TakePlace();

    for (size_t i = 0; i < names.size(); ++i) {
        SCOPED_TRACE(names[i]);
        const auto windows = UIManager::Instance().ShownWindows();
        Call(Entry(names[i]));
        // The save is loaded anew after each category, and whenever an option has left the game somewhere else.
        const bool isLastOfCategory = i + 1 == names.size() || Entry(names[i + 1]).category != Entry(names[i]).category;
        if (isLastOfCategory || App::QuitRequested() || UIManager::Instance().ShownWindows() != windows) {
            for (const Log::Entry& error : Log::Entries(Log::Level::Error)) ADD_FAILURE() << error.text;
            Log::ClearEntries();
            RestartGame();
            EXPECT_EQ(StorageManager::Instance().GetProblem(), StorageManager::Problem::None);
            TakePlace();
        }
        for (const Log::Entry& error : Log::Entries(Log::Level::Error)) ADD_FAILURE() << error.text;
        Log::ClearEntries();
    }
}

INSTANTIATE_TEST_SUITE_P(, EveryOptionLong, testing::Values(Place::Lane, Place::Rooms, Place::Events),
                         [](const auto& test) {
                             return (std::array{"Lane", "Rooms", "Events"}[test.index]);
                         });

}
