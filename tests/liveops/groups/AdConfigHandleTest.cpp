#include <set>

#include "AdGroupsTest.h"
#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "config/merge/MergeTables.h"
#include "liveops/groups/ADConstDefine.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "liveops/groups/sheets/AdLocalConfigManager.h"
#include "sdk/storage/records/Shop.h"

namespace Game {

TEST_F(AdGroupsTest, TheSegmentIsTheFirstRowThatFitsPlatformAndPayment) {
    StartGame();
    UseSheets(R"({"common": [
        {"Id": 1, "UserTypeId": 901, "SubUserGroup": [101], "platformgroup": [11], "MaxpayGroup": [-1]},
        {"Id": 2, "UserTypeId": 901, "SubUserGroup": [101], "PlatformGroup": [22]},
        {"Id": 3, "UserTypeId": 901, "SubUserGroup": [201], "PlatformGroup": [22], "MaxpayGroup": [-1]},
        {"Id": 4, "UserTypeId": 902, "SubUserGroup": [101], "PlatformGroup": [22], "MaxpayGroup": [-1]},
        {"Id": 5, "UserTypeId": 901, "SubUserGroup": [101], "PlatformGroup": [12, 22], "MaxpayGroup": [0]},
        {"Id": 6, "UserTypeId": 901, "SubUserGroup": [101], "PlatformGroup": [22], "MaxpayGroup": [5, 20]},
        {"Id": 7, "UserTypeId": 901, "SubUserGroup": [101], "PlatformGroup": [22], "MaxpayGroup": [10, -1]}]})");
    struct Case {
        int platform;
        const char* country;
        float payment;
        int segment;
    };
    for (auto [platform, country, payment, segment] : {Case{0, "us", 50, 1},
                                                       {0, "", 0, 5},
                                                       {1, "DE", 0, 5},
                                                       {1, "DE", 0.99f, 0},
                                                       {1, "DE", 5, 6},
                                                       {1, "DE", 19.99f, 6},
                                                       {1, "DE", 20, 7},
                                                       {1, "US", 0, 0}}) {
        SavedCommon().platform = platform;
        SavedCommon().country = country;
        SavedHome().payMaxAmount = payment;
        EXPECT_EQ(Queries().GetCommonID(), segment) << platform << " " << country << " " << payment;
    }
}

TEST_F(AdGroupsTest, APlayerWithoutASegmentGetsTheFallbacks) {
    StartGame();
    Groups().SetGroupDebug(7);
    EXPECT_EQ(Queries().GetRvSpeedUpFactor(), 1);
    EXPECT_EQ(Queries().GetRvShopRefreshCd(), 24);
    EXPECT_EQ(Queries().GetBalloonCheckTime(), 120);
    EXPECT_EQ(Queries().GetLuckBalloonData(), -1);
    EXPECT_TRUE(Queries().GetFlashSales(1).empty());
    EXPECT_FALSE(Queries().GetConsumeExtendID(1));
    EXPECT_TRUE(Queries().GetBonus(ADConstDefine::RV_GET_ENERGY).empty());
    EXPECT_TRUE(Queries().GetPigBank(1));
    EXPECT_EQ(Groups().GetPayLevelTest2Id(), 1);
}

TEST_F(AdGroupsTest, PlacementsFollowTheLocalGroupAndNewSheets) {
    StartGame();
    auto energyVideos = [] { return int(Queries().GetRvAd(101, ADConstDefine::RV_GET_ENERGY)->LimitPerDay); };
    int newcomer = energyVideos();
    Groups().SetGroupDebug(911);
    EXPECT_GT(energyVideos(), newcomer);
    EXPECT_FALSE(Queries().GetRvAd(999, ADConstDefine::RV_GET_ENERGY));

    UseSheets(Format(R"({{"bonus": [{{"Id": 77, "Rewardid": [201], "Num": [30]}}], "rvad": [{{"Id": 1, "Bonus": 77,
        "PlaceId": "{0}", "UserTypeId": [911], "PlatformGroup": [22], "SubUserGroup": [101]}}]}})",
                     ADConstDefine::RV_GET_ENERGY));
    EXPECT_EQ(Queries().GetBonus(ADConstDefine::RV_GET_ENERGY), (std::vector<Ad::Reward>{{201, 30}}));
}

TEST_F(AdGroupsTest, RewardsAreShownAsTheyArePaidAndStartOverEachDay) {
    StartGame();
    UseSheets(R"({"bonus": [
        {"Id": 1, "RewardFormat": 1, "Rewardid": [1, 2, 3], "Num": [1, 1, 1]},
        {"Id": 3, "RewardFormat": 3, "Rewardid": [1, 2, 3], "Num": [1, 1, 1], "Weight": [0, 9, 0]},
        {"Id": 4, "Rewardid": [1, 2], "Num": [5, 6]},
        {"Id": 5, "RewardFormat": 2, "Rewardid": [1, 2], "Num": [5], "Weight": [0, 9]},
        {"Id": 6, "RewardFormat": 2, "Rewardid": [1, 2], "Num": [5, 5], "Weight": [9, 9]}]})");
    auto draw = [](int bonus, int times) {
        std::string ids;
        while (times--) {
            const auto shown = Queries().GetBonus(bonus),
                       paid = Queries().GetBonus(bonus, AdConfigHandle::BonusIndex::Update);
            EXPECT_EQ(shown, paid);
            ids += std::to_string(paid.at(0).id);
        }
        return ids;
    };
    EXPECT_EQ(draw(1, 5), "12312");
    EXPECT_EQ(draw(3, 5), "12322");
    EXPECT_EQ(draw(6, 50).find_first_not_of("12"), std::string::npos);
    PassDays(1);
    EXPECT_EQ(draw(1, 1) + draw(3, 1), "11");
    EXPECT_EQ(Queries().GetBonus(4), (std::vector<Ad::Reward>{{1, 5}, {2, 6}}));
    EXPECT_TRUE(Queries().GetBonus(5).empty());
}

TEST_F(AdGroupsTest, AnOfferGroupThatTheTableLacksIsReplacedByTheSegments) {
    StartGame();
    SavedHome().flashSale->curConfigGroup = 77;
    EXPECT_TRUE(Queries().GetFlashSaleByID(1));
    EXPECT_EQ(SavedHome().flashSale->curConfigGroup, 1);
    EXPECT_EQ(Queries().GetFlashSales(77), Queries().GetFlashSales(1));
}

TEST_F(AdGroupsTest, TheShippedTablesServeEveryGroupAndStayFriendly) {
    StartGame();
    for (const Ad::UserTypeConfig& group : AdLocalConfigManager::Instance().UserTypeConfigList) {
        SCOPED_TRACE(group.UserTypeName);
        Groups().SetGroupDebug(group.UserTypeId);
        const Ad::Common* segment = Queries().GetCommon();
        ASSERT_TRUE(segment);
        EXPECT_GE(segment->AdOpenTime, 1800);
        bool isPaying = group.PayPowerInterval[0] != -1;
        EXPECT_FALSE(isPaying && (segment->PassiveInterOpen || segment->ActiveInterOpen));

        std::set<std::string> open;
        for (const Ad::RVAd* video : Queries().GetRvAds()) {
            if (video->IfOpen && video->LimitPerDay > 0) open.insert(video->PlaceId);
            EXPECT_EQ(Queries().GetBonus(video->Bonus).empty(), video->Bonus == 0);
        }
        EXPECT_EQ(open.size(), 22u);
        EXPECT_EQ(Queries().GetInterstitialAds().size(), 10u);
        EXPECT_TRUE(Queries().GetPigSale() && Queries().GetDailyFreeShop() && Queries().GetMysteryGift() &&
                    Queries().GetBuyResource(segment->BuyResource) &&
                    Queries().GetConsumeExtendID(segment->LuckyBalloon));
        EXPECT_FALSE(Queries().GetEnergyShops().empty() || Queries().GetIceBreakPacks().empty());
    }
    Groups().IsForcePayLevel = true;
    for (int level : Queries().GetCommon()->PayLevelPack2) {
        Groups().ForcePayLevelId = level;
        EXPECT_FALSE(Queries().GetBallPack().empty());
        ASSERT_TRUE(Queries().GetRvShopPrice());
        for (int tier : Queries().GetRvShopPrice()->Groupid)
            for (const Ad::RVshopList* list : Queries().GetRvShopListByGroup(tier))
                for (int entry : list->List) EXPECT_TRUE(Queries().GetRVshopResource(entry));
    }
    for (const Ad::FlashSale& sale : AdConfigExtendConfigManager::Instance().FlashSaleList) {
        EXPECT_EQ(sale.GemPrice.size(), sale.GemItem.size());
        EXPECT_EQ(sale.GmeWighht.size(), sale.GemItem.size());
        EXPECT_EQ(sale.HardPrice.size(), sale.HardItem.size());
        std::set<int> lines;
        for (int id : sale.GemItem) {
            const auto* item = Config::GameConfigManager::GetItemConfig(id);
            ASSERT_TRUE(item) << id;
            lines.insert(item->in_line);
        }
        EXPECT_GE(lines.size(), sale.GemLocality.size());
    }
}

}
