#include <gmock/gmock.h>

#include <set>

#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "events/offers/mystery/MysteryGiftChoice.h"
#include "events/offers/mystery/MysteryGiftModel.h"
#include "events/offers/mystery/UIPopupMysteryGiftPackController.h"
#include "game/orders/model/BaseOrderManager.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

// A day has one showing and one gift.
class MysteryGiftTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        GoToBoard();
        Play("option level 9", "option order 11007", "run 1");
    }
    static StorageMysteryGift& Saved() { return MysteryGiftModel::Storage(); }
    static int Pause() { return Config::GlobalConfigManager::GetNumValue("MysteryGiftDisplayTime"); }
    void WaitForFirst() { Play(Format("option MysteryGiftShowTime {0}", -Pause())); }
    static bool ShowsAfter(int orders) {
        Saved().mysteryGiftCompTaskCount = orders;
        return MysteryGiftModel::Instance().TakeDueGift() != 0;
    }

    struct Wish {
        OrderType type;
        int itemId;
    };
    static std::set<int> GiftsFor(const std::vector<Wish>& wishes, MysteryGiftChoice::PriceBand band) {
        std::vector<StorageOrderItem> orders(wishes.size());
        std::vector<const StorageOrderItem*> open;
        for (size_t i = 0; i < wishes.size(); ++i) {
            orders[i].type = static_cast<int>(wishes[i].type);
            orders[i].needItemIds.Add(wishes[i].itemId);
            orders[i].needItemNums.Add(1);
            open.push_back(&orders[i]);
        }
        std::set<int> gifts;
        for (int i = 0; i < 100; ++i) gifts.insert(MysteryGiftChoice::Choose(open, band));
        return gifts;
    }
};

TEST_F(MysteryGiftTest, OrdersOrTimeBringAGiftWithinTheLimitsOfADay) {
    const int enough = Config::GlobalConfigManager::GetNumValue("mystery_gift_need_task_num");
    Play("option level 8");
    EXPECT_FALSE(ShowsAfter(enough));
    Play("option level 9");
    EXPECT_FALSE(ShowsAfter(enough - 1));
    EXPECT_EQ(Saved().mysteryGiftCompTaskCount, enough - 1);
    WaitForFirst();  // counts from the login
    EXPECT_FALSE(ShowsAfter(0));
    EXPECT_TRUE(ShowsAfter(1));

    EXPECT_FALSE(ShowsAfter(enough));
    EXPECT_EQ(Saved().mysteryGiftCompTaskCount, 0);

    Saved().mysteryGiftShowCount = 0;
    Play(Format("clock +{0}", Pause() - 10));
    EXPECT_FALSE(ShowsAfter(1));
    Play("clock +11");
    EXPECT_TRUE(ShowsAfter(1));

    Play("clock +86400");
    EXPECT_TRUE(ShowsAfter(enough));
    Saved().mysteryGiftShowCount = 0;
    Saved().mysteryGiftGetCount = 1;
    EXPECT_FALSE(ShowsAfter(enough));
}

TEST_F(MysteryGiftTest, TheNextPlayerWaitsAsLongForTheFirstGift) {
    WaitForFirst();
    EXPECT_TRUE(ShowsAfter(1));
    WaitForFirst();
    Play("option logout");
    StorageBase::Clear(Saved());
    Play("option board", "option order 11007");
    EXPECT_FALSE(ShowsAfter(1));
}

// The items 11002 to 11007 are worth 1, 1, 2, 4, 9 and 20 gems; 11001 has no price.
TEST_F(MysteryGiftTest, TheGiftIsACheaperItemOfALineThatAnOrderLacks) {
    using enum OrderType;
    using Ids = std::set<int>;
    EXPECT_EQ(GiftsFor({{Random1, 11007}}, {4, 25}), (Ids{11005, 11006}));
    EXPECT_EQ(GiftsFor({{Random1, 11004}}, {13, 25}), (Ids{11001, 11002, 11003}));
    EXPECT_EQ(GiftsFor({{Fix, 11001}}, {1, 3}), Ids{11001});
    EXPECT_EQ(GiftsFor({}, {1, 3}), Ids{0});

    const std::vector<Wish> two = {{Random1, 11107}, {Random5, 11007}};
    EXPECT_EQ(GiftsFor(two, {7, 12}), Ids{11006});
    Play("option cell 33=11007");
    EXPECT_EQ(GiftsFor(two, {7, 12}), Ids{11105});
    Play("option cell 34=11107");
    EXPECT_EQ(GiftsFor(two, {7, 12}), (Ids{11006, 11105}));
}

TEST_F(MysteryGiftTest, GemsBuyTheGiftAndTooFewLeadToTheShop) {
    constexpr int itemForTwelveGems = 11006;
    Play("option gems 11");
    UIManager::Open<UIPopupMysteryGiftPackController>({.itemId = itemForTwelveGems});
    Run(1);
    Tap(UINameConst::UIPopupMysteryGift, "Root/ButtonGroup/ButtonBuy");
    Play("until window Shop/UIStore", "expect gems = 11", "run 1", "back", "run 1", "option gems 12");
    Tap(UINameConst::UIPopupMysteryGift, "Root/ButtonGroup/ButtonBuy");
    Play("expect gems = 0", "expect queue has 11006", "expect texts has All Yours!");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupMysteryGift));
    EXPECT_EQ(Saved().mysteryGiftGetCount, 1);
    EXPECT_GT(MysteryGiftModel::PriceOf(11001), 0);
}

TEST_F(MysteryGiftTest, TapsThatWereMeantForTheBoardSpendNothing) {
    Play("option gems 50");
    After(&MysteryGiftModel::Instance(), 0,
          [] { UIManager::Open<UIPopupMysteryGiftPackController>({.itemId = 11006}); });
    Run(0.4);
    Tap(UINameConst::UIPopupMysteryGift, "Root/ButtonGroup/ButtonBuy");
    Play("expect gems = 50", "run 0.5");
    Tap(UINameConst::UIPopupMysteryGift, "Root/ButtonGroup/ButtonBuy");
    Play("expect gems = 38");
}

using MysteryGiftOnlineTest = GameTest;

TEST_F(MysteryGiftOnlineTest, OnlyAWatchedVideoTakesTheGiftOffTheCounter) {
    StartGame(Network::LocalServers);
    Play("option board", "option level 9", "until can-watch R_TASK_BONUS = true", "server ads fail");
    UIManager::Open<UIPopupMysteryGiftPackController>({.itemId = 11006});
    Run(1);
    Tap(UINameConst::UIPopupMysteryGift, "Root/ButtonGroup/PlayButton");
    Play("until window Common/UIPopupNotice 8", "run 1", "back", "run 0.5", "server ads ask",
         "until node Common/UIPopupMysteryGiftPack Root/ButtonGroup/PlayButton", "run 1");
    Tap(UINameConst::UIPopupMysteryGift, "Root/ButtonGroup/PlayButton");
    Play("until window Device/UIAdSpot 2", "run 1", "tap Device/UIAdSpot Bar/Close", "run 1", "server ads watch",
         "until node Common/UIPopupMysteryGiftPack Root/ButtonGroup/PlayButton", "run 1");
    Tap(UINameConst::UIPopupMysteryGift, "Root/ButtonGroup/PlayButton");
    Play("until queue has 11006 5");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupMysteryGift));
}

TEST_F(MysteryGiftOnlineTest, AVideoThatNeverCameOffersNothingToTheNextPlayer) {
    StartGame(Network::LocalServers);
    Play("option board", "option level 9", "until can-watch R_TASK_BONUS = true", "server ads late");
    UIManager::Open<UIPopupMysteryGiftPackController>({.itemId = 11006});
    Run(1);
    Tap(UINameConst::UIPopupMysteryGift, "Root/ButtonGroup/PlayButton");
    Play("option logout", "option board", "until ad-playing = false", "run 2");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupMysteryGift));
}

TEST_F(MysteryGiftOnlineTest, AnalyticsHearsHowEachShowingEnds) {
    StartGame(Network::LocalServers);
    Play("option board", "option frame-rate 20", "option level 9", "option order 11007");
    std::vector<std::string> reports;
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.gameEventSent.Add(
        Unowned([&](Protocol::GameEventType type, const std::string& data1, const std::string& data2) {
            if (type == Protocol::GAME_EVENT_MISTERYGIFT_POP) reports.push_back("pop " + data1);
            if (type == Protocol::GAME_EVENT_MISTERYGIFT_CLICK) reports.push_back("click " + data1 + " " + data2);
            if (type == Protocol::GAME_EVENT_MISTERYGIFT_GAIN) reports.push_back("gain " + data1 + " " + data2);
            if (type == Protocol::GAME_EVENT_MISTERYGIFT_CLOSE) reports.push_back("close " + data1);
        }));
    analytics.mergeEventSent.Add(Unowned([&](const GameBIManager::MergeEventArgs& event) {
        if (event.MergeEventType == Protocol::MERGE_ITEM_CHANGE_TASK_BONUS) reports.emplace_back("item");
    }));
    Play("option gems 50", "until can-watch R_TASK_BONUS = true", "option ShowMysteryGift", "run 1");
    Tap(UINameConst::UIPopupMysteryGift, "Root/ButtonGroup/ButtonBuy");
    Play("run 2.5", "back", "until idle", "option ShowMysteryGift", "run 1");
    Tap(UINameConst::UIPopupMysteryGift, "Root/ButtonClose");
    Play("run 1", "tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew", "run 1", "option ShowMysteryGift", "run 1");
    Tap(UINameConst::UIPopupMysteryGift, "Root/ButtonGroup/PlayButton");
    Play("until window Device/UIAdSpot 2", "run 7", "back", "until window Home/UIPopupReward 2");
    EXPECT_THAT(reports,
                testing::ElementsAre("pop dia&rv", "gain dia&rv diamond", "item", "click dia&rv diamond", "pop dia&rv",
                                     "close dia&rv", "pop dia&rv", "click dia&rv rv", "gain dia&rv rv", "item"));
}

// Odette asks in her shop. Without her window the same question comes from June, on the lane.
TEST_F(MysteryGiftTest, AQuestionStaysInTheSceneOfItsEvent) {
    auto look = [](std::string_view window, const char* node) {
        return GameTest::Find(window, node).Get<Image>()->GetSprite();
    };
    const char *scene = "Root/BgPopupBoand/Scene", *face = "Root/Speaker/Head";
    Play("option ShowMysteryGift", "run 1", "tap Common/UIPopupMysteryGiftPack Root/ButtonClose", "run 1");
    EXPECT_EQ(look(UINameConst::UINotice, scene), look(UINameConst::UIPopupMysteryGift, "Root/Scene"));
    EXPECT_EQ(look(UINameConst::UINotice, face), look(UINameConst::UIPopupMysteryGift, "Root/Host/Portrait/Head"));

    Play("tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew", "run 1");
    CommonUtils::OpenCommonConfirmWindow({.DescString = "Leave?"});
    EXPECT_EQ(look(UINameConst::UINotice, scene), Assets::FindSprite("Scene-lane/scene-lane"));
    EXPECT_EQ(look(UINameConst::UINotice, face), Assets::FindSprite("StoryAtlas/role_June"));
}

}
