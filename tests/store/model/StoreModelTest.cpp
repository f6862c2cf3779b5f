#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "liveops/groups/PayLevelModel.h"
#include "liveops/schedule/ActivityManager.h"
#include "protocol/activity.pb.h"
#include "store/model/ShopShelves.h"
#include "store/purchases/PurchaseTest.h"

namespace Game {

namespace {

class StoreModelTest : public PurchaseTest {
protected:
    static Config::TableShop RowLike(int id) { return *StoreModel::GetShopConfigById(id); }
    static std::vector<int> Shelf(bool isFold) {
        std::vector<int> ids;
        for (const Config::TableShop* row : ShopShelves::GetGemShow(isFold)) ids.push_back(row->id);
        return ids;
    }
};

}

TEST_F(StoreModelTest, EveryKindOfTheStoreBringsItsContents) {
    struct Case {
        int shopId, gems, queued;
        bool hasNoAds;
    };
    OpenShop();
    for (const Case& row :
         {Case{151, 250, 1, false}, {8500, 140, 1, false}, {8900, 160, 1, false}, {9000, 200, 0, true}}) {
        SCOPED_TRACE(row.shopId);
        int gems = Gems(), energy = Show("energy").As<int>();
        size_t queued = Show("queue").Count();
        Buy(row.shopId);
        EXPECT_EQ(Gems() - gems, row.gems);
        EXPECT_GT(Show("energy").As<int>() - energy, 500);
        EXPECT_EQ(Show("queue").Count() - queued, size_t(row.queued));
        EXPECT_EQ(SavedHome().shopData->gotNoAds, row.hasNoAds);
    }
}

TEST_F(StoreModelTest, EveryShippedRowHasItsOwnProductAndBrokenOnesAreLeftOut) {
    OpenShop();
    ActivityManager::Instance().ParseActivityServerData({});  // offers sell nothing before the first schedule
    for (const Config::TableShop& row : Config::GlobalConfigManager::GetTableShop()) {
        bool isOnlyShown = row.product_id.starts_with("three_tins_") ||
                           row.product_id.starts_with("growing_gift_worth_") || row.product_id == "card_bundle_former";
        bool isToCome = !ProductKind::Of(row);  // some events are data only as yet
        bool needsSeason = row.product_id.starts_with("pass");
        EXPECT_NE(Store().IsOnSale(row), isOnlyShown || isToCome || needsSeason) << row.id;
        EXPECT_EQ(Config::GlobalConfigManager::GetTableShopByPruchaseId(row.product_id), &row) << row.id;
    }
    std::vector<Config::TableShop> broken(5, RowLike(SmallPack));
    broken[0].amount = 0;
    broken[1].price = 0;
    broken[2].product_id = "not_in_the_catalogue";
    broken[3].productType = int(eProductType::BuildingBundle);
    broken[4].productType = int(eProductType::Bundle);
    for (const auto& row : broken) EXPECT_FALSE(Store().IsOnSale(row));
    EXPECT_THAT(WriteJson(Show("log")), testing::HasSubstr("shop row 101 is left out"));

    Buy(123456);
    ExpectNotice("UI_purchase_unavailable");
    EXPECT_EQ(Charges(), 0);
}

TEST_F(StoreModelTest, APaidRowWaitsUntilItsKindCanGrantIt) {
    Feature& feature = Feature::Create("Fickle");
    bool isConfigured = false;
    int granted = 0;
    feature.Add(ProductKind{.type = eProductType::Bundle,  // the first registration of a kind counts
                            .grant = {&feature, [&](const Config::TableShop&) { ++granted; }},
                            .canGrant = {&feature, [&](const Config::TableShop&) { return isConfigured; }}});
    OpenShop();
    Buy(151);
    ExpectNotice("UI_purchase_unavailable");

    isConfigured = true;
    Store().Purchase(151);
    isConfigured = false;
    Play("until paying = false");
    ExpectNotice("UI_purchase_delayed");
    Buy(SmallPack);
    EXPECT_EQ(Gems(), 80);
    EXPECT_EQ(Unconfirmed(), 1);

    isConfigured = true;
    ExpectSettled(80, 2);
    EXPECT_EQ(granted, 1);
}

TEST_F(StoreModelTest, ListenersHearOfTheirKindAndCannotStopTheGoods) {
    OpenShop();
    ExpectError("a broken listener");
    std::string heard;
    auto note = [&](char letter) {
        return StoreModel::RewardCallback(&Store(), [&heard, letter](const auto&, const auto&) { heard += letter; });
    };
    auto any = note('a');
    Store().AddOnGetIPARewardCallback(any);
    Store().AddOnGetIPARewardCallback(note('b'));
    Store().AddOnGetIPARewardCallback(any);
    Store().AddOnGetIPARewardCallback([](const auto&, const auto&) { throw std::runtime_error("a broken listener"); });
    Store().AddOnGetIPARewardCallback(note('d'), eProductType::Diamond);
    Store().AddOnGetIPARewardCallback(note('p'), eProductType::PigBank);
    Store().AddOnIPARewardFailedCallback(note('f'));
    Buy(SmallPack);
    Play("server billing decline");
    Buy(SmallPack);
    EXPECT_EQ(heard, "dbaf");
    EXPECT_EQ(Gems(), 80);
}

TEST_F(StoreModelTest, ADayOfSpendingRaisesTheTierOnTheNext) {
    OpenShop();
    Buy(103);
    int tier = PayLevelModel::Instance().PlayLevel();
    Clock::Shift(86'400'000);
    Restart();
    Buy(SmallPack);
    EXPECT_EQ(PayLevelModel::Instance().PlayLevel(), tier + 1);
}

TEST_F(StoreModelTest, TheGemShelfGoesByPriceAndKeepsItsSegmentForADay) {
    OpenShop();
    EXPECT_THAT(Shelf(false), testing::ElementsAre(101, 104, 105, 102, 106, 103));
    EXPECT_THAT(Shelf(true), testing::ElementsAre(101, 102, 103));
    EXPECT_TRUE(ShopShelves::ShowTag(RowLike(103), false));
    EXPECT_FALSE(ShopShelves::ShowTag(RowLike(101), false));

    SavedHome().shopData->gemGroupId = 987654;
    EXPECT_EQ(Shelf(true).size(), 6u);
    Play("clock +86400", "run 61");
    EXPECT_EQ(Shelf(true).size(), 3u);
}

}
