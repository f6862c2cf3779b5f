#include "home/post/MailWindows.h"

#include "common/events/EventEnum.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "protocol/mail.pb.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/widgets/FitHeight.h"

namespace Game {

// ---- One mail

bool UIPopupMailController::CanShowUI() {
    const SystemMail* mail = MailDataModel::Instance().GetAnyNoReadMail();
    if (mail) Open(*mail);
    return mail != nullptr;
}

void UIPopupMailController::PrivateAwake() {
    BindClick("Root/WindowsGroup/ButtonsGroup/ReplayButton", [this] { Claim(); });
}

void UIPopupMailController::OnOpen() {
    const Node& panel = Child("Root/WindowsGroup");
    const ResList rewards = args.Rewards();
    panel.Child<Text>("ButtonsGroup/ReplayButton/Text")
        .SetText(Localized(rewards.empty() ? "UI_button_ok" : "UI_button_claim"));
    panel.Child<Text>("MiddleGroup/TextTitle").SetText(MailDataModel::GetSystemMailTitle(args));

    // The letter takes the place of the gifts if there are none. The window is as high as it is, and a long one
    // scrolls.
    constexpr size_t mostInLine = 5;
    constexpr float lineHeight = 124, margin = 24;
    RewardRow& gifts = panel.Child<RewardRow>("RewardGroup");
    gifts.GetNode().SetSize({gifts.GetNode().Size().x, rewards.size() > mostInLine ? 2 * lineHeight : lineHeight});
    gifts.Show(rewards);
    const float giftsHeight = gifts.GetNode().Size().y + margin;
    Node& letter = panel.Child("MiddleGroup/TextGroup");
    letter.SetOffsets({letter.OffsetMin().x, rewards.empty() ? 0 : giftsHeight}, letter.OffsetMax());
    Text& body = letter.Child<Text>("Viewport/Content/Text");
    body.SetText(MailDataModel::GetSystemMailMessage(args));
    Node& content = letter.Child("Viewport/Content");
    content.SetSize({content.Size().x, body.PreferredSize(body.GetNode().Size().x).y + margin});
    FitHeight(Child("Root/WindowsGroup"), letter.Child("Viewport"), content.Size().y, panel.Size().y);
}

void UIPopupMailController::Claim() {
    if (!args.Mail) return AnimCloseWindow();
    const int wait = WaitingManager::OpenWindow(/*timeOut=*/30, /*delayTime=*/0.5f);
    auto close = [this, wait] {
        WaitingManager::End(wait);
        const bool isStillThere = MailDataModel::Instance().Mails().Has(args.Mail->mail_id());
        if (isStillThere && !args.Rewards().empty()) UIPopupHintTipsController::ShowNoConnection();
        AnimCloseWindow();
    };
    MailDataModel::Instance().ClaimMail(args.Mail->mail_id(), {this, close});
}

bool UIPopupMailController::OnBack() {
    if (args.Mail) MailDataModel::Instance().ClaimMail(args.Mail->mail_id());
    CloseNow();
    return true;
}

// ---- The list

void UIPopupMailListController::PrivateAwake() {
    EventEnum::GLOBAL_MAIL_UPDATED.Listen({this, &UIPopupMailListController::OnMailUpdated});
}

void UIPopupMailListController::OnMailUpdated() {
    if (MailDataModel::Instance().HasNoReadMails())
        RefreshUI();
    else
        CloseNow();
}

void UIPopupMailListController::RefreshUI() {
    Node& content = Child("Root/MiddleGroup/Viewport/Content");
    for (Node* cell : std::vector(content.Children())) cell->DestroyNow();
    for (const auto& [id, mail] : MailDataModel::Instance().Mails()) {
        Node* cell = Views::Create("Home/UIPopupMailListCell", &content);
        if (!cell) return;
        cell->SetName(Format("Cell{0}", content.ChildCount()));
        cell->Attach<UIPopupMailListCell>()->RefreshUI(mail);
    }
    constexpr float mostHeight = 1070;
    FitHeight(Child("Root"), Child("Root/MiddleGroup"), GetLayoutSize(content, Axis::Y).preferred, mostHeight);
}

void UIPopupMailListCell::OnCreate() {
    Child<Button>("Button").clicked.Add({this, [this] { UIPopupMailController::Open(mail); }});
}

void UIPopupMailListCell::RefreshUI(const SystemMail& shown) {
    mail = shown;
    Child("IconGroup/HintIcon").SetActive(!mail.Rewards().empty());
    Child<Text>("MidGroup/TitleText").SetText(MailDataModel::GetSystemMailTitle(mail));
    Child<Text>("Button/Text").SetText(Localized("UI_button_read"));
}

}
