// Teaches the simple player The Quick Jig: it goes to the board when the fiddle strikes up. Merging is what it does
// anyway.
#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "events/errands/combo/ComboPlayModel.h"
#include "framework/Feature.h"

namespace Game {

namespace {

ResList PrizeOfNextLine() {
    const ComboPlayModel& jig = ComboPlayModel::Instance();
    const ComboPlayModel::StageRow* line = jig.CanShowMerge() ? jig.CurStageConfig() : nullptr;
    if (!line || line->RewardId == ComboPlayModel::StageRow::DoubleProduction) return {};
    return {{line->RewardId, line->RewardNum}};
}

bool JoinJig(SimplePlayer& player) {
    if (!player.TakeUp("joined the jig", UINameConst::UIPopupComboPlayStart)) return false;
    player.Wait(1.5);  // for the board
    return true;
}

}

void AddJigHabits(Feature& feature) {
    feature.Add(PossiblePrize{PrizeOfNextLine});
    feature.Add(PlayerDuty{"jigs joined", JoinJig});
}

}
