// Leader boards. Players of one kind of board with the same arguments meet on boards of a certain size; robots take the
// free places and gain score over some days. Whoever quits leaves the oldest board of that kind.
#include <algorithm>

#include "local/Game.h"
#include "platform/core/Format.h"
#include "protocol/leaderboard_api.pb.h"

namespace Local {
namespace {

using namespace Protocol;

constexpr int64_t mostOnBoard = 100, day = 24 * 3600 * 1000;
constexpr int64_t firstRobot = 900'000'000;  // players have smaller ids

int64_t ScoreOf(const LeaderboardData& data) {
    return std::atoll(data.score().c_str());
}

// A robot's place in the field is drawn by its id; it reaches its score in five days.
int64_t RobotScore(int64_t id, int64_t base, int64_t age) {
    int64_t goal = std::max<int64_t>(base, 10) * (2 + id * 7919 % 40);
    return goal * std::clamp<int64_t>(age, 0, 5 * day) / (5 * day);
}

std::string RobotRecord(int64_t id, int64_t score) {
    return Platform::Format(
        R"({{"IsFake":true,"StarCount":{0},"StarUpdateTime":0,"PlayerId":{1},"PlayerName":"Robot{1}",)"
        R"("AvatarIconId":1,"AvatarIconFrameId":1,"CompletedTaskCount":0,"BuyTimes":0,"IsUpdateFinalData":false}})",
        score, id);
}

// The board that the player is on, by kind and arguments; 0 when there is none.
int64_t BoardOf(Game& game, const LeaderboardData& data) {
    auto found = game.database.Run(
        "SELECT b.id FROM boards b JOIN entries e ON e.board = b.id WHERE b.type = ? AND b.extra = ? AND e.player = ?",
        {data.leaderboard_type(), data.global_extra(), game.Player()});
    return found.empty() ? 0 : found[0].Int(0);
}

int64_t Join(Game& game, const LeaderboardData& data, int64_t size) {
    auto open = game.database.Run(
        "SELECT id FROM boards WHERE type = ? AND extra = ? AND (SELECT COUNT(*) FROM entries WHERE board = id) < ?",
        {data.leaderboard_type(), data.global_extra(), size});
    if (!open.empty()) return open[0].Int(0);
    game.database.Run("INSERT INTO boards (type, extra, created, base) VALUES (?, ?, ?, ?)",
                      {data.leaderboard_type(), data.global_extra(), game.Now(), ScoreOf(data)});
    return game.database.Run("SELECT last_insert_rowid()")[0].Int(0);
}

void Post(Game& game, int64_t board, const LeaderboardData& data) {
    game.database.Run("INSERT OR REPLACE INTO entries (board, player, score, record, updated) VALUES (?, ?, ?, ?, ?)",
                      {board, game.Player(), ScoreOf(data), data.extra(), game.Now()});
}

void Show(Game& game, int64_t board, int64_t size, LeaderboardListItem& item) {
    auto about = game.database.Run("SELECT extra, created, base FROM boards WHERE id = ?", {board})[0];
    std::string id = std::to_string(board);
    item.set_current_leaderboard_id(id);
    item.mutable_info()->set_leaderboard_id(id);
    item.mutable_info()->set_extra(about.Text(0));
    item.mutable_info()->set_created_at(static_cast<uint64_t>(about.Int(1)));

    auto& entries = *item.mutable_leaderboard_entries();
    for (const auto& row :
         game.database.Run("SELECT player, score, record, updated FROM entries WHERE board = ?", {board})) {
        LeaderboardEntry& entry = *entries.Add();
        entry.set_leaderboard_entry_id(std::to_string(row.Int(0)));
        entry.set_score(static_cast<uint64_t>(row.Int(1)));
        entry.set_extra(row.Text(2));
        entry.set_updated_at(static_cast<uint64_t>(row.Int(3)));
    }
    for (int64_t robot = firstRobot + board * mostOnBoard; entries.size() < size; robot++) {
        int64_t score = RobotScore(robot, about.Int(2), game.Now() - about.Int(1));
        LeaderboardEntry& entry = *entries.Add();
        entry.set_leaderboard_entry_id(std::to_string(robot));
        entry.set_score(static_cast<uint64_t>(score));
        entry.set_extra(RobotRecord(robot, score));
    }
    std::stable_sort(entries.begin(), entries.end(),
                     [](const auto& a, const auto& b) { return a.score() > b.score(); });
    uint64_t rank = 0;
    for (LeaderboardEntry& entry : entries) {
        entry.set_rank(++rank);
        entry.set_leaderboard_id(id);
        if (entry.leaderboard_entry_id() == std::to_string(game.Player())) *item.mutable_me() = entry;
    }
}

ErrorCode ListLeaderboards(Game& game, const CListMultipleLeaderboards& request, SListMultipleLeaderboards& response) {
    for (const LeaderboardQueryItem& query : request.query_list()) {
        int64_t size = std::clamp<int64_t>(query.count(), 1, mostOnBoard);
        int64_t board = BoardOf(game, query.update_data());
        if (!board) board = Join(game, query.update_data(), size);
        Post(game, board, query.update_data());
        Show(game, board, size, (*response.mutable_leaderboards())[query.leaderboard_type()]);
    }
    return SUCCESS;
}

ErrorCode UpdateLeaderboards(Game& game, const CUpdateMultipleLeaderboards& request, SUpdateMultipleLeaderboards&) {
    for (const LeaderboardData& data : request.data_list())
        if (int64_t board = BoardOf(game, data)) Post(game, board, data);
    return SUCCESS;
}

ErrorCode Quit(Game& game, const CQuitMultipleLeaderboards& request, SQuitMultipleLeaderboards&) {
    for (const std::string& type : request.leaderboard_type_list())
        game.database.Run(
            "DELETE FROM entries WHERE player = ?1 AND board = (SELECT MIN(b.id) FROM boards b JOIN entries e ON "
            "e.board = b.id "
            "WHERE b.type = ?2 AND e.player = ?1)",
            {game.Player(), type});
    return SUCCESS;
}

}

void AddBoardHandlers(Game& game) {
    game.database.Run(
        "CREATE TABLE IF NOT EXISTS boards (id INTEGER PRIMARY KEY, type TEXT, extra TEXT, created INTEGER, base "
        "INTEGER)");
    game.database.Run(
        "CREATE TABLE IF NOT EXISTS entries (board INTEGER, player INTEGER, score INTEGER, record TEXT, updated "
        "INTEGER, "
        "PRIMARY KEY (board, player))");
    game.On<CListMultipleLeaderboards, SListMultipleLeaderboards>("GET", "/api/leaderboard/mul", ListLeaderboards);
    game.On<CUpdateMultipleLeaderboards, SUpdateMultipleLeaderboards>("POST", "/api/leaderboard/mul",
                                                                      UpdateLeaderboards);
    game.On<CQuitMultipleLeaderboards, SQuitMultipleLeaderboards>("POST", "/api/leaderboard/mul_quit", Quit);
}

}
