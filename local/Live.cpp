// What the server tells every player while the game runs (its clock, named configurations, groups) and what it collects
// from them. It answers from JSON documents (see Options::documentsFolder); "announcements", "abtests" and others have
// the form of the messages they answer with.
#include <algorithm>

#include "local/Game.h"
#include "protocol/abtest_api.pb.h"
#include "protocol/account.pb.h"
#include "protocol/fernhold_api.pb.h"
#include "protocol/others.pb.h"
#include "protocol/personas_api.pb.h"
#include "protocol/remote_config.pb.h"
#include "protocol/ua_platform_api.pb.h"

namespace Local {
namespace {

using namespace Protocol;

// The document is the answer; without one it is empty.
auto Answer(const char* document) {
    return [document](Game& game, auto&, auto& response) {
        game.Fill(document, response);
        return SUCCESS;
    };
}

// An announcement without a condition that is not for all reaches players from their second hour to their second day,
// so that it neither interrupts the opening nor returns for ever.
ErrorCode Announcements(Game& game, const CListAnnouncements&, SListAnnouncements& response) {
    constexpr int64_t hour = 3600 * 1000;
    game.Fill("announcements", response);
    for (Announcement& each : *response.mutable_announcement()) {
        if (each.img_url().starts_with("/")) each.set_img_url(game.address + each.img_url());
        if (!each.is_all() && each.player_condition().empty())
            each.set_player_condition("{\"createdTimeRange\":[" + std::to_string(game.Now() - 48 * hour) + "," +
                                      std::to_string(game.Now() - hour) + "]}");
    }
    return SUCCESS;
}

// A configuration that depends on the player's group is the document of its key; everybody is in group 1.
ErrorCode Segmentation(Game& game, const CGetSegmentationConfig& request, SGetSegmentationConfig& response) {
    for (const std::string& key : request.config_key()) {
        std::string json = game.Document(key);
        if (json.empty()) continue;
        if (!request.only_group_config()) (*response.mutable_config_data())[key] = json;
        (*response.mutable_group_id_data())[key] = 1;
        (*response.mutable_version_code())[key].set_android_version(1000);  // newer than anything the client has
    }
    return SUCCESS;
}

// Nobody downloads our own ads while the splitter keeps them out of play.
ErrorCode Advertisements(Game& game, const CGetAdvertisement& request, SGetAdvertisement& response) {
    if (request.ad_id().empty()) return game.Fail(PARAMETER_ERROR, "the request names no device");
    SGetAdvertisementSplitter splitter;
    game.Fill("advertisement_splitter", splitter);
    if (splitter.rate() > 0) game.Fill("advertisement", response);
    for (Advertisement& ad : *response.mutable_advertisement())
        for (std::string* link : {ad.mutable_ad_url(), ad.mutable_adjust_view_url(), ad.mutable_adjust_click_url()})
            if (link->starts_with("/")) link->insert(0, game.address);
    return SUCCESS;
}

// Tells a slip at the start. Otherwise it would wait for the first player who asks.
template <class Message>
void Check(Game& game, const char* document) {
    Message answer;
    game.Fill(document, answer);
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
    constexpr size_t remembered = 1000;
    if (game.events.size() > remembered) game.events.erase(game.events.begin(), game.events.begin() + remembered / 2);
    game.events.insert(game.events.end(), request.bi_events().begin(), request.bi_events().end());
    return SUCCESS;
}

}

void AddLiveHandlers(Game& game) {
    game.database.Run("CREATE TABLE IF NOT EXISTS personas (player INTEGER PRIMARY KEY, body BLOB)");
    Check<SListAnnouncements>(game, "announcements");
    Check<SGetABTestConfig>(game, "abtests");
    Check<SGetAdvertisement>(game, "advertisement");
    Check<SGetAdvertisementSplitter>(game, "advertisement_splitter");

    game.On<CHeartBeat, SHeartBeat>("GET", "/api/heart_beat", [](Game& game, auto&, auto& response) {
        response.set_timestamp(static_cast<uint64_t>(game.Now()));
        return SUCCESS;
    });
    game.On<CGetConfig, SGetConfig>(
        "GET", "/client_config",
        [](Game& game, auto& request, auto& response) {
            response.mutable_config()->set_json(game.Document(request.route()));
            return SUCCESS;
        },
        Game::ForAll);
    game.On<CListAnnouncements, SListAnnouncements>("GET", "/announcement", Announcements, Game::ForAll);
    game.On<CGetABTestConfig, SGetABTestConfig>("GET", "/api/abtest", Answer("abtests"));
    game.On<CGetTestGroups, SGetTestGroups>("GET", "/api/account/test_groups",
                                            [](Game&, auto& request, auto& response) {
                                                if (!request.group_id().empty())
                                                    response.add_group_ids(request.group_id());
                                                return SUCCESS;
                                            });
    game.On<CGetSegmentationConfig, SGetSegmentationConfig>("GET", "/api/segmentation_config", Segmentation);
    game.On<CGetPersonas, SGetPersonas>("GET", "/api/personas", Personas);
    game.On<CUpdatePersonas, SUpdatePersonas>("POST", "/api/personas", UpdatePersonas);
    game.On<CSendEvents, SSendEvents>("POST", "/bi", Collect, Game::ForAll);

    game.On<CReportPredictionEvent, SReportPredictionEvent>("POST", "/api/quiet_orchard_lane/prediction_event",
                                                            [](Game&, auto&, auto&) { return SUCCESS; });
    game.On<CGetPrediction, SGetPrediction>("GET", "/api/quiet_orchard_lane/prediction",
                                            [](Game& game, auto&, auto& response) {
                                                response.set_prediction(game.Document("prediction"));
                                                return SUCCESS;
                                            });
    game.On<CGetAdvertisement, SGetAdvertisement>("GET", "/api/ua/get_advertisement", Advertisements);
    game.On<CGetAdvertisementSplitter, SGetAdvertisementSplitter>("GET", "/api/ua/get_advertisement_splitter",
                                                                  Answer("advertisement_splitter"), Game::ForAll);
    game.On<CGetAdvertisementBidding, SGetAdvertisementBidding>("GET", "/api/ua/get_advertisement_bidding",
                                                                Answer("advertisement_bidding"));
    game.On<CGetAdvertisementBiddingSetting, SGetAdvertisementBiddingSetting>(
        "GET", "/api/ua/get_advertisement_bidding_setting", Answer("advertisement_bidding_setting"), Game::ForAll);
}

}
