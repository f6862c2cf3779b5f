#pragma once
#include "game/economy/ResData.h"

namespace Protocol {
enum MergeEventType : int;
}

namespace Game {

// Sends analytics a merge event for each reward that is a merge item.
void ReportMergeItems(const ResList& rewards, Protocol::MergeEventType type);

}
