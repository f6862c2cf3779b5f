#include "home/entries/Aux_Mail.h"

#include "common/events/EventEnum.h"
#include "liveops/slots/HomeSlots.h"
#include "platform/widgets/Text.h"
#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

void Aux_Mail::OnCreate() {
    Aux_ItemBase::OnCreate();
    EventEnum::GLOBAL_MAIL_UPDATED.Listen({this, &Aux_Mail::UpdateUI});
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
    if (!AutoPopUpUIQueue::IsScreenFree()) return call.SetActive(false);
    std::string title = MailEntrance::Get().GiftLetterTitle();
    if (title.empty() || title == calledFor) return;
    call.Child<Text>("Text").SetText(title);
    call.SetActive(true);
    callEnds.Cancel();
    callEnds = After(this, seconds, [this] { Child("Call").SetActive(false); });
    calledFor = std::move(title);
}

void Aux_Mail::OnButtonClick() {
    Aux_ItemBase::OnButtonClick();
    MailEntrance& mail = MailEntrance::Get();
    if (Child("Call").IsActiveSelf())
        mail.OpenGiftLetter();
    else if (mail.MailCount() > 1)
        mail.OpenList();
    else
        mail.OpenUnreadMail();
}

}
