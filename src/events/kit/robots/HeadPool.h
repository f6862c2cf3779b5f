#pragma once
#include <algorithm>
#include <vector>

#include "config/global/GlobalConfigManager.h"
#include "config/global/ProfileTables.h"
#include "events/kit/robots/RaceHost.h"
#include "platform/core/Random.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

// Draws heads for the player's rivals. None comes twice, nor the player's own or the host's, before all have had their
// turn.
class HeadPool {
public:
    explicit HeadPool(RaceHost host) : host(host) {}

    int Draw() {
        if (heads.empty()) Fill();
        if (heads.empty()) return 0;
        const auto drawn = heads.begin() + Platform::Random::Shared().Int(0, static_cast<int>(heads.size()));
        const int head = *drawn;
        heads.erase(drawn);
        return head;
    }

private:
    void Fill() {
        for (const Config::TableAvatar& avatar : Config::GlobalConfigManager::Avatars()) heads.push_back(avatar.id);
        for (int taken : {HeadIconUtils::GetMyViewState().HeadIconId, static_cast<int>(host)})
            if (heads.size() > 1) std::erase(heads, taken);
    }

    RaceHost host;
    std::vector<int> heads;
};

}
