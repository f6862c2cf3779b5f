#pragma once
#include <memory>
#include <string_view>

#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/Window.h"

namespace Game {

// Shows a NoticeUIData. Every button closes the dialog, and only the first answer counts. A question ends with the
// owner of its OKCallback, such as the window that asks it.
class UIPopupNoticeController : public Window<NoticeUIData> {
public:
    // Returns whether a dialog is open that has locked the back key.
    static bool IsLockSystemBack();
    static bool IsSaying(std::string_view text);  // and waits for the answer
    // Closes the dialog if it still says `text`, which is no longer true, and does not say it later either.
    static void Withdraw(std::string_view text);
    void SetData(NoticeUIData data);

    void PrivateAwake() override;
    void OnCloseClicked() override { Answer(Choice::Close); }
    bool OnBack() override;

protected:
    enum class Choice { OK, Cancel, Close };
    void OnOpen() override;
    virtual void Finish(Choice choice, Callback<> callback);
    virtual int SortingOffset() const { return 0; }
    // Calls back. Returns false if the callback has put the next question into this window, which must then stay.
    bool CallKeepsQuestion(const Callback<>& callback);

private:
    void Answer(Choice choice);
    void ShowPictures();
    void FillButton(const char* path, const std::string& text, const char* defaultKey,
                    const std::shared_ptr<const Sprite>& sprite, bool isMain);

    int questions = 0;  // counts the calls of SetData
    bool isAnswered = true;
    bool hasAsker = false;  // somebody waits for a yes
    Callback<> declined;    // of the question that is shown
};

// The same dialog for actions that must not start while it is still on the screen.
class UIPopupNotice1Controller : public UIPopupNoticeController {
public:
    Routine RefreshText();  // hides and shows the view three frames from now, so that its texts are laid out again

private:
    void Finish(Choice choice, Callback<> callback) override;
    int SortingOffset() const override { return UIManager::Instance().extraSiblingIndex; }
};

}
