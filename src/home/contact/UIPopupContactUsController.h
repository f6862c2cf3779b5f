#pragma once
#include <string>

#include "ui/windows/Window.h"

namespace Platform {
class InputField;
}
namespace Protocol {
class UserComplainMessage;
}

namespace Game {

struct ContactUsArgs {
    bool isPreview = false;  // shows the questions in place of the history, without asking the server
};

// The chat with support. It shows the history, newest at the bottom. After the first message that the player sends, it
// offers the frequently asked questions and answers them by itself.
class UIPopupContactUsController : public Window<ContactUsArgs> {
public:
    static constexpr int MaxInputLength = 2000;

    void PrivateAwake() override;
    void OnFrame() override;
    void ClickUIMask() override;

private:
    void OnOpen() override { ReloadUi(); }
    void ReloadUi();

    // Sending
    InputField& MessageField() const;
    InputField& EmailField() const;
    void OnTyped(const std::string& text);
    void OnClickSendButton();
    void OnSent();

    // The chat
    Node& Content() const;
    Node* NewCell(std::string_view view);
    void AddCell(const Protocol::UserComplainMessage& itemData);
    void CreateMyMessage(int faqId);
    void CreateOtherMessage(int faqId);
    void ChangeSelectQuestion(int faqId);
    void ServerBackQuestion(int faqId) { CreateOtherMessage(faqId); }
    void GotoScrollviewEnd();

    int sendMessageNumber = 1;
    int framesToScroll = 0;  // frames until the chat scrolls to its end, when new cells have their places
};

}
