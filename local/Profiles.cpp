// The server's copy of a player's save. A client may replace it only when it knows the version that lies here;
// otherwise it gets that copy back with the refusal.
#include "local/Game.h"
#include "protocol/profile.pb.h"

namespace Local {
namespace {

using namespace Protocol;

bool Load(Game& game, Profile& profile) {
    auto found = game.database.Run("SELECT json, version, force FROM profiles WHERE player = ?", {game.Player()});
    if (found.empty()) return false;
    profile.set_json(found[0].Text(0));
    profile.set_version(static_cast<uint64_t>(found[0].Int(1)));
    profile.set_force(found[0].Int(2) != 0);
    return true;
}

void Store(Game& game, const Profile& profile) {
    game.database.Run("INSERT OR REPLACE INTO profiles (player, json, version, force) VALUES (?, ?, ?, 0)",
                      {game.Player(), profile.json(), static_cast<int64_t>(profile.version())});
}

ErrorCode Get(Game& game, const CGetProfile& request, SGetProfile& response) {
    Profile stored;
    if (!Load(game, stored)) return PROFILE_NOT_EXISTS_ERROR;
    bool known = stored.version() == request.old_version();
    *response.mutable_profile() = std::move(stored);
    return known ? SUCCESS : PROFILE_VERSION_CONFLICTION_ERROR;
}

ErrorCode Create(Game& game, const CCreateProfile& request, SCreateProfile&) {
    Profile stored;
    // The same copy once more means that our first answer got lost.
    bool again = Load(game, stored) && stored.json() == request.profile().json();
    if (!again && !stored.json().empty()) return PROFILE_EXISTS_ERROR;
    Store(game, request.profile());
    return SUCCESS;
}

ErrorCode Update(Game& game, const CUpdateProfile& request, SUpdateProfile& response) {
    Profile stored;
    if (!Load(game, stored)) return PROFILE_NOT_EXISTS_ERROR;
    if (stored.version() != request.old_version()) {
        *response.mutable_profile() = std::move(stored);
        return PROFILE_VERSION_CONFLICTION_ERROR;
    }
    Store(game, request.profile());
    response.mutable_profile()->set_version(request.profile().version());
    return SUCCESS;
}

}

void AddProfileHandlers(Game& game) {
    game.database.Run(
        "CREATE TABLE IF NOT EXISTS profiles (player INTEGER PRIMARY KEY, json TEXT, version INTEGER, force INTEGER)");
    game.On<CGetProfile, SGetProfile>("GET", "/api/profile", Get, Game::ForDeletedToo);
    game.On<CCreateProfile, SCreateProfile>("POST", "/api/profile", Create);
    game.On<CUpdateProfile, SUpdateProfile>("PUT", "/api/profile", Update);
}

}
