#include "events/ranked/RankedSetup.h"

#include "events/kit/views/EventNotice.h"
#include "events/ranked/RankedStart.h"
#include "game/economy/UserData.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

// Gathers what the next level takes, and returns its prize. A token that is an item then lies about for the one after.
ResList ReachNextLevel(RankedModel& event) {
    const RewardTrack levels = event.Levels();
    const RewardTrack::Step* next = levels.Next(event.Storage().totalScore);
    if (!next) return {};
    event.AddScore({next->score - event.Storage().totalScore});
    if (const int token = event.Edition().token; !UserData::IsResource(token))
        UserData::Instance().AddRes(token, 1, {});
    return next->rewards;
}

class RankedHomeIcon : public EventIcon {
    void OnRefresh() override { Owner<RankedModel>().IntroduceRanks(); }
};

JsonValue Describe(const RankedModel& event, const std::string& what) {
    if (what == "score") return event.Storage().totalScore.Get();
    if (what == "levels") return event.Levels().Reached(event.Storage().totalScore);
    if (what == "waiting") return event.UncollectedLevels();
    if (what == "rank") return event.MyRank();
    throw ScriptFailure("ask for score, levels, waiting or rank");
}

}

EventSetup SetUpRanked(Feature& feature, RankedModel& model, const RankedJoints& joints) {
    RankedModel* event = &model;
    CommonLeaderBoardModel* ranks = &model.LeaderBoard();
    const RankedEdition& edition = model.Edition();
    EventSetup setup(
        feature, model,
        {.join = {event, [event] { event->Storage().isShowStartView = true; }},
         .earn = {event, [event] { return ReachNextLevel(*event); }},
         .claim = {event, [event] { UserData::Instance().AddRes(event->Collect(), event->Info().endReason); }}});

    setup.Window<RankedStart>(edition.windows.start);
    if (edition.isNewsOnly)
        setup.Window<RankedStart>(edition.windows.help);  // tells the same news
    else
        setup.Window<EventNotice>(edition.windows.help);
    ranks->AddWindow(feature, model);

    std::vector<int> tokens;
    if (UserData::IsResource(edition.token)) tokens.push_back(edition.token);  // items fly to the reward queue
    setup.Entry<RankedHomeIcon>({.key = edition.entries.home,
                                 .view = joints.homeIcon,
                                 .open = {event, &RankedModel::OpenMain},
                                 .redDot = {event, &RankedModel::UncollectedPrizes}});
    setup.Entry(
        {.key = edition.entries.board,
         .view = joints.boardIcon,
         .open = {event, &RankedModel::OpenMain},
         .isShown = {event, &RankedModel::HasBegun},
         .redDot = {event, &RankedModel::UncollectedPrizes},
         .tokens = tokens,
         .progress = {event, &RankedModel::ToNextLevel},
         .prize = {event, &RankedModel::NextPrize},
         .rank = {event, &RankedModel::MyRank},
         .total = {joints.showsTotal ? event : nullptr, [event] { return event->Storage().totalScore.Get(); }}});
    if (!joints.startPopUp.empty()) setup.PopUp(joints.startPopUp, {event, &RankedModel::CanShowStart});
    if (!joints.endPopUp.empty()) setup.EndPopUp(joints.endPopUp);
    setup.RanksPopUp(joints.ranksPopUp, {ranks, &CommonLeaderBoardModel::CanShowUnCollectRewardsUI});
    feature.Add(EventGuide{.event = joints.guide,
                           .isRunning = {event, &RankedModel::HasBegun},
                           .entry = {event,
                                     [key = edition.entries.board] {
                                         return ActivityDynamicEntryManager::Instance().FindCreatedEntry(key);
                                     }},
                           .hasLeaderBoard = {event, [event] { return event->MyRank() > 0; }}});
    BoardHooks::Instance().screenShown.Add({event, [event](MergeMainController&) { event->RemoveLateItems(); }});
    feature.ScriptKey(joints.scriptKey, [event](const std::string& what) { return Describe(*event, what); });
    return setup;
}

}
