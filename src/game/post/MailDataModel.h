#pragma once
// The player's mail box: the mails that the server has listed last, and the claiming of their gifts.
//
// A gift is paid exactly once. A claim is noted in the save before it is sent, and the note is removed in the step that
// pays. If the answer is lost, or the player is logged out or killed before it, the claim is repeated after the next
// list has arrived. A gift that this version cannot pay at all waits in the note for the next one.
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "framework/Game.h"
#include "framework/Presence.h"
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"
#include "platform/data/OrderedMap.h"
#include "platform/time/Timers.h"

namespace Protocol {
class Mail;
class SListMail;
}

namespace Game {

struct SystemMail {
    std::shared_ptr<const Protocol::Mail> Mail;  // as the server listed it
    int Order = 0;                               // its position in that list

    bool Sort(const SystemMail& sMail) const { return Order < sMail.Order; }
    ResList Gifts() const;    // as the server named them
    ResList Rewards() const;  // what this version can pay of them
};

class MailDataModel : public Singleton<MailDataModel> {
public:
    static constexpr const char* MAIL_READ_STATE = "MAIL_READ_STATE";
    static constexpr float REQUEST_MAIL_CD = 60;

    // Asks for the list now, and again every minute.
    void RequestMailList();
    const OrderedMap<std::string, SystemMail>& Mails() const { return box->mails; }

    // `callback` runs when the server has answered, after a failure too. While another save may still take the place of
    // this one, the mail only leaves the list, and is claimed as soon as the saves have been compared.
    void ClaimMail(const std::string& mailId, Callback<> callback = {});
    void ClaimPostponed();  // for that moment

    // The read flags are kept in the preferences.
    bool IsMailReaded(const std::string& id);
    void ReadMail(const std::string& id, bool value);
    bool HasNoReadMails() { return GetAnyNoReadMail() != nullptr; }  // true if there is unread mail
    const SystemMail* GetAnyNoReadMail();

    // These return the player's language, else English, else the mail's default text.
    static std::string GetSystemMailTitle(const SystemMail& data);
    static std::string GetSystemMailMessage(const SystemMail& data);

private:
    void OnResponseMailList(const Protocol::SListMail& response);
    void RepeatUnansweredClaims();
    void OnClaimed(const std::string& mailId);
    void AskWhetherClaimed(const std::string& mailId, bool isGone);
    void OnWithdrawn(const std::string& mailId);
    void EndClaim(const std::string& mailId);
    void LoadLocalMailState();
    void SaveLocalMailState();

    struct Box {
        OrderedMap<std::string, SystemMail> mails;
        OrderedMap<std::string, SystemMail> postponed;
        OrderedMap<std::string, std::vector<Callback<>>> claimsInFlight;
        std::set<std::string> claimed;  // a list that was already on its way must not bring these back
    };
    OfPlayer<Box> box;
    std::optional<OrderedMap<std::string, bool>> mailStates;
    TimerHandle nextRequest;
};

}
