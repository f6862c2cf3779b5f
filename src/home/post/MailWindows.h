#pragma once
#include "game/post/MailDataModel.h"
#include "ui/windows/Window.h"

namespace Game {

// Shows one mail. Both its button and its close button claim it and wait for the gift. The back key leaves at once, and
// the gift follows.
class UIPopupMailController : public Window<SystemMail> {
public:
    static void Open(const SystemMail& mail) { UIManager::Open<UIPopupMailController>(mail); }
    static bool CanShowUI();  // opens the first unread mail; returns false if there is none

    void PrivateAwake() override;
    void OnCloseClicked() override { Claim(); }
    bool OnBack() override;

private:
    void OnOpen() override;
    void Claim();
};

// Lists the mails, and closes by itself when no unread one is left.
class UIPopupMailListController : public Window<> {
public:
    static void Open() { UIManager::Open<UIPopupMailListController>(); }

    void PrivateAwake() override;
    void OnCloseClicked() override { CloseNow(); }

private:
    void OnOpen() override { RefreshUI(); }
    void OnMailUpdated();
    void RefreshUI();
};

class UIPopupMailListCell : public Component {
public:
    void OnCreate() override;
    void RefreshUI(const SystemMail& shown);

private:
    SystemMail mail;
};

}
