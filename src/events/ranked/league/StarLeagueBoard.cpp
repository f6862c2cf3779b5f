#include "events/ranked/league/StarLeagueBoard.h"

#include "events/kit/views/EventSkins.h"
#include "events/ranked/league/RecoverCoinModel.h"
#include "events/ranked/league/StarLeagueRobots.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/leaderboard_common.pb.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

auto& SavedWeeks() {
    return SavedHome().recoverCoin->storageByWeek;
}

}

StarLeagueBoard::StarLeagueBoard()
    : CommonLeaderBoardModel({.keyWord = "RecoverCoin",
                              .reason = Protocol::ITEM_CHANGE_REASON_COINOVER_GET,
                              .finishEvent = Protocol::GAME_EVENT_COINOVER_LEADERTOP,
                              .joinsLate = true}) {}

// --- Records

LeagueWeek StarLeagueBoard::WeekOf(const LeaderBoardRecord& board) {
    for (const auto& [number, week] : SavedWeeks())
        if (week == board) return week;
    return nullptr;
}

std::vector<LeaderBoardRecord> StarLeagueBoard::Records() const {
    std::vector<LeaderBoardRecord> records;
    for (const auto& [number, week] : SavedWeeks())
        if (week) records.push_back(week);
    return records;
}

LeaderBoardRecord StarLeagueBoard::GetLeaderBoardStorage(const std::string& /*activityId*/) const {
    return League().CurrentWeek();
}

LeaderBoardRecord StarLeagueBoard::AddRecord(const std::string& /*activityId*/) {
    return SavedWeeks().GetOrAdd(League().ThisWeek().week);
}

void StarLeagueBoard::Finish(const LeaderBoardRecord& record) {
    CommonLeaderBoardModel::Finish(record);
    League().OnWeekCollected();
}

void StarLeagueBoard::DeleteRecord(const LeaderBoardRecord& record) {
    for (const auto& [number, week] : SavedWeeks().Copy())
        if (week == record) SavedWeeks().Remove(number);
}

std::string StarLeagueBoard::WindowOf(const LeaderBoardRecord& record) const {
    const LeagueWeek week = WeekOf(record);
    const std::string skin = week ? week->skinName.Get() : std::string();
    EventSkins::Use(League(), skin);
    return EventSkins::PathOf(UINameConst::UIRecoverCoinMain, skin);
}

// A saved week may lack its rewards, and the schedule need not list the league any more.
ResList StarLeagueBoard::GetRewardsByRank(const LeaderBoardRecord& record, int rank) const {
    if (!record->jsonRewardConfig.Get().empty()) return CommonLeaderBoardModel::GetRewardsByRank(record, rank);
    League().RequireSheets();
    return RewardsOfRank(Config::RecoverCoinConfigManager::Instance().RewardList, rank);
}

void StarLeagueBoard::ReportFinish(const LeaderBoardRecord& record, int rank, const ResList& rewards) const {
    GameBIManager& analytics = GameBIManager::Instance();
    const int stars = record->starCount;
    analytics.SendGameEvent(LeaderBoardFinishGameEventType(), std::to_string(rank));
    analytics.SendItemChangeEvent(UserData::RecoverCoinStar, stars, stars, {Protocol::ITEM_CHANGE_REASON_COINOVER_USE});
    analytics.SendGameEvent(Protocol::GAME_EVENT_COINOVER_LEADERBOARD,
                            std::to_string(UserData::Instance().GetRes(UserData::Coin)), std::to_string(stars));
    for (const ResData& reward : rewards)
        analytics.SendGameEvent(Protocol::GAME_EVENT_COINOVER_OFFREWARD, std::to_string(reward.id),
                                std::to_string(reward.count));
}

bool StarLeagueBoard::StaysWithPrize() const {
    return SceneFsm::Current() != StatusType::Game;
}

// --- What others see of the player, and the player of them

OrderedMap<std::string, std::string> StarLeagueBoard::UniqueArgs(const LeaderBoardRecord& record) const {
    OrderedMap<std::string, std::string> args;
    LeagueWeek week = WeekOf(record);
    if (!week) return args;
    args.Add("Week", std::to_string(week->weekId));
    args.Add("Version", "1");
    if (int group = week->playerCoinCountGroupIndex; group > 0) args.Add("CoinCountGroup", std::to_string(group));
    return args;
}

std::string StarLeagueBoard::CardOf(const LeaderBoardRecord& record) const {
    const CommonLeaderBoardPlayer::Card me = CommonLeaderBoardPlayer::Card::OfLocalPlayer(*record);
    const LeagueWeek week = WeekOf(record);
    JsonValue json;
    json.Set("StarCount", me.StarCount);
    json.Set("StarUpdateTime", me.StarUpdateTime);
    json.Set("PlayerId", me.PlayerId);
    json.Set("PlayerName", me.PlayerName);
    json.Set("AvatarIconId", me.AvatarIconId);
    json.Set("AvatarIconFrameId", me.AvatarIconFrameId);
    json.Set("CompletedTaskCount", week ? week->completedTaskCount.Get() : 0);
    json.Set("BuyTimes", week ? week->buyTimes.Get() : 0);
    json.Set("IsUpdateFinalData", false);
    return WriteJson(json);
}

void StarLeagueBoard::ShowRanking(const LeaderBoardRecord& record, const Protocol::LeaderboardListItem& list) const {
    std::vector<CommonLeaderBoardPlayer::Card> others;
    for (const Protocol::LeaderboardEntry& entry : list.leaderboard_entries()) {
        auto card = CommonLeaderBoardPlayer::Card::HandleServerRobotData(entry);
        bool isRecord = !card.IsFake && card.PlayerId != 0 && card.StarCount >= 0;
        if (isRecord) others.push_back(std::move(card));
    }
    CommonLeaderBoardUtils::SortController(record).RankByScore(others);
}

bool StarLeagueBoard::RankWithoutServer(const LeaderBoardRecord& record) const {
    LeagueWeek week = WeekOf(record);
    if (!week || week->robotList.IsEmpty()) return false;
    CommonLeaderBoardUtils::SortController(record).RankByScore(StarLeagueRobots::Advance(*week));
    return true;
}

}
