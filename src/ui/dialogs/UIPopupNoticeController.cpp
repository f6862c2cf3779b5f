#include "ui/dialogs/UIPopupNoticeController.h"

#include <utility>

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "platform/scene/Canvas.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr const char *CloseButton = "Root/BgPopupBoand/ButtonClose", *CancelButton = "Root/ButtonGroup/ButtonReturn",
                     *OKButton = "Root/ButtonGroup/ButtonNew";

}

void CommonUtils::OpenCommonConfirmWindow(NoticeUIData data) {
    auto* notice = dynamic_cast<UIPopupNoticeController*>(UIManager::Instance().OpenWindow(UINameConst::UINotice));
    if (notice) notice->SetData(std::move(data));
}

void UIPopupNoticeController::PrivateAwake() {
    BindClick(OKButton, [this](Node&) { Answer(&NoticeUIData::OKCallback); });
    for (const char* button : {CancelButton, CloseButton})
        BindClick(button, [this](Node&) { Answer(&NoticeUIData::CancelCallback); });
}

void UIPopupNoticeController::OnOpenWindow(const Value::List&) {
    EventDispatcher::Instance().DispatchEventImmediately(EventEnum::NOTICE_POPUP);
}

void UIPopupNoticeController::SetData(NoticeUIData data) {
    Data = std::move(data);
    ++questions;
    GetItem<Text>("Root/MiddleGroup/TextHint")->SetText(Data.DescString);
    if (!Data.TitleString.empty()) GetItem<Text>("Root/BgPopupBoand/TextTitle")->SetText(Data.TitleString);
    GetItem(CloseButton)->SetActive(Data.HasCloseButton);
    GetItem(CancelButton)->SetActive(Data.HasCancelButton);
    FillButton(OKButton, Data.OKButtonText, "UI_button_ok", Data.OkButtonSprite);
    FillButton(CancelButton, Data.CancelButtonText, "UI_button_no", Data.CancelButtonSprite);
    if (Data.sortingOrder > 0) GetCanvas()->SetOrder(Data.sortingOrder);
}

void UIPopupNoticeController::FillButton(const char* path, const std::string& text, const char* usualText,
                                         const std::shared_ptr<const Sprite>& sprite) {
    Node* button = GetItem(path);
    GetItem<Text>("Text", button)->SetText(text.empty() ? Localized(usualText) : text);
    if (sprite) GetItem<Image>(button)->SetSprite(sprite);
}

// The first answer counts, also while the window is on its way out. It may lead to the next question, which then stands
// in this window already: it stays.
void UIPopupNoticeController::Answer(std::function<void()> NoticeUIData::*callback) {
    int answered = questions;
    auto call = std::exchange(Data.*callback, {});
    Data.OKCallback = Data.CancelCallback = {};
    if (call) call();
    if (questions == answered) AnimCloseWindow();
}

bool UIPopupNoticeController::OnBack() {
    if (!Data.IsLockSystemBack && (Data.HasCloseButton || Data.HasCancelButton)) Answer(&NoticeUIData::CancelCallback);
    return true;
}

}
