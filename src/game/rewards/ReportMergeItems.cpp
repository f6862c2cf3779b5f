#include "game/rewards/ReportMergeItems.h"

#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

void ReportMergeItems(const ResList& rewards, Protocol::MergeEventType type) {
    for (const ResData& reward : rewards) {
        const auto* item = Config::GameConfigManager::GetItemConfig(reward.id);
        if (!item || UserData::IsResource(reward.id)) continue;
        GameBIManager::Instance().SendMergeEvent({.MergeEventType = type,
                                                  .itemAId = reward.id,
                                                  .ItemALevel = item->level,
                                                  .isChange = true,
                                                  .data1 = std::to_string(reward.count)});
    }
}

}
