#include "events/hunts/dig/GardenTreasureConfigManager.h"

#include <algorithm>
#include <set>
#include <string_view>

#include "common/text/Parsing.h"
#include "events/kit/model/SheetRows.h"
#include "platform/core/Number.h"

namespace Game {

using std::ranges::all_of;

namespace {

// Returns 0 for what is no board.
int ReadSide(std::string_view text) {
    std::string_view side = text.substr(0, text.size() / 2);
    int value = ParseNumber<int>(side).value_or(0);
    return text.size() % 2 == 0 && text.substr(side.size()) == side && value >= Lawn::LeastSide &&
                   value <= Lawn::MostSide
               ? value
               : 0;
}

int ReadCell(std::string_view text, int side) {
    const std::vector<std::string_view> parts = StringUtils::Split(text, ':');
    if (parts.size() != 2) return -1;
    int row = ParseNumber<int>(parts[0]).value_or(-1), column = ParseNumber<int>(parts[1]).value_or(-1);
    return row >= 0 && row < side && column >= 0 && column < side ? row * side + column : -1;
}

}

// --- Lawns

std::vector<int> Lawn::BlastAt(int cell) const {
    int row = cell / side, column = cell % side;
    std::vector<int> hit{cell};
    for (auto [down, right] : {std::pair{0, -1}, {0, 1}, {1, 0}, {-1, 0}}) {
        int r = row + down, c = column + right;
        if (r >= 0 && r < side && c >= 0 && c < side) hit.push_back(r * side + c);
    }
    return hit;
}

std::optional<Lawn> GardenTreasureConfigManager::GetBoardData(int id, bool isRandom) const {
    const GardenTreasureBoardConfig* row = GardenTreasureBoardConfigList.Find(id);
    if (!row || row->LevelConfig.size() < 2) return {};
    Lawn lawn{.side = ReadSide(row->LevelConfig.front())};
    if (lawn.side == 0) return {};
    for (size_t i = 1; i < row->LevelConfig.size(); ++i) {
        const std::vector<std::string_view> parts = StringUtils::Split(row->LevelConfig[i], ';');
        int size = ParseNumber<int>(parts.front()).value_or(0);
        const GardenTreasureShapeConfig* shape = GardenTreasureShapeConfigList.Find(size);
        if (!shape) return {};
        BuriedThing thing{.picture = isRandom ? shape->RandomShapeName : shape->ShapeName,
                          .turn = shape->RotateZ,
                          .rows = size / 10,
                          .columns = size % 10,
                          .cells = {}};
        for (size_t k = 1; k < parts.size(); ++k) thing.cells.push_back(ReadCell(parts[k], lawn.side));
        bool isInLawn = !thing.cells.empty() && all_of(thing.cells, [&](int cell) { return lawn.Has(cell); });
        if (thing.rows < 1 || thing.columns < 1 || !isInLawn) return {};
        lawn.things.push_back(std::move(thing));
    }
    return lawn;
}

// --- Rows

const GardenTreasureSetingConfig* GardenTreasureConfigManager::GetSettingConfig(int group) const {
    const auto rows = RowsOfGroup(GardenTreasureSetingConfigList, &GardenTreasureSetingConfig::PayLevelGroup, {group});
    return rows.empty() ? nullptr : rows.front();
}

std::vector<const GardenTreasureLevelConfig*> GardenTreasureConfigManager::NormalLevels() const {
    return GardenTreasureLevelConfigList.Where([](const GardenTreasureLevelConfig& level) { return !level.IsRandom; });
}

const GardenTreasureLevelConfig& GardenTreasureConfigManager::RandomLevel() const {
    return *GardenTreasureLevelConfigList
                .Where([](const GardenTreasureLevelConfig& level) { return bool{level.IsRandom}; })
                .back();
}

void GardenTreasureConfigManager::Check(SheetCheck& check) {
    using Level = GardenTreasureLevelConfig;
    using Board = GardenTreasureBoardConfig;
    using Pack = GardenTreasurePackageConfig;
    check.HasRows(GardenTreasureSetingConfigList);
    check.Minutes(GardenTreasureSetingConfigList, &GardenTreasureSetingConfig::PreheatTime);
    check.AboveZero(GardenTreasureSetingConfigList, &GardenTreasureSetingConfig::Energy);
    check.Each(GardenTreasureBoardConfigList, &Board::LevelConfig, "a lawn",
               [this](const Board& board) { return GetBoardData(board.Id).has_value(); });
    check.Has(GardenTreasureLevelConfigList, "lawn to begin with", [](const Level& level) { return !level.IsRandom; });
    check.Has(GardenTreasureLevelConfigList, "random lawn", [](const Level& level) { return bool{level.IsRandom}; });
    check.Entries(GardenTreasureLevelConfigList, &Level::BoardConfigIds, 1);
    check.Names(GardenTreasureLevelConfigList, &Level::BoardConfigIds, GardenTreasureBoardConfigList);
    check.Rewards(GardenTreasureLevelConfigList, &Level::RewardId, &Level::RewardNum);
    check.Goods(GardenTreasurePackageConfigList, &Pack::RewardId, &Pack::RewardCount);
    check.ShopRows(GardenTreasurePackageConfigList, &Pack::ShopId, eProductType::GardenTreasure);
}

}
