// Who a player is: devices, social accounts, e-mail addresses and the tokens of the newest login. One player has one
// session; a login on another device ends the one before.
#include <algorithm>
#include <random>

#include "local/Game.h"
#include "platform/core/Log.h"
#include "platform/data/Digest.h"
#include "protocol/account.pb.h"

namespace Local {
namespace {

using namespace Protocol;

std::string RandomText(size_t length, std::string_view letters) {
    static std::random_device random;
    std::string text(length, ' ');
    for (char& letter : text) letter = letters[random() % letters.size()];
    return text;
}

// The stand-in for the social network names an account by its token: "id", or "id|name|e-mail".
struct SocialAccount {
    std::string id, name, email;
    explicit SocialAccount(const std::string& token) {
        size_t first = token.find('|'), second = first == token.npos ? token.npos : token.find('|', first + 1);
        id = token.substr(0, first);
        if (first != token.npos) name = token.substr(first + 1, second == token.npos ? token.npos : second - first - 1);
        if (second != token.npos) email = token.substr(second + 1);
    }
};

int64_t FindPlayer(Game& game, const char* select, const std::string& value) {
    auto found = game.database.Run(select, {value});
    return found.empty() ? 0 : found[0].Int(0);
}
int64_t PlayerOfFacebook(Game& game, const std::string& id) {
    return FindPlayer(game, "SELECT id FROM players WHERE facebook_id = ?", id);
}
int64_t PlayerOfApple(Game& game, const std::string& id) {
    return FindPlayer(game, "SELECT id FROM players WHERE apple_id = ?", id);
}
int64_t PlayerOfEmail(Game& game, const std::string& email) {
    return FindPlayer(game, "SELECT id FROM players WHERE email = ?", email);
}
int64_t PlayerOfDevice(Game& game, const std::string& device) {
    return FindPlayer(game, "SELECT player FROM devices WHERE device = ?", device);
}

int64_t NewPlayer(Game& game) {
    game.database.Run("INSERT INTO players (id, created) SELECT COALESCE(MAX(id), 10000000) + 1, ? FROM players",
                      {game.Now()});
    return game.database.Run("SELECT MAX(id) FROM players")[0].Int(0);
}

void BindFacebook(Game& game, int64_t player, const SocialAccount& account) {
    game.database.Run("UPDATE players SET facebook_id = ?, facebook_name = ?, facebook_email = ? WHERE id = ?",
                      {account.id, account.name, account.email, player});
}
void BindApple(Game& game, int64_t player, const std::string& id) {
    game.database.Run("UPDATE players SET apple_id = ? WHERE id = ?", {id, player});
}

// A code holds for an hour, also once it was used: the answer may have got lost.
constexpr int64_t codeLifetime = 3600 * 1000;

bool CodeFits(Game& game, const std::string& email, const std::string& code) {
    return !code.empty() && !game.database
                                 .Run("SELECT 1 FROM codes WHERE email = ? AND code = ? AND sent >= ?",
                                      {email, code, game.Now() - codeLifetime})
                                 .empty();
}

// The player whom the credentials of a login name, made anew where a first login may do that; 0 and an error else.
int64_t Identify(Game& game, const CLogin& request, ErrorCode& error) {
    if (!request.refresh_token().empty()) {
        error = REFRESH_TOKEN_EXPIRE_ERROR;
        int64_t player = FindPlayer(game, "SELECT player FROM sessions WHERE refresh = ?", request.refresh_token());
        return player ? player
                      : FindPlayer(game, "SELECT player FROM renewals WHERE refresh = ?", request.refresh_token());
    }
    if (!request.facebook_token().empty()) {
        SocialAccount account(request.facebook_token());
        error = FACEBOOK_AUTH_EXPIRE_ERROR;
        if (account.id.empty()) return 0;  // whoever has unbound their account would have that id
        int64_t player = PlayerOfFacebook(game, account.id);
        if (!player) BindFacebook(game, player = NewPlayer(game), account);
        return player;
    }
    if (!request.apple_identity_token().empty()) {
        int64_t player = PlayerOfApple(game, request.apple_identity_token());
        if (!player) BindApple(game, player = NewPlayer(game), request.apple_identity_token());
        return player;
    }
    if (!request.email().empty()) {
        error = EMAIL_VERIFY_ERROR;
        return CodeFits(game, request.email(), request.verify()) ? PlayerOfEmail(game, request.email()) : 0;
    }

    error = CHECKSUM_ERROR;
    if (request.device_id().empty() ||
        request.checksum() != Platform::Hex(Platform::Sha1(request.device_id() + game.secret)))
        return 0;
    int64_t player = PlayerOfDevice(game, request.device_id());
    if (!player) player = PlayerOfDevice(game, request.old_device_id());
    if (!player) player = NewPlayer(game);
    game.database.Run("INSERT OR REPLACE INTO devices (device, player) VALUES (?, ?)", {request.device_id(), player});
    return player;
}

ErrorCode Login(Game& game, const CLogin& request, SLogin& response) {
    ErrorCode error = SUCCESS;
    int64_t player = Identify(game, request, error);
    if (!player) return game.Fail(error, "the credentials do not fit");

    constexpr std::string_view letters = "0123456789abcdef";
    std::string token = RandomText(32, letters), refresh = RandomText(32, letters);
    game.database.Run("INSERT OR REPLACE INTO sessions (player, token, refresh, expires) VALUES (?, ?, ?, ?)",
                      {player, token, refresh, game.Now() + game.tokenLifetime});
    // The answer may get lost, so the old token renews again until the new one is used. Any other login ends it.
    game.database.Run("DELETE FROM renewals WHERE player = ?", {player});
    if (!request.refresh_token().empty())
        game.database.Run("INSERT INTO renewals (player, refresh) VALUES (?, ?)", {player, request.refresh_token()});

    auto row = game.database.Run(
        "SELECT facebook_id, facebook_name, facebook_email, apple_id, email FROM players WHERE id = ?", {player})[0];
    response.set_player_id(static_cast<uint64_t>(player));
    response.set_token(token);
    response.set_refresh_token(refresh);
    response.set_expire(static_cast<uint64_t>(game.tokenLifetime));
    response.set_timestamp(static_cast<uint64_t>(game.Now()));
    response.set_facebook_id(row.Text(0));
    response.set_facebook_name(row.Text(1));
    response.set_facebook_email(row.Text(2));
    response.set_apple_account_id(row.Text(3));
    response.set_email(row.Text(4));
    response.set_group_id(request.group_id());
    response.mutable_region()->set_country_code("US");
    return SUCCESS;
}

ErrorCode OnBindFacebook(Game& game, const CBindFacebook& request, SBindFacebook& response) {
    SocialAccount account(request.facebook_token());
    if (account.id.empty()) return FACEBOOK_AUTH_EXPIRE_ERROR;
    int64_t owner = PlayerOfFacebook(game, account.id);
    if (owner && owner != game.Player()) return FACEBOOK_ALREADY_BINDED_ERROR;
    BindFacebook(game, game.Player(), account);
    response.set_facebook_id(account.id);
    response.set_facebook_name(account.name);
    response.set_facebook_email(account.email);
    return SUCCESS;
}

ErrorCode OnBindApple(Game& game, const CBindApple& request, SBindApple& response) {
    if (request.apple_identity_token().empty()) return APPLE_ID_AUTH_EXPIRE_ERROR;
    int64_t owner = PlayerOfApple(game, request.apple_identity_token());
    if (owner && owner != game.Player()) return APPLE_ID_ALREADY_BINDED_ERROR;
    BindApple(game, game.Player(), request.apple_identity_token());
    response.set_apple_account_id(request.apple_identity_token());
    return SUCCESS;
}

ErrorCode SendCode(Game& game, const CSendEmailVerify& request, SSendEmailVerify&) {
    const std::string& email = request.email();
    size_t at = email.find('@');
    if (at == 0 || at == email.npos || email.find('.', at) == email.npos) return EMAIL_FORMAT_ERROR;
    int64_t owner = PlayerOfEmail(game, email);
    if (owner && owner != game.Player()) return EMAIL_ALREADY_BINDED_ERROR;

    constexpr int64_t codesAnHour = 5;
    game.database.Run("DELETE FROM codes WHERE sent < ?", {game.Now() - codeLifetime});
    if (game.database.Run("SELECT COUNT(*) FROM codes WHERE email = ?", {email})[0].Int(0) >= codesAnHour)
        return EMAIL_COUNT_ERROR;
    std::string code = RandomText(6, "0123456789");
    game.database.Run("INSERT INTO codes (email, code, sent) VALUES (?, ?, ?)", {email, code, game.Now()});
    Platform::Log::Warning("Mail to {0}: your code is {1}", email, code);
    return SUCCESS;
}

ErrorCode BindEmail(Game& game, const CBindEmailVerify& request, SBindEmailVerify& response) {
    if (!CodeFits(game, request.email(), request.verify())) return EMAIL_VERIFY_ERROR;
    int64_t owner = PlayerOfEmail(game, request.email());
    if (owner && owner != game.Player()) return EMAIL_ALREADY_BINDED_ERROR;
    game.database.Run("UPDATE players SET email = ? WHERE id = ?", {request.email(), game.Player()});
    response.set_email(request.email());
    return SUCCESS;
}

// The answer may get lost, so the session lives on: by it the deletion is confirmed again, and nothing else is
// answered. The number stays taken, or the next player would get it.
ErrorCode DeleteAccount(Game& game, const CDeleteAccount& request, SDeleteAccount&) {
    if (!request.confirm()) return PARAMETER_ERROR;
    for (const char* statement : {"INSERT OR REPLACE INTO deletions (player) VALUES (?)",
                                  "UPDATE players SET facebook_id = NULL, facebook_name = NULL, facebook_email = NULL, "
                                  "apple_id = NULL, email = NULL WHERE id = ?",
                                  "DELETE FROM devices WHERE player = ?", "DELETE FROM profiles WHERE player = ?"})
        game.database.Run(statement, {game.Player()});
    return SUCCESS;
}

}

void AddAccountHandlers(Game& game) {
    for (const char* statement :
         {"CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY, created INTEGER, facebook_id TEXT, "
          "facebook_name TEXT, facebook_email TEXT, apple_id TEXT, email TEXT)",
          "CREATE TABLE IF NOT EXISTS devices (device TEXT PRIMARY KEY, player INTEGER)",
          "CREATE TABLE IF NOT EXISTS sessions (player INTEGER PRIMARY KEY, token TEXT, refresh TEXT, expires INTEGER)",
          "CREATE TABLE IF NOT EXISTS renewals (player INTEGER PRIMARY KEY, refresh TEXT)",
          "CREATE TABLE IF NOT EXISTS deletions (player INTEGER PRIMARY KEY)",
          "CREATE TABLE IF NOT EXISTS codes (email TEXT, code TEXT, sent INTEGER)"})
        game.database.Run(statement);

    game.On<CLogin, SLogin>("POST", "/api/account/login", Login, Game::ForAll);
    game.On<CBindFacebook, SBindFacebook>("POST", "/api/account/facebook", OnBindFacebook);
    game.On<CUnbindFacebook, SUnbindFacebook>("POST", "/api/account/facebook/logout", [](Game& game, auto&, auto&) {
        BindFacebook(game, game.Player(), SocialAccount(""));
        return SUCCESS;
    });
    game.On<CBindApple, SBindApple>("POST", "/api/account/apple", OnBindApple);
    game.On<CUnbindApple, SUnbindApple>("POST", "/api/account/apple/logout", [](Game& game, auto&, auto&) {
        BindApple(game, game.Player(), "");
        return SUCCESS;
    });
    game.On<CSendEmailVerify, SSendEmailVerify>("POST", "/api/account/send_email_verify", SendCode);
    game.On<CBindEmailVerify, SBindEmailVerify>("POST", "/api/account/email_verify", BindEmail);
    game.On<CUnbindEmailVerify, SUnbindEmailVerify>(
        "POST", "/api/account/email_verify/logout", [](Game& game, auto&, auto&) {
            game.database.Run("UPDATE players SET email = '' WHERE id = ?", {game.Player()});
            return SUCCESS;
        });
    game.On<CBindFirebase, SBindFirebase>("POST", "/api/account/bind_firebase",
                                          [](Game&, auto&, auto&) { return SUCCESS; });
    game.On<CCheckDeleteAccount, SCheckDeleteAccount>("GET", "/api/account/check_delete",
                                                      [](Game&, auto&, auto& response) {
                                                          response.set_result(true);  // Every account may be deleted.
                                                          return SUCCESS;
                                                      });
    game.On<CDeleteAccount, SDeleteAccount>("POST", "/api/account/confirm_delete", DeleteAccount, Game::ForDeletedToo);
}

}
