// The server's sheets are taken whole or not at all, for every event that an EventSetup has registered.
#include <algorithm>
#include <set>

#include "ExpectError.h"
#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "events/kit/model/RunSheets.h"
#include "framework/MyGame.h"
#include "framework/Registry.h"
#include "platform/data/Json.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"

using namespace Game;

namespace {

JsonValue WithoutLast(const JsonValue& list) {
    JsonValue shorter(JsonValue::Kind::List);
    for (size_t i = 0; i + 1 < list.Count(); ++i) shorter.Add(list[i]);
    return shorter;
}

// The first row, one in the middle and the last one of each sheet have a wrong cell, or are missing.
TEST_F(GameTest, NoTextIsTakenInPart) {
    StartGame();
    for (const char* problem : {"does not fit", "no list is wanted"}) ExpectError(problem);
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
        const JsonValue sheets = SheetTexts::LoadBuiltIn(*event.model);
        auto load = [&](const JsonValue& text) {
            const bool isTaken = event.model->Info().loadSheets(SheetTexts::ToText(text));
            for (const auto& [source, rows] : isTaken ? text : sheets)
                EXPECT_EQ(SheetTexts::CountInUse(source), rows.Count()) << source;
            if (isTaken) event.model->Info().loadSheets({});
            return isTaken;
        };
        EXPECT_TRUE(sheets.Count() == 0 || load(sheets)) << event.model->Info().key;
        for (const auto& [source, rows] : sheets)
            for (size_t row : std::set{size_t{0}, rows.Count() / 2, rows.Count() - 1}) {
                if (row >= rows.Count()) continue;
                SCOPED_TRACE(Format("{0}, row {1}", source, row));
                load(SheetTexts::Slip(sheets, source, row, ""));
                for (const auto& [column, value] : rows[row])
                    for (const JsonValue& slip : {JsonValue(0), WithoutLast(value)})
                        load(SheetTexts::SetCell(sheets, source, row, column, slip));
                EXPECT_FALSE(load(SheetTexts::SetCell(sheets, source, row, rows[row].begin()->key, "none")));
            }
    }
}

TEST_F(GameTest, TheLogNamesTheSlipAndTheEventRunsWithTheSheetsThatItHas) {
    GoToBoard();
    ExpectError("does not fit");
    constexpr int tooManyZeros = 999'999'999;
    const struct {
        const char *event, *source, *column;
        JsonValue slip;
        const char* log;
    } slips[] = {
        {"order_race", "Configs/OrderRacing/orderracing/orderracingreward", "Id", 0,
         "orderracingreward, row 0: Id is 0, not above 0"},
        {"harvest_list", "Configs/CoinCollect/coincollect/coincollecttaskconfig", "TargetType", 9,
         "coincollecttaskconfig, row 1: CollectType is "},
        {"stray_parcels", "Configs/SurpriseBox/surprisebox/activitysurpriseboxreward", "Weight",
         JsonValue(JsonValue::Kind::List), "Weight is [], not a weight for each thing"},
        {"hot_order", "Configs/Activity/LimitTimeOrder/config/limittimeordersetting", "OpenTime", tooManyZeros,
         "limittimeordersetting, row 1: OpenTime is 999999999, not 0 to 31 days long"},
        {"hot_order", "Configs/Activity/LimitTimeOrder/config/limittimeordersetting", "OpenTime", "soon",
         "limittimeordersetting.0.OpenTime: \"soon\" does not fit"},
        {"bell_fund", "Configs/Activity/CoinCompetition/coincompetition/coincompetitionreward", "Score", -5,
         "coincompetitionreward, row 1: Score is -5, not above 0"},
        {"pass1", "Configs/BattlePassOne/battlepassone/battlepasstask", "reward", -5, "reward is -5, not 0 or more"},
        {"cat_swim", "Configs/CatSwimming/catswimming/catswimmingleaderboardrewardconfig", "RewardNum",
         JsonValue(JsonValue::Kind::List), "RewardNum is [], not a number above 0 for each reward"},
    };
    for (int run = 0; const auto& [event, source, column, slip, log] : slips) {
        SCOPED_TRACE(log);
        const RegisteredEvent& registered = EventTrials::Find(event);
        EventTrials::RaiseLevelFor(*registered.model);
        const JsonValue sheets = SheetTexts::LoadBuiltIn(*registered.model);
        ASSERT_TRUE(sheets.Has(source));
        const JsonValue text = SheetTexts::SetCell(sheets, source, 0, column, slip);
        Log::ClearEntries();
        EventTrials::Schedule(*registered.model, {.id = std::to_string(++run), .config = SheetTexts::ToText(text)});
        EXPECT_EQ(std::ranges::count_if(Log::Entries(),
                                        [&](const auto& entry) { return entry.text.find(log) != entry.text.npos; }),
                  1);
        EXPECT_EQ(SheetTexts::FindOther(sheets), "");
        ASSERT_TRUE(registered.model->IsRunning());
        registered.trial.join();
        EXPECT_FALSE(registered.trial.earn().empty());
    }
}

TEST_F(GameTest, ARunKeepsItsOwnTextWhenTheNextOneIsRefused) {
    StartGame();
    auto hotOrder = []() -> TimedEvent& { return *EventTrials::Find("hot_order").model; };
    EventTrials::RaiseLevelFor(hotOrder());
    const JsonValue sheets = SheetTexts::LoadBuiltIn(hotOrder());
    const JsonValue own = SheetTexts::MultiplyPrizes(sheets, 2), other = SheetTexts::MultiplyPrizes(sheets, 3);
    const std::string source = "Configs/Activity/LimitTimeOrder/config/limittimeorder";
    const JsonValue refused[] = {SheetTexts::SetCell(other, source + "setting", 0, "OpenTime", 0),
                                 SheetTexts::Slip(other, source + "config", /*row=*/1, /*column=*/"")};
    EventTrials::Schedule(hotOrder(), {.end = 7200, .config = SheetTexts::ToText(own)});
    for (int64_t end = 7300; const JsonValue& text : refused) {
        EventTrials::Schedule(hotOrder(), {.end = ++end, .config = SheetTexts::ToText(text)});
        EXPECT_EQ(SheetTexts::FindOther(own), "");
        RestartGame();
        EventTrials::Schedule(hotOrder(), {.end = end, .config = SheetTexts::ToText(text)});
        EXPECT_EQ(SheetTexts::FindOther(own), "") << "also over a restart";
    }
    EventTrials::Schedule(hotOrder(), {.id = "next", .config = SheetTexts::ToText(refused[1])});
    EXPECT_EQ(SheetTexts::FindOther(refused[1]), "") << "another run may have fewer rows";
}

TEST_F(GameTest, ATextThatHasLostOneOfTwoGroupsOfPlayersIsRefused) {
    StartGame();
    TimedEvent& jig = *EventTrials::Find("combo").model;
    EventTrials::RaiseLevelFor(jig);
    const std::string lines = "Configs/ComboPlay/comboplay/comboplaystage";
    const JsonValue forOne = SheetTexts::LoadBuiltIn(jig);
    JsonValue forTwo = forOne, both = forOne[lines];
    for (const auto& row : forOne[lines]) {
        JsonValue second = row.value;
        second.Set("GroupId", 2);
        both.Add(std::move(second));
    }
    forTwo.Set(lines, both);
    EventTrials::Schedule(jig, {.end = 7200, .config = SheetTexts::ToText(forTwo)});
    EventTrials::Schedule(jig, {.end = 7300, .config = SheetTexts::ToText(forOne)});
    EXPECT_EQ(SheetTexts::FindOther(forTwo), "");
}

// An update may add a sheet to the built-in ones and take rows away, while a run goes on that began with the old ones.
TEST_F(GameTest, ARunWhoseOldSheetsAreOfNoUseGoesOnWithTheNewOnes) {
    StartGame();
    auto& hotOrder = *EventTrials::Find("hot_order").model;
    EventTrials::RaiseLevelFor(hotOrder);
    RunSheets{"hot_order-old", R"({"limittimeorderconfig": [{"id": 987654}]})", /*isBuiltIn=*/true}.Write("hot_order");
    EventTrials::Schedule(hotOrder, {.id = "old"});
    EXPECT_TRUE(hotOrder.IsRunning());
}

// The attic has no runs, so an update's sheets would never replace the old ones.
TEST_F(GameTest, OnlyWhoHasBegunTheAtticKeepsTheSheetsOfAnOlderVersion) {
    StartGame();
    const std::string saws = "Configs/NewbieRoom/NewbieRoom/newbieroomtask";
    JsonValue old = SheetTexts::LoadBuiltIn(*EventTrials::Find("june_room").model), rows = old[saws];
    JsonValue dropped = rows[0];
    dropped.Set("Id", 999);
    rows.Add(std::move(dropped));
    old.Set(saws, rows);
    for (const bool hasBegun : {false, true}) {
        if (hasBegun) Play("option level 7", "option event-join june_room");
        RunSheets{"", SheetTexts::ToText(old), /*isBuiltIn=*/true}.Write("june_room");
        RestartGame();
        EXPECT_EQ(SheetTexts::FindOther(old), hasBegun ? "" : saws);
    }
    SavedCommon().playerId = 2;
    SavedHome().newbieRoomData.Clear();
    MyGame::Instance().NotifyPlayerChanged();
    EXPECT_EQ(SheetTexts::FindOther(old), saws) << "nor does the next player on the phone";
}

// The prizes of leader boards are looked through when they are paid, and nothing reads the single wins of the races.
bool IsExempt(const std::string& source) {
    return source.find("leaderboard") != source.npos || source.ends_with("recovercoinrewardconfig") ||
           source.ends_with("ingwinreward");
}

TEST_F(GameTest, NoEventPromisesWhatNoTableKnows) {
    StartGame();
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
        const JsonValue sheets = SheetTexts::LoadBuiltIn(*event.model);
        for (const auto& [source, rows] : sheets) {
            SCOPED_TRACE(source);
            const JsonValue text = SheetTexts::NameUnknownPrize(sheets, source, 0);
            if (text == sheets || IsExempt(source)) continue;
            event.model->Info().loadSheets(SheetTexts::ToText(text));
            EXPECT_FALSE(SheetTexts::IsUnknownInUse(source));
        }
        event.model->Info().loadSheets({});
    }
}

}
