#include "ui/dialogs/UIPopupNoticeController.h"

#include <algorithm>
#include <deque>

#include "common/events/EventEnum.h"
#include "framework/Manager.h"
#include "framework/Presence.h"
#include "framework/SceneFsm.h"
#include "platform/assets/Assets.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/time/Timers.h"
#include "platform/widgets/ClickAnswer.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/popups/GuideState.h"
#include "ui/widgets/NeighbourSays.h"
#include "ui/widgets/Replay.h"
#include "ui/windows/FirstPresses.h"

namespace Game {

namespace {

constexpr const char *NoticeClose = "Root/BgPopupBoand/ButtonClose", *NoticeCancel = "Root/ButtonGroup/ButtonReturn",
                     *NoticeOK = "Root/ButtonGroup/ButtonNew";

// Holds what comes by itself until the player can answer it.
class NoticeQueue : public Manager<NoticeQueue> {
public:
    void Add(NoticeUIData notice) {
        const std::string& text = notice.DescString;
        if (UIPopupNoticeController::IsSaying(text) || std::ranges::count(*waiting, text, &NoticeUIData::DescString))
            return;
        waiting->push_back(std::move(notice));
        OnFrame();
    }
    void Drop(std::string_view text) {
        std::erase_if(*waiting, [text](const NoticeUIData& notice) { return notice.DescString == text; });
    }
    void OnFrame() override {
        if (waiting->empty() || StoryState::Get().IsShowingStory() || !CommonUtils::MayTell()) return;
        NoticeUIData next = std::move(waiting->front());
        waiting->pop_front();
        CommonUtils::OpenCommonConfirmWindow(std::move(next));
    }

private:
    OfPlayer<std::deque<NoticeUIData>> waiting;
};

}

void CommonUtils::OpenCommonConfirmWindow(NoticeUIData data) {
    UIManager::Open<UIPopupNoticeController>(std::move(data));
}

void CommonUtils::TellInTurn(NoticeUIData data) {
    NoticeQueue::Instance().Add(std::move(data));
}

// A dialog over the spinner would be covered by the answer that the player waits for, and one that opens during a drag
// by the question to which the drop may lead. On the way from the login to their home, loading may ask its own.
bool CommonUtils::MayTell() {
    const bool isFingerDown = !Input::Touches().empty() && !ClickAnswer::IsUnderWay();
    const bool isArriving = SceneFsm::Get() && !SceneFsm::Get()->ClientLogin;
    return Presence::IsThere() && !isArriving && !isFingerDown && !Input::IsLocked() && !WaitingManager::IsOpen() &&
           !UIManager::Opened<UIPopupNoticeController>();
}

void CommonUtils::OpenCommon1ConfirmWindow(NoticeUIData data) {
    UIManager::Open<UIPopupNotice1Controller>(std::move(data));
}

bool UIPopupNoticeController::IsLockSystemBack() {
    auto* notice = UIManager::Opened<UIPopupNoticeController>();
    return notice && notice->args.IsLockSystemBack;
}

bool UIPopupNoticeController::IsSaying(std::string_view text) {
    auto* notice = UIManager::Opened<UIPopupNoticeController>();
    return notice && !notice->isAnswered && notice->args.DescString == text;
}

void UIPopupNoticeController::Withdraw(std::string_view text) {
    NoticeQueue::Instance().Drop(text);
    if (IsSaying(text)) UIManager::Opened<UIPopupNoticeController>()->Answer(Choice::Close);
}

void UIPopupNoticeController::PrivateAwake() {
    constexpr double askerEvery = 0.25;  // seconds
    BindClick(NoticeOK, [this] { Answer(Choice::OK); });
    BindClick(NoticeCancel, [this] { Answer(Choice::Cancel); });
    Every(this, "Asker", askerEvery, askerEvery, [this] {
        if (hasAsker && !args.OKCallback) Answer(Choice::Close);
    });
}

void UIPopupNoticeController::OnOpen() {
    NoticeUIData data = args;  // a listener may open the dialog itself
    EventEnum::NOTICE_POPUP.Raise();
    if (!std::exchange(isAnswered, true)) {  // Another question takes its place, for which no finger is on its way.
        IgnoreFirstPresses(*this);
        Guarded("a dialog's callback", declined);
    }
    SetData(std::move(data));
}

void UIPopupNoticeController::SetData(NoticeUIData data) {
    args = std::move(data);
    ++questions;
    isAnswered = false;
    hasAsker = bool(args.OKCallback);
    declined = args.CancelCallback;
    Child<Text>("Root/MiddleGroup/TextHint").SetText(args.DescString);
    ShowPictures();
    Child<NeighbourSays>("Root").Dress(args.TitleString, args.Speaker);
    Child(NoticeClose).SetActive(args.HasCloseButton);
    Child(NoticeCancel).SetActive(args.HasCancelButton);
    const char* answer = args.HasCancelButton ? "UI_button_ok" : "ui_energy_frenzy_button";  // "Got it"
    FillButton(NoticeOK, args.OKButtonText, answer, args.OkButtonSprite, !args.IsNoGreen);
    FillButton(NoticeCancel, args.CancelButtonText, "UI_button_no", args.CancelButtonSprite, args.IsNoGreen);
    if (args.sortingOrder > 0) GetCanvas()->SetOrder(args.sortingOrder + SortingOffset());
}

void UIPopupNoticeController::ShowPictures() {
    Node& pictures = Child("Root/Pictures");
    pictures.SetActive(args.ToolPicture && args.TargetPicture);
    pictures.Child<Image>("Tool/Icon").SetSprite(args.ToolPicture);
    pictures.Child<Image>("Target/Icon").SetSprite(args.TargetPicture);
}

// The question before may have dressed the button in another way.
void UIPopupNoticeController::FillButton(const char* path, const std::string& text, const char* defaultKey,
                                         const std::shared_ptr<const Sprite>& sprite, bool isMain) {
    auto& picture = Child<Image>(path);
    picture.SetSprite(sprite ? sprite : Assets::FindSprite(isMain ? "button-green" : "button-blue"));
    auto& label = picture.GetNode().Child<Text>("Text");
    label.SetText(text.empty() ? Localized(defaultKey) : text);
    TextStyle style = label.Style();
    style.outline = ColorsOf(isMain ? Accent::Leaf : Accent::Sky).outline;
    label.SetStyle(style);
}

void UIPopupNoticeController::Answer(Choice choice) {
    if (std::exchange(isAnswered, true)) return;
    Finish(choice, choice == Choice::OK ? args.OKCallback : args.CancelCallback);
}

void UIPopupNoticeController::Finish(Choice, Callback<> callback) {
    if (CallKeepsQuestion(callback)) AnimCloseWindow();
}

bool UIPopupNoticeController::CallKeepsQuestion(const Callback<>& callback) {
    int answered = questions;
    Guarded("a dialog's callback", callback);
    return questions == answered;
}

bool UIPopupNoticeController::OnBack() {
    const bool mayDecline = args.HasCloseButton || args.HasCancelButton || !hasAsker;
    if (!args.IsLockSystemBack && mayDecline) Answer(Choice::Close);
    return true;
}

void UIPopupNotice1Controller::Finish(Choice choice, Callback<> callback) {
    if (choice == Choice::Cancel && !CallKeepsQuestion(std::exchange(callback, {}))) return;
    if (!args.NoTweenClose) return AnimCloseWindow(std::move(callback));
    CloseNow();
    callback();
}

Routine UIPopupNotice1Controller::RefreshText() {
    for (int frame = 0; frame < 3; ++frame) co_await EndOfFrame();
    Replay(GetNode());
}

}
