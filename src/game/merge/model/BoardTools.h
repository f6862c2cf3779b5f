#pragma once
// Short ways that the model's own files share.
#include "common/events/EventDispatcher.h"
#include "config/merge/GameConfigManager.h"
#include "game/merge/model/MergeEvent.h"
#include "game/merge/model/MergeManager.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Game.h"

namespace Game {

inline int64_t NowMs() {
    return APIManager::Now();
}
inline int64_t Now() {
    return NowMs() / 1000;
}
// Negative for a moment that is still to come.
inline int64_t SecondsSince(uint64_t moment) {
    return Now() - static_cast<int64_t>(moment);
}
// The clock was ahead and has been put right: what would begin only later begins now.
inline void BeginByNow(Saved<uint64_t>& moment) {
    if (SecondsSince(moment) < 0) moment = Now();
}

inline const TableMergeItem* RowOf(int id) {
    return Config::GameConfigManager::GetItemConfig(id);
}
inline const TableMergeItem* RowOf(const MergeItemPtr& item) {
    return item ? RowOf(item->id) : nullptr;
}
inline bool IsType(const TableMergeItem* row, MergeItemType type) {
    return row && row->type == static_cast<int>(type);
}
inline bool Is(const MergeItemPtr& item, MergeItemStatus status) {
    return MergeManager::GetMergeItemStatus(item) == status;
}

// The time left of `total` seconds and how much of them has passed, 0 to 1.
inline int LeftOf(int64_t total, int64_t elapsed, float* progress) {
    if (progress) *progress = total > 0 ? static_cast<float>(elapsed) / static_cast<float>(total) : 1;
    return static_cast<int>(std::max<int64_t>(total - elapsed, 0));
}

}
