#pragma once
// Base of tests of the merge boards: a saved player of their own, a small set of items, and a main board of 7 by 9
// cells that is empty but for what the test puts there.
#include "common/pool/ObjectPoolManager.h"
#include "common/pool/ObjectPoolName.h"
#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "config/order/OrderConfigManager.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "platform/assets/Assets.h"
#include "platform/core/Random.h"
#include "sdk/storage/StorageTest.h"
#include "sdk/storage/records/Home.h"

class MergeTest : public StorageTest {
protected:
    using Tables = Config::GameConfigManager;
    using State = Game::MergeItemStatus;
    using Source = Game::RefreshItemSource;
    using Counts = Game::MergeManager::ItemCounts;
    static constexpr auto Main = Game::MergeBoardEnum::Main;
    static constexpr int64_t noon = 1'750'075'200'000;  // UTC

    // Apples 1 to 4, pears 11 to 13, stars 91 and 92; the rest is named where it is used.
    static constexpr const char* items = R"([
        {"id": 1, "type": 1, "level": 1, "in_line": 1, "next_level": 2},
        {"id": 2, "type": 1, "level": 2, "in_line": 1, "next_level": 3, "sold_gold": -1},
        {"id": 3, "type": 1, "level": 3, "in_line": 1, "next_level": 4, "bubble_rate": [100], "day_bubble_count": 2, "unlcok_power_bubble": [0, 5]},
        {"id": 4, "type": 1, "level": 4, "in_line": 1, "next_level": -1},
        {"id": 11, "type": 1, "level": 1, "in_line": 2, "next_level": 12, "recovery_item": 1},
        {"id": 12, "type": 1, "level": 2, "in_line": 2, "next_level": 13, "recovery_item": 2},
        {"id": 13, "type": 1, "level": 3, "in_line": 2, "next_level": -1},
        {"id": 91, "type": 6, "level": 1, "in_line": 9, "next_level": 92},
        {"id": 92, "type": 6, "level": 2, "in_line": 9, "next_level": -1},
        {"id": 20, "type": 1, "in_line": 20, "next_level": -1, "output": [1, 11, 91], "power": [1, 1, 0], "output_amount": 3, "cd_time": 2.5,
            "output_cost": [1, 1], "Max_Drop_Interval": [0, 5, 5]},
        {"id": 21, "type": 1, "in_line": 21, "next_level": 22, "output": [1], "power": [1], "output_amount": 2, "max_output_amount": 6, "cd_time": 1,
            "output_cost": [1, 1]},
        {"id": 22, "type": 1, "in_line": 21, "next_level": -1, "output": [1], "power": [1], "output_amount": 5, "original_count": 2,
            "big_smale_cd": [1, 5, 30], "big_smale_cdspeed": "101,5;101,10;101,20", "cdspeed_cost": [101, 7], "output_cost": [1, 1]},
        {"id": 23, "type": 1, "in_line": 23, "next_level": -1, "timeOutput": [1], "timeOutputPower": [1], "timeOutput_cost": [2, 600],
            "time_output_amount": 2, "time_max_output_amount": 5},
        {"id": 30, "type": 2, "in_line": 30, "next_level": 31, "output": [1], "power": [1], "output_amount": 2, "onelife": 1},
        {"id": 31, "type": 2, "in_line": 30, "next_level": -1, "active_cost": [4, 10]},
        {"id": 32, "type": 1, "in_line": 32, "next_level": -1, "active_cost": [2, 50]},
        {"id": 33, "type": 1, "in_line": 33, "next_level": -1, "active_cost": [3, 10]},
        {"id": 40, "type": 18, "in_line": 40, "next_level": -1, "booster_factor": 1},
        {"id": 41, "type": 200, "in_line": 41, "next_level": 1},
        {"id": 42, "type": 16, "in_line": 42, "next_level": -1}])";

    MergeTest() {
        Game::ObjectPoolManager::Instance().CreatePool(Game::ObjectPoolName::MergePackageUnit, 0);
        Platform::Clock::UseManual(noon);
        Tables::MergeItemList.Read(items);
        Tables::MergeLineList.Read(
            R"([{"id": 1, "output": [1, 2, 3, 4]}, {"id": 2, "output": [11, 12, 13]}, {"id": 9, "output": [91, 92]},
            {"id": 20, "output": [20], "presetDropQueue": [1, 2, 3], "presetDropQueue1": [4, 11]}, {"id": 21, "output": [21, 22]}])");
        std::string cells;
        for (int i = 0; i < 63; ++i) cells += R"({"itemId": -1, "state": 1},)";
        cells.back() = ']';
        Tables::BoardGridList.Read("[" + cells);
        Tables::BagList.Read(R"([{"CointCost": 0}, {"CointCost": 0}, {"CointCost": 5}])");
        Tables::InitFlag = true;
        Platform::Assets::SetFolders({"assets"});
        Config::GlobalConfigManager::InitTableConfigs();
        Start();
    }
    ~MergeTest() override {
        Platform::Assets::SetFolders({});
        Tables::InitFlag = false;
    }

    static Game::MergeManager& Merge() { return Game::MergeManager::Instance(); }
    static Game::MergeItemPtr Cell(int index) { return Merge().GetBoardItem(index, Main); }
    static Game::MergeItemPtr Put(int index, int id, State state = State::open) {
        Merge().SetNewBoardItem(index, id, state, Source::rewards, Main);
        return Cell(index);
    }
    static void Fill(int id) {
        for (int i = 0; i < 63; ++i) Put(i, id);
    }
    // Adds rows to those above.
    static void Rows(std::string more) {
        std::string all = items;
        all.back() = ',';
        Tables::MergeItemList.Read(all + std::move(more) + "]");
    }
    static void SetLevel(int level) { Sdk::SavedHome().level = level; }
    static void Pass(int64_t seconds) { Platform::Clock::Sleep(static_cast<double>(seconds)); }

    // What was announced, as "name: 1 2 3".
    void Hear(std::string_view name) {
        Game::EventDispatcher::Instance().AddEventListener(name, Platform::Unowned([this](const Game::BaseEvent& e) {
                                                               std::string line = e.type + ":";
                                                               for (size_t i = 0; i < e.datas.size(); ++i)
                                                                   line += " " + std::to_string(e.Int(i));
                                                               heard.push_back(line);
                                                           }));
    }
    void Hear(const Game::Event<const Game::CellChange&>& event) {
        event.Listen({&root, [this, event](const Game::CellChange& change) {
                          heard.push_back(Platform::Format("{0}: {1} {2} {3} {4} {5} {6}", std::string_view(event),
                                                           int(change.board), change.cell, change.oldCell,
                                                           int(change.source), change.itemId, change.oldItemId));
                      }});
    }
    std::vector<std::string> heard;
};
