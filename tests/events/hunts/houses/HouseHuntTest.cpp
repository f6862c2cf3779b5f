#include <map>

#include "GameTest.h"
#include "config/global/ShopTables.h"
#include "debug/player/Belongings.h"
#include "events/hunts/houses/HouseHunts.h"
#include "events/kit/EventTrial.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/data/Files.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Text.h"
#include "sdk/api/APIManager.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"

using namespace Game;
using testing::AllOf;
using testing::Ge;
using testing::Le;

namespace {

class HouseHuntTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        StartGame();
        GoToBoard();
        EventTrials::StartAndJoin(Keys());
        EventTrials::StartAndJoin(Hens());
    }
    static TreasureHuntModel& Keys() { return TreasureHuntModel::Instance(); }
    static LuckyGoldenEggModel& Hens() { return LuckyGoldenEggModel::Instance(); }
    static void Tap(int times, int doublings = 0) {
        for (int i = 0; i < times; ++i)
            BoardHooks::Instance().energyTapped.Raise({.board = MergeBoardEnum::Main, .doublings = doublings});
    }
};

TEST_F(HouseHuntTest, EnergyBringsToolsAndOnlyCornKeepsTheSurplus) {
    Tap(7);
    EXPECT_EQ(Keys().GetTools(), 1);
    Tap(1, 3);
    EXPECT_EQ(Keys().GetTools(), 2);
    EXPECT_EQ(Keys().ToNextTools(), (Progress{.have = 0, .need = 8}));
    EXPECT_EQ(Hens().GetTools(), 2);
    EXPECT_EQ(Hens().ToNextTools(), (Progress{.have = 7, .need = 8}));
    Tap(3, 3);
    EXPECT_EQ(Keys().ToNextTools().need, 16);
    EXPECT_EQ(Hens().ToNextTools().need, 15);
    Keys().Storage().isFinish = true;
    Tap(9, 3);
    EXPECT_EQ(Keys().GetTools(), 5);
}

std::string House(int id, int places, int group = 0) {
    return Format(R"({{"Id": {0}, "ItemCount": {1}, "UnderLimit": {1}, "PayLevelGroup": {2},
                      "FinishReward": [102], "FinishRewardCount": [{0}]}})",
                  id, places, group);
}

std::string KeySheets(const std::string& houses) {
    return R"({"treasurehuntactivityconfig": [{"Id": 1, "HammerCount": 1, "Reward": [101], "Count": [7], "Energy": [8],
                                               "Limit": [0]}],
               "treasurehuntstoreconfig": [], "treasurehuntlevelconfig": [)" +
           houses + "]}";
}

// A last prize that only a later version knows costs nothing else.
std::string HenSheets(const std::string& houses) {
    return R"({"luckygoldeneggactivityconfig": [{"Id": 1, "HammerCount": 1, "Reward": [7777777], "Count": [1]}],
               "luckygoldeneggstoreconfig": [],
               "luckygoldeneggsetting": [{"Id": 1, "PayLevel": 1, "Energy": [5], "Limit": [0]}],
               "luckygoldenegglevelconfig": [)" +
           houses + "]}";
}

// Searches every house in order, and returns how many tools it took.
int PlayToTheEnd(HouseHunt& hunt) {
    int searches = 0;
    while (hunt.CanPlay()) {
        const HouseLevel house = *hunt.CurrentHouse();
        std::map<int, int> left;
        for (const ResData& prize : ResData::FromLists(house.RandomReward, house.RandomRewardCount))
            left[prize.id] += prize.count;
        int place = 0;
        for (bool hasKey = false; !hasKey; ++place) {
            hunt.AddTools(1);
            auto find = hunt.BreakItem(place);
            hasKey = find->hasKey;
            EXPECT_TRUE(hasKey || !hunt.BreakItem(place));
            left[find->prize.id] -= find->prize.count;
            EXPECT_GE(left[find->prize.id], 0);
        }
        EXPECT_THAT(place, AllOf(Ge(house.UnderLimit), Le(house.ItemCount)));
        searches += place;
    }
    return searches;
}

TEST_F(HouseHuntTest, TheKeyIsNeitherTooEarlyNorMissingAndNoPrizeComesTwice) {
    for (HouseHunt* hunt : {static_cast<HouseHunt*>(&Keys()), static_cast<HouseHunt*>(&Hens())}) {
        for (int run = 0; run < 30; ++run) {
            EXPECT_THAT(PlayToTheEnd(*hunt), AllOf(Ge(60), Le(88)));
            EXPECT_TRUE(hunt->IsFinished());
            EXPECT_FALSE(hunt->BreakItem(0));
            EventTrials::Schedule(hunt->AsEvent(), {.id = std::to_string(run)});
            EXPECT_EQ(hunt->GetTools(), 1);
            EXPECT_EQ(hunt->HousesDone(), 0);
        }
    }
    EXPECT_EQ(Hens().Storage().activityStatus, 0);
}

TEST_F(HouseHuntTest, NothingIsSoldToWhoeverHasTheLastKey) {
    const std::string packs(Keys().GetFace().packs);
    Play("option open " + packs, "run 2");
    EXPECT_TRUE(IsOpen(packs));
    PlayToTheEnd(Keys());
    Run(2);
    EXPECT_FALSE(IsOpen(packs));
}

TEST_F(HouseHuntTest, ToolsThatComeTooLateWaitForTheNextRun) {
    const Config::TableShop& pack = *StoreModel::GetShopConfigById(4400);
    Keys().AddTools(4);
    Play("clock +200000");
    Keys().Deliver(pack);
    EXPECT_EQ(UserData::Instance().GetRes(UserData::Hammer), 21);
    EventTrials::Schedule(Keys(), {.id = "next"});
    EXPECT_EQ(Keys().GetTools(), 17);

    Keys().Storage().isFinish = true;
    Keys().Deliver(pack);
    EventTrials::Schedule(Keys(), {.id = "third", .end = 3600});
    EXPECT_EQ(Keys().GetTools(), 17);

    APIManager::Instance().SaveServerTime(APIManager::Instance().GetServerTime());
    Play("clock +3700");
    EXPECT_FALSE(Keys().HasEnded()) << "no answer has confirmed it";
    Keys().Deliver(pack);
    EventTrials::Schedule(Keys(), {.id = "fourth"});
    EXPECT_EQ(Keys().GetTools(), 17);
}

// A save may come from a version without goodbyes.
TEST_F(HouseHuntTest, TheGoodbyeComesOnceAndNotWeeksLater) {
    for (HouseHunt* hunt : {static_cast<HouseHunt*>(&Keys()), static_cast<HouseHunt*>(&Hens())}) PlayToTheEnd(*hunt);
    QuitGame();
    Files::Delete(ActivityManager::RowsPath());
    StartGame();
    for (HouseHunt* hunt : {static_cast<HouseHunt*>(&Keys()), static_cast<HouseHunt*>(&Hens())}) {
        EXPECT_FALSE(hunt->SayGoodbye()) << "the run is no longer listed";
        EventTrials::Schedule(hunt->AsEvent(), {});
        EXPECT_TRUE(hunt->SayGoodbye());
        EventTrials::Schedule(hunt->AsEvent(), {.end = 3600});
        EXPECT_FALSE(hunt->SayGoodbye());
    }
}

TEST_F(HouseHuntTest, ARunThatLosesItsLastHousesPaysForAllOnce) {
    Keys().Storage().level = static_cast<int>(Keys().Houses().size());
    const ResData prize = Keys().LastPrizes().front();
    Amounts before = CountBelongings();
    for (int hours : {3, 2}) EventTrials::Schedule(Keys(), {.end = hours * 3600});
    EXPECT_TRUE(Keys().IsFinished());
    EXPECT_EQ(CountBelongings()[prize.id] - before[prize.id], prize.count);
}

TEST_F(HouseHuntTest, TheLastPrizeBearsTheNameOfItsEvent) {
    Hens().Storage().level = static_cast<int>(Hens().Houses().size());
    EventTrials::Schedule(Hens(), {.end = 3600});
    Run(2.5);
    EXPECT_EQ(Find("Home/UIPopupReward", "Root/Ribbon/Title").Get<Text>()->GetText(), Localized("hen_house_title"));
}

TEST_F(HouseHuntTest, ToolsThatComeUnderAWrongClockAreThereOnceItIsRight) {
    constexpr int64_t days = 3 * 86'400'000;
    Clock::Shift(days);
    Run(1.5);
    Keys().AddTools(3);
    EXPECT_EQ(Keys().GetTools(), 1);
    Clock::Shift(-days);
    Run(1.5);
    EXPECT_EQ(Keys().GetTools(), 4);
}

TEST_F(HouseHuntTest, AGroupHasPricesAndHousesOfItsOwnOrThoseOfTheOthers) {
    LuckyGoldenEggConfigManager sheets;
    sheets.SettingList.Read(R"([{"Id": 1, "PayLevel": 1, "Energy": [9], "Limit": [0]},
                                {"Id": 2, "PayLevel": 2, "Energy": [50, 80, 120], "Limit": [3, 6, 10]},
                                {"Id": 3, "PayLevel": 1, "Energy": [7], "Limit": [0]},
                                {"Id": 4, "PayLevel": 4}])");
    sheets.LevelList.Read(R"([{"Id": 1}, {"Id": 2, "PayLevelGroup": 2}, {"Id": 3}])");
    struct {
        int group, filledBars, price, firstHouse;
    } cases[] = {{1, 0, 7, 1}, {2, 0, 50, 2}, {2, 6, 80, 2}, {2, 99, 120, 2}, {3, 0, 7, 1}, {4, 0, 100, 1}};
    for (const auto& [group, filledBars, price, firstHouse] : cases) {
        EXPECT_EQ(sheets.PriceOfTools(group, filledBars), price) << group << " after " << filledBars;
        EXPECT_EQ(sheets.LevelsOf(group).front()->Id, firstHouse) << group;
    }
}

TEST_F(HouseHuntTest, SheetsNeedNoMoreThanTheGameCanPlay) {
    const struct {
        const char* what;
        std::string houses;
        bool isTaken;
    } cases[] = {
        {"only houses of the player's group", House(1, 4, 1) + "," + House(2, 6, 1), true},
        {"only houses of another group", House(1, 4, 3), true},
        {"fewer places than the view has", House(1, 3), true},
        {"no prize", R"({"Id": 1, "ItemCount": 4})", true},
        {"more places than the view has", House(1, 4) + "," + House(2, 7), false},
        {"a prize without an amount", R"({"Id": 1, "ItemCount": 4, "FinishReward": [101]})", false},
        {"no house", "", false},
    };
    for (const auto& [what, houses, isTaken] : cases) {
        EXPECT_EQ(Hens().Info().loadSheets(HenSheets(houses)), isTaken) << what;
        EXPECT_TRUE(!isTaken || !Hens().Houses().empty()) << what;
    }
}

TEST_F(HouseHuntTest, AHouseThatShrinksToWhatIsSearchedIsDone) {
    Keys().Storage().level = 2;
    Keys().AddTools(3);
    for (int place : {0, 1, 2}) EXPECT_FALSE(Keys().BreakItem(place)->hasKey);
    const Amounts before = CountBelongings();
    EventTrials::Schedule(
        Keys(),
        {.end = 3600, .config = KeySheets(House(1, 4) + "," + House(2, 6) + "," + House(3, 3) + "," + House(4, 9))});
    EXPECT_EQ(Keys().HousesDone(), 3);
    EXPECT_EQ(CountBelongings()[UserData::Coin] - before.at(UserData::Coin), 3);
    Run(2.5);
    EXPECT_TRUE(IsOpen("Home/UIPopupReward"));
}

// The rules rely on the number of places that each sheet may name.
TEST_F(HouseHuntTest, EachHouseHasAViewWithAllItsPlaces) {
    for (HouseHunt* hunt : {static_cast<HouseHunt*>(&Keys()), static_cast<HouseHunt*>(&Hens())})
        for (size_t i = 0; i < hunt->Houses().size(); ++i) {
            Node* view = Views::Create(Format("{0}/Level{1}", hunt->Edition().folder, i + 1));
            int places = hunt->Houses()[i]->ItemCount;
            ASSERT_TRUE(view);
            EXPECT_TRUE(view->Find(std::to_string(places))) << hunt->Edition().folder << i + 1;
            EXPECT_FALSE(view->Find(std::to_string(places + 1))) << hunt->Edition().folder << i + 1;
            view->DestroyNow();
        }
}

}
