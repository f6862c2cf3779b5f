// The mail box and the letters to support. A claimed mail leaves the list; claiming it again is answered like the
// first time, for the first answer may have got lost. Everybody gets the mails that the document "mails" had at the
// server's start, each as many seconds after their first login as its "validTime" says. The document "mail_places"
// names those that speak of a place of the lane, and so wait until the player has mended it. Support answers each
// letter with the document "support_reply".
#include <set>

#include "local/Game.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "protocol/mail.pb.h"
#include "protocol/user_complain.pb.h"

namespace Local {
namespace {

using namespace Protocol;

constexpr int paidFor = 2;  // the status of a place or piece, like all that are higher

bool HasMended(const Platform::JsonValue& save, int place) {
    constexpr int placesInArea = 1000;
    const std::string area = std::to_string(place / placesInArea), id = std::to_string(place);
    for (const auto& stage : save["StorageDecoration"]["worldMap"]["1"]["areasData"][area]["stagesData"])
        if (stage.value["nodesData"][id]["status"].As<int>() >= paidFor) return true;
    return false;
}

// Whoever lives in rooms gets such a letter after this piece of furniture.
bool HasFurnished(const Platform::JsonValue& save, int piece) {
    constexpr int piecesInRoom = 100;
    const auto& room = save["StorageHome"]["roomData"][std::to_string(piece / piecesInRoom)];
    return room["roomNodes"][std::to_string(piece)]["status"].As<int>() >= paidFor;
}

ErrorCode List(Game& game, const CListMail&, SListMail& response) {
    auto rows = game.database.Run(
        "SELECT body FROM mails WHERE player IN (0, ?1) AND id NOT IN (SELECT mail FROM claims WHERE player = ?1) "
        "ORDER BY rowid",
        {game.Player()});
    const int64_t since = game.database.Run("SELECT created FROM players WHERE id = ?", {game.Player()})[0].Int(0);
    Platform::JsonValue places;
    if (!Platform::ReadJson(game.Document("mail_places"), places)) places = {};
    const Platform::JsonValue save = game.PlayersSave();
    for (const auto& row : rows) {
        Mail mail;
        mail.ParseFromString(row.Text(0));
        constexpr int64_t second = 1000;
        const Platform::JsonValue& speaksOf = places[mail.mail_id()];
        if (game.Now() >= since + static_cast<int64_t>(mail.validtime()) * second &&
            (speaksOf.IsNull() || HasMended(save, speaksOf["place"].As<int>()) ||
             HasFurnished(save, speaksOf["piece"].As<int>())))
            *response.add_mails() = mail;
    }
    response.set_server_time(static_cast<uint64_t>(game.Now()));
    return SUCCESS;
}

bool IsClaimed(Game& game, const std::string& mail) {
    return !game.database.Run("SELECT 1 FROM claims WHERE mail = ? AND player = ?", {mail, game.Player()}).empty();
}

// Whoever has claimed a mail that was taken back since may still ask again.
ErrorCode Claim(Game& game, const CClaimMail& request, SClaimMail& response) {
    if (!IsClaimed(game, request.mail_id()) &&
        game.database.Run("SELECT 1 FROM mails WHERE id = ? AND player IN (0, ?)", {request.mail_id(), game.Player()})
            .empty())
        return game.Fail(HOME_NO_MAIL_ERROR, "no such mail");
    game.database.Run("INSERT OR IGNORE INTO claims (mail, player) VALUES (?, ?)", {request.mail_id(), game.Player()});
    response.set_mail_id(request.mail_id());
    return SUCCESS;
}

// A copied entry that keeps its old id would take the place of the other, and nobody who has claimed that would see it.
bool HaveOwnIds(const SListMail& list) {
    std::set<std::string> ids;
    for (const Mail& mail : list.mails()) {
        if (!mail.mail_id().empty() && ids.insert(mail.mail_id()).second) continue;
        Platform::Log::Error("mails.json is refused: entry {0} has the mail_id '{1}', which is empty or taken",
                             ids.size() + 1, mail.mail_id());
        return false;
    }
    return true;
}

void KeepLetter(Game& game, UserComplainMessage message) {
    message.set_player_id(static_cast<uint64_t>(game.Player()));
    message.set_created_at(static_cast<uint64_t>(game.Now()));
    game.database.Run("INSERT INTO complaints (player, body) VALUES (?, ?)",
                      {game.Player(), message.SerializeAsString()});
}

ErrorCode Complain(Game& game, const CSendUserComplainMessage& request, SSendUserComplainMessage&) {
    KeepLetter(game, request.message());
    Platform::JsonValue texts;
    if (std::string json = game.Document("support_reply"); !json.empty() && Platform::ReadJson(json, texts)) {
        UserComplainMessage reply;
        reply.set_message_type(UserComplainMessage::REPLY);
        reply.set_message(game.InPlayersLanguage(texts));
        KeepLetter(game, reply);
    }
    return SUCCESS;
}

ErrorCode ListComplaints(Game& game, const CListUserComplainMessage&, SListUserComplainMessage& response) {
    for (const auto& row :
         game.database.Run("SELECT body FROM complaints WHERE player = ? ORDER BY rowid", {game.Player()}))
        response.add_messages()->ParseFromString(row.Text(0));
    return SUCCESS;
}

}

void AddMailHandlers(Game& game) {
    game.database.Run("CREATE TABLE IF NOT EXISTS mails (id TEXT PRIMARY KEY, player INTEGER, body BLOB)");
    game.database.Run("CREATE TABLE IF NOT EXISTS claims (mail TEXT, player INTEGER, PRIMARY KEY (mail, player))");
    game.database.Run("CREATE TABLE IF NOT EXISTS complaints (player INTEGER, body BLOB)");
    SListMail forEverybody;
    if (game.Fill("mails", forEverybody) && HaveOwnIds(forEverybody)) {
        game.database.Run("DELETE FROM mails WHERE player = 0");
        for (const Mail& mail : forEverybody.mails())
            game.database.Run("INSERT OR REPLACE INTO mails (id, player, body) VALUES (?, 0, ?)",
                              {mail.mail_id(), mail.SerializeAsString()});
    }

    game.On<CListMail, SListMail>("GET", "/api/mail", List);
    game.On<CClaimMail, SClaimMail>("POST", "/api/mail/claim", Claim);
    game.On<CCheckClaimMail, SCheckClaimMail>("POST", "/api/mail/check_claim",
                                              [](Game& game, auto& request, auto& response) {
                                                  response.set_mail_id(request.mail_id());
                                                  response.set_is_claimed(IsClaimed(game, request.mail_id()));
                                                  return SUCCESS;
                                              });
    game.On<CCheckClaimMails, SCheckClaimMails>(
        "POST", "/api/mail/mul_check_claim", [](Game& game, auto& request, auto& response) {
            for (const std::string& mail : request.mail_ids())
                (*response.mutable_check_result())[mail] = IsClaimed(game, mail);
            return SUCCESS;
        });
    game.On<CSendUserComplainMessage, SSendUserComplainMessage>("POST", "/api/user_complain", Complain);
    game.On<CListUserComplainMessage, SListUserComplainMessage>("GET", "/api/user_complain", ListComplaints);
    game.On<CAutoSendUserComplainMessage, SAutoSendUserComplainMessage>("POST", "/api/user_complain/auto",
                                                                        [](Game&, auto& request, auto& response) {
                                                                            response.set_id(request.id());
                                                                            return SUCCESS;
                                                                        });
}

}
