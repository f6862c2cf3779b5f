// The shipped lane, from the first purchase to the last.
#include "decoration/world/DecoTest.h"
#include "platform/data/Json.h"
#include "sdk/storage/Changes.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"

using namespace Game;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class LaneTest : public DecoTest {
protected:
    LaneTest() { Enter(); }

    static std::vector<int> OpenNodes() {
        World().UpdateSuggestNode();
        std::vector<int> ids;
        for (const DecoNode* node : DecoWorld::SuggestNode) ids.push_back(node->Id());
        return ids;
    }
    static std::string SavedWorld() { return WriteJson(*DecoManager::GetStorageWorld(1)); }
};

TEST_F(LaneTest, NodesOpenAlongTheirDependenciesAndStagesInTurn) {
    EXPECT_EQ(Area(101).GetStatus(), AreaStatus::MaskRemove);
    EXPECT_EQ(Deco().GetLockArea(), &Area(102));
    EXPECT_THAT(OpenNodes(), ElementsAre(101101));
    Mend(Place(101101));
    EXPECT_THAT(OpenNodes(), ElementsAre(101102, 101103));
    Mend(Place(101103));
    EXPECT_THAT(OpenNodes(), ElementsAre(101102));
    MendNext(2);
    EXPECT_EQ(World().GetCurrentStageId(), 10101);
    EXPECT_FLOAT_EQ(Deco().GetNodeStageProgressPercent(&Place(101105)), 0.8f);
    MendNext(1);
    EXPECT_THAT(OpenNodes(), ElementsAre(101201));
    EXPECT_EQ(World().GetCurrentStageId(), 10102);
    EXPECT_FLOAT_EQ(Deco().GetAreaDecorationRate(101), 0.5f);
}

TEST_F(LaneTest, AllFiftyPlacesCanBeMendedAndEachRewardComesOnce) {
    int areaRewards = 0, dayRewards = 0, newDays = 0, count = 0;
    for (; World().GetSuggestNode(); ++count) {
        EXPECT_FALSE(Deco().IsFinishLastNode());
        NodePurchase purchase = Mend(*World().GetSuggestNode(), count % 3);
        areaRewards += !purchase.areaRewards.empty();
        dayRewards += !purchase.dayRewards.empty();
        newDays += purchase.isNewDay;
        EXPECT_EQ(purchase.wasNextAreaUnlocked, count >= 40);
        if (count % 10 == 9) Deco().TriggerAreaUnlock(World().GetCurrentAreaId(), nullptr);
        if (count % 7 == 0) {
            std::string before = SavedWorld();
            size_t changeCount = changes.size();
            Enter();
            EXPECT_EQ(changes.size(), changeCount) << "loading paid something";
            EXPECT_TRUE(SavedWorld() == before) << "loading changed the save after node " << count;
        }
    }
    EXPECT_EQ(count, 50);
    EXPECT_EQ(areaRewards, 20);
    EXPECT_EQ(dayRewards, 35);
    EXPECT_EQ(newDays, 10);
    EXPECT_EQ(Deco().GetOwnedNodeNum(), 50);
    EXPECT_TRUE(World().IsFinish());
    EXPECT_TRUE(Deco().IsFinishLastNode());
    EXPECT_EQ(World().GetCurrentAreaId(), 0);
    EXPECT_EQ(World().GetCurrentStageId(), 10502);
    EXPECT_THAT(Log::Entries(), IsEmpty());
}

TEST_F(LaneTest, ARefusedPurchaseChangesNothing) {
    SetCoins(19);
    uint64_t version = storageChanges.localVersion;
    EXPECT_FALSE(Deco().CanBuyOrGet());
    EXPECT_FALSE(Deco().BuyNode(Place(101101), 1011011)) << "too dear";
    EXPECT_EQ(storageChanges.localVersion, version);

    SetCoins(500);
    version = storageChanges.localVersion;
    EXPECT_TRUE(Deco().CanBuyOrGet());
    EXPECT_FALSE(Deco().BuyNode(Place(101102), 1011021)) << "locked";
    EXPECT_FALSE(Deco().BuyNode(Place(101101), 1011021)) << "the look of another node";
    EXPECT_EQ(storageChanges.localVersion, version);

    EXPECT_TRUE(Deco().BuyNode(Place(101101), 1011011));
    EXPECT_FALSE(Deco().BuyNode(Place(101101), 1011012)) << "owned";
    EXPECT_EQ(Coins(), 480);
}

TEST_F(LaneTest, APurchaseThatWasCutShortIsFinishedByTheNextLoadAndPaysNothingAgain) {
    MendNext(9);
    SetCoins(285);
    auto purchase = Deco().BuyNode(Place(101205), 1012053);
    ASSERT_TRUE(purchase);
    EXPECT_THAT(purchase->areaRewards, Contains(ResData{UserData::Diamond, 10}));
    EXPECT_THAT(purchase->dayRewards, Contains(ResData{UserData::Coin, 40}));
    EXPECT_EQ(Coins(), 40);
    EXPECT_FALSE(Area(102).IsUnlock());

    changes.clear();
    Enter();
    EXPECT_TRUE(Place(101205).IsFinish());
    EXPECT_EQ(Place(101205).CurrentItem()->Id(), 1012053);
    EXPECT_EQ(Area(102).GetStatus(), AreaStatus::MaskRemove);
    EXPECT_THAT(OpenNodes(), ElementsAre(102101));
    EXPECT_THAT(Deco().ClaimAreaRewards(101), IsEmpty());
    EXPECT_THAT(changes, IsEmpty());
}

TEST_F(LaneTest, TheFirstLookStandsInForAChosenOneWithoutARow) {
    Mend(Place(101101), 2);
    Place(101101).Storage().currentItemId = 999;
    Place(101101).Storage().itemsData.GetOrAdd(999);
    for (int start = 0; start < 2; ++start) {
        Enter();
        EXPECT_EQ(Place(101101).CurrentItem()->Id(), 1011011);
        EXPECT_EQ(Place(101101).Storage().currentItemId, 999) << "the row may come back";
        EXPECT_TRUE(Place(101101).Storage().itemsData.ContainsKey(999));
    }
    EXPECT_THAT(Log::Entries()[0].text, HasSubstr("999"));
}

TEST_F(LaneTest, AnAreaThatAnUpdatePutsBehindACompleteOneIsOpenedAndWelcomesThePlayer) {
    Area(101).Storage().state = AreaStatus::Complete;
    EXPECT_TRUE(World().CanShowAreaDownload(102));
    EXPECT_FALSE(World().CanShowAreaDownload(103));
    Enter();
    EXPECT_EQ(Area(102).GetStatus(), AreaStatus::MaskRemove);
    EXPECT_TRUE(Place(102101).UnLocked());
    EXPECT_THAT(SavedHome().storyData->owedDialog.Copy(), ElementsAre(107001));
    EXPECT_TRUE(World().CanShowAreaDownload(103));
    EXPECT_FALSE(Deco().IsAreaUnLock(103));
}

TEST_F(LaneTest, APlaceThatComesByItselfTakesItsStepOfTheDayAndTurnsThePage) {
    auto& row = const_cast<DecoTables::TableNodes&>(Place(101105).Config());
    const int price = std::exchange(row.price, -1);
    for (int id : {101101, 101102, 101103, 101104}) Mend(Place(id));
    EXPECT_TRUE(Place(101105).IsOwned());
    EXPECT_EQ(Days().DayNum(), 1);
    EXPECT_EQ(Days().DayStep(), -1);
    EXPECT_THAT(*Days().unshownRetrieveReward, ElementsAre(ResData{UserData::Coin, 20}, ResData{1001, 1}));
    Enter();
    EXPECT_EQ(Days().TotalNodeNum(), 5) << "loading counted it again";
    row.price = price;
}

TEST_F(LaneTest, ADayThatAnEarlierVersionLeftFullEndsWithTheNextLoad) {
    MendNext(5);
    Enter();
    SavedDecoration().days->dayNum = 0;
    SavedDecoration().days->dayStep = 4;
    Enter();
    MendNext(1);
    EXPECT_EQ(Days().DayNum(), 1);
    EXPECT_EQ(Days().DayStep(), 0) << "the place only turned the page";
}

TEST_F(LaneTest, TheProgressBarCountsFromTheLastClaimedStep) {
    struct Bar {
        int finished, required, rewardRow;
    };
    const Bar afterEachNode[] = {{1, 3, 1011}, {2, 3, 1011}, {0, 2, 1011}, {1, 2, 1011}, {0, 3, 1012},
                                 {1, 3, 1012}, {2, 3, 1012}, {0, 2, 1013}, {1, 2, 1013}, {10, -1, 1014}};
    for (const Bar& bar : afterEachNode) {
        MendNext(1);
        EXPECT_EQ(Deco().GetCurrentRewardFinishedNodeCount(101), bar.finished);
        EXPECT_EQ(Deco().GetNextRewardRequiredNodeCount(101), bar.required);
        EXPECT_EQ(Deco().GetCurrentAreaRewardConfigNoLimit(101)->id, bar.rewardRow);
        EXPECT_FALSE(Deco().CheckAreaHasReward(101));
    }
    Area(101).Storage().areaReward.Set(1, false);
    EXPECT_EQ(Deco().CheckAreaHasReward(101), 1);
    EXPECT_EQ(Deco().GetCurrentAreaRewardConfig(101)->id, 1012);
    EXPECT_EQ(Deco().GetNextRewardRequiredNodeCount(999), -1);
}

TEST_F(LaneTest, ASaveWithoutDaysIsPlacedAndCaughtUpOnce) {
    struct Case {
        int nodes, day, step;
        ResList reward;
    };
    const Case cases[] = {{2, 0, 1, {}},
                          {3, 0, 2, {{10302, 1}}},
                          {5, 1, -1, {{10302, 1}, {102, 10}}},
                          {8, 1, 2, {{10302, 1}, {102, 10}, {10302, 1}}},
                          {50, 10, -1, {}}};
    for (const Case& expected : cases) {
        MendNext(expected.nodes - Deco().GetOwnedNodeNum());
        EXPECT_EQ(Days().DayStep(), expected.step) << "counted purchase by purchase";
        StorageBase::Clear(*SavedDecoration().days);
        Days().unshownRetrieveReward->clear();
        SetCoins(0);
        Enter();
        Enter();
        EXPECT_EQ(Days().DayNum(), expected.day);
        EXPECT_EQ(Days().DayStep(), expected.step);
        EXPECT_EQ(*Days().unshownRetrieveReward, expected.reward);
        EXPECT_EQ(Coins(), expected.reward.size() > 1 ? 10 : 0);
    }
}

}
