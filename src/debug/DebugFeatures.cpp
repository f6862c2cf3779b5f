#include "debug/DebugFeatures.h"

#include "framework/Feature.h"

namespace Game {

// Calls AddNAMEHabits of each debug/player/FOLDER/NAMEHabits.cpp. The build writes it (cmake/Storeys.cmake).
void AddPlayerHabits();

// One line for each file of debug/ that registers something. Script keys and options that need only their own feature
// can stay in that feature's Add function; what uses the local servers or the simple player belongs here. Git merges
// this file by keeping the lines of both sides, so put nothing else here.
void AddDebugFeatures() {
    // debug/servers, debug/script
    FEATURE(AddLocalServers);
    FEATURE(AddEventSwitches);
    FEATURE(AddScreenKeys);

    // debug/features
    FEATURE(AddAdSheetsServer);
    FEATURE(AddBoardDebug);
    FEATURE(AddDecoDebug);
    FEATURE(AddEconomyDebug);
    FEATURE(AddOrderDebug);
    FEATURE(AddPluginsDebug);
    FEATURE(AddEventsDebug);
    FEATURE(AddGuideDebug);
    FEATURE(AddStartDebug);
    FEATURE(AddWindowsDebug);
    FEATURE(AddWorldDebug);
    FEATURE(AddRanksSample);
    FEATURE(AddRoomDebug);
    FEATURE(AddPostDebug);
    FEATURE(AddPurchaseDebug);
    FEATURE(AddAdsDebug);

    // debug/samples
    FEATURE(AddListSamples);
    FEATURE(AddMovingWidgetSamples);
    FEATURE(AddPictureSamples);
    FEATURE(AddSeasonOfferSample);
    FEATURE(AddSmallWidgetSamples);
    FEATURE(AddWidgetSamples);

    // debug/options, debug/panels
    FEATURE(AddPlayerOptions);
    FEATURE(AddPlainPackOptions);
    FEATURE(AddBoardOptions);
    FEATURE(AddWeeklyOfferOptions);
    FEATURE(AddHomeOptions);
    FEATURE(AddSegmentOptions);
    FEATURE(AddPiggyAndMysteryOptions);
    FEATURE(AddStreakOfferOptions);
    FEATURE(AddGiftChainOptions);
    FEATURE(AddDebugPanels);

    // debug/inspector
    FEATURE(AddInspector);

    // debug/assetcheck
    FEATURE(AddAssetCheck);

    // debug/player
    FEATURE(AddLedger);

    AddPlayerHabits();
}

}
