#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/racing/balloon/CarRacingModel.h"
#include "events/racing/coin/CoinRaceRacingModel.h"
#include "events/racing/energy/EnergyRaceModel.h"
#include "events/racing/mole/MoleBurrowingRacingModel.h"
#include "events/racing/regatta/CityExpressModel.h"
#include "events/racing/solo/SoloRacingModel.h"

using namespace Game;

namespace {

template <class Model>
int RivalsScore() {
    int score = 0;
    for (const auto& racer : Model::Instance().Storage().playerList)
        if (!racer->isMe) score += racer->curScore;
    return score;
}

int BoatsScore() {
    int score = 0;
    for (const auto& boat : CityExpressModel::Instance().CurRound()->robotList) score += boat->score;
    return score;
}

class ProlongedRaceTest : public GameTest {};

// The server prolongs the run hours after its end.
TEST_F(ProlongedRaceTest, TheRivalsAreWhereTheyWereAndRaceOn) {
    constexpr int oneStep = 40;
    const struct {
        const char* key;
        int (*score)();
    } races[] = {{"coin_race", RivalsScore<CoinRaceRacingModel>},      {"balloon_race", RivalsScore<CarRacingModel>},
                 {"mole_race", RivalsScore<MoleBurrowingRacingModel>}, {"solo_race", RivalsScore<SoloRacingModel>},
                 {"energy_race", RivalsScore<EnergyRaceModel>},        {"regatta", BoatsScore}};
    StartGame();
    for (const auto& [key, score] : races) {
        SCOPED_TRACE(key);
        TimedEvent& race = *EventTrials::Find(key).model;
        EventTrials::StartAndJoin(race);
        Play("clock +600", "run 11");
        EventTrials::Schedule(race, {.end = 1});
        Play("run 3");
        const int atTheEnd = score();
        Play("clock +36000", "run 11");
        EXPECT_EQ(score(), atTheEnd);
        EventTrials::Schedule(race, {});
        Play("run 11");
        EXPECT_TRUE(race.IsRunning());
        const int onReturn = score();
        EXPECT_LE(onReturn, atTheEnd + oneStep);
        Play("clock +36000", "run 11");
        EXPECT_GT(score(), onReturn + oneStep);
    }
}

}
