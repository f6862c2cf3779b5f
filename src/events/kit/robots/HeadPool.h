#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "config/global/GlobalConfigManager.h"
#include "config/global/ProfileTables.h"
#include "events/kit/robots/RaceHost.h"
#include "platform/core/Format.h"
#include "platform/core/Random.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

// Draws heads for the player's rivals. Neither the player's own nor the host's is among them. None comes twice before
// all have had their turn, and those of the neighbours never do: who has a neighbour's face is that neighbour.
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

    // Returns the name to save. All but the neighbours keep the one that was drawn for them. A neighbour's is a key, as
    // the player may choose another language before the race is over.
    static std::string NameOf(int head, const std::string& drawn) {
        const std::string key = Platform::Format("rival_name_{0}", head);
        return ShownName(key) == key ? drawn : key;
    }
    static std::string ShownName(const std::string& saved) {
        std::string name;
        return LocalizationManager::Instance().TryGetLocalizedString(saved, name) ? name : saved;
    }

private:
    void Fill() {
        for (const Config::TableAvatar& avatar : Config::GlobalConfigManager::Avatars())
            if (!hasDealt || NameOf(avatar.id, "").empty()) heads.push_back(avatar.id);
        hasDealt = true;
        for (int taken : {HeadIconUtils::GetMyViewState().HeadIconId, static_cast<int>(host)})
            if (heads.size() > 1) std::erase(heads, taken);
    }

    RaceHost host;
    std::vector<int> heads;
    bool hasDealt = false;
};

}
