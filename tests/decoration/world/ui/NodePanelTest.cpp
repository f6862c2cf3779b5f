#include <gmock/gmock.h>

#include "LaneTest.h"
#include "common/events/EventEnum.h"
#include "game/economy/UserData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "home/popups/UIPopupTaskNewDayController.h"
#include "platform/widgets/Image.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/TextFaults.h"

using namespace Game;
using testing::ElementsAre;

namespace {

class NodePanelTest : public LaneTest {};

TEST_F(NodePanelTest, TheChosenLookIsPreviewedPaidOnceAndBuilt) {
    Arrive(0, 50);
    OpenNext();
    EXPECT_TRUE(Shows(OakSignpost));
    EXPECT_EQ(Show("bubbles").Count(), 0u);
    TapOn(Cell + "2");
    Run(0.1);
    EXPECT_TRUE(Shows(EnamelSign));
    EXPECT_FALSE(Shows(OakSignpost) || Shows(FallenSignpost));

    int shownExp = CurrencyGroupManager::Instance().GetShown(UserData::Exp);
    TapOn(Buy);
    EXPECT_EQ(Number("coins"), 30);
    EXPECT_EQ(Number("look", "101101"), EnamelSign);
    EXPECT_EQ(Number("exp"), shownExp + 10);
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Exp), shownExp) << "the counter waits for the flight";
    TapOn(Buy);

    EXPECT_THAT(WatchToTheEnd(), ElementsAre(UINameConst::UINewStory));
    Run(2);  // the stars land by themselves
    EXPECT_EQ(Number("coins"), 30);
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Exp), shownExp + 10);
    EXPECT_TRUE(Shows(EnamelSign));
    EXPECT_EQ(TextAt("Day/Card/Slider/Text"), "1 / 5");
    Play("expect bubbles = [101102,101103]");
}

TEST_F(NodePanelTest, PlayAnswersWhileTheRewardsFly) {
    Arrive(1, 1000);
    OpenNext();
    const int shownExp = CurrencyGroupManager::Instance().GetShown(UserData::Exp), exp = Number("exp");
    TapOn(Buy);
    const int paid = Number("exp");
    EXPECT_GT(paid, exp);
    Play("until story = true 20", "run 1");
    Tap(UINameConst::UINewStory, "Dialog/TopGroup/Play");
    Play("until story = false 5", "run 0.5");
    EXPECT_FALSE(Input::IsLocked());
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Exp), shownExp);
    Tap(HomeWindow, "Root/BottomGroup/Middle/Play");
    Play("until state Game 3", "run 2");
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Exp), shownExp + paid - exp);

    RestartGame();
    EXPECT_EQ(Number("exp"), paid);
    EXPECT_TRUE(Deco().FindNode(Gate)->IsFinish());
    Play("expect coins = 965", "expect story = false", "until bubbles = [101103,101104] 5");
}

TEST_F(NodePanelTest, ClosingBringsTheNeglectedPlaceAndTheBubbleBack) {
    Arrive(0, 50);
    for (const std::string& way : {Cancel, std::string("FullScreenClose")}) {
        OpenNext();
        TapOn(Cell + "2");
        TapOn(way);
        Run(1);
        EXPECT_TRUE(Shows(FallenSignpost)) << way;
        EXPECT_FALSE(Shows(EnamelSign)) << way;
        Play("expect bubbles = [101101]", "expect coins = 50", "expect panel = 0");
    }
}

TEST_F(NodePanelTest, ADialogueThatIsDueWaitsUntilThePanelHasClosed) {
    Arrive(0, 0);
    OpenNext();
    StorySubSystem::Instance().Owe(StoryTrigger::DecoItemSuccess, "101101");
    Play("run 3", "expect story = false");
    TapOn(Cancel);
    Play("until story = true 3");
}

TEST_F(NodePanelTest, APanelThatOpensBehindADialogueHasTheScreenAfterIt) {
    Arrive(0, 50);
    StorySubSystem::Instance().Owe(StoryTrigger::DecoItemSuccess, "101101");
    Play("until story = true 3");
    Deco().SelectNode(*Deco().FindNode(Signpost));
    Run(1);
    Tap(UINameConst::UINewStory, "Dialog/TopGroup/Play");
    Play("until story = false 5", "run 1", "expect panel = 1011011");
    EXPECT_FALSE(AnimControlManager::Instance().IsShow(AnimKey::Main_Bottom));
    TapOn(Cancel);
    Run(1);
    EXPECT_TRUE(AnimControlManager::Instance().IsShow(AnimKey::Main_Bottom));
}

TEST_F(NodePanelTest, ADialogueOfTheLaneIsNotToldInTheBarn) {
    Arrive(0, 0);
    Deco().TransToRoom();
    StorySubSystem::Instance().Owe(StoryTrigger::DecoItemSuccess, "101101");
    Play("run 3", "expect story = false");
    Deco().TransToWorld();
    Play("until story = true 3");
}

TEST_F(NodePanelTest, AfterTheLastDayItsCardStaysAwayOnTheWayBackFromARoom) {
    Arrive(50, 0);
    Run(1);
    const float away = Lane().Child("Day/Card").LocalPosition().y;
    Deco().TransToRoom();
    Run(1);
    Deco().TransToWorld();
    Run(1);
    EXPECT_FLOAT_EQ(Lane().Child("Day/Card").LocalPosition().y, away);
}

// An update may give away what is already for sale.
TEST_F(NodePanelTest, AFreePlaceShowsNoPrice) {
    Arrive(0, 0);
    auto& row = const_cast<DecoTables::TableNodes&>(Deco().FindNode(Signpost)->Config());
    const std::shared_ptr<void> restored(nullptr, [&row, price = int{row.price}](void*) { row.price = price; });
    row.price = -1;
    OpenNext();
    EXPECT_FALSE(Lane().Child(Buy + "/StarText").IsActive());
    TapOn(Buy);
    EXPECT_TRUE(Lane().Child(Buy + "/Icon/SureIcon").IsActive()) << "nothing tells that it is theirs";
    EXPECT_THAT(WatchToTheEnd(), ElementsAre(UINameConst::UINewStory));
    EXPECT_TRUE(Deco().FindNode(Signpost)->IsFinish());
}

TEST_F(NodePanelTest, APlayerWithTooFewCoinsIsSentToTheBoard) {
    Arrive(0, 12);
    OpenNext();
    EXPECT_EQ(TextAt(Buy + "/StarText"), "12/20");
    EXPECT_FALSE(Lane().Child(Buy + "/Text").IsActive());
    TapOn(Buy);
    Run(0.5);
    Tap(UINameConst::UIPopupNoMoney, "Root/WindowsGroup/ButtonStart");
    Play("until state Game 3", "expect coins = 12", "run 1", "option board", "run 0.5",
         "tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn", "until state BackHome 3", "expect bubbles = [101101]",
         "expect panel = 0");
    EXPECT_TRUE(Shows(FallenSignpost));
}

TEST_F(NodePanelTest, ALongPressChangesTheLookForFree) {
    Arrive(1, 0);
    Look(Deco().FindNode(Signpost)->CameraTipTransform()->Position().XY());
    Run(0.2);
    Vec2 place = WorldToScreen(Deco().FindNode(Signpost)->CameraTipTransform()->Position(), Deco().GetCamera());
    Press(place);
    Run(0.7);
    Lift(place);
    Play("run 0.5", "expect panel = 1011011");
    int exp = Number("exp");
    TapOn(Cell + "2");
    TapOn(Buy);
    EXPECT_THAT(WatchToTheEnd(), ElementsAre());
    EXPECT_TRUE(Shows(EnamelSign));
    EXPECT_FALSE(Shows(OakSignpost));
    EXPECT_EQ(Number("exp"), exp);
    RestartGame();
    EXPECT_EQ(Number("look", "101101"), EnamelSign);
}

TEST_F(NodePanelTest, TheCameraDrawsBackFromALookThatStaysAlsoWhenNothingIsLeftToMend) {
    Arrive(50, 0);
    Play("option doors-furnish");
    Deco().CurrentWorld()->Select(Deco().FindNode(Signpost), 0, /*fromFirstBuy=*/false);
    Run(1);
    ASSERT_LT(View().CameraScale(), 1);
    TapOn(Cancel);
    Run(1);
    EXPECT_FLOAT_EQ(View().CameraScale(), 1);
}

TEST_F(NodePanelTest, APaidNodeWithoutALookIsBuiltWhenItIsSelected) {
    Arrive(0, 50);
    Deco().FindNode(Signpost)->Buy();
    Play("tap bubble 101101", "run 0.5");
    WatchToTheEnd();
    EXPECT_TRUE(Deco().FindNode(Signpost)->IsFinish());
    EXPECT_TRUE(Shows(OakSignpost));
    EXPECT_EQ(Number("coins"), 50);
}

TEST_F(NodePanelTest, ANodeThatFollowsAnotherTakesItsLookWithoutAsking) {
    Arrive(1, 0);
    Deco().ApplyItem({EnamelSign});
    DecoNode& gate = *Deco().FindNode(Gate);
    auto& row = const_cast<DecoTables::TableNodes&>(gate.Config());  // no shipped node follows another
    row.nodeDepends = Signpost;
    gate.Buy();
    Deco().SelectNode(gate);
    Run(2);
    WatchToTheEnd();
    row.nodeDepends = 0;
    EXPECT_EQ(Number("look", "101102"), 1011022);
    EXPECT_TRUE(gate.IsFinish());
}

TEST_F(NodePanelTest, TheBarCountsTowardsTheNextGiftAndShowsWhatIsInIt) {
    Arrive(4, 1000);
    OpenNext();
    EXPECT_EQ(TextAt("TopGroup/Slider/DecorationIcon/Text"), "1");
    EXPECT_EQ(TextAt("TopGroup/Slider/Icon/count/Text"), "2");
    TapOn("TopGroup/Slider/Icon");
    EXPECT_EQ(Lane().Child<Image>("TopGroup/BubbleGroup/BubbleItem/Icon").GetSprite(),
              UserData::GetResourceIcon(100203));
    EXPECT_FALSE(Lane().Child("TopGroup/BubbleGroup/BubbleItem2").IsActive());
    Run(2.9);
    EXPECT_TRUE(Lane().Child("TopGroup/BubbleGroup").IsActive());
    Run(0.2);
    EXPECT_FALSE(Lane().Child("TopGroup/BubbleGroup").IsActive());

    TapOn(Buy);
    EXPECT_EQ(TextAt("TopGroup/Slider/DecorationIcon/Text"), "2");
    EXPECT_EQ(WatchToTheEnd().back(), UIPopupTaskNewDayController::Path);
    EXPECT_EQ(TextAt("Day/Card/Title"), "Chapter 2");
}

class NodePanelLong : public LaneTest {};

TEST_F(NodePanelLong, EveryPlaceAndLookFitsThePanelInEveryLanguage) {
    Arrive(0, 99999);
    for (const auto& locale : LocaleConfigManager::SupportedLocales()) {
        LocalizationManager::Instance().SetCurrentLocale(locale);
        for (const auto& [id, node] : DecoWorld::NodeLib) {
            Deco().CurrentWorld()->SelectedNode = node;
            EventEnum::SHOW_NODE_BUY.Raise();
            Run(0.4);
            EXPECT_THAT(FindTextFaults(Lane().GetNode()), ElementsAre()) << id << " in " << locale;
        }
    }
}

TEST_F(NodePanelTest, TheLastPlaceOfAnAreaOpensTheNextOne) {
    Arrive(9, 1000);
    int gems = Number("gems");
    OpenNext();
    TapOn(Buy);
    int granted = Number("gems") - gems;
    EXPECT_THAT(WatchToTheEnd(),
                ElementsAre(UINameConst::UINewStory, UINameConst::UIPopupReward, UINameConst::UIPopupBuildingFinish,
                            UIPopupTaskNewDayController::Path, UINameConst::UINewStory));
    EXPECT_GE(granted, 10);
    EXPECT_EQ(Number("gems"), gems + granted);
    EXPECT_EQ(Deco().FindArea(102)->GetStatus(), DecoArea::Status::MaskRemove);
    Play("expect bubbles = [102101]");
}

TEST_F(NodePanelTest, TheGiftOfAnAreaCountsUpWhileItLands) {
    Arrive(9, 1000);
    OpenNext();
    TapOn(Buy);
    Play("until story = true 20", "run 1");
    Tap(UINameConst::UINewStory, "Dialog/TopGroup/Play");
    Play(Format("until window {0} 20", UINameConst::UIPopupReward), "run 2.5", "back");
    const auto shown = [] { return CurrencyGroupManager::Instance().Bar()->NumberOf(UserData::Diamond); };
    const int before = shown();
    for (int step = 0; step < 100 && shown() < Number("gems"); ++step) {
        Run(0.02);
        EXPECT_GE(shown(), before);
    }
    EXPECT_FALSE(UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupBuildingFinish)) << "it waits";
}

TEST_F(NodePanelTest, AnAreaThatIsNotOnTheDeviceGetsItsStoryAndBubbleAfterTheDownload) {
    Arrive(9, 1000, Network::LocalServers);
    OpenNext();
    TapOn(Buy);
    EXPECT_EQ(WatchToTheEnd().back(), UINameConst::UIPopupMapDownload);
    Play("expect bubbles = []", "expect story = false");
    Play("back", "until story = true 120", "run 0.2", "expect bubbles = [102101]");
}

TEST_F(NodePanelTest, TheLastPlaceOfTheLaneAnnouncesMore) {
    Arrive(49, 99999);
    Play("option doors-furnish");
    OpenNext();
    TapOn(Buy);
    EXPECT_EQ(WatchToTheEnd().back(), UINameConst::UIPopupMapComingSoon);
}

TEST_F(NodePanelTest, ALogoutInTheMiddleLeavesNoLockAndNoHiddenBubble) {
    Arrive(0, 50);
    OpenNext();
    TapOn(Buy);
    Play("run 1.6", "option logout", "run 1", "option home", "until story = true 10", "expect coins = 30");
    UINewStoryController::ExitStory([] { StorySubSystem::Instance().ExitStory(); });
    Play("run 2", "expect bubbles = [101102,101103]");
    EXPECT_FALSE(Input::IsLocked());
    OpenNext();
}

TEST_F(NodePanelTest, AStoryThatWasCutOffComesLater) {
    Arrive(0, 50);
    OpenNext();
    TapOn(Buy);
    Play("run 1", "expect story = false");
    RestartGame();
    auto gems = CurrencyGroupManager::Instance().Expect(ResData{UserData::Diamond, 10});
    Play("run 5", "expect story = false");
    gems.Release();
    Play("until story = true 3");
}

TEST_F(NodePanelTest, LooksThatAreGivenOnTheBoardStandAtOnce) {
    Arrive(1, 0);
    GoToBoard();
    bool isPlaced = false;
    Deco().InstallItem({EnamelSign}, {&Deco(), [&] { isPlaced = true; }});
    EXPECT_TRUE(isPlaced);
    EXPECT_FALSE(Input::IsLocked());
    Play("expect look 101101 = 1011012");
}

TEST_F(NodePanelTest, TheTutorialLeadsFromTheBubbleToThePlayButton) {
    Arrive(0, 20);
    Play("option guide-forget 141", "option guide-forget 142", "option guide-forget 151");
    RestartGame();
    Play("until guide = 141 5", "run 0.5", "tap guide 0", "until guide = 142 5", "run 0.5");
    EXPECT_FALSE(Lane().Child(Cancel).IsActive());
    TapOn("FullScreenClose");
    TapOn(Cell + "2");
    Play("expect panel = 1011012", "tap guide 0", "expect guide-finished 142 = true", "until story = true 10",
         "option play 12", "expect guide-finished 151 = true", "expect look 101101 = 1011012");
}

TEST_F(NodePanelTest, ASaveFromBeforeTheDaysIsShownItsRewardOnce) {
    Arrive(5, 0);
    SavedDecoration().days->initDays = false;
    RestartGame();
    Play("until window Home/UIPopupReward 3", "expect coins = 10");
    RestartGame();
    Play("run 2", "expect coins = 10");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupReward));
}

}
