#include "local/Schedule.h"

#include <algorithm>
#include <filesystem>

#include "local/Game.h"
#include "local/Services.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "protocol/activity.pb.h"

namespace Local {
namespace {

using namespace Protocol;
using Platform::Files;

constexpr int64_t HourMs = 3600 * 1000, DayMs = 24 * HourMs, RoundMs = 28 * DayMs;
constexpr int64_t FirstRoundStart = 4 * DayMs;  // Monday, 5 January 1970
constexpr int64_t ClockSlackMs = 1000;          // A client's idea of the server's time lags by the answer's way.

std::vector<std::string> SplitAt(char separator, const std::string& text) {
    std::vector<std::string> pieces(1);
    for (char letter : text)
        if (letter == separator)
            pieces.emplace_back();
        else
            pieces.back() += letter;
    return pieces;
}

// Returns the rows of a tab-separated text, each as its cells by column name.
std::vector<std::map<std::string, std::string>> ReadRows(const std::string& text) {
    std::vector<std::map<std::string, std::string>> rows;
    std::vector<std::string> columns;
    for (const std::string& line : SplitAt('\n', text)) {
        if (line.empty() || line[0] == '#') continue;
        std::vector<std::string> cells = SplitAt('\t', line);
        if (columns.empty()) {
            columns = std::move(cells);
            continue;
        }
        auto& row = rows.emplace_back();
        for (size_t i = 0; i < std::min(cells.size(), columns.size()); ++i) row[columns[i]] = cells[i];
    }
    return rows;
}

// prefabs/activity/pigbox.ab becomes prefabs_activity_pigbox_TAG_MD5.ab. The tag changes with the content.
std::string EntryName(std::string bundle, const std::string& md5) {
    if (bundle.find('_') != bundle.npos) Platform::Log::Error("the event bundle {0} has an underscore", bundle);
    std::ranges::replace(bundle, '/', '_');
    return Platform::Format("{0}_{1}_{2}.ab", bundle.substr(0, bundle.rfind('.')), md5.substr(0, 8), md5);
}

uint64_t VersionOf(const CGetResActivities& request) {
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wdeprecated-declarations"  // Every client still sends it.
    return request.version();
#pragma GCC diagnostic pop
}

// Some sheets hold dates. They are written into each run, as {start} and {end} in milliseconds; {week} is a number that
// no run with another start has.
void WriteDates(ResActivity& run) {
    constexpr uint64_t minuteMs = 60'000;
    std::string config = run.config();
    const std::pair<std::string_view, uint64_t> dates[] = {
        {"{start}", run.start_time()}, {"{end}", run.end_time()}, {"{week}", run.start_time() / minuteMs}};
    for (const auto& [name, value] : dates)
        for (size_t at = 0; (at = config.find(name, at)) != config.npos;)
            config.replace(at, name.size(), std::to_string(value));
    run.set_config(config);
}

// Our own calendar has every event that the game knows. A server that runs far from its sources does without it.
void CheckName(const std::string& file, const std::string& type) {
    const std::string ours = DOCUMENTS "/schedule";
    if (!std::filesystem::exists(ours)) return;
    auto rows = ReadRows(Files::Read(Files::Join(ours, file)).value_or(""));
    if (rows.empty())
        Platform::Log::Error("schedule/{0}: the game has no event of that name", file);
    else if (rows[0]["type"] != type)
        Platform::Log::Error("schedule/{0}: the game knows this event by the type {1}, not {2}", file, rows[0]["type"],
                             type);
}

void MoveEnd(ResActivity& run, int64_t end) {
    run.set_reward_end_time(static_cast<uint64_t>(end) + run.reward_end_time() - run.end_time());
    run.set_end_time(static_cast<uint64_t>(end));
}

}

Schedule::Schedule(Game& game, const std::string& documentsFolder, const Options& options)
    : game(game), resourceFolder(options.resourceFolder), isCalendarOn(options.runsCalendar) {
    game.database.Run(
        "CREATE TABLE IF NOT EXISTS event_runs (id INTEGER PRIMARY KEY AUTOINCREMENT, key TEXT UNIQUE, body BLOB)");
    game.database.Run("CREATE TABLE IF NOT EXISTS event_faults (key TEXT PRIMARY KEY, fault INTEGER)");
    game.database.Run("CREATE TABLE IF NOT EXISTS calendar (id INTEGER PRIMARY KEY, is_on INTEGER)");
    for (const auto& row : game.database.Run("SELECT is_on FROM calendar")) isCalendarOn = row.Int(0) != 0;

    const std::string folder = Files::Join(documentsFolder, "schedule");
    for (const std::string& file : Files::List(folder))
        if (file.ends_with(".tsv")) ReadEvent(folder, file);
    for (const std::string& file : Files::List(folder)) {
        auto isFor = [&file](const Event& event) {
            return std::ranges::count(event.slots, file, [](const Slot& slot) { return slot.config + ".json"; }) > 0;
        };
        if (file.ends_with(".json") && std::ranges::none_of(events, isFor))
            Platform::Log::Error("schedule/{0}: no run has a configuration of that name", file);
    }
}

void Schedule::ReadEvent(const std::string& folder, const std::string& file) {
    Event event{.key = file.substr(0, file.rfind('.'))};
    for (auto& row : ReadRows(Files::Read(Files::Join(folder, file)).value_or(""))) {
        auto refuse = [&](const char* problem) {
            Platform::Log::Error("schedule/{0}: the run '{1}' is left out: {2}", file, row["run"], problem);
        };
        auto number = [&row](const char* column) {
            return row[column].empty() ? 0 : Platform::ParseNumber<int64_t>(row[column]).value_or(-1);
        };
        if (row["run"].empty() || number("day") < 1 || row["length_h"].empty() || number("length_h") < 0 ||
            number("hour") < 0 || number("reward_h") < 0) {
            refuse("it needs a number, a day and a length, and all of them whole");
            continue;
        }
        auto hasThatNumber = [&row](const Event& each) {
            return std::ranges::count(each.slots, row["run"], &Slot::run) > 0;
        };
        if (hasThatNumber(event)) {
            refuse("another run has that number");
            continue;
        }
        if (std::ranges::any_of(events, hasThatNumber))  // Which of the two is the slip?
            Platform::Log::Error("schedule/{0}: another event has a run '{1}' too", file, row["run"]);
        if (!event.type.empty() && row["type"] != event.type) {
            refuse("its type differs from that of the runs above");
            continue;
        }
        if (number("day") > RoundMs / DayMs || number("hour") >= DayMs / HourMs)
            Platform::Log::Error(
                "schedule/{0}: the run '{1}' begins on day {2} at {3}:00, which is no time of the round", file,
                row["run"], row["day"], row["hour"]);
        event.type = row["type"];
        event.slots.push_back({.run = row["run"],
                               .subType = row["sub_type"],
                               .config = row["config"].empty() ? event.key : row["config"],
                               .start = (number("day") - 1) * DayMs + number("hour") * HourMs,
                               .length = number("length_h") * HourMs,
                               .reward = number("reward_h") * HourMs});
    }
    std::ranges::sort(event.slots, {}, &Slot::start);
    for (size_t i = 0; i < event.slots.size(); ++i) {
        const Slot &slot = event.slots[i], &next = event.slots[(i + 1) % event.slots.size()];
        if (slot.start + slot.length + slot.reward > StartAfter(event, i))
            Platform::Log::Error("schedule/{0}: the run '{1}' has not ended when '{2}' begins, so that one starts late",
                                 file, slot.run, next.run);
    }
    if (event.slots.empty()) return;
    CheckName(file, event.type);
    events.push_back(std::move(event));
}

const Schedule::Event* Schedule::Find(const std::string& name) const {
    auto found =
        std::ranges::find_if(events, [&](const Event& event) { return event.key == name || event.type == name; });
    return found == events.end() || name.empty() ? nullptr : &*found;
}

std::string Schedule::TypeOf(const std::string& name) const {
    const Event* event = Find(name);
    return event ? event->type : name;
}

// ---- What clients get

ResActivity Schedule::MakeRun(const Event& event, const Slot& slot, int64_t start, const std::string& suffix) {
    ResActivity run;
    run.set_activity_id(slot.run + "-" + suffix);
    run.set_activity_type(event.type);
    run.set_activity_sub_type(slot.subType);
    run.set_start_time(static_cast<uint64_t>(start));
    run.set_end_time(static_cast<uint64_t>(start + slot.length));
    run.set_reward_end_time(static_cast<uint64_t>(start + slot.length + slot.reward));
    run.set_config(game.Document("schedule/" + slot.config));
    return run;
}

// Runs reach over the end of a round, so the search begins with the round before. A run stays listed until an hour
// before the next one begins, so that every client hears of its end, and goes on if an operator prolongs it.
ResActivity Schedule::CurrentInCalendar(const Event& event) {
    const int64_t now = game.Now();
    for (int64_t round = (now - FirstRoundStart) / RoundMs - 1;; ++round)
        for (size_t i = 0; i < event.slots.size(); ++i) {
            const Slot& slot = event.slots[i];
            const int64_t roundStart = FirstRoundStart + round * RoundMs, start = roundStart + slot.start;
            if (std::max(start + slot.length + slot.reward, roundStart + StartAfter(event, i) - HourMs) > now)
                return MakeRun(event, slot, start, std::to_string(round));
        }
}

// Returns when the run after that one begins, perhaps in the next round.
int64_t Schedule::StartAfter(const Event& event, size_t slot) {
    return slot + 1 < event.slots.size() ? event.slots[slot + 1].start : event.slots[0].start + RoundMs;
}

// A run that an operator has touched stays listed until the calendar has one that begins after it, so that every
// client hears of its end.
std::optional<ResActivity> Schedule::CurrentRun(const Event& event) {
    std::optional<ResActivity> scheduled;
    if (isCalendarOn) scheduled = CurrentInCalendar(event);
    for (const auto& row : game.database.Run("SELECT body FROM event_runs WHERE key = ?", {event.key})) {
        ResActivity kept;
        kept.ParseFromString(row.Text(0));
        const auto now = static_cast<uint64_t>(game.Now());
        const bool isReplaced =
            scheduled && kept.reward_end_time() < scheduled->start_time() && scheduled->start_time() <= now;
        if (!isReplaced) return kept;
    }
    return scheduled;
}

std::optional<ResActivity> Schedule::RunOf(const std::string& name) {
    const Event* event = Find(name);
    return event ? CurrentRun(*event) : std::nullopt;
}

void Schedule::List(uint64_t versionCode, SGetResActivities& response) {
    std::map<std::string, EventFault> faults;
    for (const auto& row : game.database.Run("SELECT key, fault FROM event_faults"))
        faults[row.Text(0)] = static_cast<EventFault>(row.Int(1));

    const FilesByKey& files = PublishedFiles(versionCode);
    for (const Event& event : events) {
        std::optional<ResActivity> run = CurrentRun(event);
        const EventFault fault = faults[event.key];
        if (!run || fault == EventFault::Dropped) continue;
        if (auto own = files.find(event.key); own != files.end())
            run->mutable_resource_path()->Add(own->second.begin(), own->second.end());
        if (fault == EventFault::LostFile)
            run->add_resource_path(EntryName("prefabs/activity/lost.ab", std::string(32, '0')));
        WriteDates(*run);
        if (fault == EventFault::BrokenSheet) run->set_config(R"({"sheet": [{"id": )");
        *response.add_activities() = std::move(*run);
    }
}

// The asset builder lists the bundles of each event as a group of its own. It may publish while the server runs.
const Schedule::FilesByKey& Schedule::PublishedFiles(uint64_t versionCode) {
    constexpr std::string_view eventGroup = "Event-";
    auto& [text, files] = published[versionCode];
    auto now = Files::Read(Platform::Format("{0}/android/Version.{1}.txt", resourceFolder, versionCode)).value_or("");
    if (now == text) return files;
    text = std::move(now);
    files.clear();
    Platform::JsonValue list;
    if (!Platform::ReadJson(text, list)) return files;
    for (const auto& [group, about] : list["ResGroups"])
        if (group.starts_with(eventGroup))
            for (const auto& [bundle, info] : about["AssetBundles"])
                files[group.substr(eventGroup.size())].push_back(EntryName(bundle, info["Md5"].As<std::string>()));
    return files;
}

// An older program has a list of its own, and a running game the one from before the last publication. So the file is
// the one with the digest that the entry names, whichever publication it came with.
std::string Schedule::FileAt(const std::string& address, const std::string& resourceFolder) {
    const std::vector<std::string> path = SplitAt('/', address);  // android/activities/RUN/ENTRY
    if (path.size() != 4 || path[0] != "android" || path[1] != "activities") return address;
    const std::vector<std::string> pieces = SplitAt('_', path[3]);
    std::string bundle = pieces[0];
    for (size_t i = 1; i + 2 < pieces.size(); ++i) bundle += "/" + pieces[i];
    bundle += ".ab";
    std::error_code missing;
    for (const auto& version : std::filesystem::directory_iterator(Files::Join(resourceFolder, "android"), missing)) {
        const auto digest = Platform::Md5OfFile(version.path() / bundle);
        if (digest && Platform::Hex(*digest) + ".ab" == pieces.back())
            return Files::Join("android", (version.path().filename() / bundle).string());
    }
    return address;
}

// ---- What operators do

void Schedule::Keep(const Event& event, const ResActivity& run) {
    game.database.Run("INSERT OR REPLACE INTO event_runs (key, body) VALUES (?, ?)",
                      {event.key, run.SerializeAsString()});
}

bool Schedule::Start(const std::string& name, int64_t lengthMs, int64_t delayMs) {
    const Event* event = Find(name);
    if (!event) return false;
    // The table counts its rows for ever, so no id comes twice.
    const auto counted = game.database.Run("SELECT seq FROM sqlite_sequence WHERE name = 'event_runs'");
    const std::string suffix = Platform::Format("hand{0}", counted.empty() ? 1 : counted[0].Int(0) + 1);
    const int64_t start = game.Now() + (delayMs > 0 ? delayMs : -ClockSlackMs);
    ResActivity run = MakeRun(*event, event->slots.front(), start, suffix);
    if (lengthMs > 0) MoveEnd(run, start + lengthMs);
    Keep(*event, run);
    return true;
}

bool Schedule::End(const std::string& name, int64_t delayMs) {
    std::optional<ResActivity> run = RunOf(name);
    if (!run) return false;
    MoveEnd(*run, game.Now() + (delayMs != 0 ? delayMs : -ClockSlackMs));
    if (delayMs >= 0) run->set_start_time(std::min(run->start_time(), run->end_time()));
    Keep(*Find(name), *run);
    return true;
}

bool Schedule::Stop(const std::string& name) {
    std::optional<ResActivity> run = RunOf(name);
    if (!run) return false;
    run->set_manual_end(true);
    Keep(*Find(name), *run);
    return true;
}

bool Schedule::SetText(const std::string& name, const std::string& text) {
    std::optional<ResActivity> run = RunOf(name);
    if (!run) return false;
    run->set_config(text);
    MoveEnd(*run, static_cast<int64_t>(run->end_time()) + 1);  // Running games take a text only with new times.
    Keep(*Find(name), *run);
    return true;
}

bool Schedule::Spoil(const std::string& name, EventFault fault) {
    const Event* event = Find(name);
    if (event)
        game.database.Run("INSERT OR REPLACE INTO event_faults VALUES (?, ?)",
                          {event->key, static_cast<int64_t>(fault)});
    return event != nullptr;
}

void Schedule::SwitchCalendar(bool isOn) {
    isCalendarOn = isOn;
    game.database.Run("DELETE FROM event_runs");
    game.database.Run("INSERT OR REPLACE INTO calendar VALUES (1, ?)", {int64_t{isOn}});
}

void AddScheduleHandlers(Game& game) {
    game.On<CGetResActivities, SGetResActivities>(
        "GET", "/api/activity/res_activity",
        [](Game& server, const CGetResActivities& request, SGetResActivities& response) {
            server.schedule.List(VersionOf(request), response);
            return SUCCESS;
        });
}

}
