// What one slip in a server's text costs, for every event that an EventSetup has registered.
#include "ExpectError.h"
#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "framework/Registry.h"
#include "platform/data/Json.h"

using namespace Game;

namespace {

void TryRow(const TimedEvent& event, const JsonValue& sheets, const std::string& source) {
    const size_t count = sheets[source].Count();
    for (size_t row : {size_t{0}, count / 2, count - 1}) {
        std::vector<std::string> columns{""};
        for (const auto& [column, value] : sheets[source][row]) columns.push_back(column);
        for (const std::string& column : columns) {
            SCOPED_TRACE(Format("{0}, row {1} {2}", source, row, column));
            const JsonValue text = SheetTexts::Slip(sheets, source, row, column);
            EXPECT_TRUE(event.Info().loadSheets(SheetTexts::ToText(text))) << "the text is refused";
            EXPECT_GE(SheetTexts::CountInUse(source) + 1, count) << "other rows went with it";
        }
    }
}

TEST_F(GameTest, ASlipInOneRowCostsNoOther) {
    StartGame();
    ExpectError("stands there twice");  // a changed id may be that of another row
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
        const JsonValue sheets = SheetTexts::LoadBuiltIn(*event.model);
        for (const auto& [source, rows] : sheets)
            if (rows.Count() > 2) TryRow(*event.model, sheets, source);
        event.model->Info().loadSheets({});
    }
}

// What these say is of no use in part: what is for sale, which album runs, and what no server sends.
bool IsOneWhole(const std::string& source) {
    return source.ends_with("/weekrewardconfig") || source.ends_with("/cardpackconfig") ||
           source.ends_with("/cardcollectionthemeconfig") || source.ends_with("/newbieroomconfig");
}

JsonValue WithoutLast(const JsonValue& list) {
    JsonValue shorter(JsonValue::Kind::List);
    for (size_t i = 0; i + 1 < list.Count(); ++i) shorter.Add(list[i]);
    return shorter;
}

TEST_F(GameTest, ASlipInOneCellCostsNoOtherSheet) {
    StartGame();
    for (const char* problem : {"does not fit", "no list is wanted"}) ExpectError(problem);
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
        const JsonValue sheets = SheetTexts::LoadBuiltIn(*event.model);
        for (const auto& [source, rows] : sheets) {
            if (rows.Count() == 0 || IsOneWhole(source)) continue;
            for (const auto& [column, value] : rows[0])
                for (const JsonValue& slip : {JsonValue(0), JsonValue("99999999999"), WithoutLast(value)}) {
                    SCOPED_TRACE(Format("{0}, {1}: {2}", source, column, WriteJson(slip)));
                    event.model->Info().loadSheets({});
                    const JsonValue text = SheetTexts::SetCell(sheets, source, 0, column, slip);
                    EXPECT_TRUE(event.model->Info().loadSheets(SheetTexts::ToText(text))) << "the text is refused";
                }
        }
        event.model->Info().loadSheets({});
    }
}

// A price or a time that cannot be read must not become 0.
TEST_F(GameTest, ANumberThatCannotBeReadIsTheBuiltInOne) {
    StartGame();
    ExpectError("does not fit");
    ExpectError("in the text");
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
        const JsonValue sheets = SheetTexts::LoadBuiltIn(*event.model);
        for (const auto& [source, rows] : sheets) {
            if (rows.Count() != 1) continue;
            for (const auto& [column, value] : rows[0]) {
                if (value.GetKind() == JsonValue::Kind::Text) continue;
                SCOPED_TRACE(Format("{0}, {1}", source, column));
                event.model->Info().loadSheets({});
                const JsonValue text = SheetTexts::SetCell(sheets, source, 0, column, "none");
                EXPECT_TRUE(event.model->Info().loadSheets(SheetTexts::ToText(text))) << "the text is refused";
                EXPECT_EQ(SheetTexts::FindOther(sheets), "");
            }
        }
        event.model->Info().loadSheets({});
    }
}

// Nobody could serve an order in no time.
TEST_F(GameTest, BuiltInSettingsServeARunWithoutTextOfItsOwn) {
    StartGame();
    auto hotOrder = []() -> TimedEvent& { return *EventTrials::Find("hot_order").model; };
    EventTrials::RaiseLevelFor(hotOrder());
    const JsonValue sheets = SheetTexts::LoadBuiltIn(hotOrder());
    const std::string settings = "Configs/Activity/LimitTimeOrder/config/limittimeordersetting";
    auto send = [&](int times, int minutes, int64_t end) {
        const JsonValue text =
            SheetTexts::SetCell(SheetTexts::MultiplyPrizes(sheets, times), settings, 0, "OpenTime", minutes);
        EventTrials::Schedule(hotOrder(), {.end = end, .config = SheetTexts::ToText(text)});
        return text;
    };
    send(/*times=*/2, /*minutes=*/0, 7200);
    EXPECT_TRUE(hotOrder().IsRunning());
    EXPECT_EQ(SheetTexts::FindOther(SheetTexts::MultiplyPrizes(sheets, 2)), "");

    const JsonValue good = send(3, 77, 7300);
    EXPECT_EQ(SheetTexts::FindOther(good), "");
    send(4, 0, 7400);
    EXPECT_EQ(SheetTexts::FindOther(good), "") << "the run keeps its own text";
    RestartGame();
    send(4, 0, 7400);
    EXPECT_EQ(SheetTexts::FindOther(good), "") << "also over a restart";
}

// Each of these closed its event to everybody, or kept the first prize out of reach.
TEST_F(GameTest, ASlipClosesNoEvent) {
    GoToBoard();
    constexpr int tooManyZeros = 999'999'999;
    const struct {
        const char *event, *source, *column;
        JsonValue slip;
    } slips[] = {
        {"order_race", "Configs/OrderRacing/orderracing/orderracingreward", "Id", 0},
        {"balloon_race", "Configs/BalloonRacing/balloonracing/balloonracingreward", "Id", 0},
        {"harvest_list", "Configs/CoinCollect/coincollect/coincollecttaskconfig", "TargetType", 9},
        {"stray_parcels", "Configs/SurpriseBox/surprisebox/activitysurpriseboxsetting", "ActivityTime", 0},
        {"stray_parcels", "Configs/SurpriseBox/surprisebox/activitysurpriseboxreward", "Weight",
         JsonValue(JsonValue::Kind::List)},
        {"bell_fund", "Configs/Activity/CoinCompetition/coincompetition/coincompetitionconfig", "PreheatTime",
         tooManyZeros},
        {"hot_order", "Configs/Activity/LimitTimeOrder/config/limittimeordersetting", "OpenTime", tooManyZeros},
    };
    for (const auto& [event, source, column, slip] : slips) {
        SCOPED_TRACE(Format("{0}, {1}", event, column));
        const RegisteredEvent& registered = EventTrials::Find(event);
        EventTrials::RaiseLevelFor(*registered.model);
        const JsonValue sheets = SheetTexts::LoadBuiltIn(*registered.model);
        ASSERT_TRUE(sheets.Has(source));
        const JsonValue text = SheetTexts::SetCell(sheets, source, 0, column, slip);
        EventTrials::Schedule(*registered.model, {.config = SheetTexts::ToText(text)});
        ASSERT_TRUE(registered.model->IsRunning());
        registered.trial.join();
        EXPECT_FALSE(registered.trial.earn().empty());
    }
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
