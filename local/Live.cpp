// What the server tells every player while the game runs: its clock, named configurations, groups, the schedule of
// events; and what it collects from them. The documents it answers from are JSON texts (see Options::documentsFolder):
// "schedule", "announcements" and "abtests" have the form of SGetResActivities, SListAnnouncements, SGetABTestConfig.
#include <google/protobuf/util/json_util.h>

#include "local/Game.h"
#include "platform/core/Log.h"
#include "protocol/abtest_api.pb.h"
#include "protocol/account.pb.h"
#include "protocol/activity.pb.h"
#include "protocol/others.pb.h"
#include "protocol/personas_api.pb.h"
#include "protocol/remote_config.pb.h"

namespace Local {
namespace {

using namespace Protocol;

void Fill(Game& game, const char* document, google::protobuf::Message& response) {
    std::string json = game.Document(document);
    if (json.empty()) return;
    auto state = google::protobuf::util::JsonStringToMessage(json, &response);
    if (!state.ok()) Platform::Log::Error("the server's document {0}: {1}", document, state.ToString());
}

ErrorCode Schedule(Game& game, const CGetResActivities&, SGetResActivities& response) {
    SGetResActivities all;
    Fill(game, "schedule", all);
    for (const ResActivity& activity : all.activities())
        if (activity.reward_end_time() > static_cast<uint64_t>(game.Now()) || activity.end_time() > static_cast<uint64_t>(game.Now()))
            *response.add_activities() = activity;
    return SUCCESS;
}

// A configuration that depends on the player's group is the document of its key; everybody is in group 1.
ErrorCode Segmentation(Game& game, const CGetSegmentationConfig& request, SGetSegmentationConfig& response) {
    for (const std::string& key : request.config_key()) {
        std::string json = game.Document(key);
        if (json.empty()) continue;
        if (!request.only_group_config()) (*response.mutable_config_data())[key] = json;
        (*response.mutable_group_id_data())[key] = 1;
        (*response.mutable_version_code())[key].set_android_version(1);
    }
    return SUCCESS;
}

ErrorCode UpdatePersonas(Game& game, const CUpdatePersonas& request, SUpdatePersonas& response) {
    game.database.Run("INSERT OR REPLACE INTO personas (player, body) VALUES (?, ?)",
                      {game.Player(), request.personas().SerializeAsString()});
    *response.mutable_personas() = request.personas();
    return SUCCESS;
}

ErrorCode Personas(Game& game, const CGetPersonas&, SGetPersonas& response) {
    auto found = game.database.Run("SELECT body FROM personas WHERE player = ?", {game.Player()});
    auto* personas = response.mutable_personas();
    if (!found.empty()) personas->ParseFromString(found[0].Text(0));
    personas->set_player_id(static_cast<uint64_t>(game.Player()));
    return SUCCESS;
}

ErrorCode Collect(Game& game, const CSendEvents& request, SSendEvents&) {
    constexpr size_t remembered = 20000;
    if (game.events.size() > remembered) game.events.erase(game.events.begin(), game.events.begin() + remembered / 2);
    game.events.insert(game.events.end(), request.bi_events().begin(), request.bi_events().end());
    return SUCCESS;
}

}

void AddLiveHandlers(Game& game) {
    game.database.Run("CREATE TABLE IF NOT EXISTS personas (player INTEGER PRIMARY KEY, body BLOB)");

    game.On<CHeartBeat, SHeartBeat>("GET", "/api/heart_beat", [](Game& game, auto&, auto& response) {
        response.set_timestamp(static_cast<uint64_t>(game.Now()));
        return SUCCESS;
    });
    game.On<CGetConfig, SGetConfig>("GET", "/client_config", [](Game& game, auto& request, auto& response) {
        response.mutable_config()->set_json(game.Document(request.route()));
        return SUCCESS;
    }, Game::ForAll);
    game.On<CListAnnouncements, SListAnnouncements>("GET", "/announcement", [](Game& game, auto&, auto& response) {
        Fill(game, "announcements", response);
        return SUCCESS;
    }, Game::ForAll);
    game.On<CGetABTestConfig, SGetABTestConfig>("GET", "/api/abtest", [](Game& game, auto&, auto& response) {
        Fill(game, "abtests", response);
        return SUCCESS;
    });
    game.On<CGetTestGroups, SGetTestGroups>("GET", "/api/account/test_groups", [](Game&, auto& request, auto& response) {
        if (!request.group_id().empty()) response.add_group_ids(request.group_id());
        return SUCCESS;
    });
    game.On<CGetResActivities, SGetResActivities>("GET", "/api/activity/res_activity", Schedule);
    game.On<CGetSegmentationConfig, SGetSegmentationConfig>("GET", "/api/segmentation_config", Segmentation);
    game.On<CGetPersonas, SGetPersonas>("GET", "/api/personas", Personas);
    game.On<CUpdatePersonas, SUpdatePersonas>("POST", "/api/personas", UpdatePersonas);
    game.On<CSendEvents, SSendEvents>("POST", "/bi", Collect, Game::ForAll);
}

}
