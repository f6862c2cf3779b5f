#include <set>
#include <string>

#include "GameTest.h"
#include "debug/player/Belongings.h"
#include "events/kit/EventTrial.h"
#include "events/racing/rounds/SpeedRaceModel.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Format.h"
#include "protocol/activity.pb.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/StorageManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"
#include "ui/windows/WindowTurn.h"

using namespace Game;

namespace {

class UntoldRaceTest : public GameTest {
protected:
    void SetUp() override {
        StartGame();
        GoToBoard();
        Play("option frame-rate 10", "option energy 1000");
        for (UIWindow* window : UIManager::Instance().ShownWindows()) screen.insert(window->WindowName());
    }
    static void ExpectGain(Amounts& owned, const Amounts& due) {
        Amounts now = CountBelongings();
        for (const auto& [id, count] : due) EXPECT_EQ(now[id] - owned[id], count) << id;
    }
    void Dismiss() {
        for (int quiet = 0, second = 0; quiet < 4 && second < 60; ++second) {
            Run(1);
            ++quiet;
            UIWindow* top = UIManager::Instance().ShownWindows().back();
            if (screen.contains(top->WindowName())) continue;
            quiet = 0;
            if (!top->PressBack()) top->CloseNow();
        }
    }
    void SignInAgain() {
        StorageManager& save = StorageManager::Instance();
        const std::string mine = save.ToJson();
        save.Clear();
        save.FromJson(mine);
        EventManager::Trigger(ProfileReplacedEvent{.clear = true});
        Play("run 1", "option home");
        GoToBoard();
    }

    std::set<std::string> screen;
};

// Races are won, three of which bring a chest, but something else is on the screen until their run is over.
TEST_F(UntoldRaceTest, ItsPrizeIsPaidOnceWhateverComesBeforeItsWindow) {
    enum Road { Told, ADayLater, Replaced, SignedInAgain };
    for (const char* key : {"coin_race", "balloon_race", "mole_race", "solo_race", "energy_race", "order_race"})
        for (Road road : {Told, ADayLater, Replaced, SignedInAgain}) {
            SCOPED_TRACE(Format("{0}, road {1}", key, int(road)));
            const auto& [race, trial] = EventTrials::Find(key);
            const std::string run = Format("run {0}", int(road));
            EventTrials::RaiseLevelFor(*race);
            EventTrials::Schedule(*race, {.id = run});
            Run(1.5);
            trial.join();
            Dismiss();
            Amounts owned = CountBelongings(), due;
            {
                WindowTurn turn;
                due = CountRewards(trial.earn());
                if (key != std::string_view("order_race")) ExpectGain(owned, due);  // in the step that decides it
                for (int win = 1; win < SpeedRaceModel::WinsPerChest; ++win) due = Sum(due, CountRewards(trial.earn()));
                EventTrials::Schedule(*race, {.id = run, .end = 1});
                Run(3);
                if (road == ADayLater) Play("clock +90000");
                if (road == Replaced) EventTrials::Schedule(*race, {.id = "next"});
            }
            if (road == SignedInAgain) SignInAgain();
            ActivityManager::Instance().ParseActivityServerData({});
            Dismiss();
            ASSERT_FALSE(due.empty());
            ExpectGain(owned, due);
        }
}

}
