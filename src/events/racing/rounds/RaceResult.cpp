#include "events/racing/rounds/RaceResult.h"

#include <utility>

#include "events/kit/model/EndNews.h"
#include "events/kit/model/TimedEvent.h"
#include "events/racing/rounds/views/SpeedRaceOpenBox.h"
#include "framework/SceneFsm.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "ui/popups/Unasked.h"
#include "ui/popups/WindowsSinceMerge.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UntilWindowClosed.h"

namespace Game {

void PayRace(const TimedEvent& race, RaceResult& result) {
    EndNews::AddPrizes(race.Info().key, WhatArrives(result.prize), static_cast<int64_t>(race.EndTime));
    result.expected = CurrencyGroupManager::Instance().Expect(result.prize);
    UserData::Instance().AddRes(result.prize, race.Info().endReason);
}

bool MayTellRace(bool hasWon) {
    return MayOpen(hasWon ? Unasked::Answer : Unasked::News);
}

Routine TellRaceResult(RaceWindows windows, std::optional<PrizeBoxArgs> prize, Event<> told, Callback<> openNext,
                       bool hasIcon) {
    constexpr double afterLoss = 0.1;
    int stay = SceneFsm::Stay();
    if (prize) {
        if (!prize->rewards.empty()) UIManager::OpenAt<RacePrizeBox>(windows.openBox, std::move(*prize));
        co_await UntilWindowClosed(windows.openBox);
    } else {
        UIManager::Instance().OpenWindow(windows.fail);
        co_await UntilWindowClosed(windows.fail);
        co_await Seconds(afterLoss);
    }
    told.Post();
    if (UIWindow* main = UIManager::Instance().GetOpenedWindowByPath(windows.main)) main->AnimCloseWindow();
    co_await UntilWindowClosed(windows.main);
    if (stay != SceneFsm::Stay()) co_return;
    OfferNextRace(openNext, hasIcon);
    co_await UntilWindowClosed(windows.start);
}

void OfferNextRace(const Callback<>& openNext, bool hasIcon) {
    if (!hasIcon || !WindowsSinceMerge::Instance().AreEnough()) openNext();
}

}
