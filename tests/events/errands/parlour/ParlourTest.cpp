#include <algorithm>

#include "GameTest.h"
#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "config/global/ShopTables.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/windows/UIPopupDownLoadController.h"
#include "events/errands/parlour/ThemeDecorationModel.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "events/kit/views/EventSkins.h"
#include "game/economy/UserData.h"
#include "platform/data/Json.h"
#include "platform/scene/Node.h"
#include "sdk/storage/records/Order.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

using namespace Game;
using testing::HasSubstr;

namespace {

// The first shelf holds 15 energy for 25 ribbons and furniture for 20 and 45. A run begins with 20 ribbons.
class ParlourTest : public GameTest {
protected:
    static constexpr int Energy = 101, Table = 102, Floor = 103, OnSecondShelf = 201;

    void Begin() {
        GoToBoard();
        Play("option event-join parlour", "run 1");
    }
    static const ThemeDecorationModel::Thing& Thing(int id) {
        return *Config::ThemeDecorationConfigManager::Instance().StoreItemList.Find(id);
    }
};

TEST_F(ParlourTest, EachThingIsSoldOnceAndOnlyFromTheOpenShelf) {
    Begin();
    EXPECT_FALSE(Parlour().BuyStoreItem(Thing(Energy)));
    EXPECT_EQ(Parlour().CountAffordable(), 1);
    UserData::Instance().AddRes(UserData::ThemeDeco, 5, {});
    const int energy = UserData::Instance().GetRes(UserData::Energy);
    EXPECT_TRUE(Parlour().BuyStoreItem(Thing(Energy)));
    EXPECT_EQ(UserData::Instance().GetRes(UserData::Energy), energy + 15);
    EXPECT_EQ(Parlour().GetScore(), 0);

    Parlour().AddScore(1000, "Debug");
    EXPECT_FALSE(Parlour().BuyStoreItem(Thing(Energy)) || Parlour().BuyStoreItem(Thing(OnSecondShelf)));
    EXPECT_TRUE(Parlour().BuyStoreItem(Thing(Table)) && Parlour().BuyStoreItem(Thing(Floor)));
    EXPECT_EQ(Parlour().GetCurStoreLevel().Id, 2);
    Parlour().SetTempEndTime(0);
    EXPECT_FALSE(Parlour().BuyStoreItem(Thing(OnSecondShelf)));
    EXPECT_EQ(Parlour().Storage().score, 935);
}

TEST_F(ParlourTest, TheStartWindowTeachesAlsoWhoeverHasFoundTheIconFirst) {
    GoToBoard();
    EventTrials::RaiseLevelFor(Parlour());
    for (const bool isTaught : {true, false}) {
        if (!isTaught) Play("option ResetThemeDecorationGuide");
        EventTrials::Schedule(Parlour(), {.id = isTaught ? "first" : "second"});
        Parlour().OpenEntry();
        EXPECT_EQ(Parlour().CanShowStartPopup(), !isTaught);
    }
}

TEST_F(ParlourTest, NothingIsForSaleThatCannotBeDeliveredOrIsSoldTwice) {
    StartGame();
    Config::ThemeDecorationConfigManager sheets;
    sheets.GlobalList.Read(R"([{"Id": 1}])");
    auto sell = [&](const char* thing, const char* shelves) {
        sheets.StoreItemList.Read(R"([{"Id": 102, "Type": 2, "RewardId": [7890301]}, )" + std::string(thing) + "]");
        sheets.StoreLevelList.Read(shelves);
        return SheetTexts::SlipIn(sheets);
    };
    constexpr const char *soldGems = R"({"Id": 101, "Type": 1, "RewardId": [101], "RewardNum": [1]})",
                         *shelf = R"([{"Id": 1, "StoreItemList": [101, 102]}])";
    EXPECT_EQ(sell(soldGems, shelf), "");
    EXPECT_THAT(sell(R"({"Id": 101, "Type": 1, "RewardId": [987654], "RewardNum": [1]})", shelf), HasSubstr("row 101"));
    EXPECT_THAT(sell(R"({"Id": 101, "Type": 2, "RewardId": [7890399]})", shelf), HasSubstr("row 101"));
    EXPECT_THAT(sell(soldGems, R"([{"Id": 1, "StoreItemList": [101, 103]}])"), HasSubstr("row 1:"));
    EXPECT_THAT(sell(soldGems, R"([{"Id": 1, "StoreItemList": [101]}, {"Id": 2, "StoreItemList": [101]}])"),
                HasSubstr("row 2:"));
    EXPECT_THAT(sell(soldGems, R"([{"Id": 1, "StoreItemList": [101]}, {"Id": 1, "StoreItemList": [102]}])"),
                HasSubstr("row 1:"));
    EXPECT_EQ(sell(soldGems, R"([{"Id": 1, "StoreItemList": [101]}, {"Id": 2}, {"Id": 3, "StoreItemList": [102]}])"),
              "");
}

TEST_F(ParlourTest, ALessonWhoseThingIsNotSoldEnds) {
    Begin();
    auto& sheets = Config::ThemeDecorationConfigManager::Instance();
    sheets.StoreLevelList.Read(R"([{"Id": 1, "StoreItemList": [101]}])");
    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.Trigger(Config::GlobalConfigManager::GetGuides().Find(9315));
    Parlour().OpenShop();
    Run(5);
    EXPECT_FALSE(guide.IsShowingGuide());
}

TEST_F(ParlourTest, ItsEndLeavesTheDownloadOfAnotherRoomAlone) {
    Begin();
    UIManager::Open<UIPopupDownLoadController>({.roomId = 804});
    Parlour().SetTempEndTime(0);
    Run(2);
    EXPECT_TRUE(UIManager::Opened<UIPopupDownLoadController>());
}

TEST_F(ParlourTest, FurnitureThatWasCutShortStandsAtTheNextVisit) {
    Begin();
    ASSERT_TRUE(Parlour().BuyStoreItem(Thing(Table)));
    RestartGame();
    Begin();
    Play("tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn", "until state BackHome", "until idle", "run 2",
         "option room 78903", "until window UIStory/UINewStory", "run 1",
         "tap UIStory/UINewStory Dialog/TopGroup/Play");
    Parlour().OpenEntry();
    Play(R"(until room-item 7890301 = "7890301_4")");
}

TEST_F(ParlourTest, AStyleThatWasPaidForIsChosenAtTheNextVisitIfNotAtOnce) {
    const std::string bar = "Root/Views/UIDecorationMain/SelectUI/";
    Begin();
    const auto enterBarn = [this] {
        Play("tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn", "until state BackHome", "until idle", "run 2",
             "option room 78903", "run 2");
    };
    enterBarn();
    Play("tap UIStory/UINewStory Dialog/TopGroup/Play", "run 1", "option room-node 7890301");
    ASSERT_TRUE(Parlour().BuyStoreItem(Thing(Table)));
    RestartGame();
    Begin();
    enterBarn();
    Parlour().OpenEntry();
    Play("run 3");
    Tap("Home/UIHomeMain", bar + "LayoutGroup/FurnituresFourLayout/FurnitureItem1");
    Tap("Home/UIHomeMain", bar + "SelectFurnituresGroup/SureSelectButton");
    Play("until window " + EventSkins::PathOf(UINameConst::UIThemeDecorationShop, Parlour().SkinName()),
         R"(expect room-item 7890301 = "7890301_1")");
}

TEST_F(ParlourTest, TheShopWaitsForThePopUpThatCameFirstButForNoOther) {
    Begin();
    Play("option level-popups on", "tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn", "until state BackHome",
         "until idle", "run 2", "option room 78903", "until window UIStory/UINewStory", "run 1",
         "tap UIStory/UINewStory Dialog/TopGroup/Play", "until window Prefabs/Home/UIPopupBindEmail");
    const std::string shop = EventSkins::PathOf(UINameConst::UIThemeDecorationShop, Parlour().SkinName());
    Parlour().OpenShopWhenQuiet();
    Play("run 1");
    EXPECT_FALSE(IsOpen(shop));
    EventEnum::MergeItem.Raise();  // or the queue would end after a few windows
    Play("back", "until window " + shop + " 1", "run 1", "back", "until window Home/UIPopupRateUs");
}

TEST_F(ParlourTest, WhoeverBuysTheRestOfTheRunPlaysOn) {
    Begin();
    const int energy = UserData::Instance().GetRes(UserData::Energy);
    Play("option SetThemeDecorationCurWorldPreEndTime 0", "run 1");
    EXPECT_FALSE(Parlour().CanBuyEnd() || Parlour().BuyStoreItem(Thing(Table)));
    EXPECT_EQ(UserData::Instance().GetRes(UserData::ThemeDeco), 20);
    Play("option SetThemeDecorationCurWorldBuyEndTime 60");
    EXPECT_TRUE(Parlour().CanBuyEnd());

    Parlour().PurchaseSuccess({});
    EXPECT_EQ(UserData::Instance().GetRes(UserData::Energy), energy + 30);
    EXPECT_FALSE(Parlour().CanBuyEnd());
    EXPECT_TRUE(Parlour().BuyStoreItem(Thing(Table)));
    Parlour().SetTempEndTime(0);
    EXPECT_EQ(UserData::Instance().GetRes(UserData::ThemeDeco), 0);
}

TEST_F(ParlourTest, AnOrderBringsRibbonsByItsWorth) {
    Begin();
    StorageOrderItem order;
    order.rewardIds.Add(UserData::Coin);
    order.rewardNums.Add(15);
    EXPECT_EQ(ThemeDecorationModel::GetTaskValue(order), 1);
    order.rewardNums.Set(0, 16);
    EXPECT_EQ(ThemeDecorationModel::GetTaskValue(order), 2);
    order.rewardNums.Set(0, 1'000'000);
    EXPECT_EQ(ThemeDecorationModel::GetTaskValue(order), 55);
}

}
