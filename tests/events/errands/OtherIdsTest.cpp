#include "events/kit/EventLife.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"

using namespace Game;

namespace {

// The run's first sheets had a slip, so it began with the built-in ones. The mended ones number their rows anew.
TEST_F(EventLife, ATextWithIdsOfItsOwnPaysNothingTwice) {
    constexpr int otherIds = 100;
    Begin();
    const struct {
        const char *event, *prizes;
    } cases[] = {{"harvest_list", "Configs/CoinCollect/coincollect/coincollecttaskconfig"},
                 {"post_round", "Configs/DayLoop/dayloop/dayloopreward"},
                 {"prescription", "Configs/StageReward/stagereward/stagerewards"}};
    for (const auto& [event, prizes] : cases) {
        SCOPED_TRACE(event);
        const auto& [model, trial] = EventTrials::Find(event);
        EventTrials::RaiseLevelFor(*model);
        EventTrials::Schedule(*model, {});
        trial.join();
        for (int i = 0; i < 3; ++i) ASSERT_FALSE(trial.earn().empty());
        if (trial.claim) trial.claim();
        Dismiss();
        const Amounts before = CountEverything();
        JsonValue sheets = SheetTexts::LoadBuiltIn(*model);
        for (size_t row = 0; row < sheets[prizes].Count(); ++row)
            sheets = SheetTexts::SetCell(sheets, prizes, row, "Id", sheets[prizes][row]["Id"].As<int>() + otherIds);
        EventTrials::Schedule(*model, {.end = 7200, .config = SheetTexts::ToText(sheets)});
        Dismiss();
        ASSERT_EQ(SheetTexts::FindOther(sheets), "");
        EXPECT_EQ(ToText(Sum(CountEverything(), before, -1)), "nothing");
        EXPECT_FALSE(trial.earn().empty()) << "the others are still to come";
    }
}

}
