#include "home/contact/UIPopupContactUsController.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "common/text/Texts.h"
#include "framework/Feature.h"
#include "game/post/ContactUsConfigManager.h"
#include "game/post/ContactUsModel.h"
#include "home/contact/ContactUsCells.h"
#include "platform/data/Preferences.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/InputField.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Common.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/widgets/FitHeight.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr std::string_view ChatPath = "Root/MidImage/CoinsEnough/Scroll View";
constexpr std::string_view SupportCellView = "Home/ContactUsItem", PlayerCellView = "Home/ContactUsItem2";
constexpr float HistoryTimeOut = 10, SendTimeOut = 30;
constexpr int RootQuestion = 0;

void ShowContactNotice(std::string_view key) {
    CommonUtils::TellInTurn({.DescString = Localized(key)});
}

// The spinner has to close even if the window is gone by then.
Callback<> AfterWaiting(int wait, Callback<> next) {
    return Unowned([wait, next] {
        WaitingManager::End(wait);
        next();
    });
}

// What has been written stays until it is sent: the phone may end the game while the player looks something up.
std::string DraftKey() {
    return Format("contact-draft-{0}", SavedCommon().playerId.Get());
}

uint64_t ChatTime() {
    return static_cast<uint64_t>(Sdk::Utils::TotalMilliseconds());
}

}

void UIPopupContactUsController::PrivateAwake() {
    BindClick("Root/Button/UpgradeButton", [this] { OnClickSendButton(); });
    Child("Root/Button/InputField/Input").SetActive(false);
    MessageField().limit = MaxInputLength;
    MessageField().accepts = [](char32_t code) { return code <= 0xFFFF; };
    MessageField().changed.Add({this, &UIPopupContactUsController::OnTyped});
    MessageField().SetValue(Preferences::GetText(DraftKey()));
    EventEnum::FAQ_SELECT_QUESTION.Listen({this, &UIPopupContactUsController::ChangeSelectQuestion});
    EventEnum::FAQ_QUESTION_SERVER_BACK.Listen({this, &UIPopupContactUsController::ServerBackQuestion});
}

void UIPopupContactUsController::ReloadUi() {
    if (args.isPreview) return CreateOtherMessage(RootQuestion);
    const int wait = WaitingManager::OpenWindow(HistoryTimeOut);
    auto showHistory = [this] {
        const std::vector<Node*> newer = Content().Children();  // The answer may be late.
        for (const auto& message : ContactUsModel::Instance().MessageList->messages()) AddCell(message);
        for (Node* cell : newer) cell->SetLastSibling();
    };
    ContactUsModel::Instance().GetMessageList(AfterWaiting(wait, {this, showHistory}), AfterWaiting(wait, {}));
    if (std::string address = ContactUsModel::GetSubscribeEmailAddress(); !address.empty())
        EmailField().SetValue(address);
}

// ---- Sending

InputField& UIPopupContactUsController::MessageField() const {
    return Child<InputField>("Root/Button/InputField");
}

InputField& UIPopupContactUsController::EmailField() const {
    return Child<InputField>("Root/MailGroup/InputField");
}

void UIPopupContactUsController::OnTyped(const std::string& text) {
    text.empty() ? Preferences::Delete(DraftKey()) : Preferences::SetText(DraftKey(), text);
    Child<Text>("Root/Button/InputField/Input/Image/Text").SetText(text);
    // A text that is higher than the field keeps its last lines in view.
    Text& shown = Child<Text>("Root/Button/InputField/Text");
    Vec2 room = shown.GetNode().Size();
    TextStyle style = shown.Style();
    style.alignV = shown.PreferredSize(room.x).y > room.y ? AlignV::Bottom : AlignV::Middle;
    shown.SetStyle(style);
}

void UIPopupContactUsController::OnClickSendButton() {
    const std::string &message = MessageField().Value(), &email = EmailField().Value();
    if (message.empty()) {
        Log::Info("消息不能为空");
        return ShowContactNotice("&key.UI_contactus_panel_input_popup_text");
    }
    if (!email.empty() && !CommonUtils::IsEmail(email)) {
        Log::Info("错误的邮箱");
        return ShowContactNotice("&key.UI_contactus_panel_email_err_text");
    }
    auto& common = SavedCommon();
    if (common.email.empty() && !email.empty()) common.email = email;
    const int wait = WaitingManager::OpenWindow(SendTimeOut);
    ContactUsModel::Instance().SenMyMessage(
        email, message, AfterWaiting(wait, {this, &UIPopupContactUsController::OnSent}),
        AfterWaiting(wait, {this, [] { ShowContactNotice("&key.UI_contactus_panel_send_err_text"); }}));
}

void UIPopupContactUsController::OnSent() {
    MessageField().SetValue("");
    AddCell(*ContactUsModel::Instance().TempSendMessage);
    if (sendMessageNumber++ == 1) CreateOtherMessage(RootQuestion);
}

// ---- The chat

Node& UIPopupContactUsController::Content() const {
    return Child(ChatPath).Child("Viewport/Content");
}

Node* UIPopupContactUsController::NewCell(std::string_view view) {
    framesToScroll = 2;
    Child("Root/MidImage/Empty").SetActive(false);
    Child("Root/MidImage/CoinsEnough").SetActive(true);
    Node* cell = Views::Create(view, &Content());
    if (cell) cell->SetName(Format("Cell{0}", Content().ChildCount()));
    return cell;
}

void UIPopupContactUsController::AddCell(const Protocol::UserComplainMessage& itemData) {
    if (itemData.message_type() == Protocol::UserComplainMessage::REPLY) {
        if (Node* cell = NewCell(SupportCellView))
            cell->Attach<ContactUsOtherCellController>()->Show(itemData.message(), itemData.created_at());
    } else if (itemData.message_type() == Protocol::UserComplainMessage::COMPLAIN) {
        if (Node* cell = NewCell(PlayerCellView))
            cell->Attach<ContactUsMyCellController>()->Show(itemData.message(), itemData.created_at());
    }
}

void UIPopupContactUsController::CreateMyMessage(int faqId) {
    if (Node* cell = NewCell(PlayerCellView))
        cell->Attach<ContactUsMyCellController>()->Show(ContactUsConfigManager::Instance().GetQuestion(faqId),
                                                        ChatTime());
}

void UIPopupContactUsController::CreateOtherMessage(int faqId) {
    Node* cell = NewCell(SupportCellView);
    if (!cell) return;
    auto* controller = cell->Attach<ContactUsOtherCellController>();
    controller->Show(ContactUsConfigManager::Instance().GetAnswer(faqId), ChatTime());
    controller->AddQuestions(faqId);
}

void UIPopupContactUsController::ChangeSelectQuestion(int faqId) {
    CreateMyMessage(faqId);
    CreateOtherMessage(faqId);
}

// A press beside the window puts a phone's keyboard away. It must not take along what the player has written.
void UIPopupContactUsController::ClickUIMask() {
    if (MessageField().Value().empty()) UIWindow::ClickUIMask();
}

void UIPopupContactUsController::OnFrame() {
    if (framesToScroll == 0) return;
    constexpr float mostHeight = 1070;
    FitHeight(Child("Root"), Child(ChatPath), GetLayoutSize(Content(), Axis::Y).preferred, mostHeight);
    if (--framesToScroll == 0) GotoScrollviewEnd();
}

void UIPopupContactUsController::GotoScrollviewEnd() {
    auto& chat = Child<ScrollView>(ChatPath);
    chat.SetContentPosition({0, std::max(0.f, Content().Size().y - Content().Parent()->Size().y)});
    chat.Stop();
}

void AddContactUs(Feature& feature) {
    feature.OnLoad(LoadStep::ContactUs, [] { ContactUsConfigManager::Instance().InitConfigs(); });
    feature.Window<UIPopupContactUsController>(
        UINameConst::UIContactUs, [] { return ContactUsArgs{.isPreview = !APIManager::Instance().HasNetwork()}; });
}

}
