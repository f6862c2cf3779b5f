#pragma once
// The steps of the window that binds an e-mail address. Each sits on a panel of the view, and the window shows one.
#include <string>
#include <string_view>

#include "home/account/UIPopupBindEmailController.h"

namespace Game {

class BindEmailPanel : public Component {
public:
    void Init(UIPopupBindEmailController& window);
    virtual void OnClose();  // handles the close button and the back key; closes the window by default

protected:
    virtual void Bind() = 0;
    void OnTap(std::string_view button, ClickAction action);

    Ref<UIPopupBindEmailController> parentWindow;
};

class UIPopupBindEmail_ShowReward : public BindEmailPanel {
    void Bind() override;
};

class UIPopupBindEmail_Eighteen : public BindEmailPanel {
    void Bind() override;
};

// What the two steps with a text field share: an agreement that unlocks the button, and a line for errors.
class BindEmailForm : public BindEmailPanel {
public:
    void OnClose() override { parentWindow->ShowErrorTips(); }

protected:
    void BindForm(int inputLimit);
    virtual void Submit(const std::string& text) = 0;
    void SetAgreed(bool agreed);
    void ShowError(int code);  // a code without a text clears the line
    // Opens the spinner and returns the callback for the server's answer, which leads on to `nextStage`.
    Callback<bool, int> AwaitAnswer(int nextStage);

private:
    bool isAgreed = false;
};

class UIPopupBindEmail_InputEmail : public BindEmailForm {
public:
    // Accepts a bare address of RFC 5322: no display name, no angle brackets, no blanks around it.
    static bool IsValidAddress(std::string_view text);
    void OnShow() override;

private:
    void Bind() override;
    void Submit(const std::string& address) override;
};

class UIPopupBindEmail_Code : public BindEmailForm {
public:
    void OnShow() override;

private:
    void Bind() override;
    void Submit(const std::string& code) override;
};

class UIPopupBindEmail_GetReward : public BindEmailPanel {
public:
    void OnClose() override { Collect(); }

private:
    void Bind() override;
    void Collect();
};

// Asks whether the player wants to go on, over the step that they were about to leave.
class UIPopupBindEmail_ErrorTips : public BindEmailPanel {
public:
    void OnClose() override;

private:
    void Bind() override;
};

}
