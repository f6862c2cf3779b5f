#pragma once
// Boxes whose rewards are drawn when they are opened. Null gives nothing; so does a row whose lists do not fit
// together.
#include "game/economy/ResData.h"

namespace Config {
struct TableItemBox;
}

namespace Game::CommonUtils {

ResList FormatRandomBoxShowReward(const Config::TableItemBox* randomBox);   // what comes out, each with its range
ResList FormatRandomBoxFinalReward(const Config::TableItemBox* randomBox);  // draws

}
