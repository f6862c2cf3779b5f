#include "GameTest.h"
#include "common/tree/UIRectExtension.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "game/rewards/FlightTools.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/TokenIcon.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "game/rewards/tips/RewardTipController.h"
#include "game/rewards/tips/RewardTopTipController.h"
#include "game/rewards/tips/UISurperiseBoxTipController.h"
#include "game/widgets/UIItemData.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/slots/Aux_ItemBase.h"
#include "platform/App.h"
#include "platform/draw/software/SoftwareScreen.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

using RewardsInPlayTest = GameTest;

TEST_F(RewardsInPlayTest, ANewSaveHasLevelOneAndEveryResourceAnIcon) {
    StartGame();
    EXPECT_EQ(SavedHome().level, 1);
    for (int id = 0; id < 1000; ++id) EXPECT_TRUE(!UserData::IsResource(id) || UserData::GetResourceIcon(id)) << id;
}

TEST_F(RewardsInPlayTest, TheRewardWindowSaysWhatTheRewardsAreFor) {
    GoToBoard();
    auto titleOf = [this](Protocol::ItemChangeReason reason, std::string_view title) {
        CommonRewardManager::Instance().PopCommonReward({{UserData::Coin, 1}}, Grant::AlreadyDone, reason, {}, {},
                                                        title);
        Run(1.5);
        std::string shown = Find(UINameConst::UIPopupReward, "Root/Ribbon/Title").Get<Text>()->GetText();
        Tap(UINameConst::UIPopupReward, "Root/getRward");
        Play("until idle");
        return shown;
    };
    EXPECT_EQ(titleOf(Protocol::ITEM_CHANGE_REASON_EMAIL_READ, {}), "From a Letter");
    EXPECT_EQ(titleOf(Protocol::ITEM_CHANGE_REASON_EMAIL_READ, "butterfly_title"), "Butterfly House");
    EXPECT_EQ(titleOf({}, {}), "For You!");
}

TEST_F(RewardsInPlayTest, APressClosesATipUnlessItHitsARegisteredButton) {
    GoToBoard();
    const char* energy = "Root/ResourcesGroup/CurrencyBarGroup1";
    RewardTipController::RegisterTips(Find(UINameConst::UICurrencyGroup, energy));
    CommonRewardManager::Instance().ShowNormalBoxReward({}, {{UserData::Coin, 1}}, TipDirection::Top);
    for (bool staysOpen : {true, false}) {
        Tap(UINameConst::UICurrencyGroup, energy);
        Run(0.4);
        EXPECT_EQ(IsOpen(UINameConst::UICommonNormalBox), staysOpen);
        RewardTipController::UnRegisterTips(Find(UINameConst::UICurrencyGroup, energy));
    }
}

TEST_F(RewardsInPlayTest, APrizeLeadsToItsSourceFromATipAndATapAnywhereOnALevelsPrize) {
    GoToBoard();
    Play("option cell 23=100004", "run 1", "option open Common/RewardTip", "run 1",
         "tap Common/RewardTip Root/Item5/TipsBtn", "run 1");
    EXPECT_TRUE(Find(UINameConst::UIPopupMergeInformation, "Root/Panel/GetButton").IsActive());
    Play("back", "run 1", "option level 3", "option open Merge/UIPopupMergeLevelTips", "run 2",
         "tap Merge/UIPopupMergeLevelTips Root/ContentGroup/UnitList/Item1", "run 1");
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupMergeInformation));
}

TEST_F(RewardsInPlayTest, TheSurpriseBoxTipListsRangesAndKeepsItsArrowOnTheBubble) {
    constexpr int stray = 5602, smallStray = 5601;
    GoToBoard();
    UIManager::Open<UISurpriseBoxRewardTipController>({{0, 3}, stray});
    auto* tip = UIManager::Open<UISurpriseBoxRewardTipController>({{3.7f, 3}, smallStray});
    Run(0.3);
    std::vector<Text*> counts = tip->Child("Root/RewardGroup").GetInChildren<Text>(/*hiddenToo=*/false);
    ASSERT_EQ(counts.size(), 4u);
    EXPECT_EQ(counts[0]->GetText(), "1");
    EXPECT_EQ(counts[1]->GetText(), "6~12");
    EXPECT_FLOAT_EQ(tip->Child("Root/BG/Arrow").AnchoredPosition().x, 210);

    const Vec3 high{0, 6};
    UIManager::Open<UISurpriseBoxRewardTipController>({high, smallStray});
    Run(0.3);
    EXPECT_LT(XUtility::GetWorldRect(tip->Child("Root")).Top(), high.y) << "it covers the boxes beside it";
    Run(3);
    EXPECT_FALSE(IsOpen(UINameConst::UISurpriseBoxRewardTip));
}

TEST_F(RewardsInPlayTest, ATipWithoutRoomOnItsSideStandsOnTheOtherAndNeverOnItsThing) {
    GoToBoard();
    const Rect screen = XUtility::GetCameraWorldRect();
    constexpr float nearEdge = 0.5f;
    for (auto [direction, thing] : {std::pair(TipDirection::Top, Vec3{0, screen.Top() - nearEdge}),
                                    {TipDirection::Bottom, Vec3{0, screen.y + nearEdge}},
                                    {TipDirection::Left, Vec3{screen.x + nearEdge, 0}},
                                    {TipDirection::Right, Vec3{screen.Right() - nearEdge, 0}}}) {
        auto* tip = UIManager::Open<RewardTipController>({thing, {{UserData::Coin, 5}}, direction});
        const Rect bubble = XUtility::GetWorldRect(tip->Child("Root"));
        const bool isOnThing =
            bubble.x < thing.x && thing.x < bubble.Right() && bubble.y < thing.y && thing.y < bubble.Top();
        EXPECT_FALSE(isOnThing) << static_cast<int>(direction);
    }
}

TEST_F(RewardsInPlayTest, TheExplanationOfASurpriseBoxPointsAtItAndClosesByTimeOrByATapBeside) {
    constexpr auto window = "Merge/UISurperiseBoxTip";
    const Vec3 item{-3, 0, 0};
    GoToBoard();
    auto* tip = UIManager::Open<UISurperiseBoxTipController>(item);
    Run(1);
    EXPECT_NEAR(tip->Child("Root/Arrow").Position().x, item.x, 0.01);
    Screen::SetSize(1024, 1366);
    tip = UIManager::Open<UISurperiseBoxTipController>(item);
    Run(1);
    EXPECT_NEAR(tip->Child("Root/Arrow").Position().x, item.x, 0.01) << "on a tablet";
    Tap(window, "Root");
    Run(1);
    EXPECT_TRUE(IsOpen(window));
    Run(1.6);
    EXPECT_FALSE(IsOpen(window));

    UIManager::Open<UISurperiseBoxTipController>(item);
    Play("run 0.5", "tap cell 3", "run 0.6");
    EXPECT_FALSE(IsOpen(window));
}

TEST_F(RewardsInPlayTest, WhatFliesIsAsLargeAsWhereItComesFromOnATabletToo) {
    GoToBoard();
    Screen::SetSize(1024, 1366);
    Run(0.1);
    EXPECT_FLOAT_EQ(FlyObjectManager::Instance().EffectRoot().WorldScale().x,
                    Find(UINameConst::MergeMain, "Root/Board").WorldScale().x);
}

TEST_F(RewardsInPlayTest, ATapBesideTheMultipliersIntroductionClosesIt) {
    GoToBoard();
    Play("option open Merge/UIPopupEnergyTorrentStart", "run 0.6", "tap cell 62", "run 0.4");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupEnergyTorrentStart));
}

TEST_F(RewardsInPlayTest, AnAmountIsRedWhileThePlayerLacksIt) {
    StartGame();
    Node* view = Node::Create("Price", &root);
    Text* amount = Node::Create("Amount", view)->Attach<Text>();
    Color usual = amount->GetColor();
    UIItemData item(*view, "Icon", "", "Amount");
    item.SetData({UserData::Coin, 1250},
                 {.valueTextFormat = UIItemData::ValueTextFormat::PlusNumber, .redIfLack = true});
    EXPECT_EQ(amount->GetText(), "+ 1,250");
    EXPECT_EQ(amount->GetColor(), (Color{1, 0, 0, 1}));
    item.SetData({UserData::Coin, 1}, {.redIfLack = true});
    EXPECT_EQ(amount->GetColor(), usual);
}

TEST_F(RewardsInPlayTest, TokensFlyToTheirEventsIconOnEitherScreen) {
    GoToBoard();
    auto& entries = ActivityDynamicEntryManager::Instance();
    for (auto [key, place] :
         {std::pair("Dc_GameBalloonRacing", EntryPlace::OrderStrip), {"Dc_HomeBalloonRacing", EntryPlace::LeftBar}}) {
        entries.RegisterDynamicEntry(
            key, DynamicEntry::Of<Aux_ItemBase>(key, place, "Prefabs/Home/DynamicHome_BindEmail", [] { return true; }));
        Registry<TokenIcon>::Add({UserData::BalloonRacing, key});
    }

    // The stars burst where a token has landed.
    FlyObjectManager& flights = FlyObjectManager::Instance();
    auto missOf = [&](int id, const Node* target) {
        CommonRewardManager::Instance().PopCommonReward({{id, 1}}, Grant::Now, {});
        Run(1.5);
        Tap(UINameConst::UIPopupReward, "Root/getRward");
        Run(1.35);
        float miss = 100;
        for (Node* effect : flights.EffectRoot().Children())
            if (effect->Name().starts_with("vfx_hint_stars"))
                miss = (effect->Position() - FlightTools::MiddleOf(target)).Length();
        Play("until idle");
        return miss;
    };
    Run(1.1);
    EXPECT_LT(missOf(UserData::BalloonRacing, entries.FindCreatedEntry("Dc_GameBalloonRacing")), 0.05f);
    // Without an icon of their event, cards go to the reward queue's place, also while the queue is empty.
    const Node& strip = Find(UINameConst::MergeMain, "Root/TaskList");
    const Node& queueButton = strip.Child("Viewport/Content/RewardBtn");
    EXPECT_LT(missOf(UserData::WildCard3, &queueButton), 0.05f);
    EXPECT_TRUE(strip.LocalRect().Contains(strip.ToLocal(FlightTools::MiddleOf(&queueButton)).XY()));

    Play("tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn", "until state BackHome", "until idle", "run 2.1");
    EXPECT_LT(missOf(UserData::BalloonRacing, entries.FindCreatedEntry("Dc_HomeBalloonRacing")), 0.05f);
}

TEST_F(RewardsInPlayTest, OnlyTheLiftedCounterShinesThroughAWindowsShade) {
    GoToBoard();
    UICurrencyGroupController& bar = *CurrencyGroupManager::Instance().Bar();
    auto iconColours = [&] {
        Run(0.6);
        SoftwareScreen picture(Screen::Width(), Screen::Height());
        picture.Clear();
        picture.Draw(App::LastFrame());
        auto colourOf = [&](int id) {
            Vec2 point = WorldToScreen(bar.GetResourcePosition(id));
            return picture.PixelAt(int(point.x), picture.Height() - int(point.y));
        };
        return std::pair(colourOf(UserData::Coin), colourOf(UserData::Diamond));
    };
    const auto bright = iconColours();
    Play("option open Home/UIPopupBox");
    const auto shaded = iconColours();
    ASSERT_NE(bright.first, shaded.first);
    ASSERT_NE(bright.second, shaded.second);

    bar.SetCoinCanvasSortOrder(Find("Home/UIPopupBox", "").Get<Canvas>()->Order() + 1);
    EXPECT_EQ(iconColours(), std::pair(bright.first, shaded.second));
    bar.RecoverCoinCanvasSortOrder();
    EXPECT_EQ(iconColours(), shaded);
}

}
