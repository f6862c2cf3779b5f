// Joins Stargazers' League to the game.
#include <algorithm>

#include "events/kit/EventSetup.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/views/EventSkins.h"
#include "events/kit/views/EventViewCache.h"
#include "events/ranked/league/RecoverCoinModel.h"
#include "events/ranked/league/StarLeagueWindows.h"
#include "framework/DebugPanel.h"
#include "game/economy/ResourceOwner.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/screen/MergeBoardTheme.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/orders/model/OrderEvents.h"
#include "game/orders/model/OrderHooks.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/data/JsonValue.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"
#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

namespace {

class StarsForOrders : public RecoverCoinEvent {
    int ChangeTaskRewardType(int resourceId) const override {
        return resourceId == UserData::Coin && League().IsStart() ? int{UserData::RecoverCoinStar} : resourceId;
    }
};

class BoardUnderTheStars : public RecoverCoinSkin {
    std::string GetAssetPathWithSkinName(const std::string& path) const override {
        return EventSkins::PathOf(path, League().SkinName());
    }
};

// Stars that come too late are coins again: a video for a tip may outlast the week.
ResList ExchangeLate(const ResData& reward) {
    const bool isLate = reward.id == UserData::RecoverCoinStar && !League().IsStart();
    return isLate ? ResList{{UserData::Coin, reward.count}} : ResList();
}

void Receive(int /*id*/, int stars, const ItemChangeReasonArgs& reason) {
    if (League().IsStart()) return League().AddStar(stars);
    UserData::Instance().AddRes(UserData::Coin, stars, reason, {.isIgnore = true});  // who counts them hears of stars
}

void CountOrder(const ServedOrder& served) {
    if (!League().IsStart()) return;
    const StorageOrderItem& order = *served.order;
    int coins = 0;
    for (const ResData& reward : ResData::FromLists(order.rewardIds.Copy(), order.rewardNums.Copy()))
        if (reward.id == UserData::Coin) coins += reward.count;
    if (coins < 1) return;
    auto& count = League().CurrentWeek()->completedTaskCount;
    count += 1;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_COINOVER_GETSTAR, std::to_string(coins), order.id,
                                            std::to_string(count));
}

// The board lies under the stars as long as orders pay some.
void LightBoard(MergeMainController& board) {
    const bool isNight = League().IsStart();
    board.UpdateBgGroupByTheme(isNight ? MergeBoardThemeEnum::RecoverCoin : MergeBoardThemeEnum::Default);
}

JsonValue Describe(const std::string& what) {
    if (what == "stars") return League().GetStar();
    if (what == "rank") return League().MyRank();
    if (what == "weeks")
        return static_cast<int>(
            std::ranges::count_if(League().LeaderBoard().Records(), [](const auto& week) { return !week->isFinish; }));
    if (what == "price") return int{League().NextOffer().Coin};
    throw ScriptFailure("ask for stars, rank, weeks or price");
}

void AddOptions(Feature& feature, EventSetup& event) {
    constexpr const char* category = "星星排行/回收金币";
    RecoverCoinModel* league = &League();
    const std::vector<int> lessons = {532, 533, 534, 535, 536};
    feature.Option({"ResetRecoverCoin", category, "重置"}, DebugPanel::HideThen([league, lessons] {
                       league->RestartRun();
                       EventTrials::ForgetGuideSteps(lessons);
                   }));
    event.ResetGuideOption({"ResetRecoverCoinGuide", category, "重置引导"}, lessons);
    feature.Option(
        {"SetStarCount", category, "设置星星数量"}, [league](int stars) { league->AddStar(stars - league->GetStar()); },
        [league] { return league->GetStar(); });
    feature.Option(
        {"SetCurWorldEndTime", category, "设置结束时间"}, [league](int seconds) { league->SetWeekEnd(seconds); },
        [league] {
            const LeagueWeek week = league->CurrentWeek();
            return week ? static_cast<int>(CommonLeaderBoardUtils::GetLeftTime(week) / 1000) : 0;
        });
    feature.Option(
        {"SetCurWorldStartTime", category, "设置开始时间"},
        [league](int seconds) { league->SetNextWeekStart(seconds); }, [league] { return league->SecondsToNextWeek(); });
    feature.Option(
        {"RobotIndex", category, "机器人区间ID"},
        [league](int index) {
            if (const LeagueWeek week = league->CurrentWeek()) week->robotIndex = index;
        },
        [league] {
            const LeagueWeek week = league->CurrentWeek();
            return week ? week->robotIndex.Get() : -1;
        });
    feature.Option(
        {"UseRobot", category, "开关机器人"}, [league](bool isOn) { league->isUseRobot = isOn; },
        [league] { return league->isUseRobot; });
}

}

void AddStarLeague(Feature& feature) {
    RecoverCoinModel* league = &League();
    CommonLeaderBoardModel* ranks = &league->LeaderBoard();
    // Only the rank pays, after the end.
    EventSetup event(feature, *league, {.join = {league, &RecoverCoinModel::Join}, .earn = {league, [league] {
                                                                                                league->AddStar(100);
                                                                                                return ResList();
                                                                                            }}});
    event.SkinnedWindow<UIRecoverCoinMainController>(UINameConst::UIRecoverCoinMain,
                                                     [ranks] { return LeaderBoardArgs::Sample(*ranks); });
    event.SkinnedWindow<UIRecoverCoinStartController>(UINameConst::UIRecoverCoinStart);
    event.SkinnedWindow<UIRecoverCoinBuyController>(UINameConst::UIRecoverCoinBuy);
    event.SkinnedWindow<UIPopupRecoverCoinFinishController>(UINameConst::UIPopupRecoverCoinFinish);
    event.SkinnedWindow<EventNotice>(UINameConst::UIPopupRecoverCoinNewDecoArea);
    event.SkinnedWindow<EventNotice>(UINameConst::UIRecoverCoinEnd);
    feature.Add(EventViewRow{"Common/HeadIconNode", league});

    const std::string views = "Prefabs/Activity/RecoverCoin/";
    event.SkinnedEntry<StarLeagueIcon>({.key = "Dc_HomeRecoverCoin",
                                        .view = views + "DynamicHome_RecoverCoin",
                                        .open = {league, &RecoverCoinModel::OpenMain},
                                        .isShown = {league, &RecoverCoinModel::IsStart},
                                        .timeText = {league, &RecoverCoinModel::WeekTimeText}});
    event.SkinnedEntry<StarLeagueIcon>({.key = "Dc_GameRecoverCoin",
                                        .view = views + "DynamicGame_RecoverCoin",
                                        .open = {league, &RecoverCoinModel::OpenMain},
                                        .isShown = {league, &RecoverCoinModel::IsStart},
                                        .timeText = {league, &RecoverCoinModel::WeekTimeText},
                                        .tokens = {UserData::RecoverCoinStar}});
    event.PopUp(AutoPopUp{.name = "RecoverCoinModel.CanShowUnCollectRewardsUI",
                          .popAction = {ranks, &CommonLeaderBoardModel::CanShowUnCollectRewardsUI},
                          .tellsEnd = true});
    event.PopUp("RecoverCoinModel.CanShowNewNodeTipUI", {league, &RecoverCoinModel::CanShowNewNodeTipUI});
    event.PopUp("RecoverCoinModel.CanShowAllNodeFinishUI", {league, &RecoverCoinModel::CanShowAllNodeFinishUI});
    event.PopUp("RecoverCoinModel.CanShowActivityStartUI", {league, &RecoverCoinModel::CanShowActivityStartUI});
    event.PopUp("RecoverCoinModel.CanShowMainUIPerDay", {league, &RecoverCoinModel::CanShowMainUIPerDay});
    feature.Add(
        EventGuide{.event = GuidedEvent::RecoverCoin, .isRunning = {league, &RecoverCoinModel::IsStart}, .entry = [] {
                       return ActivityDynamicEntryManager::Instance().FindCreatedEntry("Dc_GameRecoverCoin");
                   }});

    feature.Provide<StarsForOrders>();
    feature.Provide<BoardUnderTheStars>();
    feature.Add(ResourceOwner{
        .ids = {UserData::RecoverCoinStar}, .get = {league, &RecoverCoinModel::GetStar}, .add = {league, Receive}});
    feature.Add(RewardExchange{{league, ExchangeLate}});
    OrderHooks::Instance().reported.Add({league, CountOrder});
    BoardHooks::Instance().screenTicked.Add({league, LightBoard});
    feature.ScriptKey("star-league", Describe);
    AddOptions(feature, event);
}

}
