#pragma once
// The steps of the tutorial.
#include "config/Table.h"

namespace Config {

struct TableGuide {
    Field<int> id{"id"};
    Field<int> guideType{"guideType"};
    Field<bool> isWeak{"isWeak"};  // a hint that blocks nothing
    Field<bool> saveFlag{"saveFlag"};
    Field<int> lesson{"lesson"};  // the steps of one event share a number; 0 for all that does not wait its turn

    // What starts it, what it points at, what ends it.
    Field<int> triggerPosition{"triggerPosition"};
    Field<std::string> triggerParam{"triggerParam"};  // empty: any
    Field<int> targetType{"targetType"};
    Field<bool> autoSetIndex{"autoSetIndex"};  // the board says from which cell to which
    Field<int> mergeStartIndex{"mergeStartIndex"};
    Field<int> mergeEndIndex{"mergeEndIndex"};
    Field<bool> checkEmptyGrid{"checkEmptyGrid"};
    Field<std::string> finishParam{"finishParam"};
    Field<Ints> saveGuideIds{"saveGuideIds"};  // saved as finished with it
    Field<int> nextGuideid{"nextGuideid"};
    Field<bool> preFinish{"preFinish"};
    Field<bool> autoChose{"autoChose"};
    Field<float> waitTime{"waitTime"};
    Field<bool> isImmedShow{"isImmedShow"};
    Field<float> lockTime{"lockTime"};

    // Skipping.
    Field<bool> delaySkip{"delaySkip"};
    Field<int> skip{"skip"};
    Field<Ints> skipGuides{"skipGuides"};  // finished with it when it is skipped

    // What the player may do meanwhile.
    Field<bool> blockAll{"blockAll"};
    Field<bool> rayCast{"rayCast"};  // the target can be touched
    Field<bool> shieldDecoClose{"shieldDecoClose"};
    Field<bool> canBackHome{"canBackHome"};
    Field<bool> canProduct{"canProduct"};

    // The dimming sheet and its hole.
    Field<bool> clearMask{"clearMask"};
    Field<float> radius{"radius"};
    Field<bool> stopHoleMaskUpdate{"stopHoleMaskUpdate"};
    Field<bool> holeMask{"holeMask"};
    Field<float> holeOffsetX{"holeOffsetX"};
    Field<float> holeOffsetY{"holeOffsetY"};
    Field<float> holeWidth{"holeWidth"};
    Field<float> holeHeight{"holeHeight"};
    Field<float> holeRadius{"holeRadius"};
    Field<bool> fixExpand{"fixExpand"};
    Field<float> expandMultiple{"expandMultiple"};
    Field<bool> topLayerActive{"topLayerActive"};

    // Hand, arrow and speech bubble.
    Field<int> handsGuide{"handsGuide"};
    Field<Ints> arrowOffset{"arrowOffset"};
    Field<int> arrowAngle{"arrowAngle"};
    Field<int> tipType{"tipType"};
    Field<int> npcHeadIndex{"npcHeadIndex"};
    Field<std::string> textGuide{"textGuide"};

    Field<std::string> tiggerBi{"tiggerBi"};
    Field<std::string> finishBi{"finishBi"};
};

// The game takes its unlock levels and the multiplier's limits from the global numbers, not from these two tables.
struct TableFunctionUnlock {
    Field<int> id{"id"};
    Field<std::string> key{"key"};
    Field<int> type{"type"};
    Field<int> value{"value"};
};

struct TableEnergyTorrent {
    Field<int> id{"id"};
    Field<int> energyCount{"energyCount"};
    Field<int> limitTime{"limitTime"};
};

}
