#pragma once
#include <string_view>

#include "ui/widgets/Accent.h"

namespace Protocol {
enum ItemChangeReason : int;
}

namespace Game {

// What the rewards for a reason are called. Those of a new event join with feature.Add; the others stand in the source.
struct RewardTitle {
    Protocol::ItemChangeReason reason;
    std::string_view key;
    Accent accent;
};

// The text key that tells the player what a reward is for. Empty for a reason without a title, and for one that several
// events share.
std::string_view RewardTitleOf(Protocol::ItemChangeReason reason);
// The colour of the box and the ribbon under such a title.
Accent RewardAccentOf(std::string_view title);

}
