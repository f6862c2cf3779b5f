#include <string>

#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "events/racing/coin/CoinRaceRacingModel.h"
#include "events/racing/regatta/CityExpressModel.h"
#include "events/racing/solo/SoloRacingModel.h"

using namespace Game;

namespace {

template <class Model>
void JoinNext() {
    Model::Instance().TakeResult();
    Model::Instance().JoinOrInitRacing();
}

void StartNextRegatta() {
    CityExpressModel::Instance().CollectRound();
    CityExpressModel::Instance().StartRound();
}

// The server's first sheets had a slip, so the run began with the built-in ones. The mended ones have fewer races.
TEST_F(GameTest, WhoeverIsInARaceThatANewTextLacksGoesOnInTheLastOne) {
    GoToBoard();
    const struct {
        const char *event, *races;
        void (*joinNext)();
    } cases[] = {
        {"coin_race", "Configs/CoinRaceRacing/coinraceracing/coinraceracingreward", JoinNext<CoinRaceRacingModel>},
        {"solo_race", "Configs/SoloRacing/soloracing/soloracingreward", JoinNext<SoloRacingModel>},
        {"regatta", "Configs/CityExpress/cityexpress/cityexpressroundconfig", StartNextRegatta}};
    for (const auto& [event, races, joinNext] : cases) {
        SCOPED_TRACE(event);
        const auto& [race, trial] = EventTrials::Find(event);
        EventTrials::RaiseLevelFor(*race);
        EventTrials::Schedule(*race, {});
        for (int won = 0; won < 2; ++won) ASSERT_FALSE(trial.earn().empty());
        joinNext();
        JsonValue sheets = SheetTexts::LoadBuiltIn(*race);
        while (sheets[races].Count() > 2) sheets = SheetTexts::Slip(sheets, races, sheets[races].Count() - 1, "");
        EventTrials::Schedule(*race, {.end = 7200, .config = SheetTexts::ToText(sheets)});
        ASSERT_EQ(SheetTexts::FindOther(sheets), "");
        EXPECT_FALSE(trial.earn().empty());
    }
}

// The regatta makes each race as soon as the one before has been collected.
TEST_F(GameTest, WhoeverHasWonAllRacesOfANewTextRunsNoneOfThemAgain) {
    constexpr int racesOfText = 3;
    GoToBoard();
    const struct {
        const char *event, *races;
    } cases[] = {{"coin_race", "Configs/CoinRaceRacing/coinraceracing/coinraceracingreward"},
                 {"solo_race", "Configs/SoloRacing/soloracing/soloracingreward"},
                 {"order_race", "Configs/OrderRacing/orderracing/orderracingreward"},
                 {"regatta", "Configs/CityExpress/cityexpress/cityexpressroundconfig"}};
    for (const auto& [event, races] : cases)
        for (int won : {racesOfText, racesOfText + 1}) {
            SCOPED_TRACE(Format("{0} with {1} races won", event, won));
            const auto& [race, trial] = EventTrials::Find(event);
            EventTrials::RaiseLevelFor(*race);
            const std::string run = std::to_string(won);
            EventTrials::Schedule(*race, {.id = run});
            for (int i = 0; i < won; ++i) ASSERT_FALSE(trial.earn().empty());
            trial.claim();
            JsonValue sheets = SheetTexts::LoadBuiltIn(*race);
            while (sheets[races].Count() > racesOfText)
                sheets = SheetTexts::Slip(sheets, races, sheets[races].Count() - 1, "");
            EventTrials::Schedule(*race, {.id = run, .end = 7200, .config = SheetTexts::ToText(sheets)});
            ASSERT_EQ(SheetTexts::FindOther(sheets), "");
            EXPECT_TRUE(trial.earn().empty());
        }
}

}
