#include "debug/DebugFeatures.h"

#include "framework/Feature.h"

namespace Game {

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

    // debug/player/places
    FEATURE(AddAtticHabits);
    FEATURE(AddBoardHabits);
    FEATURE(AddCleaningHabits);
    FEATURE(AddHomeHabits);
    FEATURE(AddLaneHabits);
    FEATURE(AddMillHabits);
    FEATURE(AddParlourHabits);
    FEATURE(AddRoomHabits);

    // debug/player/contests
    FEATURE(AddAquariumHabits);
    FEATURE(AddDetectiveHabits);
    FEATURE(AddOrderRaceHabits);
    FEATURE(AddRaceHabits);
    FEATURE(AddRankedHabits);
    FEATURE(AddRegattaHabits);
    FEATURE(AddSoloRaceHabits);
    FEATURE(AddSpeedRaceHabits);
    FEATURE(AddStarLeagueHabits);

    // debug/player/errands
    FEATURE(AddBellFundHabits);
    FEATURE(AddDoctorHabits);
    FEATURE(AddHarvestHabits);
    FEATURE(AddJigHabits);
    FEATURE(AddParcelHabits);
    FEATURE(AddPostRoundHabits);
    FEATURE(AddSweetMachineHabits);
    FEATURE(AddTombolaHabits);
    FEATURE(AddWalkHabits);
    FEATURE(AddWeddingHabits);

    // debug/player/boards
    FEATURE(AddEventBoardHabits);
    FEATURE(AddHuntHabits);
    FEATURE(AddPondHabits);
    FEATURE(AddSketchbookHabits);

    // debug/player/collections
    FEATURE(AddAlbumHabits);
    FEATURE(AddPassHabits);

    // debug/player/offers
    FEATURE(AddLuckyDipHabits);
    FEATURE(AddOfferHabits);
}

}
