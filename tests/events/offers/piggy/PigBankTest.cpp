#include <gmock/gmock.h>

#include <map>

#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "events/kit/EventTrial.h"
#include "events/kit/packs/PackRows.h"
#include "events/offers/piggy/PigBankModel.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/schedule/ActivityManager.h"
#include "local/Services.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "protocol/activity.pb.h"
#include "protocol/bi.pb.h"
#include "protocol/fernhold_bi.pb.h"
#include "sdk/storage/records/PackEvents.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

// A player who has never paid gets the banks 1, 2 and 3. They open at 300, 450 and 750 gems, are full at 480, 720 and
// 1200, and are sold by the shop rows 6600 to 6602.
class PigBankTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        GoToBoard();
        Play("option level 11");
        EventTrials::Schedule(Pig(), {.id = "first"});
    }
    static PigBankModel& Pig() { return PigBankModel::Instance(); }
    void Fill(int gems) { Play(Format("option piggy-fill {0}", gems)); }
    static int GemsForPaymentOf(int shopId) {
        int before = Show("gems").As<int>();
        Pig().Deliver(*StoreModel::GetShopConfigById(shopId));
        return Show("gems").As<int>() - before;
    }
    static std::string TextOf(std::string_view path) {
        return Find(UINameConst::UIPopupPigBox, path).Get<Text>()->GetText();
    }
};

TEST_F(PigBankTest, OrdersFillTheBankFromItsLevelOn) {
    Play("option level 10");
    Pig().RestartRun();
    Pig().OnFinishOrder({});
    EXPECT_EQ(Pig().GetCurActiveId(), nullptr);

    Play("option level 11");
    Pig().OnFinishOrder({});
    Pig().OnFinishOrder({});
    EXPECT_EQ(Pig().GetCurCollectValue(), 8);

    Fill(299);
    EXPECT_FALSE(Pig().IsCanBuy());
    Fill(300);
    EXPECT_TRUE(Pig().IsCanBuy());
    Fill(480);
    Pig().OnFinishOrder({});
    EXPECT_EQ(Pig().GetCurCollectValue(), 484);
    EXPECT_EQ(Pig().GetCanCollectValue(), 480);
}

TEST_F(PigBankTest, PurchasesMoveOnAndTheLastBankRepeats) {
    const struct {
        int filled, shopId, paid, nextIndex;
    } purchases[] = {{300, 6600, 300, 1},
                     {900, 6601, 720, 2},
                     {800, 6602, 800, 2},
                     {1200, 6602, 1200, 2},
                     {1000, 6600, 480, 2}};  // the price of the small bank buys no more than that one holds
    for (const auto& [filled, shopId, paid, nextIndex] : purchases) {
        Fill(filled);
        EXPECT_EQ(GemsForPaymentOf(shopId), paid);
        EXPECT_EQ(Pig().GetCurIndex(), nextIndex);
        EXPECT_EQ(Pig().GetCurCollectValue(), 0);
    }
}

TEST_F(PigBankTest, ALatePaymentBringsWhatTheBankHeldAndLeavesTheNewBankAlone) {
    Fill(320);
    Pig().NotePurchaseStarted(*StoreModel::GetShopConfigById(6600));
    EventTrials::Schedule(Pig(), {.id = "second"});
    EXPECT_EQ(Pig().GetCurCollectValue(), 0);
    Fill(400);
    EXPECT_EQ(GemsForPaymentOf(6600), 320);
    EXPECT_EQ(Pig().GetCurCollectValue(), 400);
}

TEST_F(PigBankTest, APaymentWhileTheRunIsNotListedEmptiesTheSavedBank) {
    Fill(320);
    RestartGame();
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(GemsForPaymentOf(6600), 320);
    EventTrials::Schedule(Pig(), {.id = "first"});
    EXPECT_EQ(Pig().GetCurIndex(), 1);
    EXPECT_EQ(Pig().GetCurCollectValue(), 0);
}

TEST_F(PigBankTest, ThePriceOfTheLastBankEarnsThePlusListForOneRun) {
    const auto& tier = PackRows::PayLevel();
    ASSERT_EQ(tier.PigBankIdListPlusOpen, 1);
    ASSERT_NE(tier.PigBankIdListPlus.front(), tier.PigBankIdList.front());
    GemsForPaymentOf(6601);
    EventTrials::Schedule(Pig(), {.id = "second"});
    EXPECT_EQ(Pig().GetCurAdId(), tier.PigBankIdList.front());

    GemsForPaymentOf(6602);
    RestartGame();  // between two runs
    ActivityManager::Instance().ParseActivityServerData({});
    EventTrials::Schedule(Pig(), {.id = "third"});
    EXPECT_EQ(Pig().GetCurAdId(), PackRows::PayLevel().PigBankIdListPlus.front());
    EventTrials::Schedule(Pig(), {.id = "fourth"});
    EXPECT_EQ(Pig().GetCurAdId(), PackRows::PayLevel().PigBankIdList.front());
}

TEST_F(PigBankTest, TheWindowFollowsTheBankAndOutstaysTheRun) {
    Fill(296);
    Play("option ShowPigBank", "run 1");
    Button& buy = *Find(UINameConst::UIPopupPigBox, "Root/ButtonBuy").Get<Button>();
    EXPECT_FALSE(buy.Interactable());
    Play("option AddCollectValue", "run 0.1");
    EXPECT_TRUE(buy.Interactable());
    EXPECT_EQ(TextOf("Root/BubbleGroup/RewardTextGroup/Text"), "300");
    Fill(476);
    Play("option AddCollectValue", "clock +200000", "run 2");
    EXPECT_EQ(TextOf("Root/BubbleGroup/RewardTextGroup/Text"), "Full");

    EXPECT_EQ(GemsForPaymentOf(6600), 480);
    Play("run 2.5", "back", "until idle", "run 0.5");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupPigBox));
}

TEST_F(PigBankTest, AWindowThatHasOutstayedItsRunShowsTheNextOne) {
    Fill(400);
    Play("option ShowPigBank", "clock +200000", "run 2");
    EXPECT_EQ(TextOf("Root/TimeGroup/TimeText"), "00:00:00");
    EventTrials::Schedule(Pig(), {.id = "second", .end = 7200});
    Run(1.1);
    EXPECT_EQ(TextOf("Root/BubbleGroup/RewardTextGroup/Text"), "0");
    EXPECT_TRUE(TextOf("Root/TimeGroup/TimeText").starts_with("01:59:"));
}

using PigBankOnlineTest = GameTest;

TEST_F(PigBankOnlineTest, TheServerHearsOfTheWayFromOrderToPurchase) {
    StartGame(Network::LocalServers);
    Play("option board", "option frame-rate 10", "option level 11", "server event piggy", "server billing accept",
         "option piggy-fill 316", "option AddCollectValue", "run 3",
         "tap Merge/MergeMain Root/TaskList/Viewport/Content/Dc_GamePigBank", "run 1");
    Tap(UINameConst::UIPopupPigBox, "Root/ButtonBuy");
    Play("until window Home/UIPopupReward", "run 31");

    std::vector<std::string> reports;
    for (const Protocol::BiEvent& event : LocalServers::Get().Events()) {
        using Record = Protocol::BiEventFernhold;
        Record record;
        if (event.payload_type() != "BiEventFernhold" || !record.ParseFromString(event.payload())) continue;
        if (const auto& change = record.item_change(); change.reason() == Record::ITEM_CHANGE_REASON_GEMS_PIGGYBANK_BUY)
            reports.push_back(Format("gems {0} {1} {2}", change.amount(), change.data1(), change.data2()));
        std::string report = Record::GameEventType_Name(record.game_event().game_event_type());
        constexpr std::string_view prefix = "GAME_EVENT_PIGGY_BANK_";
        if (!report.starts_with(prefix)) continue;
        const auto& extras = record.game_event().extras();
        for (const auto& [key, value] : std::map<std::string, std::string>(extras.begin(), extras.end()))
            report += " " + key + "=" + value;
        reports.push_back(report.substr(prefix.size()));
    }
    EXPECT_THAT(reports, testing::ElementsAre("OBTAIN collectDiamond=4 diamond=320 pigIndex=0 pigPrice=1.99", "OPEN",
                                              "BUY collectDiamond=320 diamond=480 pigIndex=0 pigShopId=6600",
                                              "BUY_SUCCESS collectDiamond=320 diamond=480 pigIndex=0 pigShopId=6600",
                                              "gems 320 6600 0"));
}

}
