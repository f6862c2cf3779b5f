// What one slip in a server's text costs, for every event that an EventSetup has registered.
#include "ExpectError.h"
#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "framework/Registry.h"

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
