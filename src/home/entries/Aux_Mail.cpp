#include "home/entries/Aux_Mail.h"

#include "common/events/EventEnum.h"
#include "framework/SceneFsm.h"
#include "liveops/slots/HomeSlots.h"
#include "platform/input/Input.h"
#include "platform/widgets/Text.h"
#include "ui/popups/Unasked.h"

namespace Game {

void Aux_Mail::OnCreate() {
    Aux_ItemBase::OnCreate();
    EventEnum::GLOBAL_MAIL_UPDATED.Listen({this, &Aux_Mail::UpdateUI});
    Child<Button>("Call").clicked.Add({this, [this] {
                                           calledFor = MailEntrance::Get().GiftLetter().id;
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
    if (!Input::Touches().empty()) return;  // A finger on the lane neither calls her nor sends her away.
    Node& call = Child("Call");
    const MailEntrance::Letter letter = MailEntrance::Get().GiftLetter();
    const bool isNew = !letter.id.empty() && letter.id != calledFor;
    // On the board or behind a window nobody would see her, so she begins anew afterwards.
    if (!isNew || !SceneFsm::IsAtHome() || !MayOpen(Unasked::Answer)) {
        callEnds.Cancel();
        return call.SetActive(false);
    }
    call.Child<Text>("Text").SetText(letter.title);
    if (call.IsActive()) return;
    call.SetActive(true);
    callEnds = After(this, seconds, [this, id = letter.id] {
        calledFor = id;
        Child("Call").SetActive(false);
    });
}

void Aux_Mail::OnButtonClick() {
    MailEntrance& mail = MailEntrance::Get();
    if (mail.MailCount() > 1)
        mail.OpenList();
    else
        mail.OpenUnreadMail();
}

}
