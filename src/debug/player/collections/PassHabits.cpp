// Teaches the simple player the seasons: it looks into a season's window when the icon counts something, and takes the
// prizes there. The windows with the day's tasks are closed like any other, which collects their points.
#include <algorithm>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptWorld.h"
#include "events/kit/EventTrial.h"
#include "events/passes/BattlePassModel.h"
#include "events/passes/windows/UIBattlePassMainController.h"
#include "framework/Feature.h"
#include "framework/Registry.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/ListView.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

std::vector<BattlePassModel*> RunningSeasons() {
    std::vector<BattlePassModel*> running;
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All())
        if (auto* season = dynamic_cast<BattlePassModel*>(event.model); season && season->IsRunning())
            running.push_back(season);
    return running;
}

template <int number>
ResList PrizesAtEndOf() {
    return BattlePassSeason<number>::Instance().GetPrizesAtEnd();
}

bool LookIntoSeason(SimplePlayer& player) {
    for (BattlePassModel* season : RunningSeasons()) {
        const int waiting = season->CanGetRewardCount() + season->Tasks().GetCompleteNum();
        if (waiting > 0 && OpenEntry(player, season->Edition().names.boardKey)) return true;
    }
    return false;
}

// How far above the middle of the track a level lies, where 1 is the upper end of what is in sight.
float HeightOf(const ListView& track, int level) {
    if (const Node* row = track.RowOf(level)) {
        const float way = ScriptWorld::Middle(*row).y - ScriptWorld::Middle(track.GetNode()).y;
        return way * 2 / (track.GetNode().Size().y * Screen::PixelsPerUnit());
    }
    for (int other = 0; other < level; ++other)
        if (track.RowOf(other)) return -2;
    return 2;
}

void Take(SimplePlayer& player, const Node& button, Amounts prize) {
    player.Press("took a season's prize", button, {.change = std::move(prize)});
}

// Brings earlier or later levels into sight, no more than two.
void Swipe(SimplePlayer& player, const ListView& track, float height) {
    const float distance = height > 0 ? 60.f : -60.f;  // pixels
    const Vec2 from = ScriptWorld::Middle(track.GetNode());
    player.hands.drag(from, {from.x, from.y - distance});
    player.Wait(1);
}

bool TakeSeasonPrize(SimplePlayer& player, BattlePassModel& season) {
    constexpr float withinReach = 0.8f;
    const Ref<UIBattlePassMainController> window =
        UIManager::Instance().GetOpenedWindowByPath<UIBattlePassMainController>(season.Edition().names.main);
    if (!window || player.FrontWindow() != window.Get()) return false;
    while (window && window->IsBusy()) player.Wait(SimplePlayer::Patience);
    if (!window) return false;

    const auto& track = window->Child<ListView>("Root/MiddleGroup/Scroll View");
    if (const Node& box = track.Content()->Child("Box/Button"); ScriptWorld::IsFree(box)) {
        Take(player, box, CountSold(season.GetCurLoopRewards()));
        return true;
    }
    int place = 0;
    for (const TableBattlePassReward* level : season.BattlePassRewardConfig()) {
        const float height = HeightOf(track, place++);
        for (PassSide side : {PassSide::Normal, PassSide::Golden}) {
            if (!season.CanGetReward(level->id, side)) continue;
            const bool isFree = side == PassSide::Normal;
            if (std::abs(height) > withinReach)
                Swipe(player, track, height);
            else
                Take(player, track.RowOf(place - 1)->Child(isFree ? "Free/Button" : "Vip/Button"),
                     isFree ? CountRewards(ResData::FromLists(level->normalRewardId, level->normalRewardNum))
                            : CountSold(ResData::FromLists(level->keyRewardId, level->keyRewardNum)));
            return true;
        }
    }
    return false;
}

bool TakeSeasonPrizes(SimplePlayer& player) {
    return std::ranges::any_of(RunningSeasons(),
                               [&](BattlePassModel* season) { return TakeSeasonPrize(player, *season); });
}

}

void AddPassHabits(Feature& feature) {
    constexpr int soon = 20;
    feature.Add(PossiblePrize{PrizesAtEndOf<1>});
    feature.Add(PossiblePrize{PrizesAtEndOf<3>});
    feature.Add(PossiblePrize{PrizesAtEndOf<4>});
    feature.Add(PossiblePrize{PrizesAtEndOf<5>});
    feature.Add(PlayerHabit{"seasons looked into", UINameConst::MergeMain, soon, LookIntoSeason});
    feature.Add(PlayerDuty{"season tracks searched", TakeSeasonPrizes});
}

}
