#include "events/racing/rounds/SpeedRaceEnding.h"

#include <string_view>

#include "events/racing/rounds/RaceResult.h"
#include "events/racing/rounds/SpeedRaceModel.h"
#include "events/racing/rounds/views/SpeedRaceOpenBox.h"
#include "framework/SceneFsm.h"
#include "platform/core/Clock.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UntilWindowClosed.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

// A player who closes the window skips the pause. Else the box would open when they are back at the board.
Wait PauseWhileOpen(std::string_view window, double seconds) {
    return Until([window, end = Clock::GameTime() + seconds] {
        return Clock::GameTime() >= end || !UIManager::Instance().GetOpenedWindowByPath(window);
    });
}

// The race offers nothing while its ending runs, so this comes after it.
Routine GoOnToNextRace(Ref<SpeedRaceModel> race) {
    WindowTurn turn;
    int stay = SceneFsm::Stay();
    co_await Seconds(race->Edition().pauses.beforeNextStart);
    if (!race || stay != SceneFsm::Stay()) co_return;
    OfferNextRace({race.Get(), &SpeedRaceModel::TryOpenMain});
    co_await UntilWindowClosed(race->Edition().windows.start);
}

}

Routine PlaySpeedRaceEnding(Ref<SpeedRaceModel> race, RaceResult result, double delay) {
    constexpr double afterLoss = 0.1;
    WindowTurn turn;
    const SpeedRaceEdition::Pauses pauses = race->Edition().pauses;
    const SpeedRaceEdition::Windows windows = race->Edition().windows;
    PrizeBoxArgs box = result.Box();
    co_await PauseWhileOpen(windows.main, delay);

    if (result.isWon) {
        co_await PauseWhileOpen(windows.main, pauses.beforeBox);
        UIManager::OpenAt<SpeedRaceOpenBox>(windows.openBox, std::move(box));
        co_await UntilWindowClosed(windows.openBox);
        if (race && race->CanShowTotalWinReward()) UIManager::Instance().OpenWindow(windows.winning);
        co_await UntilWindowClosed(windows.winning);
    } else if (const UIWindow* main = UIManager::Instance().GetOpenedWindowByPath(windows.main);
               main && !main->IsClosing()) {  // the words stand at its foot
        UIManager::Instance().OpenWindow(windows.fail);
        co_await UntilWindowClosed(windows.fail);
        co_await Seconds(afterLoss);
    }
    if (race) race->Edition().events.award.Post();
    if (UIWindow* main = UIManager::Instance().GetOpenedWindowByPath(windows.main)) main->AnimCloseWindow();
    co_await UntilWindowClosed(windows.main);
    if (race) StartShared(GoOnToNextRace(race));
}

}
