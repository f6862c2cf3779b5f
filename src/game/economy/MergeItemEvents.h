#pragma once
#include <string>

#include "config/merge/GameConfigManager.h"
#include "game/economy/ResData.h"
#include "game/economy/UserData.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

// Reports each merge item of a reward list to analytics. Resources and unknown ids are left out.
inline void SendMergeEvents(const ResList& rewards, Protocol::MergeEventType type) {
    for (const ResData& res : rewards) {
        const auto* row = UserData::IsResource(res.id) ? nullptr : Config::GameConfigManager::GetItemConfig(res.id);
        if (!row) continue;
        GameBIManager::Instance().SendMergeEvent({.MergeEventType = type,
                                                  .itemAId = res.id,
                                                  .ItemALevel = row->level,
                                                  .isChange = true,
                                                  .data1 = std::to_string(res.count)});
    }
}

}
