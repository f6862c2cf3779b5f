#include "program/Features.h"

#include "framework/Feature.h"

namespace Game {

// One line for each feature, under its storey. Git merges this file by keeping the lines of both sides, so put nothing
// else here. An order that matters is given by an enum where the feature registers, never by this list.
void AddFeatures() {
    // sdk, config, services, plugins
    FEATURE(AddCore);
    FEATURE(AddAsyncQueues);
    FEATURE(AddTables);
    FEATURE(AddDeviceServices);
    FEATURE(AddSdk);
    FEATURE(AddHotPatches);
    FEATURE(AddPlugins);
    FEATURE(AddSignInServices);

    // ui, tutorial
    FEATURE(AddDialogs);
    FEATURE(AddLists);
    FEATURE(AddFloatingHints);
    FEATURE(AddShareNotice);
    FEATURE(AddPrivacy);
    FEATURE(AddGuide);
    FEATURE(AddStory);

    // liveops
    FEATURE(AddEventSchedule);
    FEATURE(AddAdGroups);

    // game
    FEATURE(AddEconomy);
    FEATURE(AddMergeWindows);
    FEATURE(AddMergeScreenEntries);
    FEATURE(AddMergePopups);
    FEATURE(AddMergeGuide);
    FEATURE(AddItemFinder);
    FEATURE(AddOrders);
    FEATURE(AddProgressChoice);
    FEATURE(AddSaveNotice);
    FEATURE(AddPools);
    FEATURE(AddSharedWidgets);
    FEATURE(AddSmallComponents);

    // ads
    FEATURE(AddAdvertising);
    FEATURE(AddAdOffers);
    FEATURE(AddInHouseAds);

    // store
    FEATURE(AddPaymentSheet);
    FEATURE(AddStoreModel);
    FEATURE(AddShopWindow);
    FEATURE(AddVideoShop);
    FEATURE(AddEnergyShop);
    FEATURE(AddLuckyBalloon);

    // home
    FEATURE(AddAccountBinding);
    FEATURE(AddContactUs);
    FEATURE(AddPost);
    FEATURE(AddHomeScreen);
    FEATURE(AddSettings);
    FEATURE(AddHomePopups);

    // decoration
    FEATURE(AddWorldViews);
    FEATURE(AddWorldInterface);
    FEATURE(AddDecoWorld);
    FEATURE(AddAreaDownloads);
    FEATURE(AddWorldAtHome);
    FEATURE(AddRooms);
    FEATURE(AddRoomInterface);
    FEATURE(AddRoomMap);

    // events
    FEATURE(AddEventGuides);
    FEATURE(AddEventKit);
    FEATURE(AddPackKit);
    FEATURE(AddGiftBagLinks);
    FEATURE(AddChristmasGift);
    FEATURE(AddContinueRecharge);
    FEATURE(AddDailyGift);
    FEATURE(AddMultipleGift);
    FEATURE(AddThreeGift);
    FEATURE(AddOneAndN);
    FEATURE(AddLimitTimeOrder);
    FEATURE(AddLimitOrderLine);
    FEATURE(AddWeddingRush);
    FEATURE(AddStrayParcels);
    FEATURE(AddMatreshkas);
    FEATURE(AddGiftBagProgress);
    FEATURE(AddBalloonRace);
    FEATURE(AddCatSwimming);
    FEATURE(AddCleaningGame);
    FEATURE(AddNewbieRoom);
    FEATURE(AddClimbTower);
    FEATURE(AddButterflyWorkShop);
    FEATURE(AddDetective);
    FEATURE(AddStarLeague);
    FEATURE(AddThemeDecoration);
    FEATURE(AddFishCulture);
    FEATURE(AddMoleRace);
    FEATURE(AddOrderRace);
    FEATURE(AddRegatta);
    FEATURE(AddFrenzyCard);
    FEATURE(AddHarvestList);
    FEATURE(AddWishingWalk);
    FEATURE(AddBellFund);
    FEATURE(AddPrescription);
    FEATURE(AddJig);
    FEATURE(AddPostRound);
    FEATURE(AddSweetMachine);
    FEATURE(AddTombola);
    FEATURE(AddCardAlbum);
    FEATURE(AddEightFoldEnergy);
    FEATURE(AddBubbleSale);
    FEATURE(AddWeekReward);
    FEATURE(AddRechargeLottery);
    FEATURE(AddSoloRacing);
    FEATURE(AddEnergyRace);
    FEATURE(AddCoinRace);
    FEATURE(AddPigBank);
    FEATURE(AddMysteryGift);
    FEATURE(AddMelonBoards);
    FEATURE(AddMelons);
    FEATURE(AddMelonCellars);
    FEATURE(AddMelonPatch);
    FEATURE(AddPasses);
    FEATURE(AddOneTimePacks);
    FEATURE(AddDailyDeals);
    FEATURE(AddCardBundle);
    FEATURE(AddHouseHunts);
    FEATURE(AddBigDig);
    FEATURE(AddSketchbook);
    FEATURE(AddPondTidy);

    // program
    FEATURE(AddAdSpot);
    FEATURE(AddDeviceSheets);
    FEATURE(AddScenes);
    FEATURE(AddSDKEventsHandler);
}

}
