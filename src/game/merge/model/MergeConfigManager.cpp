#include "game/merge/model/MergeConfigManager.h"

#include <algorithm>

#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/ExperenceModel.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/MergeManager.h"
#include "game/merge/model/Shorthands.h"
#include "platform/assets/Assets.h"
#include "platform/core/Number.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Game.h"

namespace Game {

using Config::GameConfigManager;
using Config::GlobalConfigManager;

namespace {

using Ints = std::vector<int>;

bool Has(const Ints& list, int value) {
    return std::ranges::find(list, value) != list.end();
}
bool IsType(const TableMergeItem& row, std::initializer_list<MergeItemType> types) {
    return std::ranges::find(types, MergeItemType(int(row.type))) != types.end();
}
const TableMergeItem* FindRow(auto test) {
    const auto& rows = GameConfigManager::MergeItemList;
    auto found = std::find_if(rows.begin(), rows.end(), test);
    return found == rows.end() ? nullptr : found;
}

// A text without the separator is no list.
const Ints& Known(std::optional<Ints>& list, std::string_view key, char separator) {
    if (!list) {
        std::string_view text = GlobalConfigManager::GetGlobal_Config_Number_Value(key);
        list = text.find(separator) == text.npos ? Ints() : ParseNumbers(text, separator);
    }
    return *list;
}

// What may come, and how likely.
struct Draw {
    Ints ids, weights;
    void Add(int id, int weight) {
        ids.push_back(id);
        weights.push_back(weight);
    }
    void AddOutput(const TableMergeItem& row, size_t i) {
        Add(row.output[i], At(row.power, i) + MergeConfigManager::GetEnergyTorrentPower(row.output[i]));
    }
    int One() const {
        int id = ids.empty() ? 0 : ids[static_cast<size_t>(Utils::RandomByWeight(weights))];
        return id ? id : -1;
    }
};

// Of these items, the only one whose line holds something that customers wait for; 0 when there is none or several.
int OnlyWanted(const Ints& items) {
    const OrderedMap<int, int> needed = BoardOrders::Get().NeededItems();  // also by an order that can't be served yet
    int wanted = 0, count = 0;
    for (int id : items) {
        const TableMergeLine* line = MergeConfigManager::GetMergeLine(id);
        auto isWanted = [&](int id) { return needed.Has(id); };
        if (!line || std::ranges::none_of(line->output, isWanted)) continue;
        wanted = id;
        ++count;
    }
    return count == 1 ? wanted : 0;
}

}

int MergeConfigManager::GetItemLevel(int id) {
    const TableMergeItem* row = GameConfigManager::GetItemConfig(id);
    return row ? row->level : -1;
}

MergeItemType MergeConfigManager::GetItemType(int id) {
    const TableMergeItem* row = GameConfigManager::GetItemConfig(id);
    return row ? MergeItemType(int(row->type)) : MergeItemType::none;
}

const TableMergeLine* MergeConfigManager::GetMergeLine(int id) {
    const auto& lines = GameConfigManager::MergeLineList;
    auto found =
        std::find_if(lines.begin(), lines.end(), [&](const TableMergeLine& line) { return Has(line.output, id); });
    return found == lines.end() ? nullptr : found;
}

int MergeConfigManager::GetMergeLineById(int id) {
    const TableMergeLine* line = GetMergeLine(id);
    return line ? line->id : 0;
}

const TableMergeLine* MergeConfigManager::GetMergeLineByLine(int line) {
    return GameConfigManager::GetMergeLine(line);
}

const TableMergeItem* MergeConfigManager::GetLastLevelItemConfig(int id) {
    return FindRow([&](const TableMergeItem& row) { return row.next_level == id; });
}

const TableMergeItem* MergeConfigManager::GetLevelItem(MergeItemType type, int nextLevel) {
    return FindRow([&](const TableMergeItem& row) { return IsType(row, {type}) && row.next_level == nextLevel; });
}

const TableMergeItem* MergeConfigManager::GetXpItem(int level) {
    return FindRow([&](const TableMergeItem& row) { return IsType(row, {MergeItemType::exp}) && row.level == level; });
}

std::vector<const TableMergeItem*> MergeConfigManager::GetProductParent(int id) {
    const TableMergeItem* item = GameConfigManager::GetItemConfig(id);
    const TableMergeLine* line = item ? GetMergeLineByLine(item->in_line) : nullptr;
    if (!line || line->output.empty()) return {};
    int lowest = std::ranges::min(line->output);
    return GameConfigManager::MergeItemList.Where(
        [&](const TableMergeItem& row) { return Has(row.output, lowest) || row.out_death == lowest; });
}

bool MergeConfigManager::IsWithdrawn(int id) {
    return !GameConfigManager::GetItemConfig(id) &&
           Has(ParseNumbers(GlobalConfigManager::GetGlobal_Config_Number_Value("withdrawn_items"), ','), id);
}

bool MergeConfigManager::IsMaxLevel(int id) {
    const TableMergeItem* row = GameConfigManager::GetItemConfig(id);
    return row && row->next_level == -1;
}

bool MergeConfigManager::IsCanShowStar(const TableMergeItem* row) {
    return row && row->next_level < 1 && !IsType(*row, {MergeItemType::Mine});
}

bool MergeConfigManager::IsMaxEnergy(const TableMergeItem* row) {
    return row && IsType(*row, {MergeItemType::energy}) && row->next_level == -1;
}

bool MergeConfigManager::IsCanMergeItem(int id) {
    const TableMergeItem* row = GameConfigManager::GetItemConfig(id);
    return !row || row->next_level != -1 ||
           IsType(*row, {MergeItemType::universal, MergeItemType::split, MergeItemType::MagicWand});
}

bool MergeConfigManager::IsCanOmnipoten(const TableMergeItem* row) {
    return row && IsType(*row, {MergeItemType::item, MergeItemType::diamonds, MergeItemType::energy,
                                MergeItemType::decoCoin, MergeItemType::exp});
}

bool MergeConfigManager::IsCanSplit(int id) {
    const TableMergeItem* row = GameConfigManager::GetItemConfig(id);
    return row && row->level >= 2 && IsType(*row, {MergeItemType::item, MergeItemType::timeBooster});
}

ActiveCostType MergeConfigManager::GetActiveCostType(int id) {
    return GetActiveCostType(GameConfigManager::GetItemConfig(id));
}

ActiveCostType MergeConfigManager::GetActiveCostType(const TableMergeItem* row) {
    return row && row->active_cost.size() >= 2 ? ActiveCostType(row->active_cost[0]) : ActiveCostType::none;
}

bool MergeConfigManager::IsOpenRvSpeedUp(int id) {
    const TableMergeItem* row = GameConfigManager::GetItemConfig(id);
    return row && row->rv_speedup;
}

bool MergeConfigManager::IsHaveGalleryAwards(int id) {
    const TableMergeItem* row = GameConfigManager::GetItemConfig(id);
    return row && row->gallery_award.size() == 2 && GetMergeLineByLine(row->in_line);
}

bool MergeConfigManager::IsMine(const TableMergeItem* row) {
    return row && IsType(*row, {MergeItemType::Mine, MergeItemType::Mine2});
}

bool MergeConfigManager::IsCanProductItem(const TableMergeItem* row) {
    return row && !IsMine(row) && !row->output.empty() && !Has(row->output, 0) && row->output_amount > 0;
}
bool MergeConfigManager::IsCanProductItem(int id) {
    return IsCanProductItem(GameConfigManager::GetItemConfig(id));
}

bool MergeConfigManager::IsEnergyProductItem(const TableMergeItem* row) {
    return IsCanProductItem(row) && row->output_cost.size() >= 2 && row->output_cost[0] == 1;
}
bool MergeConfigManager::IsEnergyProductItem(int id) {
    return IsEnergyProductItem(GameConfigManager::GetItemConfig(id));
}

bool MergeConfigManager::IsTimeProductItem(const TableMergeItem* row) {
    return row && !IsMine(row) && row->timeOutput_cost.size() >= 2 && row->timeOutput_cost[0] == 2;
}
bool MergeConfigManager::IsTimeProductItem(int id) {
    return IsTimeProductItem(GameConfigManager::GetItemConfig(id));
}

bool MergeConfigManager::IsStoreItem(const TableMergeItem* row) {
    return row && row->max_output_amount > 0;
}
bool MergeConfigManager::IsStoreItem(int id) {
    return IsStoreItem(GameConfigManager::GetItemConfig(id));
}
bool MergeConfigManager::IsTimeStoreItem(const TableMergeItem* row) {
    return row && row->time_max_output_amount > 0;
}

bool MergeConfigManager::IsEnergyTorrentProduct(const TableMergeItem* row) {
    return row && row->energy_frenzy;
}

bool MergeConfigManager::IsCanUpProduceLevel(int id) {
    return Has(Known(Instance().upProduceList, "second_buliding_output", ','), id);
}

bool MergeConfigManager::IsDeathProductItem(const TableMergeItem* row, const MergeItemPtr& item, bool checkOut) {
    return row && item && (!checkOut || row->out_death != 0) && row->onelife > 0 && item->productWheel >= row->onelife;
}

bool MergeConfigManager::IsDeathBoxItem(const TableMergeItem* row, const MergeItemPtr& item) {
    return IsDeathProductItem(row, item, /*checkOut=*/false) && IsType(*row, {MergeItemType::box});
}
bool MergeConfigManager::IsDeathBoxItem(int id, const MergeItemPtr& item) {
    return IsDeathBoxItem(GameConfigManager::GetItemConfig(id), item);
}

bool MergeConfigManager::IsLimitNoCdProductItem(const TableMergeItem* row) {
    return row && (Has({1100101, 1100102, 1200101, 1200102}, row->id) || row->onelife > 0 || row->out_death > 0 ||
                   IsType(*row, {MergeItemType::eatBuild}));
}

int MergeConfigManager::GetOneOutput(const TableMergeItem* row) {
    Draw draw;
    for (size_t i = 0; row && i < row->output.size(); ++i) draw.AddOutput(*row, i);
    return draw.One();
}

int MergeConfigManager::GetOneOutputByLimit(const TableMergeItem* row) {
    Draw draw;
    int level = ExperenceModel::Instance().GetLevel();
    for (size_t i = 0; row && i < row->output.size(); ++i)
        if (level >= At(row->outputLimit, i)) draw.AddOutput(*row, i);
    return draw.One();
}

int MergeConfigManager::GetOneOutputByLimitDynamicPower(const TableMergeItem* row, int index, MergeBoardEnum boardId) {
    MergeItemPtr item = MergeManager::Instance().GetBoardItem(index, boardId);
    if (!row || !item) return -1;
    Draw draw;
    for (size_t i = 0; i < row->output.size(); ++i)
        if (item->dropIntervalDic.Get(row->output[i]) >= At(row->outputLimitByTimes, i)) draw.AddOutput(*row, i);

    // What is wanted comes that much less often, the others more; or the reverse, with a negative percentage.
    if (int wanted = OnlyWanted(row->dynamicPowerItem))
        for (int id : row->dynamicPowerItem) {
            auto place = std::ranges::find(draw.ids, id);
            if (place == draw.ids.end()) continue;
            int& weight = draw.weights[static_cast<size_t>(place - draw.ids.begin())];
            if (id == wanted)
                weight -= weight * row->dynamicPower / 100;
            else
                weight = weight * (row->dynamicPower + 100) / 100;
        }
    return draw.One();
}

int MergeConfigManager::GetOneTimeOutput(const TableMergeItem* row) {
    Draw draw;
    for (size_t i = 0; row && i < row->timeOutput.size(); ++i)
        draw.Add(row->timeOutput[i], At(row->timeOutputPower, i));
    return draw.One();
}

int MergeConfigManager::GetMergeLineProductItemId(int id, int productCount) {
    const TableMergeLine* line = GetMergeLine(id);
    if (!line || line->presetDropQueue.empty() || productCount < 0) return 0;
    size_t place = static_cast<size_t>(productCount), first = line->presetDropQueue.size();
    return place < first ? line->presetDropQueue[place] : At(line->presetDropQueue1, place - first);
}

int MergeConfigManager::GetEnergyTorrentPower(int id) {
    if (!IsSecondOutLine(id)) return 0;
    int multiplier = EnergyTorrentModel::Instance().GetMultiply();
    return multiplier > 1 ? At(Instance().EnergyTorrentPowers(), static_cast<size_t>(multiplier / 2 - 1)) : 0;
}

bool MergeConfigManager::IsSecondOutLine(int id) {
    const TableMergeItem* row = GameConfigManager::GetItemConfig(id);
    return row && Has(Known(Instance().secondOutLines, "building_output_second_line", ';'), row->in_line);
}

void MergeConfigManager::DebugSetEnergytorrent(int two, int four) {
    Ints powers = Instance().energyTorrentPowers.value_or(Ints());
    powers.resize(std::max<size_t>(powers.size(), 2));
    powers[0] = two;
    powers[1] = four;
    Instance().energyTorrentPowers = powers;
}

const Ints& MergeConfigManager::EnergyTorrentPowers() {
    return Known(energyTorrentPowers, "buliding_output_power", ';');
}

SpritePtr MergeConfigManager::mergeIcon(std::string_view image) {
    return Assets::FindSprite("MergeIconAtlas", image);
}

}
