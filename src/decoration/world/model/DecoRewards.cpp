/*
 * Pays out rewards in list order. Each one goes to UserData under the given reason, and a merge
 * item is reported to analytics just before it is added.
 */
#include "decoration/world/model/DecoRewards.h"

#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

void GrantDecoRewards(const ResList& rewards, const ItemChangeReasonArgs& reason, const std::string& note) {
    for (const ResData& reward : rewards) {
        // Plain resources skip the item lookup. An id without an item row is still granted below;
        // it only goes unreported.
        const auto* item =
            UserData::IsResource(reward.id) ? nullptr : Config::GameConfigManager::GetItemConfig(reward.id);
        if (item)
            GameBIManager::Instance().SendMergeEvent(
                {.itemAId = item->id, .ItemALevel = item->level, .isChange = true, .data1 = note});
        UserData::Instance().AddRes(reward, reason);
    }
}

}
