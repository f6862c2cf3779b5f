#pragma once
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIWindow.h"

namespace Game {

// The window of a NoticeUIData. Every answer closes it.
class UIPopupNoticeController : public UIWindowController {
public:
    void SetData(NoticeUIData data);

    void PrivateAwake() override;
    void OnOpenWindow(const Value::List& objs) override;
    bool OnBack() override;

private:
    void Answer(std::function<void()> NoticeUIData::*callback);
    void FillButton(const char* path, const std::string& text, const char* usualText,
                    const std::shared_ptr<const Sprite>& sprite);

    NoticeUIData Data;
    int questions = 0;  // shown so far
};

}
