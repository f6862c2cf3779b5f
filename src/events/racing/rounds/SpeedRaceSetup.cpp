#include "events/racing/rounds/SpeedRaceSetup.h"

#include "events/kit/views/EventNotice.h"
#include "events/racing/rounds/views/SpeedRaceIcons.h"
#include "events/racing/rounds/views/SpeedRaceOpenBox.h"
#include "events/racing/rounds/views/UIPopupSpeedRaceStartController.h"
#include "events/racing/rounds/views/UIPopupSpeedRaceWinningController.h"
#include "game/economy/UserData.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

void JoinNextRace(SpeedRaceModel& race) {
    race.AwardRace();
    race.JoinRacing();
}

// Finishes a race, and returns the prize of that place and the chest that the win makes due.
ResList WinNextRace(SpeedRaceModel& race) {
    JoinNextRace(race);
    if (!race.IsJoinRacing()) return {};
    UserData::Instance().AddRes(race.Edition().scoreResource, race.CurRacing()->Collect, {});
    ResList rewards = race.CurRacing()->PrizeOf(race.Race().MyRank());
    const SpeedRaceTotalWinReward* chest = race.GetCurrentTotalWinConfig();
    if (chest && race.GetCollectNum() + 1 == SpeedRaceModel::WinsPerChest)
        for (const ResData& reward : chest->Rewards()) rewards.push_back(reward);
    return rewards;
}

void AddSpeedRaceWindows(EventSetup& event, Feature& feature, SpeedRaceModel* race) {
    const SpeedRaceEdition::Windows& windows = race->Edition().windows;
    event.Window<UIPopupSpeedRaceStartController>(windows.start);
    event.Window<EventNotice>(windows.fail);
    event.Window<UIPopupSpeedRaceWinningController>(windows.winning);
    event.Window<SpeedRaceOpenBox>(windows.openBox,
                                   [race] { return PrizeBoxArgs{.rewards = race->PrizeOf(0), .look = 1}; });
    race->LeaderBoard().AddWindow(feature);
}

void AddSpeedRaceEntries(EventSetup& event, SpeedRaceModel* race, const SpeedRaceJoints::IconViews& views) {
    const SpeedRaceEdition::Entries& keys = race->Edition().entries;
    Callback<> openRace{race, &SpeedRaceModel::TryOpenMain}, openWins{race, &SpeedRaceModel::OpenSpeedRaceWinning};
    Query<int> raceWaits{race, &SpeedRaceModel::ShowRedPoint}, chestWaits{race, &SpeedRaceModel::CanShowTotalWinReward};
    const std::vector points{race->Edition().scoreResource}, wins{race->Edition().winResource};
    event.Entry<SpeedRaceHomeIcon>(
        {.key = keys.home, .view = views.home, .open = openRace, .redDot = raceWaits, .tokens = points});
    event.Entry<SpeedRaceBoardIcon>(
        {.key = keys.board, .view = views.board, .open = openRace, .redDot = raceWaits, .tokens = points});
    event.Entry({.key = keys.homeWins, .view = views.homeWins, .open = openWins, .redDot = chestWaits, .tokens = wins});
    event.Entry({.key = keys.boardWins,
                 .view = views.boardWins,
                 .open = openWins,
                 .redDot = chestWaits,
                 .tokens = wins,
                 .progress = {race, &SpeedRaceModel::WinsToNextChest}});
}

void AddSpeedRaceScore(Feature& feature, SpeedRaceModel* race, const SpeedRaceJoints& joints) {
    auto ofItem = [race](int itemId) { return PointsOf(race->Sheets().ItemList, itemId); };
    auto ofOrder = [race](const StorageOrderItem& order) { return PointsOf(race->Sheets().OrderList, order); };
    AddScoreSources(feature, *race,
                    {.add = {race, &SpeedRaceModel::AddScore},
                     .token = race->Edition().scoreResource,
                     .merges = {{.turn = joints.merged, .worth = {race, ofItem}}},
                     .orders = {{.turn = joints.token,
                                 .badge = joints.badge,
                                 .worth = {race, ofOrder},
                                 .tip = joints.tip,
                                 .isOpen = {race, &SpeedRaceModel::IsJoinRacing}}}});
}

JsonValue DescribeSpeedRace(const SpeedRaceModel& race, const std::string& what) {
    const StorageBalloonRacing& record = race.Storage();
    if (what == "round") return record.runRounds.Get();
    if (what == "score") return race.Race().Me() ? race.Race().Me()->curScore.Get() : 0;
    if (what == "target") return race.CurRacing() ? int(race.CurRacing()->Collect) : 0;
    if (what == "rank") return race.Race().MyRank() + 1;
    if (what == "wins") return race.GetCollectNum();
    if (what == "state") return std::string(race.IsJoinRacing() ? "running" : race.CanJoin() ? "between" : "over");
    throw ScriptFailure("ask for round, score, target, rank, wins or state");
}

void AddSpeedRaceOptions(EventSetup& event, Feature& feature, SpeedRaceModel* race, const SpeedRaceJoints& joints) {
    auto addScore = [race](int score) { race->AddScore({score, Vec3{}}); };
    AddRaceOptions(feature, event, *race, joints.options, joints.guideSteps,
                   {.reset = {race, &SpeedRaceModel::DebugReset},
                    .addScore = {race, addScore},
                    .setRobotScore = {race, &SpeedRaceModel::SetRobotScore}});
    feature.ScriptKey(joints.scriptKey, [race](const std::string& what) { return DescribeSpeedRace(*race, what); });
}

}

EventSetup SetUpSpeedRace(Feature& feature, SpeedRaceModel& race, const SpeedRaceJoints& joints) {
    SpeedRaceModel* model = &race;
    EventSetup event(feature, race,
                     {.join = {model, [model] { JoinNextRace(*model); }},
                      .earn = {model, [model] { return WinNextRace(*model); }},
                      .claim = {model, [model] {
                                    model->AwardRace();
                                    model->ClaimTotalWinReward({});
                                }}});
    AddSpeedRaceWindows(event, feature, model);
    AddSpeedRaceEntries(event, model, joints.views);
    AddSpeedRaceScore(feature, model, joints);
    AddSpeedRaceOptions(event, feature, model, joints);

    SpeedRaceLeaderBoard* board = &race.LeaderBoard();
    event.PopUp(joints.popUps.join, {model, &SpeedRaceModel::CanShowJoinRacing});
    event.EndPopUp(joints.popUps.ending, {model, &SpeedRaceModel::TimeCheckRacingEnding});
    event.PopUp(joints.popUps.firstEnter, {board, &SpeedRaceLeaderBoard::CanShowFirstEnter});
    event.RanksPopUp(joints.popUps.unCollectRewards, {board, &SpeedRaceLeaderBoard::CanShowUnCollectRewardsUI});
    return event;
}

}
