#include "config/Table.h"

#include <gtest/gtest.h>

#include <set>

#include "ExpectError.h"
#include "TestFolder.h"
#include "config/FeatureConfig.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "config/global/ItemTables.h"
#include "config/global/ShopTables.h"
#include "config/global/StoryTables.h"
#include "config/merge/GameConfigManager.h"
#include "config/order/OrderConfigManager.h"
#include "config/packs/DynamicPackConfigManager.h"
#include "config/packs/FunctionConfigManager.h"
#include "platform/assets/Assets.h"
#include "platform/assets/BundleWriter.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"

using namespace Config;

namespace {

struct Row {
    Field<int> id{"id"};
    Field<std::string> name{"name", "none"};
};

struct Gift {
    Field<int> Id{"Id"};
    Field<Ints> Rewards{"Rewards"};
};
class GiftConfigManager : public FeatureConfig<GiftConfigManager> {
public:
    static constexpr const char* path = "Configs/Gift/gift";
    Table<Gift> GiftList{"gift"};
    Table<Row> NoteList{"note"};
};

struct Prize {
    Field<int> Id{"Id"};
    Field<Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
    Field<int> Order{"Order"}, OrderNum{"OrderNum"};
};
class PrizeConfigManager : public FeatureConfig<PrizeConfigManager> {
public:
    static constexpr const char* path = "Configs/Prize/prize";
    Table<Prize> PrizeList{"prize"};
};

// The tables that the program finds while the test runs.
struct Tables {
    Tables() { Platform::Assets::SetFolders({folder.path}); }
    ~Tables() { Platform::Assets::SetFolders({}); }
    void Write(const std::string& path, std::string json) {
        size_t slash = path.rfind('/');
        Platform::BundleWriter writer(path.substr(0, slash) + ".ab");
        writer.Add(Platform::AssetKind::Text, path.substr(slash + 1), std::move(json));
        folder.Write(path.substr(0, slash) + ".ab", writer.Bytes());
        Platform::Assets::Forget(path.substr(0, slash) + ".ab");
    }
    TestFolder folder;
};

}

TEST(Table, RowsOutliveTheNextLoad) {
    ExpectError("configs/test/row");
    ExpectError("the id 7");
    Tables tables;
    Table<Row> table;
    table.Load("configs/test/row");
    EXPECT_TRUE(table.IsEmpty());

    tables.Write("configs/test/row", R"([{"id":7,"name":"first"},{"id":3},{"id":7,"name":"second"},{"id":"x"}])");
    table.Load("configs/test/row");
    ASSERT_EQ(table.Count(), 3u);
    const Row* seven = table.Find(7);
    EXPECT_EQ(seven, &table[0]);
    EXPECT_EQ(table.Find(3)->name, "none");
    EXPECT_FALSE(table.Find(1));
    table.Load("configs/test/row");
    EXPECT_EQ(table.Find(7), seven);

    tables.Write("configs/test/row", R"({"v":[{"id":7,"name":"new"}]})");
    table.Load("configs/test/row");
    EXPECT_EQ(table.Find(7)->name, "new");
    EXPECT_EQ(seven->name, "first");
    tables.Write("configs/test/row", R"([{"id":7,)");
    table.Load("configs/test/row");
    EXPECT_EQ(table.Find(7)->name, "new");
}

TEST(FeatureConfig, TakesTheServersTextOnlyWhole) {
    ExpectError("Configs/Gift/gift");
    Tables tables;
    auto& config = GiftConfigManager::Instance();
    Platform::Log::ClearEntries();
    config.InitConfig();
    EXPECT_TRUE(config.GiftList.IsEmpty());
    EXPECT_EQ(Platform::Log::Entries().back().text, "Load Configs/Gift/gift error!");

    tables.Write("configs/gift/gift", R"({"gift":[{"id":1}],"note":[]})");
    const char* refused[] = {"",
                             "null",
                             "[]",
                             "{",
                             R"({"gift":[{"Id":2}]})",
                             R"({"gift":[{"Id":2}],"note":7})",
                             R"({"gift":[{"Id":"none"}],"note":[]})"};
    for (const char* text : refused) {
        config.InitConfig(text);
        EXPECT_FALSE(config.ConfigFromRemote);
        EXPECT_TRUE(config.GiftList.Find(1)) << text;
    }
    config.InitConfig(R"({"note":[],"gift":[{"Id":2,"REWARDS":[5]}],"more":1})");
    EXPECT_TRUE(config.ConfigFromRemote);
    ASSERT_TRUE(config.GiftList.Find(2));
    EXPECT_EQ(config.GiftList.Find(2)->Rewards, Ints{5});
}

TEST(FeatureConfig, RefusesMorePiecesThanAPlayerCouldPlace) {
    Tables tables;
    tables.Write("configs/merge/mergeitem", R"([{"id": 11004}])");
    GameConfigManager::InitConfigs();
    auto isTaken = [](std::string_view row) {
        return PrizeConfigManager::Instance().TakeRemote(Platform::Format(R"({{"prize": [{0}]}})", row),
                                                         [](const PrizeConfigManager&) { return true; });
    };
    EXPECT_TRUE(isTaken(R"({"Id": 1, "RewardId": [102, 11004], "RewardNum": [2000000000, 1000]})"));
    EXPECT_FALSE(isTaken(R"({"Id": 2, "RewardId": [102, 11004], "RewardNum": [1, 2000000000]})"));
    EXPECT_FALSE(isTaken(R"({"Id": 3, "RewardId": [911], "RewardNum": [1001]})"));
    EXPECT_TRUE(isTaken(R"({"Id": 4, "Order": 11004, "OrderNum": 5000})"));
}

TEST(GameConfigManager, FindsTheRelativesOfALine) {
    Tables tables;
    Platform::BundleWriter writer("configs/merge.ab");
    writer.Add(Platform::AssetKind::Text, "mergeline",
               R"([{"id":1,"re_line":[1,2],"output":[11,12]},{"id":2,"re_line":[2,1],"output":[21,22]},
        {"id":3,"re_line":[9],"output":[31]},{"id":4,"output":[41]}])");
    writer.Add(Platform::AssetKind::Text, "mergeitem",
               R"([{"id":12,"in_line":1,"level":2},{"id":11,"in_line":1,"level":1},
        {"id":21,"in_line":2,"level":1,"isSpecial":true,"price":5},{"id":22,"in_line":2,"level":2,"isSpecial":true,"price":3},
        {"id":31,"in_line":3},{"id":41,"in_line":4}])");
    tables.folder.Write("configs/merge.ab", writer.Bytes());
    using Game = GameConfigManager;
    Game::InitConfigs();
    EXPECT_EQ(Game::GetMergeInLineItems(1), (Game::Items{Game::GetItemConfig(11), Game::GetItemConfig(12)}));
    EXPECT_EQ(Game::GetMergeReLine(Game::GetItemConfig(12)), (Ints{1, 2, 2}));
    EXPECT_EQ(Game::GetMergeReLine(Game::GetItemConfig(41)), Ints());
    const TableMergeItem *dear = Game::GetItemConfig(21), *cheap = Game::GetItemConfig(22);
    EXPECT_EQ(Game::GetMergeResources(1), (Game::Items{cheap, cheap, dear, dear}));
    EXPECT_TRUE(Game::GetMergeResources(3).empty());
}

TEST(RunTable, EndsWithTheRunAndComesBackWithoutBeingParsedAgain) {
    Tables tables;
    Platform::BundleWriter writer("configs/merge.ab");
    writer.Add(Platform::AssetKind::Text, "mergeitem", R"([{"id":11,"in_line":1}])");
    tables.folder.Write("configs/merge.ab", writer.Bytes());
    GameConfigManager::InitConfigs();
    const TableMergeItem* row = GameConfigManager::GetItemConfig(11);
    GameConfigManager::MergeItemList.Read(R"([{"id":12}])");

    Framework::Singletons::EndRun();
    EXPECT_TRUE(GameConfigManager::MergeItemList.IsEmpty());
    EXPECT_TRUE(GameConfigManager::GetMergeInLineItems(1).empty());
    GameConfigManager::InitConfigs();
    EXPECT_EQ(GameConfigManager::GetItemConfig(11), row);
}

TEST(DynamicPackConfigManager, DrawsFromThePriceOrElseFromTheCheapest) {
    Tables tables;
    Platform::BundleWriter writer("configs/dynamicpack.ab");
    writer.Add(Platform::AssetKind::Text, "taskrandompackage",
               R"([{"id":1,"price":1.99},{"id":2,"price":0.99},{"id":3,"price":0.99}])");
    tables.folder.Write("configs/dynamicpack.ab", writer.Bytes());
    auto& packs = DynamicPackConfigManager::Instance();
    packs.InitConfigs();
    packs.InitConfigs();
    auto draw = [&](float price, int count) {
        std::multiset<int> ids;
        for (const auto* row : packs.GetRandomPackages(price, count)) ids.insert(row->id);
        return Ints(ids.begin(), ids.end());
    };
    EXPECT_EQ(draw(1.99f, 0), Ints{1});
    EXPECT_EQ(draw(2.99f, 2), (Ints{2, 3}));
    EXPECT_EQ(draw(0.99f, 3), Ints());
}

TEST(DynamicPackConfigManager, LoadsEveryTableOfItsFolder) {
    Tables tables;
    Platform::BundleWriter writer("configs/dynamicpack.ab");
    writer.Add(Platform::AssetKind::Text, "taskpackage", R"([{"id":4,"material_box":[7,8]}])");
    writer.Add(Platform::AssetKind::Text, "taskpackagedefault", R"([{"id":1,"价格区间":3}])");
    writer.Add(Platform::AssetKind::Text, "dailypackpricerules", R"([{"id":1,"price_change":-1}])");
    writer.Add(Platform::AssetKind::Text, "dailypackvalue", R"([{"id":2,"dollar":5},{"id":1,"dollar":9}])");
    tables.folder.Write("configs/dynamicpack.ab", writer.Bytes());
    auto& packs = DynamicPackConfigManager::Instance();
    packs.InitConfigs();
    ASSERT_TRUE(packs.GetTaskPackage(4) && packs.taskPackageDefaults.First() && packs.dailyPackPriceRules.First());
    EXPECT_EQ(packs.GetTaskPackage(4)->material_box, (Ints{7, 8}));
    EXPECT_EQ(packs.taskPackageDefaults[0].priceRange, 3);
    EXPECT_EQ(packs.dailyPackPriceRules[0].price_change, -1);
    EXPECT_EQ(packs.GetDollar(), 5);
}

TEST(FunctionConfigManager, LoadsItsTablesAndTakesTheLastMarkedDifficulty) {
    Tables tables;
    Platform::BundleWriter writer("configs/function.ab");
    writer.Add(Platform::AssetKind::Text, "drdifficulty",
               R"([{"id":1,"defaultValue":100},{"id":2,"defaultValue":100},{"id":3,"defaultValue":120}])");
    writer.Add(Platform::AssetKind::Text, "drbotscore", R"([{"id":1,"gr_Max_100":40}])");
    writer.Add(Platform::AssetKind::Text, "drreward", R"([{"id":1,"rewardNum":25}])");
    tables.folder.Write("configs/function.ab", writer.Bytes());
    auto& function = FunctionConfigManager::Instance();
    function.InitConfigs();
    ASSERT_TRUE(function.defaultData && function.botscoreData.First() && function.rewardData.First());
    EXPECT_EQ(function.defaultData->id, 2);
    EXPECT_EQ(function.botscoreData[0].gr_Max_100, 40);
    EXPECT_EQ(function.rewardData[0].rewardNum, 25);
}

TEST(GlobalConfigManager, LoadsTheTablesThatTheGameShipsWithout) {
    Tables tables;
    Platform::BundleWriter writer("configs/global.ab");
    writer.Add(Platform::AssetKind::Text, "itembox", R"([{"id":6,"maxLimit":[10,20]}])");
    writer.Add(Platform::AssetKind::Text, "boost", R"([{"id":2,"duration":60}])");
    writer.Add(Platform::AssetKind::Text, "functionunlock", R"([{"id":1,"key":"bag"}])");
    writer.Add(Platform::AssetKind::Text, "energytorrent", R"([{"id":2,"limitTime":30},{"id":1,"limitTime":90}])");
    tables.folder.Write("configs/global.ab", writer.Bytes());
    using Global = GlobalConfigManager;
    Global::InitTableConfigs();
    ASSERT_TRUE(Global::GetTableItemBox(6) && Global::GetTableBoost(2));
    ASSERT_TRUE(Global::GetTableFuncUnlock().First() && Global::GetTableEnergyTorrent());
    EXPECT_EQ(Global::GetTableItemBox(6)->maxLimit, (Ints{10, 20}));
    EXPECT_EQ(Global::GetTableBoost(2)->duration, 60);
    EXPECT_EQ(Global::GetTableFuncUnlock()[0].key, "bag");
    EXPECT_EQ(Global::GetTableEnergyTorrent()->limitTime, 30);
}

TEST(GlobalConfigManager, ServesTheStoryOfTheCastInUse) {
    Tables tables;
    Platform::BundleWriter writer("configs/global.ab");
    writer.Add(Platform::AssetKind::Text, "story2", R"([{"id":1,"triggerPosition":5},{"id":2,"triggerPosition":5}])");
    writer.Add(Platform::AssetKind::Text, "story3", R"([{"id":3,"triggerPosition":5}])");
    tables.folder.Write("configs/global.ab", writer.Bytes());
    GlobalConfigManager::InitTableConfigs();
    EXPECT_EQ(GlobalConfigManager::GetTableStory(5, "")->id, 3);
    struct OldCast : StoryCast {
        bool IsNewRole() const override { return false; }
    } oldCast;
    oldCast.Use();
    EXPECT_EQ(GlobalConfigManager::GetTableStory(5, "")->id, 1);
    EXPECT_EQ(GlobalConfigManager::GetStoryKey(GlobalConfigManager::GetTableStory(2)), "Pos5_Param");
}

TEST(OrderConfigManager, ANewCustomerIsNobodyWhoWaitsAlready) {
    OrderConfigManager config;
    ASSERT_TRUE(config.OrderHead2List.Read(R"([{"Id":1},{"Id":2},{"Id":5},{"Id":7},{"Id":9},{"Id":30,"Type":3}])"));
    auto drawn = [&](int type, Ints waiting) {
        Platform::OrderedMap<int, bool> heads;
        for (int i = 0; i < 200; ++i) heads[config.RandomHeadId(type, waiting)] = true;
        Ints ids;
        for (auto& [id, seen] : heads) ids.push_back(id);
        std::sort(ids.begin(), ids.end());
        return ids;
    };
    EXPECT_EQ(drawn(0, {}), (Ints{1, 2, 5, 7, 9}));
    EXPECT_EQ(drawn(0, {1, 7}), (Ints{5, 9}));
    EXPECT_EQ(drawn(0, {1, 5, 7, 9}), (Ints{1, 2, 5, 7, 9}));
    EXPECT_EQ(drawn(3, {30}), Ints{30});
    EXPECT_EQ(drawn(4, {}), Ints{0});
}
