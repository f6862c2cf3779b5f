#pragma once
#include <string_view>

#include "ui/widgets/Accent.h"

namespace Protocol {
enum ItemChangeReason : int;
}

namespace Game {

// The text key that tells the player what a reward is for. Empty for a reason without a title, and for one that several
// events share.
std::string_view RewardTitleOf(Protocol::ItemChangeReason reason);
// The colour of the box and the ribbon under such a title.
Accent RewardAccentOf(std::string_view title);

}
