#include "common/events/EventEnum.h"
#include "config/decoration/DecorationConfigManager.h"
#include "config/room/TableConfigManage.h"
#include "decoration/room/RoomTest.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/ui/Main_DecorationController.h"
#include "decoration/room/ui/RoomTimeLineManager.h"
#include "decoration/world/model/DecoManager.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/core/Format.h"
#include "platform/input/Input.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "ui/popups/GuideState.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class RoomScreensTest : public RoomTest {
protected:
    static constexpr auto Home = UINameConst::UIMainHome;
    static constexpr auto Confirm = "SelectUI/SelectFurnituresGroup/SureSelectButton",
                          Cancel = "SelectUI/SelectFurnituresGroup/CloseSelectButton",
                          Video = "SelectUI/SelectFurnituresGroup/ADSButton";

    // The stories are told already, and the level is one that the rooms' experience does not raise.
    void Arrive(int roomId = Kitchen, Network network = Network::None) {
        ArriveInKitchen(network);
        SkipRoomStories();
        Play("option level 40", "option coins 1000", Format("option room {0}", roomId), "run 1.5");
    }

    static Main_DecorationController& View() { return *Main_DecorationController::mainController; }
    static int Owned(int id) { return UserData::Instance().GetRes(id); }
    static std::vector<int> BubbleIds() {
        std::vector<int> ids;
        for (const auto& [id, bubble] : View().Bubbles())
            if (bubble->GetNode().IsActive()) ids.push_back(id);
        std::ranges::sort(ids);
        return ids;
    }

    void Press(const std::string& path) { Tap(Home, "Root/Views/UIDecorationMain/" + path); }
    void Open(int nodeId) { Play(Format("tap room-bubble {0}", nodeId), "run 0.6"); }
    void Choose(int slot, const char* row = "FurnituresLayout") {
        Press(Format("SelectUI/LayoutGroup/{0}/FurnitureItem{1}", row, slot));
        Run(0.1);
    }
    void Settle() { Play("run 0.2", "until idle", "run 1.5"); }

    void DecorateAtOnce(std::initializer_list<int> nodeIds) {
        for (int nodeId : nodeIds) Decorate(nodeId, 1);
        View().UpdateBubble();
        Run(1.1);
    }
    void BuyLastOfKitchen() {
        DecorateAtOnce({80101, 80102, 80103, 80104, 80105, 80106});
        Open(80107);
        Press(Confirm);
    }
    void ClaimBox() { Play(Format("until window {0}", UINameConst::UIPopupReward), "run 2.5", "back", "run 0.2"); }
};

}

TEST_F(RoomScreensTest, APreviewCostsNothingAndAPurchaseOpensTheNextNodes) {
    Arrive();
    EXPECT_EQ(BubbleIds(), std::vector{80101});
    Open(80101);
    Choose(2);
    EXPECT_EQ(ShownAt(80101), "80101_3");
    Press(Cancel);
    Settle();
    EXPECT_EQ(ShownAt(80101), "80101_old");
    EXPECT_EQ(Saved().GetNodeSelectedItemId(80101), "");

    int exp = Owned(UserData::Exp);
    Open(80101);
    Choose(1);
    Press(Confirm);
    EXPECT_TRUE(Input::IsLocked());
    Settle();
    EXPECT_EQ(BubbleIds(), (std::vector{80102, 80103}));
    EXPECT_EQ(ShownAt(80101), "80101_2");

    Play("drag Home/UIHomeMain Root/Views/UIDecorationMain/RoomTouch -90 -167", "run 0.6");
    EXPECT_FALSE(View().IsBarOpen()) << "a swipe that ends there is no tap";
    Play("tap furniture 80101", "run 0.6", "expect room-style = 80101_2");
    Choose(0);
    Press(Confirm);
    Settle();
    EXPECT_EQ(Saved().GetNodeSelectedItemId(80101), "80101_1");
    EXPECT_EQ(Owned(UserData::Coin), 980);
    EXPECT_EQ(Owned(UserData::Exp), exp + 10);
}

TEST_F(RoomScreensTest, APlayerShortOfCoinsIsLedToTheBoardAndFindsTheRoomAsItWas) {
    ArriveInKitchen();
    Play("option coins 7", "run 1");
    Open(80101);
    EXPECT_EQ(View().Child(Confirm).Child<Text>("StarText").GetText(), "7/20");
    Press(Confirm);
    Play("run 0.6", "tap Home/UIPopupNoMoney Root/WindowsGroup/ButtonStart", "until state Game", "until idle",
         "tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn", "until state BackHome");
    Settle();
    EXPECT_FALSE(View().IsBarOpen());
    EXPECT_EQ(ShownAt(80101), "80101_old");
    EXPECT_EQ(BubbleIds(), std::vector{80101});
}

TEST_F(RoomScreensTest, AVideoBuysANodeAndAnExtraStyleButOnlyIfItIsWatched) {
    Arrive(Kitchen, Network::LocalServers);
    DecorateAtOnce({80101, 80102, 80104});
    Play("server ads skip", "until can-watch R_DECORATION = true");
    Open(80108);
    EXPECT_FALSE(View().Child(Confirm).IsActive());
    Press(Video);
    Play("run 2", "server ads watch", "until can-watch R_DECORATION = true");
    EXPECT_EQ(Saved().GetNodeStatus(80108), Status::UnLock);
    Press(Video);
    Play("run 2");
    Settle();
    EXPECT_EQ(Saved().GetNodeStatus(80108), Status::Received);

    Play("option room 802", "run 0.2");
    DecorateAtOnce({80201});
    int exp = Owned(UserData::Exp);
    Play("until can-watch R_DECORATION = true");
    Open(80201);
    Press(Video);
    Play("run 2");
    Settle();
    EXPECT_EQ(Saved().GetNodeStatus(80201), Status::ReceivedAll);
    EXPECT_EQ(ShownAt(80201), "80201_4");
    EXPECT_EQ(Owned(UserData::Exp), exp);
    EXPECT_EQ(Owned(UserData::Coin), 1000);
    Play("tap furniture 80201", "run 0.6");
    Choose(1, "FurnituresFourLayout");
    EXPECT_EQ(ShownAt(80201), "80201_2");
}

TEST_F(RoomScreensTest, WhatIsBoughtOnTheWindowSillShowsInTheBedroom) {
    Arrive(Bedroom);
    DecorateAtOnce({80201, 80202, 80203, 80204, 80205, 80206});
    EXPECT_EQ(BubbleIds(), (std::vector{80201, 80207, 80208, 80212}));
    Play("tap room-bubble 80212", "run 1");
    EXPECT_EQ(BubbleIds(), (std::vector{80209, 80213}));
    Open(80209);
    Choose(2);
    Press(Confirm);
    Settle();
    Play("tap room-bubble 80213", "run 1");
    EXPECT_EQ(BubbleIds(), (std::vector{80201, 80207, 80208, 80212}));
    EXPECT_EQ(ShownAt(80214), "80214_3");
    Play("tap room-bubble 80212", "run 1", "back", "run 1");
    EXPECT_EQ(BubbleIds(), (std::vector{80201, 80207, 80208, 80212}))
        << "the back key leaves the close-up, not the game";
}

TEST_F(RoomScreensTest, TheChoiceBarHasRoomForAllThatAPieceBrings) {
    Arrive();
    for (int room : {Kitchen, Bedroom, Bakery, ClockShop})
        for (const auto* piece : Config::TableConfigManage::GetTableRoomNode(room))
            EXPECT_LE(piece->decoReward.size(), 2U) << piece->id;
}

TEST_F(RoomScreensTest, BubblesNeverOverlapEvenIfEveryNodeIsOpen) {
    Arrive();
    for (int roomId : {Kitchen, Bedroom, Bakery, ClockShop}) {
        Play(Format("option room {0}", roomId), "run 0.1");
        for (const auto& node : Entered().AllNodes())
            if (!node->Config().iconResName.empty()) Entered().BuyNode(node->Id());
        View().UpdateBubble();
        Run(1.1);
        ASSERT_GE(BubbleIds().size(), 7u);
        for (const auto& [idA, a] : View().Bubbles())
            for (const auto& [idB, b] : View().Bubbles()) {
                Vec2 apart = a->GetPosition() - b->GetPosition();
                if (idA == idB) continue;
                EXPECT_GE(std::max(std::abs(apart.x), std::abs(apart.y)), a->Child("PlaceBg").Size().x)
                    << idA << " " << idB;
            }
    }
}

TEST_F(RoomScreensTest, OnATabletThePieceOnOfferStandsClearOfTheBar) {
    Arrive(Bedroom);
    Screen::SetSize(768, 1024);
    DecorateAtOnce({80201, 80203, 80205});
    Open(80207);  // the rug, which lies lowest
    const Node& bar = View().Child("SelectUI");
    Vec2 barTop = WorldToScreen(bar.ToWorld({0, bar.LocalRect().Top(), 0}));
    Vec2 rug = WorldToScreen(Place(80207).WorldPos(), Camera::Main());
    EXPECT_GT(rug.y, barTop.y + 120);
    EXPECT_NEAR(Place(80207).ScreenPos().y, rug.y, 1);
    EXPECT_GE(ScreenToWorld({0, 0}, Camera::Main()).y, -8.601f);  // the room's lower edge
}

TEST_F(RoomScreensTest, TheBoxIsPaidOnceWheneverTheGameEnds) {
    Arrive();
    int gems = Owned(UserData::Diamond);
    BuyLastOfKitchen();
    RestartGame();  // right after the purchase
    EXPECT_EQ(Owned(UserData::Coin), 1000 - 165);
    Play(Format("until window {0}", UINameConst::UIPopupReward));
    EXPECT_EQ(Owned(UserData::Diamond), gems + 5);
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Diamond), gems);
    RestartGame();  // with the box open
    Run(3);
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupReward));
    EXPECT_EQ(Owned(UserData::Diamond), gems + 5);
}

TEST_F(RoomScreensTest, TheStoryOfAFinishedRoomSurvivesARestart) {
    ArriveInKitchen();
    Play("option level 40", "option coins 1000", "run 1");
    BuyLastOfKitchen();
    Play(Format("until window {0}", UINameConst::UIPopupReward));
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Exp), Owned(UserData::Exp))
        << "nothing flies over it";
    RestartGame();
    Run(3);
    EXPECT_TRUE(StoryState::Get().IsShowingStory());
    EXPECT_FALSE(AnimControlManager::Instance().IsShow(AnimKey::Main_Bottom));
    Play("tap UIStory/UINewStory Dialog/TopGroup/Play", "until story = false", "run 1");
    EXPECT_TRUE(AnimControlManager::Instance().IsShow(AnimKey::Main_Bottom));
}

TEST_F(RoomScreensTest, TheBackKeyClosesTheChoiceBarBeforeItAsksToQuit) {
    Arrive();
    Open(80101);
    Play("back", "run 0.6");
    EXPECT_FALSE(View().IsBarOpen());
    EXPECT_FALSE(IsOpen(UINameConst::UINotice));
    EXPECT_EQ(ShownAt(80101), "80101_old");
    Play("back", "run 0.3");
    EXPECT_TRUE(IsOpen(UINameConst::UINotice));
}

TEST_F(RoomScreensTest, AFinishedRoomPlaysItsShowAndTellsItsStory) {
    ArriveInKitchen();
    Play("option level 40", "option coins 1000", "run 1");
    BuyLastOfKitchen();
    ClaimBox();
    for (int frames = 0; !RoomTimeLineManager::Instance().IsPlaying() && frames < 100; ++frames) Run(0.1);
    EXPECT_TRUE(Input::IsLocked());
    EXPECT_EQ(ShownAt(80106), "80106_old");
    Run(1.2);
    EXPECT_EQ(ShownAt(80106), "80106_1");
    EXPECT_EQ(ShownAt(80101), "80101_old");
    Play("until story = true", "run 1", "tap UIStory/UINewStory Dialog/TopGroup/Play", "until story = false", "run 2");
    EXPECT_EQ(ShownAt(80101), "80101_1");
    EXPECT_FALSE(Input::IsLocked());
    EXPECT_EQ(BubbleIds(), std::vector{80108});
    Open(80108);
    Press("TopGroup/Slider/Icon");
    EXPECT_FALSE(View().Child("TopGroup/BubbleGroup").IsActive()) << "what the box held is the player's already";
}

TEST_F(RoomScreensTest, AShowCallsBackOnceWhenItIsReplacedOrStopped) {
    Arrive();
    Decorate(80101, 2);
    EXPECT_GT(RoomSound::Play(Config::TableConfigManage::GetRoomAnimTimeLine(Kitchen)->sound).length, 6);
    RoomTimeLineManager& shows = RoomTimeLineManager::Instance();
    std::string ended;
    shows.PlayRoomAnim(Kitchen, Unowned([&] { ended += "a"; }));
    shows.PlayRoomAnim(Kitchen, Unowned([&] { ended += "b"; }));
    EXPECT_EQ(ended, "a");
    shows.StopRoomAnim(RoomTimeLineManager::Furniture::Restored);
    EXPECT_EQ(ShownAt(80101), "80101_2");
    Run(8);
    EXPECT_EQ(ended, "ab");

    shows.PlayRoomAnim(Kitchen);
    Play("option logout", "run 0.1");
    EXPECT_FALSE(shows.IsPlaying()) << "it would go on in the home of the next login";
}

TEST_F(RoomScreensTest, TheEventsNodesAreInstalledOnceAndWithoutBubbles) {
    Arrive(Barn);
    int exp = Owned(UserData::Exp);
    Rooms().AddActivityNodes(7890302);
    for (int nodeId : {7890301, 7890302}) {
        EventEnum::BuildingInstall.Post(nodeId);
        Settle();
        EXPECT_EQ(ShownAt(nodeId), Format("{0}_4", nodeId));
        EXPECT_FALSE(View().IsBarOpen());
    }
    EventEnum::BuildingInstall.Post(7890301);
    Settle();
    EXPECT_TRUE(View().IsBarOpen()) << "a piece that comes again offers its styles";
    EXPECT_EQ(Owned(UserData::Exp), exp + 40);
    EXPECT_TRUE(BubbleIds().empty());
}

TEST_F(RoomScreensTest, TheEventsRoomPaysItsBoxOnTheLaneTooWheneverTheGameEnds) {
    StartGame();
    SkipRoomStories();
    Play("option guide-finish", "option level 40", Format("option room {0}", Barn), "run 1.5");
    DecorateAtOnce({7890301, 7890302, 7890303, 7890304, 7890305, 7890306, 7890307});
    int gems = Owned(UserData::Diamond);
    EventEnum::BuildingInstall.Post(7890308);
    Run(0.5);
    RestartGame();  // before the box has opened
    Play(Format("until window {0}", UINameConst::UIPopupReward));
    EXPECT_EQ(Owned(UserData::Diamond), gems + 30);
    RestartGame();
    Run(3);
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupReward));
    EXPECT_EQ(Owned(UserData::Diamond), gems + 30);
}

TEST_F(RoomScreensTest, ARoomBehindADoorOfTheLaneCountsTowardsItsAreasReward) {
    StartGame();
    DecoManager& deco = DecoManager::Instance();
    ::Decoration::DecorationConfigManager::nodeBindRoomConfigs.Read(R"([{"id": 101101, "roomIndex": [0]}])");
    SkipRoomStories();
    Play("option guide-finish", "option level 40", "option world-mend 1", "option coins 9000", "run 1");
    Tap(Home, "Root/BottomGroup/Middle/Decration");
    Play("until room = 801 10", "run 3");
    ASSERT_EQ(deco.GetNextRewardRequiredNodeCount(101), 3);
    DecorateAtOnce({80101});
    Open(80102);
    Press(Confirm);
    Play(Format("until window {0}", UINameConst::UIPopupReward));
    EXPECT_TRUE(deco.FindArea(101)->Storage().areaReward.Get(0));
    EXPECT_FALSE(deco.CheckAreaHasReward(101));
    ClaimBox();
    Settle();
    EXPECT_EQ(BubbleIds(), (std::vector{80103, 80104}));

    Tap(Home, "Root/BottomGroup/Middle/Return");
    Settle();
    EXPECT_TRUE(deco.IsInWorld);
    EXPECT_TRUE(BubbleIds().empty());
}

TEST_F(RoomScreensTest, TheLaneComesBackAtItsUsualSizeWhenEveryPlaceIsDone) {
    StartGame();
    SkipRoomStories();
    Play("option guide-finish", "option level 60", "option deco-mend 50", "option doors-furnish", "option room 801",
         "run 1.5");
    Tap(Home, "Root/BottomGroup/Middle/Return");
    Run(3);
    const DecoManager& deco = DecoManager::Instance();
    ASSERT_TRUE(deco.IsInWorld);
    EXPECT_FLOAT_EQ(deco.CurrentWorld()->Graphic().CameraScale(), 1);
}

TEST_F(RoomScreensTest, TheLaneTellsTheStoryOfAFinishedRoomThatWasCutOff) {
    StartGame();
    SkipRoomStories();
    constexpr int ending = 801301;
    SavedHome().storyData->finishedDialog.Remove(ending);
    Play("option guide-finish", "option level 40", "option coins 9000", "option room 801", "run 1.5");
    BuyLastOfKitchen();
    ClaimBox();
    RestartGame();
    Play("until story = true 5", "run 0.5");
    EXPECT_TRUE(DecoManager::Instance().IsInWorld);
    EXPECT_TRUE(StorySubSystem::Instance().IsStoryFinished(ending));
}

TEST_F(RoomScreensTest, ANodeWithACleaningGameIsPaidOnlyWhenTheGameIsFinished) {
    struct Cleaning : RoomCleaning {
        void InitAsmrGame(int, Callback<> finished) override { finish = finished; }
        Callback<> finish;
    } cleaning;
    Arrive();
    cleaning.Use();  // in place of the real game
    Open(80101);
    Config::TableRoomNode row = Place(80101).Config();
    row.asmrLevel = 999;
    row.isClear = true;
    Play("allow error UIDecorationMain_RoomBG999");
    View().Bar().SetData(&row);
    Run(1);
    const float seen = Room::GetCamera().OrthographicSize();
    Press(Confirm);
    Run(3);
    EXPECT_FLOAT_EQ(Room::GetCamera().OrthographicSize(), seen) << "whoever stops comes back to the same view";
    EXPECT_EQ(Owned(UserData::Coin), 1000);
    cleaning.finish();
    Settle();
    EXPECT_EQ(Owned(UserData::Coin), 980);
    EXPECT_EQ(BubbleIds(), (std::vector{80102, 80103}));
}

TEST_F(RoomScreensTest, TheDragPanelBuysOnlyInsideItsCircle) {
    Arrive();
    Play("option room-drag-panel", "run 0.1");
    Vec2 way = -View().Child("DragPanel/BuyButton").LocalPosition().XY();
    for (float share : {0.4f, 0.8f}) {
        EXPECT_FALSE(View().IsBarOpen());
        Play(Format("drag {0} Root/Views/UIDecorationMain/DragPanel/BuyButton/DragButton/DragObject {1} {2}", Home,
                    int(way.x * share), int(way.y * share)),
             "run 0.2");
    }
    EXPECT_TRUE(View().IsBarOpen());
}

TEST_F(RoomScreensTest, TheSimplePlayerFurnishesTheKitchen) {
    ArriveInKitchen(Network::LocalServers);
    Play("option coins 585", "option frame-rate 15", "option play 160");
    EXPECT_TRUE(Rooms().IsFinish(Kitchen));
    EXPECT_TRUE(Rooms().GetRoom(Kitchen)->Data().GetStorageRoom().isGetBox);
}
