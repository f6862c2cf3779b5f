#include "local/Game.h"

#include <google/protobuf/util/json_util.h>

#include <chrono>
#include <fstream>
#include <iterator>

#include "local/Services.h"
#include "platform/core/Log.h"
#include "platform/data/Field.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/data/UnknownNames.h"
#include "protocol/Frame.h"

namespace Local {

namespace Log = Platform::Log;

namespace {

// minSupportAppVer.json, which clients read by themselves. Whoever misspells a name here asks nobody to update.
struct NewestProgram {
    struct ByStore {
        Platform::Field<Platform::JsonValue> google{"google"};
    };
    Platform::Field<Platform::JsonValue> google{"google"};
    Platform::Field<ByStore> force{"force"};
};

std::string DocumentsFolder(const Options& options) {
    return options.documentsFolder.empty() ? DOCUMENTS : options.documentsFolder;
}

}

Game::Game(const Options& options)
    : database(options.dataFolder.empty() ? "" : options.dataFolder + "/server.db"),
      schedule(*this, DocumentsFolder(options), options),
      secret(options.secret),
      documentsFolder(DocumentsFolder(options)),
      clock(options.clock) {
    for (const std::string& file : Platform::Files::List(documentsFolder)) {
        if (!file.ends_with(".json")) continue;
        Platform::JsonValue value;
        if (!Platform::ReadJson(Document(file.substr(0, file.rfind('.'))), value, {.source = file}))
            Log::Warning("players get nothing from {0} until it is mended", file);
        if (file != "minSupportAppVer.json") continue;
        for (const std::string& name : Platform::FindUnknownNames(value, Platform::fieldType<NewestProgram>))
            Log::Error("{0} has {1}, which no program knows", file, name);
    }
    AddHandlers(*this);
}

int64_t Game::Now() const {
    if (clock) return clock() + clockOffset;
    auto since = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(since).count() + clockOffset;
}

GameAnswer Game::Answer(const GameRequest& request) {
    GameAnswer answer;
    auto route = routes.find({request.method, request.path});
    if (route == routes.end()) {
        Log::Warning("the game server has no {0} {1}", request.method, request.path);
        answer.status = 404;
        return answer;
    }

    std::lock_guard lock(mutex);
    message.clear();
    try {
        player = PlayerOf(request.token);
        if (route->second.access != ForAll && !player) {
            answer.error = Protocol::TOKEN_EXPIRE_ERROR;
            answer.message = "no valid token";
            return answer;
        }
        if (route->second.access == ForPlayers && IsDeleted(player)) {
            answer.error = Protocol::UNKNOWN_ERROR;
            answer.message = "the account is deleted";
            return answer;
        }
        device = request.device;
        auto opened = Protocol::OpenFrame(request.body, secret, request.gzip);
        std::string body;
        answer.error = opened ? route->second.handle(*opened, body) : Protocol::PARAMETER_ERROR;
        if (answer.error == Protocol::PARAMETER_ERROR && message.empty())
            Log::Warning("{0} {1} cannot be read: does the program have this --secret?", request.method, request.path);
        answer.gzip = body.size() > 1024;
        answer.body = Protocol::SealFrame(std::move(body), secret, answer.gzip);
    } catch (const std::exception& problem) {
        Log::Warning("{0} {1}: {2}", request.method, request.path, problem.what());
        answer = {.error = Protocol::UNKNOWN_ERROR};
        message = problem.what();
    }
    answer.message = message;
    return answer;
}

int64_t Game::PlayerOf(const std::string& token) {
    if (token.empty()) return 0;
    auto found = database.Run("SELECT player FROM sessions WHERE token = ? AND expires > ?", {token, Now()});
    if (found.empty()) return 0;
    database.Run("DELETE FROM renewals WHERE player = ?", {found[0].Int(0)});  // The answer has arrived.
    return found[0].Int(0);
}

bool Game::IsDeleted(int64_t player) {
    return !database.Run("SELECT 1 FROM deletions WHERE player = ?", {player}).empty();
}

std::string Game::Document(const std::string& name) {
    if (auto found = documents.find(name); found != documents.end()) return found->second;
    if (documentsFolder.empty() || !Platform::Files::IsPlain(name)) return "";
    std::ifstream file(documentsFolder + "/" + name + ".json", std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

std::string Game::Media(const std::string& file) const {
    if (!Platform::Files::IsPlain(file)) return "";
    std::ifstream media(documentsFolder + "/" + file, std::ios::binary);
    return {std::istreambuf_iterator<char>(media), {}};
}

Platform::JsonValue Game::PlayersSave() {
    Platform::JsonValue save;
    for (const auto& row : database.Run("SELECT json FROM profiles WHERE player = ?", {player}))
        if (!Platform::ReadJson(row.Text(0), save)) return {};
    return save;
}

std::string Game::InPlayersLanguage(const Platform::JsonValue& texts) {
    const std::string locale = PlayersSave()["StorageCommon"]["locale"].As<std::string>();
    return texts[texts.Has(locale) ? locale : "en"].As<std::string>();
}

bool Game::Fill(const std::string& document, google::protobuf::Message& response) {
    std::string json = Document(document);
    if (json.empty()) return false;
    auto state = google::protobuf::util::JsonStringToMessage(json, &response);
    if (!state.ok()) Log::Error("the server's document {0}: {1}", document, state.ToString());
    return state.ok();
}

}
