#pragma once
// The player's mail box: the mails that the server has listed last, and the claiming of their gifts.
//
// A gift is paid exactly once. A claim is noted in the save before it is sent, and the note is removed in the step that
// pays. If the answer is lost or the game is killed, the claim is repeated after the next list has arrived.
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "framework/Game.h"
#include "framework/Singleton.h"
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
    ResList Rewards() const;
};

class MailDataModel : public Singleton<MailDataModel> {
public:
    static constexpr const char* MAIL_READ_STATE = "MAIL_READ_STATE";
    static constexpr float REQUEST_MAIL_CD = 60;

    // Asks for the list now, and again every minute.
    void RequestMailList();
    // Drops the mails and all answers that are still on their way, because another player's save is in use.
    void Reset();
    const OrderedMap<std::string, SystemMail>& Mails() const { return m_MailDict; }

    // `callback` runs when the server has answered, after a failure too.
    void ClaimMail(const std::string& mailId, Callback<> callback = {});

    // The read flags are kept in the preferences.
    bool IsMailReaded(const std::string& id);
    void ReadMail(const std::string& id, bool value);
    bool HasNoReadMails() { return GetAnyNoReadMail() != nullptr; }  // true if there is unread mail
    const SystemMail* GetAnyNoReadMail();
    void LoadLocalMailState();
    void SaveLocalMailState();

    // These return the player's language, else English, else the mail's default text.
    static std::string GetSystemMailTitle(const SystemMail& data);
    static std::string GetSystemMailMessage(const SystemMail& data);

private:
    void OnResponseMailList(const Protocol::SListMail& response);
    void RepeatUnansweredClaims();
    void OnClaimed(const std::string& mailId);
    void EndClaim(const std::string& mailId);

    OrderedMap<std::string, SystemMail> m_MailDict;
    std::optional<OrderedMap<std::string, bool>> m_MailStateDict;
    OrderedMap<std::string, std::vector<Callback<>>> claimsInFlight;
    std::set<std::string> claimed;  // a list that was already on its way must not bring these back
    std::unique_ptr<Object> session = std::make_unique<Object>();  // owns the requests of the current player
    TimerHandle nextRequest;
};

}
