#include "liveops/entries/EntryPlaces.h"

#include <algorithm>

#include "framework/Registry.h"
#include "liveops/entries/ActivityDynamicEntryBase.h"
#include "liveops/entries/ActivityDynamicEntryConst.h"

namespace Game {

std::vector<PlacedEntryKey> PlacedEntryKeys() {
    using namespace ActivityDynamicEntryConst;
    using enum EntryPlace;
    static constexpr PlacedEntryKey keys[] = {
        {Dc_HomeMultipleGift, RightBar},
        {Dc_HomePigBank, RightBar},
        {Dc_GamePigBank, OrderStrip},
        {Dc_GamePigBankAnim, PigBoxPoint},
        {Dc_HomeBattlePass_1, RightBar},
        {Dc_GameBattlePass_1, OrderStrip},
        {Dc_HomeBattlePass_3, RightBar},
        {Dc_GameBattlePass_3, OrderStrip},
        {Dc_HomeBattlePass_4, RightBar},
        {Dc_GameBattlePass_4, OrderStrip},
        {Dc_HomeBattlePass_5, RightBar},
        {Dc_GameBattlePass_5, OrderStrip},
        {Dc_HomeOneAndOne, RightBar},
        {Dc_HomeOneAndTwo, RightBar},
        {Dc_HomeOneAndThree, RightBar},
        {Dc_HomeOneAndFour, RightBar},
        {Dc_GameCoinCollect, OrderStrip},
        {Dc_HomeCatSwimming, LeftBar},
        {Dc_GameCatSwimming, OrderStrip},
        {Dc_HomeFishPondCleanup, LeftBar},
        {Dc_GameFishPondCleanup, OrderStrip},
        {Dc_HomeDetective, LeftBar},
        {Dc_GameDetective, OrderStrip},
        {Dc_HomeCityExpress, LeftBar},
        {Dc_GameCityExpress, OrderStrip},
        {Dc_HomeCardCollection, CardButton},
        {Dc_GameCardPackage, OrderStrip},
        {Dc_HomeRecoverCoin, LeftBar},
        {Dc_GameRecoverCoin, OrderStrip},
        {Dc_HomeButterflyWorkShop, LeftBar},
        {Dc_GameButterflyWorkShop, OrderStrip},
        {Dc_HomeTreasureHunt, LeftBar},
        {Dc_GameTreasureHunt, OrderStrip},
        {Dc_HomeStarJourney, LeftBar},
        {Dc_GameStarJourney, OrderStrip},
        {Dc_HomeThemeDecoration, LeftBar},
        {Dc_HomeChristmasGift, RightBar},
        {Dc_HomeGiftBagProgress, RightBar},
        {Dc_GameGiftBagProgress, OrderStrip},
        {Dc_GameGiftBagProgressAnim, GiftBagPoint},
        {Dc_HomeGiftBagLink, RightBar},
        {Dc_HomeGiftBagLinkTwo, RightBar},
        {Dc_HomeNewbieRoom, LeftBar},
        {Dc_GameNewbieRoom, OrderStrip},
        {Dc_HomeBalloonRacing, LeftBar},
        {Dc_GameBalloonRacing, OrderStrip},
        {Dc_HomeSpeedRaceWinning, LeftBar},
        {Dc_GameSpeedRaceWinning, OrderStrip},
        {Dc_HomeMoleBurrowiRacing, LeftBar},
        {Dc_GameMoleBurrowiRacing, OrderStrip},
        {Dc_HomeMoleBurrowingWinning, LeftBar},
        {Dc_GameMoleBurrowingWinning, OrderStrip},
        {Dc_HomeWatermellon, LeftBar},
        {Dc_GameWatermellon, OrderStrip},
        {Dc_HomeWatermellonGift, RightBar},
        {Dc_HomeWatermellonTwo, LeftBar},
        {Dc_GameWatermellonTwo, OrderStrip},
        {Dc_HomeWatermellonGiftTwo, RightBar},
        {Dc_HomeWatermellonThree, LeftBar},
        {Dc_GameWatermellonThree, OrderStrip},
        {Dc_HomeWatermellonGiftThree, RightBar},
        {Dc_HomeWatermellonGiftThreeOneAndOne, RightBar},
        {Dc_HomeWatermellonFour, LeftBar},
        {Dc_GameWatermellonFour, OrderStrip},
        {Dc_HomeWatermellonGiftFour, RightBar},
        {Dc_HomeWatermellonSix, LeftBar},
        {Dc_GameWatermellonSix, OrderStrip},
        {Dc_HomeWatermellonGiftSix, RightBar},
        {Dc_HomeWatermellonFive, LeftBar},
        {Dc_GameWatermellonFive, OrderStrip},
        {Dc_HomeWatermellonGiftFiveOneAndOne, RightBar},
        {Dc_HomeMomentsLight, LeftBar},
        {Dc_GameMomentsLight, OrderStrip},
        {Dc_HomeBindEmail, RightBar},
        {Dc_HomeFrenzyCard, LeftBar},
        {Dc_HomeComboPlay, LeftBar},
        {Dc_HomeCoinRaceRacing, LeftBar},
        {Dc_GameCoinRaceRacing, OrderStrip},
        {Dc_HomeSoloRacing, LeftBar},
        {Dc_GameSoloRacing, OrderStrip},
        {Dc_HomeDayLoop, LeftBar},
        {Dc_GameDayLoop, OrderStrip},
        {Dc_HomeEnergyRace, LeftBar},
        {Dc_GameEnergyRace, OrderStrip},
        {Dc_HomeOrderRacing, LeftBar},
        {Dc_GameOrderRacing, OrderStrip},
        {Dc_HomeCardPack, RightBar},
        {Dc_HomeStageReward, LeftBar},
        {Dc_GameStageReward, OrderStrip},
        {Dc_RechargeLottery, LeftBar},
        {Dc_HomeWeekReward, LeftBar},
        {Dc_GameGardenTreasure, OrderStrip},
        {Dc_HomeGardenTreasure, LeftBar},
        {Dc_GameFishCulture, OrderStrip},
        {Dc_HomeFishCulture, LeftBar},
        {Dc_GameCandy, OrderStrip},
        {Dc_HomeCandy, LeftBar},
        {Dc_HomeDailyGiftPack, RightBar},
        {Dc_GameCoinSpin, OrderStrip},
        {Dc_HomeCoinSpin, LeftBar},
        {Dc_GameLuckyGoldenEgg, OrderStrip},
        {Dc_HomeLuckyGoldenEgg, LeftBar},
        {Dc_HomeBubbleSale, LeftBar},
        {Dc_HomeContinueRecharge, RightBar},
    };
    std::vector<PlacedEntryKey> all(std::begin(keys), std::end(keys));
    for (const DynamicEntry& entry : Registry<DynamicEntry>::All())
        if (entry.place) all.push_back({entry.key, *entry.place});
    return all;
}

std::vector<std::string_view> EntriesInOrder(std::span<const std::string_view> listed, EntryPlace place) {
    std::vector<std::string_view> keys(listed.begin(), listed.end());
    for (const DynamicEntry& entry : Registry<DynamicEntry>::All())
        if (entry.place == place && !std::ranges::count(listed, entry.key)) keys.push_back(entry.key);
    return keys;
}

}
