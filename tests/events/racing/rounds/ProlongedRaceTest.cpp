#include <regex>

#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/racing/balloon/BalloonRacingConfigManager.h"
#include "events/racing/balloon/CarRacingModel.h"
#include "events/racing/coin/CoinRaceRacingConfigManager.h"
#include "events/racing/coin/CoinRaceRacingModel.h"
#include "events/racing/energy/EnergyRaceConfigManager.h"
#include "events/racing/energy/EnergyRaceModel.h"
#include "events/racing/mole/MoleBurrowingRacingConfigManager.h"
#include "events/racing/mole/MoleBurrowingRacingModel.h"
#include "events/racing/order/OrderRacingModel.h"
#include "events/racing/regatta/CityExpressModel.h"
#include "events/racing/solo/SoloRacingConfigManager.h"
#include "events/racing/solo/SoloRacingModel.h"
#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "sdk/api/APIManager.h"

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

constexpr struct {
    const char* key;
    int (*score)();  // of all rivals together
} racesAgainstRivals[] = {
    {"coin_race", RivalsScore<CoinRaceRacingModel>},      {"balloon_race", RivalsScore<CarRacingModel>},
    {"mole_race", RivalsScore<MoleBurrowingRacingModel>}, {"solo_race", RivalsScore<SoloRacingModel>},
    {"energy_race", RivalsScore<EnergyRaceModel>},        {"regatta", BoatsScore}};
constexpr int oneStep = 40;

template <class Model>
bool IsDecided() {
    return Model::Instance().Storage().isDone;
}

class ProlongedRaceTest : public GameTest {
protected:
    static void Answer() { APIManager::Instance().SaveServerTime(static_cast<uint64_t>(Clock::DeviceMs())); }
};

// The server prolongs the run hours after its end.
TEST_F(ProlongedRaceTest, TheRivalsAreWhereTheyWereAndRaceOn) {
    StartGame();
    for (const auto& [key, score] : racesAgainstRivals) {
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

// Whoever wakes the phone in the morning can join before the server has told the time.
TEST_F(ProlongedRaceTest, TheRivalsDoNotLeapAheadInARaceThatBeginsRightAfterANight) {
    StartGame();
    for (const auto& [key, score] : racesAgainstRivals) {
        SCOPED_TRACE(key);
        TimedEvent& race = *EventTrials::Find(key).model;
        Answer();
        Play("clock +36000");
        EventTrials::StartAndJoin(race);
        Answer();
        Play("run 11");
        EXPECT_TRUE(race.IsRunning());
        EXPECT_LE(score(), oneStep);
        Play("clock +6000");
        Answer();
        Play("run 11");
        EXPECT_GT(score(), oneStep);
    }
}

TEST_F(ProlongedRaceTest, NorDoTheyIfTheGameEndsBeforeTheServerHasToldTheTime) {
    StartGame();
    for (const auto& [key, score] : racesAgainstRivals) {
        SCOPED_TRACE(key);
        Answer();
        Play("clock +36000");
        EventTrials::StartAndJoin(*EventTrials::Find(key).model);
        Play("run 11");
        EXPECT_LE(score(), oneStep);
        RestartGame();
        TimedEvent& race = *EventTrials::Find(key).model;
        EventTrials::Schedule(race, {});
        Play("run 11");
        EXPECT_TRUE(race.IsRunning());
        EXPECT_LE(score(), oneStep);
        Play("clock +6000", "run 11");
        EXPECT_GT(score(), oneStep);
    }
}

// The run has ended in that night, and the server prolongs it with its first answer.
TEST_F(ProlongedRaceTest, ARaceThatBeginsWithAProlongedRunIsNotPutOff) {
    StartGame();
    auto begin = [this](TimedEvent& race) {
        EventTrials::RaiseLevelFor(race);
        Answer();
        EventTrials::Schedule(race, {.end = 3600});
        Play("clock +36000");
        EventTrials::StartAndJoin(race);
        Answer();
        EventTrials::Schedule(race, {});
    };
    for (const auto& [key, score] : racesAgainstRivals) {
        SCOPED_TRACE(key);
        begin(*EventTrials::Find(key).model);
        Play("clock +6000");
        Answer();
        Play("run 11");
        EXPECT_GT(score(), oneStep);
    }
    begin(OrderRacingModel::Instance());
    EXPECT_LE(OrderRacingModel::Instance().GetProgressEndTime(), 1) << "A stage has only its own time.";
}

// The player has passed the first stage in the evening.
TEST_F(ProlongedRaceTest, AStageThatBeginsWithAProlongedRunHasOnlyItsOwnTime) {
    StartGame();
    OrderRacingModel& race = OrderRacingModel::Instance();
    EventTrials::RaiseLevelFor(race);
    Answer();
    EventTrials::Schedule(race, {.end = 3600});
    EventTrials::StartAndJoin(race);
    race.AddScore(1000);
    Play("clock +36000");
    EventTrials::Schedule(race, {});
    race.AutoNextProgress();
    EXPECT_EQ(race.Storage().curProgressIndex, 1);
    EXPECT_LE(race.GetProgressEndTime(), 1);
}

// New sheets ask for ten times as much in the middle of a race.
TEST_F(ProlongedRaceTest, TheRivalsRaceOnToAHigherTarget) {
    constexpr int day = 86'400;
    const struct {
        const char *key, *sheets;
        bool (*isDecided)();
    } races[] = {
        {"coin_race", Config::CoinRaceRacingConfigManager::path, IsDecided<CoinRaceRacingModel>},
        {"balloon_race", Config::BalloonRacingConfigManager::path, IsDecided<CarRacingModel>},
        {"mole_race", Config::MoleBurrowingRacingConfigManager::path, IsDecided<MoleBurrowingRacingModel>},
        {"solo_race", Config::SoloRacingConfigManager::path, IsDecided<SoloRacingModel>},
        {"energy_race", Config::EnergyRaceConfigManager::path, IsDecided<EnergyRaceModel>},
    };
    StartGame();
    for (const auto& [key, sheets, isDecided] : races) {
        SCOPED_TRACE(key);
        TimedEvent& race = *EventTrials::Find(key).model;
        EventTrials::StartAndJoin(race);
        const std::string text = Assets::Load<TextAsset>(sheets)->text;
        const std::string higher = std::regex_replace(text, std::regex(R"("Collect":\s*\d+)"), "$&0");
        ASSERT_NE(higher, text);
        EventTrials::Schedule(race, {.end = 60 * day, .config = higher});
        Play(Format("clock +{0}", 2 * day), "run 11");
        EXPECT_FALSE(isDecided());
        Play(Format("clock +{0}", 50 * day), "run 11");
        EXPECT_TRUE(isDecided());
    }
}

// Each end is told, also one that comes before its time.
TEST_F(ProlongedRaceTest, ARunThatIsEndedByHandSaysGoodbyeAndMayGoOn) {
    const std::pair<const char*, std::string_view> races[] = {{"solo_race", UINameConst::UISoloRacingEnd},
                                                              {"order_race", UINameConst::UIOrderRacingEnd},
                                                              {"energy_race", UINameConst::UIPopupEnergyRaceEnd},
                                                              {"regatta", UINameConst::UIPopupCityExpressEnd}};
    StartGame();
    for (const auto& [key, goodbye] : races) {
        SCOPED_TRACE(key);
        TimedEvent& race = *EventTrials::Find(key).model;
        EventTrials::StartAndJoin(race);
        for (int end = 0; end < 2; ++end) {
            Run(2);
            EventTrials::Schedule(race, {.isEndedByHand = true});
            Play(Format("until window {0} 5", goodbye), "run 1", "back", "run 1");
            EventTrials::Schedule(race, {});
            EXPECT_TRUE(race.IsRunning());
        }
    }
}

// The schedule comes again between the last win and the end of the run, as it does at each start.
TEST_F(ProlongedRaceTest, WhoeverHasWonEveryRaceIsToldGoodbyeOnce) {
    const struct {
        const char* key;
        std::string_view goodbye;
        void (*open)();
    } races[] = {{"solo_race", UINameConst::UISoloRacingEnd, [] { SoloRacingModel::Instance().TryOpenMain(); }},
                 {"order_race", UINameConst::UIOrderRacingEnd, [] { OrderRacingModel::Instance().TryOpenMain(); }}};
    StartGame();
    for (const auto& [key, goodbye, open] : races) {
        SCOPED_TRACE(key);
        const auto& [race, trial] = EventTrials::Find(key);
        EventTrials::StartAndJoin(*race);
        while (!trial.earn().empty()) continue;
        open();
        Play(Format("until window {0} 5", goodbye), "run 1", "back", "run 1");
        EventTrials::Schedule(*race, {});
        EventTrials::Schedule(*race, {.end = 1});
        Run(5);
        EXPECT_FALSE(IsOpen(goodbye));
    }
}

}
