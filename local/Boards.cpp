// Leader boards. Players of one kind of board with the same arguments meet on boards of a certain size, and made-up
// neighbours take the free places. Whoever quits leaves the oldest board of that kind.
#include <algorithm>
#include <sstream>

#include "local/Game.h"
#include "local/Rivals.h"
#include "platform/data/Json.h"
#include "protocol/activity.pb.h"
#include "protocol/leaderboard_api.pb.h"

namespace Local {
namespace {

using namespace Protocol;

constexpr int64_t mostOnBoard = 100, day = 24 * 3600 * 1000;
constexpr int64_t firstRival = 900'000'000;  // players have smaller ids

int64_t ScoreOf(const LeaderboardData& data) {
    return std::atoll(data.score().c_str());
}

// Returns what documents/leaderboards.json says about a kind of board, or else its entry "other".
Platform::JsonValue AboutKind(Game& game, const std::string& type) {
    Platform::JsonValue kinds;
    if (!Platform::ReadJson(game.Document("leaderboards"), kinds)) return {};
    return kinds[kinds.Has(type) ? type : "other"];
}

// Returns the names in documents/neighbours.json, in the caller's language.
std::vector<std::string> Neighbours(Game& game) {
    std::vector<std::string> neighbours;
    Platform::JsonValue names;
    if (!Platform::ReadJson(game.Document("neighbours"), names)) return neighbours;
    std::istringstream list(game.InPlayersLanguage(names));
    for (std::string name; std::getline(list, name, ',');) neighbours.push_back(name);
    return neighbours;
}

// Returns the run of the event to which the board belongs, while the schedule lists it.
std::optional<ResActivity> RunOfBoard(Game& game, const LeaderboardData& data) {
    auto run = game.schedule.RunOf(AboutKind(game, data.leaderboard_type())["event"].As<std::string>());
    auto id = data.unique_args().find("ActivityId");
    return run && id != data.unique_args().end() && id->second != run->activity_id() ? std::nullopt : run;
}

// The board that the player is on, by kind and arguments; 0 when there is none.
int64_t BoardOf(Game& game, const LeaderboardData& data) {
    auto found = game.database.Run(
        "SELECT b.id FROM leader_boards b JOIN entries e ON e.board = b.id WHERE b.type = ? AND b.extra = ? AND "
        "e.player = ?",
        {data.leaderboard_type(), data.global_extra(), game.Player()});
    return found.empty() ? 0 : found[0].Int(0);
}

int64_t Join(Game& game, const LeaderboardData& data, int64_t size) {
    auto open = game.database.Run(
        "SELECT id FROM leader_boards WHERE type = ? AND extra = ? AND (SELECT COUNT(*) FROM entries WHERE board = id) "
        "< ?",
        {data.leaderboard_type(), data.global_extra(), size});
    if (!open.empty()) return open[0].Int(0);
    const std::optional<ResActivity> run = RunOfBoard(game, data);
    const int64_t start = run ? static_cast<int64_t>(run->start_time()) : game.Now();
    const int64_t length = run ? static_cast<int64_t>(run->end_time()) - start : 3 * day;
    game.database.Run(
        "INSERT INTO leader_boards (type, extra, created, base, starts, length, ends) VALUES (?, ?, ?, ?, ?, ?, ?)",
        {data.leaderboard_type(), data.global_extra(), game.Now(), ScoreOf(data), start, length, start + length});
    return game.database.Run("SELECT last_insert_rowid()")[0].Int(0);
}

void Post(Game& game, int64_t board, const LeaderboardData& data) {
    game.database.Run("INSERT OR REPLACE INTO entries (board, player, score, record, updated) VALUES (?, ?, ?, ?, ?)",
                      {board, game.Player(), ScoreOf(data), data.extra(), game.Now()});
}

void Show(Game& game, int64_t board, const LeaderboardData& data, int64_t size, LeaderboardListItem& item) {
    if (auto run = RunOfBoard(game, data))  // An operator may have moved the end.
        game.database.Run("UPDATE leader_boards SET ends = ? WHERE id = ?",
                          {static_cast<int64_t>(run->end_time()), board});
    auto about = game.database.Run("SELECT extra, created, base, starts, length, ends FROM leader_boards WHERE id = ?",
                                   {board})[0];
    std::string id = std::to_string(board);
    item.set_current_leaderboard_id(id);
    item.mutable_info()->set_leaderboard_id(id);
    item.mutable_info()->set_extra(about.Text(0));
    item.mutable_info()->set_created_at(static_cast<uint64_t>(about.Int(1)));

    std::vector<int> heads;
    auto& entries = *item.mutable_leaderboard_entries();
    for (const auto& row :
         game.database.Run("SELECT player, score, record, updated FROM entries WHERE board = ?", {board})) {
        LeaderboardEntry& entry = *entries.Add();
        entry.set_leaderboard_entry_id(std::to_string(row.Int(0)));
        entry.set_score(static_cast<uint64_t>(row.Int(1)));
        entry.set_extra(row.Text(2));
        entry.set_updated_at(static_cast<uint64_t>(row.Int(3)));
        Platform::JsonValue card;
        if (Platform::ReadJson(row.Text(2), card) && card.Has("AvatarIconId"))
            heads.push_back(card["AvatarIconId"].As<int>());
    }
    const Rivals rivals{.firstId = firstRival + board * mostOnBoard,
                        .count = size,
                        .gathered = AboutKind(game, data.leaderboard_type())["gathered"].As<int64_t>(),
                        .entryScore = about.Int(2),
                        .start = about.Int(3),
                        .length = about.Int(4),
                        .neighbours = Neighbours(game),
                        .playersHeads = heads};
    for (int64_t index = 0; entries.size() < size; ++index)
        rivals.Describe(index, std::min(game.Now(), about.Int(5)), *entries.Add());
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
    if (game.Fill("leaderboards_answer", response)) return SUCCESS;  // Tests put in an answer of their own.
    for (const LeaderboardQueryItem& query : request.query_list()) {
        int64_t size = std::clamp<int64_t>(query.count(), 1, mostOnBoard);
        int64_t board = BoardOf(game, query.update_data());
        if (!board) board = Join(game, query.update_data(), size);
        Post(game, board, query.update_data());
        Show(game, board, query.update_data(), size, (*response.mutable_leaderboards())[query.leaderboard_type()]);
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
            "DELETE FROM entries WHERE player = ?1 AND board = (SELECT MIN(b.id) FROM leader_boards b JOIN entries e "
            "ON "
            "e.board = b.id "
            "WHERE b.type = ?2 AND e.player = ?1)",
            {game.Player(), type});
    return SUCCESS;
}

}

void AddBoardHandlers(Game& game) {
    game.database.Run(
        "CREATE TABLE IF NOT EXISTS leader_boards (id INTEGER PRIMARY KEY, type TEXT, extra TEXT, created INTEGER, "
        "base "
        "INTEGER, starts INTEGER, length INTEGER, ends INTEGER)");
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
