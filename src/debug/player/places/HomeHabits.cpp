// How the simple player answers what the home screen asks. The back key would only put the question off until tomorrow.
#include "debug/player/SimplePlayer.h"
#include "framework/Feature.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

bool DeclineToRate(SimplePlayer& player) {
    return player.TakeUp("closed the rating", UINameConst::UIPopupRateUs, "Root/ButtonClose");
}

}

void AddHomeHabits(Feature& feature) {
    feature.Add(PlayerDuty{"ratings declined", DeclineToRate});
}

}
