#pragma once
// The outside parties on this machine: the game server and the resource server, behind one port of the loopback
// device. The program `orchard-server` runs them alone; the game and the tests start them in their own process:
//
//   Local::Services services({.dataFolder = folder, .resourceFolder = published});
//   settings.apiServer = services.GameAddress();
//
// Accounts, tokens and profiles lie in a database in the data folder and survive a kill.
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Protocol {
class BiEvent;
class Mail;
class Profile;
}

namespace Local {

// Something that goes wrong on purpose, for the next `times` requests whose path begins with `path`. The verb may stand
// before it ("PUT /api/profile").
struct Fault {
    std::string path;          // empty: every request
    int times = 1;             // -1: until ClearFaults
    int delayMs = 0;           // waits before anything else
    int pieceMs = 0;           // a file comes slowly, with such a wait before each 64 KB
    bool refuse = false;       // cuts the connection; the request has no effect
    int status = 0;            // answers with this HTTP status; no effect either
    int error = 0;             // answers with this error number; no effect either
    bool loseAnswer = false;   // the request takes effect, its answer never arrives
    bool damage = false;       // spoils the body: an unreadable message, a file with another checksum
    int64_t cutAfter = -1;     // the connection breaks after so many bytes of the body
    int64_t claimSize = -1;    // a file is said to have this size
    bool ignoreRange = false;  // sends a whole file where a part was asked for
};

// What can be wrong with one event, until it is mended.
enum class EventFault {
    None,
    Dropped,      // the schedule leaves it out
    BrokenSheet,  // its configuration is no JSON
    LostFile,     // it lists a file that the resource server does not have
};

struct Options {
    std::string dataFolder;       // empty: everything is forgotten at the end
    std::string resourceFolder;   // what the asset builder published
    std::string documentsFolder;  // NAME.json is the configuration that clients ask for by that name; empty: ours
    std::string secret = "development";
    int port = 0;                  // 0: a free one
    int64_t (*clock)() = nullptr;  // UTC milliseconds, asked from any thread; null: this machine's
    bool runsCalendar = true;      // until SetCalendar says otherwise
};

class Services {
public:
    explicit Services(Options options);
    ~Services();

    std::string GameAddress() const;      // http://127.0.0.1:PORT
    std::string ResourceAddress() const;  // http://127.0.0.1:PORT/resources/

    // Off, connections are refused, as if the machine were gone. On, the same port is served again.
    void SetOnline(bool online);
    void Add(Fault fault);
    void ClearFaults();

    // The server's clock runs ahead of that of the options by so much.
    void SetClockOffset(int64_t ms);
    int64_t Now() const;
    void ExpireTokens();

    // What operators do. Player 0 stands for every player.
    void SetDocument(const std::string& name, const std::string& json);
    // Events are named by their key, the name of their file in documents/schedule, or by their type. These calls
    // return false if there is no such event.
    // Starts a new run in place of the scheduled ones; by default it lasts as long as the first of those.
    bool StartEvent(const std::string& event, int64_t lengthMs = 0, int64_t delayMs = 0);
    // These three also return false if no run of the event is listed.
    bool EndEvent(const std::string& event, int64_t delayMs = 0);            // moves the end; the reward window follows
    bool StopEvent(const std::string& event);                                // ends it by hand, without a reward window
    bool SetEventSheets(const std::string& event, const std::string& text);  // its sheets
    bool SpoilEvent(const std::string& event, EventFault fault);
    std::string EventType(const std::string& event) const;  // an unknown name comes back as it is
    void SetCalendar(bool isOn);                            // either way, the runs started by hand end
    void Send(uint64_t player, const Protocol::Mail& mail);
    void Replace(uint64_t player, const Protocol::Profile& profile);  // `force` makes the client take it unasked
    // Makes another player, who owns that social account and has got as far as `like` has by their last upload. Returns
    // the new player's id.
    uint64_t AddPlayer(const std::string& facebookId, uint64_t like);

    // What arrived.
    bool Find(uint64_t player, Protocol::Profile& profile) const;
    std::vector<Protocol::BiEvent> Events() const;
    std::string MailedCode(const std::string& address) const;  // the code last sent to that e-mail address
    int CountRequests(const std::string& path) const;          // since the start, whatever became of them

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

}
