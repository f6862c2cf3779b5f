#pragma once
// The game server behind its HTTP door: finds the handler of a request by verb and path, opens and seals the bodies,
// knows who is calling. The handlers stand in Accounts.cpp, Profiles.cpp and so on; each file registers its own.
#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "local/Database.h"
#include "local/Schedule.h"
#include "platform/data/JsonValue.h"
#include "protocol/bi.pb.h"
#include "protocol/error_code.pb.h"

namespace Local {

struct Options;

struct GameRequest {
    std::string method, path, token, device, body;
    bool gzip = false;
};

struct GameAnswer {
    int status = 200;
    int error = 0;
    std::string message;  // what the error is about
    std::string body;
    bool gzip = false;
};

class Game {
public:
    explicit Game(const Options& options);

    GameAnswer Answer(const GameRequest& request);
    int64_t Now() const;

    // For the handlers, which run one at a time.
    enum Access { ForAll, ForPlayers, ForDeletedToo };  // who deleted their account may still ask whether it is gone
    template <class Request, class Response, class Handler>  // ErrorCode handler(Game&, const Request&, Response&)
    void On(const char* method, const char* path, Handler handler, Access access = ForPlayers) {
        routes[{method, path}] = {access, [this, handler](const std::string& in, std::string& out) {
                                      Request request;
                                      if (!request.ParseFromString(in)) return Protocol::PARAMETER_ERROR;
                                      Response response;
                                      Protocol::ErrorCode error = handler(*this, request, response);
                                      response.SerializeToString(&out);
                                      return error;
                                  }};
    }
    int64_t Player() const { return player; }  // who calls; 0 before a login
    const std::string& Device() const { return device; }
    std::string Document(const std::string& name);
    std::string Media(const std::string& file) const;  // the bytes of a file below the documents' folder
    Platform::JsonValue PlayersSave();                 // the caller's last upload; null before the first
    // Picks the caller's language from an object of texts by locale; English if it is missing.
    std::string InPlayersLanguage(const Platform::JsonValue& texts);
    // Reads a document that has the form of a message; false when there is none.
    bool Fill(const std::string& document, google::protobuf::Message& response);
    Protocol::ErrorCode Fail(Protocol::ErrorCode error, std::string why) { return message = std::move(why), error; }

    Database database;
    Schedule schedule;
    const std::string secret;
    std::string address;  // http://127.0.0.1:PORT
    std::atomic<int64_t> clockOffset = 0, tokenLifetime = 24 * 3600 * 1000;
    std::map<std::string, std::string> documents;  // put in at run time; they go before those of the folder
    std::vector<Protocol::BiEvent> events;
    mutable std::mutex mutex;  // held while a handler runs, and by whoever looks in from outside

private:
    struct Route {
        Access access = ForPlayers;
        std::function<Protocol::ErrorCode(const std::string& in, std::string& out)> handle;
    };
    int64_t PlayerOf(const std::string& token);
    bool IsDeleted(int64_t player);

    const std::string documentsFolder;
    int64_t (*const clock)();
    std::map<std::pair<std::string, std::string>, Route> routes;
    int64_t player = 0;
    std::string device, message;
};

// Registers the routes of all files; see Handlers.cpp.
void AddHandlers(Game& game);

}
