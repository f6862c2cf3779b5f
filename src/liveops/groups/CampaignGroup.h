#pragma once
#include <optional>

#include "framework/Game.h"

namespace Sdk {
class StorageMarketing;
}

namespace Game {

// Returns the server user group of the first CampaignInto row that matches where this install came from.
std::optional<int> FindCampaignGroup(const StorageMarketing& marketing);

}
