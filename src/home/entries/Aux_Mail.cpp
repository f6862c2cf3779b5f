#include "home/entries/Aux_Mail.h"

#include "common/events/EventEnum.h"
#include "liveops/slots/HomeSlots.h"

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
    if (hasUnread) nextRefresh = After(this, 1, [this] { UpdateUI(); });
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
