#pragma once
#include <string>
#include <string_view>

#include "ui/windows/Window.h"

namespace Game {

// The texts are shown as given. An empty one keeps what the box already says.
struct MsgBoxInfo {
    std::string title;  // not shown: the ribbon says who speaks
    std::string content, txtOk, txtCancel;
    bool showCancel = false, showClose = true, canBackClose = true;
    Callback<> onButtonOk, onButtonCancel;  // run after the box has closed; the close button cancels too
};

// Shows a message with one or two buttons. Features open it with UIInterface::ShowMsgBox.
class UIPopupMsgBoxController : public Window<MsgBoxInfo> {
public:
    using PopupInfo = MsgBoxInfo;
    static void Popup(const PopupInfo& info);

    void PrivateAwake() override;
    void OnCloseClicked() override { CloseWith(args.onButtonCancel); }
    bool OnBack() override;

    // Keys of the usual titles, messages and buttons. Those that end in "_" are completed with a number.
    static constexpr std::string_view COMMON_TITLE_MSG = "&key.UI_POPUP_MESSAGE_Title";
    static constexpr std::string_view COMMON_TITLE_FAILED = "&key.UI_POPUP_FAILED_Title";
    static constexpr std::string_view COMMON_BUTTON_CONTINUE = "&key.UI_button_continue";
    static constexpr std::string_view COMMON_BUTTON_RETRY = "&key.UI_BUTTON_Retry";
    static constexpr std::string_view COMMON_BUTTON_CANCEL = "&key.UI_button_cancel";
    static constexpr std::string_view COMMON_BUTTON_OK = "&key.UI_button_ok";
    static constexpr std::string_view Game_Name = "&key.Game_Name";
    static constexpr std::string_view UI_NTWORKXNET_Title = "&key.UI_NTWORKXNET_Title";
    static constexpr std::string_view UI_NTWORKXNET_Content = "&key.UI_NTWORKXNET_Content";
    static constexpr std::string_view UI_NTWORKOVERTIME_Content = "&key.UI_NTWORKOVERTIME_Content";
    static constexpr std::string_view UI_POPUP_RATEUS_Title = "&key.UI_POPUP_RATEUS_Title";
    static constexpr std::string_view UI_POPUP_RATEUS_Content = "&key.UI_POPUP_RATEUS_Content";
    static constexpr std::string_view UI_POPUP_RATEUS_BUTTON_Rating = "&key.UI_POPUP_RATEUS_BUTTON_Rating";
    static constexpr std::string_view UI_POPUP_RATEUS_BUTTON_Later = "&key.UI_POPUP_RATEUS_BUTTON_Later";
    static constexpr std::string_view UI_POPUP_RATEUS_BUTTON_NoRating = "&key.UI_POPUP_RATEUS_BUTTON_NoRating";
    static constexpr std::string_view UI_POPUP_EXIT_Title = "&key.UI_POPUP_EXIT_Title";
    static constexpr std::string_view UI_POPUP_EXIT_Content = "&key.UI_POPUP_EXIT_Content";
    static constexpr std::string_view UI_POPUP_EXIT_BUTTON_Exit = "&key.UI_POPUP_EXIT_BUTTON_Exit";
    static constexpr std::string_view UI_POPUP_SAVE_Content = "&key.UI_POPUP_SAVE_Content";
    static constexpr std::string_view UI_HOME_LACKCOINS_Title = "&key.UI_HOME_LACKCOINS_Title";
    static constexpr std::string_view UI_HOME_LACKCOINS_Content = "&key.UI_HOME_LACKCOINS_Content";
    static constexpr std::string_view UI_HOME_LACKCOINS_BUTTON_StartColoring =
        "&key.UI_HOME_LACKCOINS_BUTTON_StartColoring";
    static constexpr std::string_view UI_POPUP_FB_FAILED_Content = "&key.UI_POPUP_FB_FAILED_Content";
    static constexpr std::string_view UI_POPUP_RESERROR_Content = "&key.UI_POPUP_RESERROR_Content";
    static constexpr std::string_view UI_NEEDUPDATE_Msg = "&key.UI_NEEDUPDATE_Msg";
    static constexpr std::string_view UI_MULTIDEVICE_LOGIN_Msg = "&key.UI_MULTIDEVICE_LOGIN_Msg";
    static constexpr std::string_view Noti_Text_ = "&key.Noti_Text_";
    static constexpr std::string_view UI_POPUP_SERVERERROR_ = "&key.UI_POPUP_SERVERERROR_";
    static constexpr std::string_view UI_POPUP_BUY_Fail_Content = "&key.UI_POPUP_BUY_Fail_Content";
    static constexpr std::string_view UI_NODE_LOCKED_TITLE = "&key.UI_NODE_LOCKED_TITLE";
    static constexpr std::string_view UI_NODE_LOCKED_CONTENT = "&key.UI_node_locked_content";
    static constexpr std::string_view UI_ITEM_PENDING_TIP = "&key.UI_home_pending_tips";
    static constexpr std::string_view UI_LOGOUT_POPUP_FAILED_Content = "&key.UI_LOGOUT_POPUP_FAILED_Content";
    static constexpr std::string_view UI_SETTING_USER_ID = "&key.UI_SETTING_LABEL_Pid";
    static constexpr std::string_view UI_POPUP_NOADS_Title = "&key.UI_POPUP_NOADS_Title";
    static constexpr std::string_view UI_POPUP_NOADS_Content = "&key.UI_POPUP_NOADS_Content";
    static constexpr std::string_view UI_POPUP_ALL_LEVELS_COMPLETED_Title = "&key.UI_POPUP_ALLLEVELSCOMPLETED_Title";
    static constexpr std::string_view UI_POPUP_ALLLEVELSCOMPLETED_Content = "&key.UI_POPUP_ALLLEVELSCOMPLETED_Content";

private:
    void OnOpen() override;
    void CloseWith(Callback<> callback);
};

namespace UIInterface {
void ShowMsgBox(MsgBoxInfo info);  // opens the box in the next frame
}

}
