#pragma once
#include <set>
#include <string>

#include "platform/core/Format.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

// Names the rivals of one race. Who has a neighbour's face is that neighbour; all others, and whoever comes second with
// the same face, keep the name that was drawn for them.
class RivalNames {
public:
    std::string NameOf(int head, const std::string& drawn) {
        std::string name;
        const LocalizationManager& texts = LocalizationManager::Instance();
        const bool isNeighbour =
            named.insert(head).second && texts.TryGetLocalizedString(Platform::Format("rival_name_{0}", head), name);
        return isNeighbour ? name : drawn;
    }

private:
    std::set<int> named;
};

}
