// Who has invited whom, and what the server knows of a player. A player's invite code is their id.
#include "local/Game.h"
#include "platform/core/Number.h"
#include "protocol/account.pb.h"

namespace Local {
namespace {

using namespace Protocol;

ErrorCode FinishInvite(Game& game, const CInviteFinished& request, SInviteFinished&) {
    int64_t host = Platform::ParseNumber<int64_t>(request.invite_code()).value_or(0);
    if (host == game.Player() || game.database.Run("SELECT 1 FROM players WHERE id = ?", {host}).empty())
        return game.Fail(PARAMETER_ERROR, "no other player has this invite code");
    game.database.Run("INSERT OR IGNORE INTO invites (guest, host) VALUES (?, ?)", {game.Player(), host});
    return SUCCESS;
}

ErrorCode ListInvited(Game& game, const CListInvited&, SListInvited& response) {
    for (const auto& row : game.database.Run(
             "SELECT id, facebook_id FROM invites JOIN players ON id = guest WHERE host = ?", {game.Player()})) {
        auto& invited = *response.add_invited();
        invited.set_player_id(static_cast<uint64_t>(row.Int(0)));
        invited.set_facebook_id(row.Text(1));
        invited.set_finished(1);
    }
    return SUCCESS;
}

ErrorCode DescribePlayer(Game& game, const CGetPlayerProperties&, SGetPlayerProperties& response) {
    auto row = game.database
                   .Run("SELECT created, email, facebook_id, facebook_name, facebook_email FROM players WHERE id = ?",
                        {game.Player()})
                   .at(0);
    PlayerProperties& properties = *response.mutable_player_properties();
    properties.set_player_id(std::to_string(game.Player()));
    properties.set_installed_at(static_cast<uint64_t>(row.Int(0)));
    properties.set_email(row.Text(1));
    properties.set_facebook_id(row.Text(2));
    properties.set_facebook_name(row.Text(3));
    properties.set_facebook_email(row.Text(4));
    return SUCCESS;
}

}

void AddInviteHandlers(Game& game) {
    game.database.Run("CREATE TABLE IF NOT EXISTS invites (guest INTEGER PRIMARY KEY, host INTEGER)");
    game.On<CInviteFinished, SInviteFinished>("POST", "/api/account/invite_finished", FinishInvite);
    game.On<CListInvited, SListInvited>("GET", "/api/account/list_invited", ListInvited);
    game.On<CGetPlayerProperties, SGetPlayerProperties>("GET", "/api/account/player_properties", DescribePlayer);
}

}
