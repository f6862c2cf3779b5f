#include "home/entries/Aux_Mail.h"

#include "common/events/EventEnum.h"
#include "framework/SceneFsm.h"
#include "liveops/slots/HomeSlots.h"
#include "platform/widgets/Text.h"
#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

void Aux_Mail::OnCreate() {
    Aux_ItemBase::OnCreate();
    EventEnum::GLOBAL_MAIL_UPDATED.Listen({this, &Aux_Mail::UpdateUI});
    Child<Button>("Call").clicked.Add({this, [this] {
                                           Aux_ItemBase::OnButtonClick();
                                           MailEntrance::Get().OpenGiftLetter();
                                       }});
    UpdateUI();
}

void Aux_Mail::UpdateUI() {
    bool hasUnread = MailEntrance::Get().HasNoReadMails();
    GetNode().SetActive(hasUnread);
    Child("RedPoint").SetActive(hasUnread);
    nextRefresh.Cancel();
    if (!hasUnread) return;
    CallForGift();
    nextRefresh = After(this, 1, [this] { UpdateUI(); });
}

void Aux_Mail::CallForGift() {
    constexpr double seconds = 12;
    Node& call = Child("Call");
    // On the board nobody would see her.
    if (!SceneFsm::IsAtHome() || !AutoPopUpUIQueue::IsScreenFree()) return call.SetActive(false);
    MailEntrance::Letter letter = MailEntrance::Get().GiftLetter();
    if (letter.id.empty()) return call.SetActive(false);  // the player may have read it on another device
    if (letter.id == calledFor) return;
    call.Child<Text>("Text").SetText(letter.title);
    call.SetActive(true);
    callEnds.Cancel();
    callEnds = After(this, seconds, [this] { Child("Call").SetActive(false); });
    calledFor = std::move(letter.id);
}

void Aux_Mail::OnButtonClick() {
    Aux_ItemBase::OnButtonClick();
    MailEntrance& mail = MailEntrance::Get();
    if (mail.MailCount() > 1)
        mail.OpenList();
    else
        mail.OpenUnreadMail();
}

}
