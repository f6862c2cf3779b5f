// Producers: their charges, stores and cool-downs. Everything is worked out from moments when somebody asks; nothing
// ticks. A producer without a store gets all its charges back at once, one cool-down after the last was used. A store
// gains some with each cool-down.
#include <algorithm>
#include <cmath>
#include <map>
#include <string>

#include "common/time/Calendar.h"
#include "common/time/GiftTimer.h"
#include "common/time/TimeTexts.h"
#include "framework/Singleton.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/ExperenceModel.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeBoardView.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/Shorthands.h"
#include "platform/core/Number.h"

namespace Game {

namespace {

class UnlimitedProductTimers : public Singleton<UnlimitedProductTimers> {
public:
    GiftTimer& Of(MergeBoardEnum board) {
        return timers.try_emplace(board, "UnlimitedProductLeft" + std::to_string(int(board))).first->second;
    }

private:
    std::map<MergeBoardEnum, GiftTimer> timers;
};

using Rules = MergeConfigManager;

// From where its cool-down counts.
uint64_t CoolDownStart(const TableMergeItem* row, const MergeItemPtr& item) {
    auto& start = Rules::IsStoreItem(row) && !row->is_product_all_cd ? item->inCdTime : item->productTime;
    BeginByNow(start);
    return start;
}

}

const std::vector<int>* MergeManager::GetProduceCost(const TableMergeItem* row) {
    return row ? &row->produce_cost : nullptr;
}

int MergeManager::GetProductCdTime(const TableMergeItem* row, const MergeItemPtr& item) {
    if (!row || !item) return 0;
    if (row->big_smale_cd.empty()) return static_cast<int>(std::ceil(row->cd_time * 60));
    if (item->bsRefreshTime == 0) item->bsRefreshTime = NowMs();
    return row->big_smale_cd[static_cast<size_t>(item->bsIndex) % row->big_smale_cd.size()] * 60;
}

void MergeManager::ResumeBuildCD(const MergeItemPtr& item) {
    ++item->bsIndex;
    if (CommonUtils::IsSameDayWithToday(static_cast<int64_t>(item->bsRefreshTime.Get()))) return;
    item->bsIndex = 0;
    item->bsRefreshTime = NowMs();
}

int MergeManager::GetLeftProductCount(int index, MergeBoardEnum boardId) {
    return GetLeftProductCount(index, RowOf(GetBoardItem(index, boardId)), boardId);
}

int MergeManager::GetLeftProductCount(int index, const TableMergeItem* row, MergeBoardEnum boardId) {
    ResetProductCount(index, row, boardId);
    return ChargesOf(row, GetBoardItem(index, boardId));
}

int MergeManager::GetLeftProductCountInBag(int index, MergeBoardEnum boardId) const {
    MergeItemPtr item = GetBagItem(index, boardId);
    return ChargesOf(RowOf(item), item);
}

int MergeManager::ChargesOf(const TableMergeItem* row, const MergeItemPtr& item) {
    if (!row || !item) return 0;
    return Rules::IsStoreItem(row) ? item->storeMax : row->output_amount - std::max<int>(item->productCount, 0);
}

void MergeManager::ResetProductCount(int index, const TableMergeItem* row, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!row || !item || Rules::IsDeathProductItem(row, item, /*checkOut=*/true) || Rules::IsDeathBoxItem(row, item))
        return;
    if (SecondsSince(CoolDownStart(row, item)) < GetProductCdTime(row, item) || item->productCount < row->output_amount)
        return;
    item->productCount = 0;
    RefreshMaxStoreCount(row->id, index, row, boardId);
}

void MergeManager::RefreshMaxStoreCount(int id, int index, const TableMergeItem* row, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!item || !Rules::IsStoreItem(id) || !row || !Is(item, MergeItemStatus::open)) return;
    if (item->storeMax < 1 && item->productTime == 0 && item->inCdTime == 0) {  // never used
        item->productTime = item->inCdTime = Now();
        item->storeMax = row->max_output_amount;
    }
    uint64_t start = CoolDownStart(row, item);
    if (start == 0 || (IsType(row, MergeItemType::eatBuild) && item->storeMax > 0)) return;
    int length = GetProductCdTime(row, item);
    int64_t cycles = length > 0 ? SecondsSince(start) / length : 0;
    if (cycles < 1) return;
    // What a merge has carried over may lie above the cap until it is used.
    if (item->storeMax < (row->is_product_all_cd ? 1 : row->max_output_amount))
        item->storeMax =
            std::min<int64_t>(std::max<int>(item->storeMax, 0) + cycles * row->output_amount, row->max_output_amount);
    item->inCdTime = Now();
    ResumeBuildCD(item);
}

void MergeManager::SetOrginalStoreCount(int id, int index, MergeBoardEnum boardId, int extra) {
    const TableMergeItem* row = RowOf(id);
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!row || !item) return;
    item->boosterFactor = extra ? extra : row->booster_factor;
    if (!Rules::IsStoreItem(row)) return;
    if (IsType(row, MergeItemType::eatBuild)) {  // hungry at first
        item->state = MergeItemStatus::time;
        item->storeMax = 0;
    } else if (Is(item, MergeItemStatus::open)) {
        item->storeMax = extra + (row->original_count > 0 ? row->original_count : row->output_amount);
        item->inCdTime = Now();
    }
}

void MergeManager::SetOrginalStoreCount(const MergeItemPtr& item) {
    const TableMergeItem* row = RowOf(item);
    if (!Rules::IsStoreItem(row) || !Is(item, MergeItemStatus::open)) return;
    item->storeMax = std::max<int>(item->storeMax, row->output_amount);  // a fuller store loses nothing
    item->inCdTime = Now();
}

bool MergeManager::IsInStoreCd(int id, int index, MergeBoardEnum boardId) const {
    MergeItemPtr item = GetBoardItem(index, boardId);
    return item && Rules::IsStoreItem(id) && item->storeMax < RowOf(id)->max_output_amount;
}

void MergeManager::RefreshInCdTime(int id, int index, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (item && !IsInStoreCd(id, index, boardId)) item->inCdTime = Now();
}

void MergeManager::RecordProductInfo(int index, MergeBoardEnum boardId, RefreshItemSource source) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!item) return;
    const TableMergeItem* row = RowOf(item);
    if (source == RefreshItemSource::timeProduct) {
        item->timProductTime = Now();
        ++item->timeProductCount;
        --item->timeStoreMax;
    } else if (!Rules::IsEnergyProductItem(row) || Rules::IsLimitNoCdProductItem(row) ||
               !IsInUnlimitedProduct(boardId)) {
        int charges = Rules::IsCanUpProduceLevel(item->id) ? EnergyTorrentModel::Instance().GetMultiply() : 1;
        if (Rules::IsStoreItem(row)) item->storeMax -= charges;
        item->productTime = Now();
        item->productCount += charges;
    }
    if (int line = Rules::GetMergeLineById(item->id)) {
        auto& counts = GetStorageBoard(boardId)->lineProducts;
        counts.Set(line, counts.Get(line) + 1);
    }
}

int MergeManager::GetMergeLineProductCount(int index, MergeBoardEnum boardId) const {
    MergeItemPtr item = GetBoardItem(index, boardId);
    return item ? GetStorageBoard(boardId)->lineProducts.Get(Rules::GetMergeLineById(item->id)) : 0;
}

int MergeManager::GetMergeLineProductItemId(int index, MergeBoardEnum boardId) const {
    MergeItemPtr item = GetBoardItem(index, boardId);
    return item ? Rules::GetMergeLineProductItemId(item->id, GetMergeLineProductCount(index, boardId)) : 0;
}

void MergeManager::RecordDropInterval(int index, int productId, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    const TableMergeItem* row = RowOf(item);
    if (!row || !std::ranges::count(row->output, productId)) return;
    auto& taps = item->dropIntervalDic;
    for (size_t i = 0; i < row->output.size(); ++i)
        if (int id = row->output[i]; id != productId && At(row->Max_Drop_Interval, i) > 0)
            taps.Set(id, taps.Get(id) + 1);
    taps.Set(productId, 0);
}

int MergeManager::GetDropIntervalOutputId(int index, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    const TableMergeItem* row = RowOf(item);
    if (!row) return 0;
    bool limited = row->outputLimit.size() == row->output.size();
    for (const auto& [id, taps] : item->dropIntervalDic) {
        size_t place = static_cast<size_t>(std::ranges::find(row->output, id) - row->output.begin());
        if (place == row->output.size() || (limited && ExperenceModel::Instance().GetLevel() < row->outputLimit[place]))
            continue;
        int interval = At(row->Max_Drop_Interval, place);
        if (interval < 1 || taps < interval) continue;
        int due = id;
        item->dropIntervalDic.Set(due, 0);
        return due;
    }
    return 0;
}

int MergeManager::GetLeftProductTime(int index, MergeBoardEnum boardId, float* progress) {
    return GetLeftProductTime(index, RowOf(GetBoardItem(index, boardId)), boardId, progress);
}

int MergeManager::GetLeftProductTime(int index, const TableMergeItem* row, MergeBoardEnum boardId, float* progress) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!item || !Rules::IsEnergyProductItem(row) || GetLeftProductCount(index, row, boardId) > 0 ||
        Rules::IsDeathBoxItem(row, item))
        return 0;
    return LeftOf(GetProductCdTime(row, item), SecondsSince(CoolDownStart(row, item)), progress);
}

int MergeManager::GetProductCdByLine(int line, MergeBoardEnum boardId) {
    for (int i = 0; i < GetBoardCount(boardId); ++i)
        if (const TableMergeItem* row = RowOf(GetBoardItem(i, boardId)); row && row->in_line == line)
            return GetLeftProductTime(i, row, boardId);
    return 0;
}

std::vector<int> MergeManager::GetCdSpeedCost(const TableMergeItem* row, const MergeItemPtr& item) {
    if (!row || !item) return {};
    std::vector<int> cost = row->cdspeed_cost;
    std::string_view groups = row->big_smale_cdspeed;
    if (groups.empty()) return cost;
    auto count = 1 + std::ranges::count(groups, ';');
    for (auto skip = item->bsIndex % count; skip > 0; --skip) groups.remove_prefix(groups.find(';') + 1);
    std::vector<int> price = ParseNumbers(groups.substr(0, groups.find(';')), ',');
    std::copy_n(price.begin(), std::min(price.size(), cost.size()), cost.begin());
    return cost;
}

void MergeManager::SpeedUpOneItem(const MergeItemPtr& item, int seconds) {
    if (!item || seconds < 1) return;
    auto by = static_cast<uint64_t>(seconds);
    for (auto* moment : {&item->productTime, &item->timProductTime, &item->inCdTime, &item->activeTime})
        *moment = *moment > by ? *moment - by : 0;
}

void MergeManager::SpeedUpAllItem(int seconds, MergeBoardEnum boardId) {
    for (int i = 0; i < GetBoardCount(boardId); ++i) SpeedUpOneItem(GetBoardItem(i, boardId), seconds);
}

void MergeManager::ResetProductCD(int index, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!RowOf(item)) return;
    item->productCount = 0;
    item->productTime = 0;
}

void MergeManager::AddUnlimitedProductTime(int64_t ms, MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board) return;
    board->unlimtProductEndTime = NowMs() + UnlimitedProductLeftTime(boardId) + ms;
    ResetBuilding(boardId);
}

int64_t MergeManager::UnlimitedProductLeftTime(MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? UnlimitedProductTimers::Instance().Of(boardId).TimeLeft(board->unlimtProductEndTime, NowMs()) : 0;
}

std::string MergeManager::GetUnlimitedProductTimeStr(MergeBoardEnum boardId) const {
    return CommonUtils::FormatLongToTimeStr(UnlimitedProductLeftTime(boardId));
}

bool MergeManager::IsInUnlimitedProduct(MergeBoardEnum boardId) {
    bool running = UnlimitedProductLeftTime(boardId) > 0;
    if (running != unlimitedProduct.Get(boardId)) {
        unlimitedProduct[boardId] = running;
        MergeEvent::MERGE_BORAD_REFRESH_UNLIMITEDPRODUCT.Post();
    }
    return running;
}

void MergeManager::ResetBuilding(MergeBoardEnum boardId) {
    MergeBoardView* view = MergeBoardView::Of(boardId);
    for (int i = 0; i < GetBoardCount(boardId); ++i) {
        MergeItemPtr item = GetBoardItem(i, boardId);
        const TableMergeItem* row = RowOf(item);
        if (!Rules::IsEnergyProductItem(row) || Rules::IsLimitNoCdProductItem(row)) continue;
        SetOrginalStoreCount(item);
        ResetProductCD(i, boardId);
        ResumeBuildCD(item);
        if (view) view->PlaySpeedUp(i);
    }
}

const MergeManager::ProducersByLine& MergeManager::FindAllProductBoardItem(MergeBoardEnum boardId) {
    productItems.Clear();
    for (int i = 0; i < GetBoardCount(boardId); ++i) {
        MergeItemPtr item = GetBoardItem(i, boardId);
        if (const TableMergeItem* row = RowOf(item); Rules::IsCanProductItem(row) && Is(item, MergeItemStatus::open))
            productItems[row->in_line].push_back(row);
    }
    for (auto& [line, rows] : productItems)
        std::ranges::stable_sort(rows, std::greater(), [](auto* row) { return int(row->level); });
    return productItems;
}

}
