// The calendar of events: the files in documents/schedule (see the README there) and the runs started by hand.
#include "local/Schedule.h"

#include <algorithm>

#include "local/Game.h"
#include "protocol/activity.pb.h"

namespace Local {
namespace {

using namespace Protocol;

constexpr uint64_t DayMs = 24 * 3600 * 1000, WeekMs = 7 * DayMs;

std::vector<ResActivity> ReadCalendar(Game& game) {
    std::vector<ResActivity> all;
    for (const std::string& name : game.DocumentsIn("schedule"))
        if (SGetResActivities file; game.Fill(name, file))
            all.insert(all.end(), file.activities().begin(), file.activities().end());
    return all;
}

// Turns times that count from Monday into this week's run.
void PlaceInWeek(ResActivity& run, uint64_t now) {
    constexpr uint64_t earliestDate = 1'000'000'000'000;
    if (run.end_time() >= earliestDate) return;
    const uint64_t monday = now - (now - 4 * DayMs) % WeekMs;  // 1970 began on a Thursday
    run.set_start_time(run.start_time() + monday);
    run.set_end_time(run.end_time() + monday);
    if (run.reward_end_time()) run.set_reward_end_time(run.reward_end_time() + monday);
    run.set_activity_id(run.activity_id() + std::to_string(monday / WeekMs));
}

ErrorCode ListRuns(Game& game, const CGetResActivities&, SGetResActivities& response) {
    const auto now = static_cast<uint64_t>(game.Now());
    std::vector<ResActivity> runs;
    if (game.database.Run("SELECT 1 FROM calendar_off").empty()) runs = ReadCalendar(game);
    for (ResActivity& run : runs) PlaceInWeek(run, now);
    for (const auto& row : game.database.Run("SELECT type, body FROM started_runs ORDER BY id")) {
        std::erase_if(runs, [&](const ResActivity& run) { return run.activity_type() == row.Text(0); });
        runs.emplace_back().ParseFromString(row.Text(1));
    }
    for (ResActivity& run : runs)
        if (std::max(run.reward_end_time(), run.end_time()) > now) *response.add_activities() = std::move(run);
    return SUCCESS;
}

}

bool StartEventRun(Game& game, const std::string& type, int64_t lengthMs) {
    std::vector<ResActivity> calendar = ReadCalendar(game);
    auto run = std::ranges::find(calendar, type, &ResActivity::activity_type);
    if (run == calendar.end()) return false;
    const auto now = static_cast<uint64_t>(game.Now());
    const uint64_t end = now + (lengthMs > 0 ? static_cast<uint64_t>(lengthMs) : run->end_time() - run->start_time());
    if (run->reward_end_time()) run->set_reward_end_time(end + run->reward_end_time() - run->end_time());
    run->set_start_time(now);
    run->set_end_time(end);

    game.database.Run("INSERT INTO started_runs (type) VALUES (?)", {type});
    const int64_t id = game.database.Run("SELECT last_insert_rowid()")[0].Int(0);
    run->set_activity_id(run->activity_id() + "-" + std::to_string(id));
    game.database.Run("UPDATE started_runs SET body = ? WHERE id = ?", {run->SerializeAsString(), id});
    return true;
}

void SwitchCalendar(Game& game, bool isOn) {
    game.database.Run("DELETE FROM started_runs");
    game.database.Run(isOn ? "DELETE FROM calendar_off" : "INSERT INTO calendar_off VALUES (1)");
}

void AddScheduleHandlers(Game& game) {
    game.database.Run(
        "CREATE TABLE IF NOT EXISTS started_runs (id INTEGER PRIMARY KEY AUTOINCREMENT, type TEXT, body BLOB DEFAULT "
        "'')");
    game.database.Run("CREATE TABLE IF NOT EXISTS calendar_off (flag INTEGER)");
    game.On<CGetResActivities, SGetResActivities>("GET", "/api/activity/res_activity", ListRuns);
}

}
