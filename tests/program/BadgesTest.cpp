// A badge says how much more a pack is worth than its price, or how much cheaper several are together. Players reckon:
// each shipped badge must agree with the goods beside it and with the prices in the shop table.
#include <cmath>

#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "config/merge/GameConfigManager.h"
#include "debug/player/Ledger.h"
#include "events/kit/EventTrial.h"
#include "events/melon/MelonEvent.h"
#include "events/offers/daily/DailyGiftConfigManager.h"
#include "events/offers/one_and_n/OneAndNSheets.h"
#include "events/offers/one_or_all/ThreeGiftSheets.h"
#include "events/offers/seasonal/ChristmasGiftConfigManager.h"
#include "events/offers/streak/ContinueRechargeConfigManager.h"
#include "events/offers/week/WeekreWardConfigManager.h"
#include "game/economy/UserData.h"

using namespace Game;
using Config::GlobalConfigManager;

namespace {

class BadgesTest : public GameTest {
protected:
    void SetUp() override { StartGame(); }

    template <class Sheets>
    static Sheets& Shipped() {
        Sheets::Instance().InitConfig();
        return Sheets::Instance();
    }
    static double PriceOf(int shopId) {
        const Config::TableShop* row = GlobalConfigManager::GetTableShopByID(shopId);
        EXPECT_TRUE(row) << shopId;
        return row ? float{row->price} : 1.f;
    }
    // Compares percentages. A badge may be round, but must not flatter.
    static void ExpectTrue(double badge, double real, int shopId) {
        EXPECT_LT(badge, real + 0.5) << "the badge of shop row " << shopId;
        EXPECT_GT(badge, real - 6) << "the badge of shop row " << shopId;
    }
    static void ExpectWorth(double badge, int shopId, const ResList& goods, double moreWorth = 0) {
        constexpr double energyPerDollar = 320;
        double worth = moreWorth;
        for (const ResData& reward : goods) worth += Ledger::WorthOf(reward);
        ExpectTrue(badge, (worth / (PriceOf(shopId) * energyPerDollar) - 1) * 100, shopId);
    }
    static double Percent(const std::string& badge) { return std::stod(badge); }  // "+50%"

    template <class Sheets>
    static void ExpectChains() {
        const Sheets& sheets = Shipped<Sheets>();
        for (const OneAndOneConfig& chain : sheets.ConfigList) {
            ResList goods;
            int shopId = 0;
            for (int id : chain.ListData) {
                const OneAndOneReward* step = sheets.RewardList.Find(id);
                std::ranges::copy(step->Rewards(), std::back_inserter(goods));
                if (step->IsPaid()) shopId = step->ConsumeAmount;
            }
            ExpectWorth(Percent(chain.Discount), shopId, goods);
        }
    }
    template <class Sheets>
    static void ExpectBundles() {
        const Sheets& sheets = Shipped<Sheets>();
        for (const Config::ThreeGiftLevelConfig& level : sheets.ThreeGiftLevelConfigList) {
            double apart = 0;
            for (int id : level.packageList) apart += PriceOf(sheets.ThreeGiftConfigList.Find(id)->shopId);
            ExpectTrue(level.discount, (1 - PriceOf(level.shopId) / apart) * 100, level.shopId);
        }
    }
};

TEST_F(BadgesTest, SayWhatAPackIsWorth) {
    for (const auto& pack : Shipped<Config::DailyGiftConfigManager>().DailyGiftRewardList)
        ExpectWorth(Percent(pack.Discount), pack.ShopId, pack.AsDeal().goods);
    for (const auto& pack : Shipped<Config::ChristmasGiftConfigManager>().ChristmasGiftActivityConfigList)
        ExpectWorth(pack.Discount, pack.ShopId, pack.Rewards());
    const auto& mornings = Shipped<Config::ContinueRechargeConfigManager>();
    for (const auto& pack : mornings.ContinueRechargeResourceList)
        if (pack.IsPaid()) ExpectWorth(pack.Discount, pack.ConsumeAmount, pack.Rewards());
    for (const auto& pack : mornings.ContinueRechargeBuyAllList)
        ExpectWorth(pack.Discount, pack.ConsumeAmount, ResData::FromLists(pack.RewardId, pack.RewardNum));
    for (const auto& pack : GlobalConfigManager::NewbieGifts())
        ExpectWorth(pack.discount, pack.shopItem, ResData::FromLists(pack.content, pack.count));
    for (int id = 1; const Config::TableEnergyPackage* pack = GlobalConfigManager::GetEnergyPackageByID(id); ++id)
        ExpectWorth(Percent(pack->discount), id, ResData::FromLists(pack->itemId, pack->ItemNum));
    for (int id = 1; const auto* pack = GlobalConfigManager::GetNewDailyPackPackageConfig(id); ++id)
        ExpectWorth((pack->labelNum - 1) * 100, pack->shopId, ResData::FromLists(pack->contain, pack->containCount));
}

TEST_F(BadgesTest, SayWhatAChainOrAWeekIsWorth) {
    ExpectChains<OneAndOneConfigManager>();
    ExpectChains<OneAndTwoConfigManager>();
    ExpectChains<OneAndThreeConfigManager>();
    ExpectChains<OneAndFourConfigManager>();
    const auto& bread = Shipped<Config::WeekreWardConfigManager>();
    for (const Config::WeekRewardConfig& week : bread.WeekRewardConfigList) {
        ResList goods;
        for (const auto& day : bread.WeekRewardRewardConfigList)
            if (day.GroupId == week.GroupId)
                std::ranges::copy(ResData::FromLists(day.RewardId, day.RewardNum), std::back_inserter(goods));
        ExpectWorth(Percent(week.Discount), week.ShopId, goods);
    }
}

// A seed or a hoe is worth half the energy that earns it.
TEST_F(BadgesTest, SayWhatAPackOfMelonsIsWorth) {
    const std::pair<const char*, double> seeds[] = {{"melon1", 9},   {"melon2", 4.5}, {"melon3", 4.5},
                                                    {"melon4", 5.3}, {"melon5", 3.4}, {"melon6", 4.2}};
    for (const auto& [key, worthOfSeed] : seeds) {
        SCOPED_TRACE(key);
        TimedEvent& event = *EventTrials::Find(key).model;
        EventTrials::Schedule(event, {});
        const MelonSheets& sheets = dynamic_cast<MelonEvent&>(event).Sheets();
        EXPECT_FALSE(sheets.PackageList.IsEmpty());
        for (const MelonPackageConfig& package : sheets.PackageList) {
            ResList goods;
            double worthOfMelons = 0;
            for (const MelonPackStep& step : sheets.StepsOf(package))
                for (const ResData& reward : step.rewards) {
                    const TableMergeItem* melon = Config::GameConfigManager::GetItemConfig(reward.id);
                    if (reward.id == UserData::Diamond || reward.id == UserData::Energy)
                        goods.push_back(reward);
                    else
                        worthOfMelons += worthOfSeed * reward.count * (melon ? std::exp2(melon->level - 1) : 1);
                }
            ExpectWorth(package.LabelNum * 100, sheets.StepsOf(package).front().shopId, goods, worthOfMelons);
        }
    }
}

TEST_F(BadgesTest, SayHowMuchMoreADollarBuysThanInTheSmallestPack) {
    auto gemsPerDollar = [](const Config::TableShop& row) { return row.amount / row.price; };
    const Config::TableShop* smallest = nullptr;
    for (const Config::TableShop& row : GlobalConfigManager::GetTableShop()) {
        if (row.amount == 0) continue;
        if (!smallest || row.price < smallest->price) smallest = &row;
    }
    for (const Config::TableShop& row : GlobalConfigManager::GetTableShop())
        if (row.showDiscount > 0)
            ExpectTrue(row.showDiscount * 100, (gemsPerDollar(row) / gemsPerDollar(*smallest) - 1) * 100, row.id);
}

TEST_F(BadgesTest, SayHowMuchCheaperAllPacksAreTogether) {
    ExpectBundles<Config::MultipleGiftConfigManager>();
    ExpectBundles<Config::ThreeGiftConfigManager>();
}

}
