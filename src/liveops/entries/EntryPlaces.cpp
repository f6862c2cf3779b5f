#include "liveops/entries/EntryPlaces.h"

#include <algorithm>
#include <span>

#include "framework/Registry.h"
#include "liveops/entries/ActivityDynamicEntryBase.h"

namespace Game {
namespace {

// From top to bottom, with the icons that are always there. An event's icon that is not in these lists comes last. The
// album's stands in the CardButton, but the left bar creates it too.
constexpr std::string_view leftBar[] = {
    "Dc_HomeCardCollection",    "Dc_HomeFishPondCleanup",      "Dc_HomeWeekReward",
    "Dc_HomeCatSwimming",       "Dc_HomeCityExpress",          "Dc_HomeDetective",
    "Dc_HomeGardenTreasure",    "Dc_HomeTreasureHunt",         "Dc_HomeButterflyWorkShop",
    "Dc_HomeNewbieRoom",        "Dc_HomeThemeDecoration",      "Dc_HomeCoinCompetition",
    "Dc_HomeRecoverCoin",       "Dc_HomeWatermellon",          "Dc_HomeWatermellonTwo",
    "Dc_HomeWatermellonThree",  "Dc_HomeWatermellonFour",      "Dc_HomeWatermellonSix",
    "Dc_HomeWatermellonFive",   "Dc_HomeBalloonRacing",        "Dc_HomeSpeedRaceWinning",
    "Dc_HomeMoleBurrowiRacing", "Dc_HomeMoleBurrowingWinning", "Dc_HomeMomentsLight",
    "Dc_HomeStarJourney",       "Dc_HomeFrenzyCard",           "Dc_HomeComboPlay",
    "Dc_HomeCoinRaceRacing",    "Dc_HomeSoloRacing",           "Dc_HomeDayLoop",
    "Dc_HomeEnergyRace",        "Dc_HomeOrderRacing",          "Dc_HomeStageReward",
    "Dc_RechargeLottery",       "Dc_HomeFishCulture",          "Dc_HomeCandy",
    "Dc_HomeCoinSpin",          "Dc_HomeLuckyGoldenEgg",       "Dc_HomeBubbleSale"};
constexpr std::string_view rightBar[] = {"Dc_HomeBattlePass_1",
                                         "Dc_HomeBattlePass_3",
                                         "Dc_HomeBattlePass_4",
                                         "Dc_HomeBattlePass_5",
                                         "Dc_HomeBindEmail",
                                         "Dc_HomePigBank",
                                         "DailyGift",
                                         "Dc_HomeMultipleGift",
                                         "Dc_HomeOneAndOne",
                                         "Dc_HomeOneAndTwo",
                                         "Dc_HomeOneAndThree",
                                         "Dc_HomeOneAndFour",
                                         "ButtonDailyRv",
                                         "Dc_HomeGiftBagLink",
                                         "Dc_HomeGiftBagLinkTwo",
                                         "Dc_HomeGiftBagProgress",
                                         "Dc_HomeChristmasGift",
                                         "NewbieGift",
                                         "ButtonIcebreakingPack",
                                         "EnergyGift",
                                         "Dc_HomeContinueRecharge",
                                         "Dc_HomeWatermellonGift",
                                         "Dc_HomeWatermellonGiftTwo",
                                         "Dc_HomeWatermellonGiftThree",
                                         "Dc_HomeWatermellonGiftThreeOneAndOne",
                                         "Dc_HomeWatermellonGiftFiveOneAndOne",
                                         "Dc_HomeCardPack",
                                         "Dc_HomeDailyGiftPack"};
// From left to right.
constexpr std::string_view orderStrip[] = {
    "Dc_GameCardPackage",          "Dc_GameBattlePass_1",    "Dc_GameBattlePass_3",     "Dc_GameBattlePass_4",
    "Dc_GameBattlePass_5",         "Dc_GamePigBank",         "Dc_GameGiftBagProgress",  "Dc_GameMomentsLight",
    "Dc_GameWatermellon",          "Dc_GameWatermellonTwo",  "Dc_GameWatermellonThree", "Dc_GameWatermellonFour",
    "Dc_GameWatermellonSix",       "Dc_GameWatermellonFive", "Dc_GameFishPondCleanup",  "Dc_GameCatSwimming",
    "Dc_GameNewbieRoom",           "Dc_GameCityExpress",     "Dc_GameDetective",        "Dc_GameTreasureHunt",
    "Dc_GameButterflyWorkShop",    "Dc_GameCoinCollect",     "Dc_GameRecoverCoin",      "Dc_GameCoinCompetition",
    "Dc_GameStarJourney",          "Dc_GameBalloonRacing",   "Dc_GameSpeedRaceWinning", "Dc_GameMoleBurrowiRacing",
    "Dc_GameMoleBurrowingWinning", "Dc_GameCoinRaceRacing",  "Dc_GameSoloRacing",       "Dc_GameDayLoop",
    "Dc_GameEnergyRace",           "Dc_GameOrderRacing",     "Dc_GameStageReward",      "Dc_GameGardenTreasure",
    "Dc_GameFishCulture",          "Dc_GameCandy",           "Dc_GameCoinSpin",         "Dc_GameLuckyGoldenEgg"};

std::span<const std::string_view> Listed(EntryPlace place) {
    switch (place) {
        case EntryPlace::LeftBar: return leftBar;
        case EntryPlace::RightBar: return rightBar;
        case EntryPlace::OrderStrip: return orderStrip;
        default: return {};
    }
}

}

std::vector<std::string_view> EntriesInOrder(EntryPlace place) {
    const auto listed = Listed(place);
    std::vector<std::string_view> keys(listed.begin(), listed.end());
    for (const DynamicEntry& entry : Registry<DynamicEntry>::All())
        if (entry.place == place && !std::ranges::count(listed, entry.key)) keys.push_back(entry.key);
    return keys;
}

}
