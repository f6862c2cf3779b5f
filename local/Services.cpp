#include "local/Services.h"

#include <httplib.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <thread>

#include "local/Game.h"
#include "platform/core/Lockstep.h"
#include "platform/net/HttpInLockstep.h"
#include "protocol/Frame.h"
#include "protocol/mail.pb.h"
#include "protocol/profile.pb.h"

namespace Local {
namespace {

using httplib::Request;
using httplib::Response;

constexpr const char* loopback = "127.0.0.1";
constexpr std::string_view resourceRoot = "/resources/", pictureRoot = "/pictures/", videoRoot = "/videos/",
                           trackRoot = "/track/", clickRoot = "/track/click/",
                           movedRoot = "/moved/";  // leads on to the resources, as the addresses of pictures often do

// An answer that no client can make sense of, as if the line had broken.
void Refuse(Response& response) {
    response = {};
    response.status = 200;
    response.set_header("Content-Length", "broken");
}

// Bytes that end before the announced length when the fault says so.
void Write(Response& response, size_t length, int64_t cutAfter,
           std::function<std::string(size_t at, size_t most)> read) {
    if (!length) return response.set_content("", "application/octet-stream");
    size_t end = cutAfter < 0 ? length : std::min(length, static_cast<size_t>(cutAfter));
    response.set_content_provider(length, "application/octet-stream",
                                  [=](size_t at, size_t most, httplib::DataSink& sink) {
                                      std::string bytes = at < end ? read(at, std::min(most, end - at)) : "";
                                      return !bytes.empty() && sink.write(bytes.data(), bytes.size());
                                  });
}

// "bytes=FIRST-LAST"; clients may name a LAST beyond the end.
size_t RangeStart(const Request& request) {
    std::string text = request.get_header_value("Range");
    size_t start = 0, at = text.find('=');
    if (at != text.npos) std::from_chars(text.data() + at + 1, text.data() + text.size(), start);
    return start;
}

}

struct Services::Parts {
    explicit Parts(Options given) : options(std::move(given)), game(options), port(options.port) {}

    void Start() {
        server = std::make_unique<httplib::Server>();
        server->set_keep_alive_max_count(1);
        server->set_socket_options([](int socket) {
            int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
        });
        server->Get("/.*", [this](const Request& request, Response& response) { Answer(request, response); });
        server->Post("/.*", [this](const Request& request, Response& response) { Answer(request, response); });
        if (!port)
            port = server->bind_to_any_port(loopback);
        else if (!server->bind_to_port(loopback, port))
            throw std::runtime_error("port " + std::to_string(port) + " is taken");
        if (port < 0) throw std::runtime_error("the local services find no free port");
        game.address = std::string("http://") + loopback + ":" + std::to_string(port);
        thread = std::thread([server = server.get()] { server->listen_after_bind(); });
        while (!server->is_running()) std::this_thread::yield();  // before that, stop() would do nothing
    }

    void Stop() {
        if (!server) return;
        server->stop();
        thread.join();
        server.reset();
    }

    Fault TakeFault(const std::string& verb, const std::string& path) {
        std::lock_guard lock(mutex);
        std::string named = verb + " " + path;
        requests.push_back(named);
        auto found = std::find_if(faults.begin(), faults.end(), [&](const Fault& fault) {
            return path.starts_with(fault.path) || named.starts_with(fault.path);
        });
        if (found == faults.end()) return {};
        Fault fault = *found;
        if (found->times > 0 && --found->times == 0) faults.erase(found);
        return fault;
    }

    void Answer(const Request& request, Response& response) {
        bool file = request.path.starts_with(resourceRoot);
        Fault fault = TakeFault(file ? request.method : request.get_header_value("x-method"), request.path);
        bool isClientWaiting = fault.delayMs && Platform::Lockstep::IsOn();  // It counts the delay in its frames.
        if (!isClientWaiting) std::this_thread::sleep_for(std::chrono::milliseconds(fault.delayMs));
        AnswerWith(fault, file, request, response);
        if (isClientWaiting) response.headers.emplace(Platform::LateByHeader, std::to_string(fault.delayMs));
    }

    void AnswerWith(const Fault& fault, bool file, const Request& request, Response& response) {
        if (fault.refuse) return Refuse(response);
        if (fault.status) {
            response.status = fault.status;
            return;
        }
        if (request.path.starts_with(pictureRoot) || request.path.starts_with(videoRoot))
            return AnswerMedia(request, response);
        if (request.path.starts_with(trackRoot)) return AnswerTracking(request, response);
        if (request.path.starts_with(movedRoot))
            return response.set_redirect(std::string(resourceRoot) + request.path.substr(movedRoot.size()));
        file ? AnswerFile(request, fault, response) : AnswerGame(request, fault, response);
        if (fault.loseAnswer) Refuse(response);
    }

    void AnswerGame(const Request& request, const Fault& fault, Response& response) {
        GameAnswer answer;
        if (fault.error) {
            answer.error = fault.error;
            answer.message = "on purpose";
        } else {
            answer = game.Answer({.method = request.get_header_value("x-method"),
                                  .path = request.path,
                                  .token = request.get_header_value("x-token"),
                                  .device = request.get_header_value("x-device-id"),
                                  .body = request.body,
                                  .gzip = request.has_header("x-gzip")});
        }
        if (fault.damage)
            answer.body = Protocol::SealFrame("\x07 no message begins like this", options.secret, answer.gzip = false);
        response.status = answer.status;
        response.set_header("x-errno", std::to_string(answer.error));
        response.set_header("x-server-time", std::to_string(game.Now()));
        if (!answer.message.empty()) response.set_header("x-errmsg", answer.message);
        if (answer.gzip) response.set_header("x-gzip", "1");
        size_t length = answer.body.size();
        Write(response, length, fault.cutAfter,
              [body = std::move(answer.body)](size_t at, size_t most) { return body.substr(at, most); });
    }

    // The tracking links of in-house ads only count their requests. A click leads on to the store.
    static void AnswerTracking(const Request& request, Response& response) {
        response.status = 204;
        if (request.path.starts_with(clickRoot))
            response.set_redirect("market://details?id=" + request.path.substr(clickRoot.size()));
    }

    void AnswerMedia(const Request& request, Response& response) {
        std::string bytes = game.Media(request.path.substr(1));
        response.status = bytes.empty() ? 404 : 200;
        response.set_content(bytes, "application/octet-stream");
    }

    void AnswerFile(const Request& request, const Fault& fault, Response& response) {
        // The library would count the last byte of a range wrong for our clients; ranges are answered here.
        const_cast<Request&>(request).ranges.clear();

        std::string address = request.path.substr(resourceRoot.size());
        if (!std::filesystem::exists(options.resourceFolder + "/" + address))
            address = Schedule::FileAt(address, options.resourceFolder);
        std::filesystem::path name = std::filesystem::path(address).lexically_normal();
        std::filesystem::path path = options.resourceFolder / name;
        if (name.empty() || name.is_absolute() || *name.begin() == ".." || !std::filesystem::is_regular_file(path)) {
            response.status = 404;
            return;
        }
        size_t size = std::filesystem::file_size(path), start = fault.ignoreRange ? 0 : RangeStart(request);
        if (fault.claimSize >= 0) size = static_cast<size_t>(fault.claimSize);
        if (start && start >= size) {
            response.status = 416;
            return;
        }
        auto changed = std::filesystem::last_write_time(path).time_since_epoch().count();
        std::string etag = '"' + std::to_string(size) + "/" + std::to_string(changed) + '"';
        response.set_header("ETag", etag);
        if (request.get_header_value("If-None-Match") == etag) {
            response.status = 304;
            return;
        }
        response.status = start ? 206 : 200;
        auto file = std::make_shared<std::ifstream>(path, std::ios::binary);
        auto read = [=, damage = fault.damage, pieceMs = fault.pieceMs](size_t at, size_t most) {
            std::this_thread::sleep_for(std::chrono::milliseconds(pieceMs));
            std::string bytes(std::min<size_t>(most, 65536), '\0');
            file->seekg(static_cast<std::streamoff>(start + at));
            file->read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
            bytes.resize(static_cast<size_t>(file->gcount()));
            if (damage && at == 0 && !bytes.empty()) bytes[0] ^= 1;
            return bytes;
        };
        Write(response, size - start, fault.cutAfter, read);
    }

    const Options options;
    Game game;
    int port;

    std::mutex mutex;  // over what follows
    std::vector<Fault> faults;
    std::vector<std::string> requests;

    std::unique_ptr<httplib::Server> server;
    std::thread thread;
};

Services::Services(Options options) {
    if (!options.dataFolder.empty()) std::filesystem::create_directories(options.dataFolder);
    parts = std::make_unique<Parts>(std::move(options));
    parts->Start();
}
Services::~Services() {
    parts->Stop();
}

std::string Services::GameAddress() const {
    return parts->game.address;
}
std::string Services::ResourceAddress() const {
    return GameAddress() + std::string(resourceRoot);
}

void Services::SetOnline(bool online) {
    if (online == static_cast<bool>(parts->server)) return;
    online ? parts->Start() : parts->Stop();
}
void Services::Add(Fault fault) {
    std::lock_guard lock(parts->mutex);
    parts->faults.push_back(std::move(fault));
}
void Services::ClearFaults() {
    std::lock_guard lock(parts->mutex);
    parts->faults.clear();
}

void Services::SetClockOffset(int64_t ms) {
    parts->game.clockOffset = ms;
}
int64_t Services::Now() const {
    return parts->game.Now();
}
void Services::ExpireTokens() {
    std::lock_guard lock(parts->game.mutex);
    parts->game.database.Run("UPDATE sessions SET expires = 0");
}

void Services::SetDocument(const std::string& name, const std::string& json) {
    std::lock_guard lock(parts->game.mutex);
    parts->game.documents[name] = json;
}
bool Services::StartEvent(const std::string& event, int64_t lengthMs, int64_t delayMs) {
    std::lock_guard lock(parts->game.mutex);
    return parts->game.schedule.Start(event, lengthMs, delayMs);
}
bool Services::EndEvent(const std::string& event, int64_t delayMs) {
    std::lock_guard lock(parts->game.mutex);
    return parts->game.schedule.End(event, delayMs);
}
bool Services::StopEvent(const std::string& event) {
    std::lock_guard lock(parts->game.mutex);
    return parts->game.schedule.Stop(event);
}
bool Services::SetEventSheets(const std::string& event, const std::string& text) {
    std::lock_guard lock(parts->game.mutex);
    return parts->game.schedule.SetText(event, text);
}
bool Services::SpoilEvent(const std::string& event, EventFault fault) {
    std::lock_guard lock(parts->game.mutex);
    return parts->game.schedule.Spoil(event, fault);
}
std::string Services::EventType(const std::string& event) const {
    std::lock_guard lock(parts->game.mutex);
    return parts->game.schedule.TypeOf(event);
}
void Services::SetCalendar(bool isOn) {
    std::lock_guard lock(parts->game.mutex);
    parts->game.schedule.SwitchCalendar(isOn);
}
void Services::Send(uint64_t player, const Protocol::Mail& mail) {
    std::lock_guard lock(parts->game.mutex);
    parts->game.database.Run("INSERT INTO mails (id, player, body) VALUES (?, ?, ?)",
                             {mail.mail_id(), static_cast<int64_t>(player), mail.SerializeAsString()});
}
void Services::Replace(uint64_t player, const Protocol::Profile& profile) {
    std::lock_guard lock(parts->game.mutex);
    Database& database = parts->game.database;
    auto id = static_cast<int64_t>(player), version = static_cast<int64_t>(profile.version());
    // A client that knows this version would never ask for the forced copy.
    auto stored = database.Run("SELECT version FROM profiles WHERE player = ?", {id});
    if (profile.force() && !stored.empty() && stored[0].Int(0) == version) ++version;
    database.Run("INSERT OR REPLACE INTO profiles (player, json, version, force) VALUES (?, ?, ?, ?)",
                 {id, profile.json(), version, int64_t{profile.force()}});
}

uint64_t Services::AddPlayer(const std::string& facebookId, uint64_t like) {
    std::lock_guard lock(parts->game.mutex);
    Database& database = parts->game.database;
    database.Run("INSERT INTO players (id, created, facebook_id) SELECT MAX(id) + 1, MAX(created), ? FROM players",
                 {facebookId});
    int64_t player = database.Run("SELECT MAX(id) FROM players")[0].Int(0);
    database.Run(
        "INSERT INTO profiles (player, json, version, force) SELECT ?, json, version, 0 FROM profiles "
        "WHERE player = ?",
        {player, static_cast<int64_t>(like)});
    return static_cast<uint64_t>(player);
}

bool Services::Find(uint64_t player, Protocol::Profile& profile) const {
    std::lock_guard lock(parts->game.mutex);
    auto found =
        parts->game.database.Run("SELECT json, version FROM profiles WHERE player = ?", {static_cast<int64_t>(player)});
    if (found.empty()) return false;
    profile.set_json(found[0].Text(0));
    profile.set_version(static_cast<uint64_t>(found[0].Int(1)));
    return true;
}
std::vector<Protocol::BiEvent> Services::Events() const {
    std::lock_guard lock(parts->game.mutex);
    return parts->game.events;
}
std::string Services::MailedCode(const std::string& address) const {
    std::lock_guard lock(parts->game.mutex);
    auto found =
        parts->game.database.Run("SELECT code FROM codes WHERE email = ? ORDER BY rowid DESC LIMIT 1", {address});
    return found.empty() ? "" : found[0].Text(0);
}
int Services::CountRequests(const std::string& path) const {
    std::lock_guard lock(parts->mutex);
    return static_cast<int>(
        std::count_if(parts->requests.begin(), parts->requests.end(), [&](const std::string& named) {
            return named.starts_with(path) || named.substr(named.find(' ') + 1).starts_with(path);
        }));
}

}
