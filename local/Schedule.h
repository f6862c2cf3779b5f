#pragma once
// The calendar of events, and what operators do to it; documents/schedule/README.md has its rules. The game server owns
// it, and every caller holds that server's mutex.
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Protocol {
class ResActivity;
class SGetResActivities;
}

namespace Local {

class Game;
struct Options;
enum class EventFault;

class Schedule {
public:
    Schedule(Game& game, const std::string& documentsFolder, const Options& options);

    // Lists one run of each event, with the bundles that were published for that version of the client.
    void List(uint64_t versionCode, Protocol::SGetResActivities& response);
    // Maps the address of an event's file to the published bundle. Any other address stays as it is.
    static std::string FileAt(const std::string& address, const std::string& resourceFolder);

    // Returns the run that is listed for an event now, if there is one.
    std::optional<Protocol::ResActivity> RunOf(const std::string& name);

    // These are described in Services.
    bool Start(const std::string& name, int64_t lengthMs, int64_t delayMs);
    bool End(const std::string& name, int64_t delayMs);
    bool Stop(const std::string& name);
    bool SetText(const std::string& name, const std::string& text);
    bool Spoil(const std::string& name, EventFault fault);
    void SwitchCalendar(bool isOn);
    std::string TypeOf(const std::string& name) const;

private:
    struct Slot {
        std::string run, subType, config;
        int64_t start = 0, length = 0, reward = 0;  // milliseconds; the start counts from that of the round
    };
    struct Event {
        std::string key, type;
        std::vector<Slot> slots;  // never empty
    };
    using FilesByKey = std::map<std::string, std::vector<std::string>>;
    struct Published {
        std::string list;  // as the asset builder wrote it
        FilesByKey files;
    };

    void ReadEvent(const std::string& folder, const std::string& file);
    const Event* Find(const std::string& name) const;
    Protocol::ResActivity MakeRun(const Event& event, const Slot& slot, int64_t start, const std::string& suffix);
    std::optional<Protocol::ResActivity> CurrentRun(const Event& event);
    Protocol::ResActivity CurrentInCalendar(const Event& event);
    static int64_t StartAfter(const Event& event, size_t slot);
    void Keep(const Event& event, const Protocol::ResActivity& run);
    const FilesByKey& PublishedFiles(uint64_t versionCode);

    Game& game;
    const std::string resourceFolder;
    bool isCalendarOn;
    std::vector<Event> events;
    std::map<uint64_t, Published> published;  // by version code
};

}
