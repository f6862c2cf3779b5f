#include "ui/dialogs/Dialogs.h"

#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/CloseRoomViewController.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/dialogs/UIPopupMapComingSoonController.h"
#include "ui/dialogs/UIPopupMsgBoxController.h"
#include "ui/dialogs/UIPopupNoticeController.h"
#include "ui/dialogs/UITransitionController.h"
#include "ui/dialogs/WaitingController.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void AddDialogs(Feature& feature) {
    auto question = [] {
        return NoticeUIData{.DescString = Localized("UI_quit_game_tips_text"),
                            .OKButtonText = Localized("question_leave"),
                            .HasCancelButton = true,
                            .CancelButtonText = Localized("question_stay")};
    };
    auto message = [] { return MsgBoxInfo{.content = Localized("UI_quit_game_tips_text"), .showCancel = true}; };
    auto hint = [] { return HintTipArgs{Localized("UI_choose_progress_unreadable")}; };
    feature.Window<UIPopupNoticeController>(UINameConst::UINotice, question);
    feature.Window<UIPopupNotice1Controller>(UINameConst::UINotice1, question);
    feature.Window<UIPopupMsgBoxController>(UINameConst::UIMsgBox, message);
    feature.Window<UIPopupHintTipsController>(UINameConst::UIPopupHintTips, hint);
    feature.Window<WaitingController>(UINameConst::UIWaiting);
    feature.Window<UITransitionController>(UINameConst::UITransition);
    feature.Window<CloseRoomViewController>(UINameConst::CloseRoomView);
    feature.Window<UIPopupMapComingSoonController>(UINameConst::UIPopupMapComingSoon);
    feature.OnInit(AutoPopUpUIQueue::CheckNames);
}

}
