// Script commands for the post:
//
//   server mail TITLE       sends the player a mail without a gift
//   option fetch-mail       asks for the list now, as entering home does
//   option coupon CODE      opens a link with that coupon; see local/documents/coupons.json
//   option fetch-news       asks for the announcements now, as loading does
//   option type-mailed-code types the code that the server has mailed to the address being bound
#include "debug/servers/LocalServers.h"
#include "framework/Feature.h"
#include "game/post/ContactUsConfigManager.h"
#include "game/post/MailDataModel.h"
#include "game/post/NewEventModel.h"
#include "home/account/UIPopupBindEmailController.h"
#include "local/Services.h"
#include "platform/assets/Assets.h"
#include "platform/device/services/DeepLinks.h"
#include "platform/scene/Node.h"
#include "platform/widgets/InputField.h"
#include "protocol/mail.pb.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Profile.h"

namespace Game {

namespace {

void SendPlainMail(const std::string& title) {
    Protocol::Mail mail;
    mail.set_mail_id(title);
    mail.mutable_mail_info()->set_title(title);
    mail.mutable_mail_info()->set_message(title);
    LocalServers::Get().Send(SavedCommon().playerId, mail);
}

void OpenCouponLink(const std::string& code) {
    DeepLinks::Get().PretendOpened("orchard://open?route=coupon&couponId=" + code);
}

void TypeMailedCode() {
    auto* window = UIManager::Opened<UIPopupBindEmailController>();
    if (!window) throw ScriptFailure("the e-mail offer is not open");
    window->Child<InputField>("Root/Step4/InputField")
        .SetValue(LocalServers::Get().MailedCode(UIPopupBindEmailController::Progress().email));
}

// The local server's copy of the questions is the shipped one.
void PublishQuestions() {
    auto shipped = Assets::Load<TextAsset>(ContactUsConfigManager::BuiltInPath);
    if (shipped && LocalServers::IsRunning())
        LocalServers::Get().SetDocument(ContactUsConfigManager::ServerRoute, shipped->text);
}

}

void AddPostDebug(Feature& feature) {
    feature.OnInit(PublishQuestions);
    feature.ServerSwitch("mail", SendPlainMail);
    feature.Option("fetch-mail", [] { MailDataModel::Instance().RequestMailList(); });
    feature.Option("fetch-news", [] { NewEventModel::Instance().GetUpdateInfo(); });
    feature.Option("coupon", OpenCouponLink);
    feature.Option("type-mailed-code", TypeMailedCode);
}

}
