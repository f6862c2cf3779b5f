#include "events/kit/packs/PackRows.h"

#include <algorithm>
#include <ranges>

#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeManager.h"
#include "liveops/groups/PayLevelModel.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Log.h"

namespace Game::PackRows {

const Config::TablePayLevelConfig& PayLevel() {
    static const Config::TablePayLevelConfig none;
    const Config::TablePayLevelConfig* row = PayLevelModel::Instance().GetCurPayLevelConfig();
    return row ? *row : none;
}

int GroupOf(std::string_view offer, bool boughtLastTime, GroupColumn normal, GroupColumn inRace) {
    const bool isRaised = boughtLastTime && ActivityManager::Instance().IsOpenedRacingActivity();
    if (isRaised) Platform::Log::Debug("------------有竞速活动--------{0}提档", offer);
    return PayLevel().*(isRaised ? inRace : normal);
}

// An item that the player has found before is none of a later version: the table has lost its row for a while. It is
// owed all the same, and waits beside the board.
bool IsKnown(int id) {
    return UserData::IsResource(id) || Config::GameConfigManager::GetItemConfig(id) ||
           MergeManager::Instance().IsUnLockMergeItem(id);
}

bool AreContents(const std::vector<int>& ids, const std::vector<int>& counts) {
    return !ids.empty() && std::ranges::all_of(ids, IsKnown) && HaveCounts(ids, counts);
}

bool HaveCounts(const std::vector<int>& ids, const std::vector<int>& counts) {
    return counts.size() >= ids.size() &&
           std::ranges::all_of(counts | std::views::take(ids.size()), [](int count) { return count > 0; });
}

void LeaveOutUnknown(std::vector<int>& ids, std::vector<int>& counts) {
    for (size_t i = std::min(ids.size(), counts.size()); i-- > 0;) {
        if (IsKnown(ids[i])) continue;
        Platform::Log::Warning("[sheets] the reward {0} is left out, since this version does not know it", ids[i]);
        ids.erase(ids.begin() + static_cast<std::ptrdiff_t>(i));
        counts.erase(counts.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

bool IsShopRowOf(eProductType product, int shopId) {
    const Config::TableShop* row = Config::GlobalConfigManager::GetTableShopByID(shopId);
    return row && row->productType == static_cast<int>(product);
}

}
