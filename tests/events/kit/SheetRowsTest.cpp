// What one slip in a server's text costs, for every event that an EventSetup has registered.
#include <algorithm>

#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "framework/Registry.h"

using namespace Game;

namespace {

void TryRow(const TimedEvent& event, const JsonValue& sheets, const std::string& source) {
    const size_t count = sheets[source].Count(), middle = count / 2;
    std::vector<std::string> columns{""};
    for (const auto& [column, value] : sheets[source][middle]) columns.push_back(column);
    for (const std::string& column : columns) {
        SCOPED_TRACE(source + " " + column);
        const JsonValue text = SheetTexts::Slip(sheets, source, middle, column);
        EXPECT_TRUE(event.Info().loadSheets(SheetTexts::ToText(text))) << "the text is refused";
        EXPECT_GE(SheetTexts::CountInUse(source) + 1, count) << "other rows went with it";
    }
}

// The rows of these sheets hang on one another, or make one whole, and a text that lacks one is still refused.
constexpr std::string_view stillWhole[] = {"BalloonRacing", "ButterflyWorkShop", "Candy",           "EnergyRace",
                                           "MoleBurrowing", "NewbieRoom",        "RechargeLottery", "WeekreWard"};

TEST_F(GameTest, ASlipInOneRowCostsNoOther) {
    StartGame();
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
        const JsonValue sheets = SheetTexts::LoadBuiltIn(*event.model);
        for (const auto& [source, rows] : sheets)
            if (rows.Count() > 2 && std::ranges::none_of(stillWhole, [&](std::string_view folder) {
                    return source.starts_with("Configs/" + std::string(folder));
                }))
                TryRow(*event.model, sheets, source);
        event.model->Info().loadSheets({});
    }
}

}
