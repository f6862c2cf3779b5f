// The tables that ship with the program fit together. That an id is there in another table is for the asset builder.
#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "config/decoration/DecorationConfigManager.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "config/global/StoryTables.h"
#include "config/merge/GameConfigManager.h"
#include "config/order/OrderConfigManager.h"
#include "platform/assets/Assets.h"

using namespace Config;

namespace {

using Game = GameConfigManager;
using Global = GlobalConfigManager;

class Content : public testing::Test {
protected:
    void SetUp() override {
        Platform::Assets::SetFolders({"assets"});
        Game::InitConfigs();
        Global::InitTableConfigs();
        Decoration::DecorationConfigManager::InitConfigs();
        OrderConfigManager::Instance().InitConfig();
    }
    static void TearDownTestSuite() { Platform::Assets::SetFolders({}); }

    static bool IsItem(int id) { return Game::GetItemConfig(id); }
    static bool Has(const Ints& ids, int id) { return std::count(ids.begin(), ids.end(), id) > 0; }
};

}

TEST_F(Content, MergeItemsFormChainsAndProduceRealItems) {
    ASSERT_GT(Game::MergeItemList.Count(), 100u);
    for (const TableMergeItem& item : Game::MergeItemList) {
        SCOPED_TRACE(item.id);
        const TableMergeLine* line = Game::GetMergeLine(item.in_line);
        EXPECT_TRUE(line && Has(line->output, item.id));
        if (const TableMergeItem* next = Game::GetItemConfig(item.next_level)) {
            EXPECT_EQ(next->pre_level, item.id);
            EXPECT_EQ(next->level, item.level + 1);
            EXPECT_EQ(next->in_line, item.in_line);
        } else {
            EXPECT_LE(item.next_level, 0);
        }
        EXPECT_TRUE(item.onelife <= 0 || IsItem(item.out_death));
    }
}

// Some things are always in a box, whatever luck brings.
TEST_F(Content, BoxesTellWhatIsInThem) {
    for (const TableMergeItem& box : Game::MergeItemList) {
        if (box.onelife < 1 || box.output_probability.empty()) continue;
        SCOPED_TRACE(box.id);
        const int weights = std::accumulate(box.power.begin(), box.power.end(), 0);
        const auto drawn = static_cast<float>(box.output_amount - std::ssize(box.level_box_produce));
        for (size_t i = 0; i < box.output.size(); ++i) {
            const auto sure = static_cast<float>(std::ranges::count(box.level_box_produce, box.output[i]));
            const float count = sure + drawn * box.power[i] / weights;
            EXPECT_NEAR(box.output_probability[i], 100 * count / box.output_amount, 1) << box.output[i];
        }
    }
}

TEST_F(Content, TheFirstBoardAndTheLevels) {
    EXPECT_EQ(Game::BoardGridList.Count(), 63u);
    int expected = 1;
    for (const TableLevel& level : Game::LevelList) {
        EXPECT_EQ(level.lv, expected++);
        EXPECT_GT(level.xp, 0);
    }
    for (const char* key : {"InitCoin", "EnergyRefillTime", "EnergyRefillAmount"})
        EXPECT_GT(Global::GetNumValue(key), 0) << key;
}

TEST_F(Content, OrdersPayAndComeFromCustomers) {
    const auto& orders = OrderConfigManager::Instance();
    ASSERT_TRUE(orders.GetOrderCommonConfig());
    EXPECT_FALSE(orders.GetHeadConfigByType(0).empty());
    for (const OrderMergeLineFix& order : orders.OrderMergeLineFixList) EXPECT_GT(order.HeadId, 0) << order.Id;
    for (const OrderItem& item : orders.OrderItemList) EXPECT_GT(item.Price, 0) << item.Id;
}

TEST_F(Content, DialoguesAndTutorialLeadSomewhere) {
    const TableStory* first = Global::GetTableStory(9, "1");
    ASSERT_TRUE(first);
    int lines = 0;
    for (const TableStory* line = first; line && lines < 1000; line = Global::GetTableStory(line->next_id), ++lines) {
        EXPECT_TRUE(line->next_id <= 0 || Global::GetTableStory(line->next_id)) << line->id;
        EXPECT_TRUE(Global::GetTableRole(line->position == 1 ? line->left_role : line->right_role)) << line->id;
    }
    EXPECT_TRUE(lines > 1 && lines < 1000);
    for (const TableGuide& guide : Global::GetGuides()) {
        EXPECT_TRUE(guide.nextGuideid <= 0 || Global::GetGuides().Find(guide.nextGuideid)) << guide.id;
        EXPECT_FALSE(Global::GetGuidesByPosition(guide.triggerPosition).empty());
    }
}

TEST_F(Content, TheWorldCanBeDecoratedToItsEnd) {
    using World = Decoration::DecorationConfigManager;
    ASSERT_TRUE(World::GetWorldConfig(1));
    // Node by node, whatever opens next, until nothing is left: no node may wait for one that never comes.
    Ints finished;
    for (int areaId : World::GetWorldConfig(1)->areaIds) {
        const Decoration::TableAreas* area = World::GetAreaConfig(areaId);
        ASSERT_TRUE(area) << areaId;
        auto nodes = World::GetNodesByAreaID(areaId);
        size_t before;
        do {
            before = finished.size();
            for (const Decoration::TableNodes* node : nodes) {
                bool opens = std::all_of(node->dependNodeIds.begin(), node->dependNodeIds.end(),
                                         [&](int id) { return Has(finished, id); });
                if (opens && !Has(finished, node->id)) finished.push_back(node->id);
            }
        } while (finished.size() != before);
        for (const Decoration::TableNodes* node : nodes) {
            EXPECT_TRUE(Has(finished, node->id)) << node->id;
            EXPECT_EQ(World::GetNodeBelongAreaID(node->id), areaId);
            EXPECT_FALSE(node->itemList.empty()) << node->id;
        }
    }
    EXPECT_EQ(finished.size(), World::nodeConfigs.Count());
    EXPECT_EQ(World::LastNodeId, finished.back());
    EXPECT_GT(World::GetGlobalConfigNumber("deco_MaxCameraSize"), World::GetGlobalConfigNumber("deco_MinCameraSize"));
    EXPECT_EQ(World::GetGlobalConfigNumber("none", 500), 500);
}
