#pragma once
// The player's conversation with support. Nothing of it is saved; the window asks for it each time it opens.
#include <string>

#include "framework/Game.h"
#include "framework/Presence.h"
#include "platform/core/Callback.h"
#include "protocol/user_complain.pb.h"

namespace Game {

class ContactUsModel : public Singleton<ContactUsModel> {
public:
    // Each request calls one of its own two callbacks.
    void GetMessageList(Callback<> resultCB, Callback<> errorCB);
    void SenMyMessage(const std::string& email, const std::string& message, Callback<> resultCB, Callback<> errorCB);
    // Reports the tapped question, and posts FAQ_QUESTION_SERVER_BACK if the server's answer has a successor.
    void SendQuestion(int id, const std::string& locale);

    static std::string GetSubscribeEmailAddress();

    OfPlayer<Protocol::SListUserComplainMessage> MessageList;
    OfPlayer<Protocol::UserComplainMessage> TempSendMessage;  // inside `resultCB`, the message that has arrived
};

}
