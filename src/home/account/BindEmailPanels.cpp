#include "home/account/BindEmailPanels.h"

#include <algorithm>
#include <cctype>

#include "common/text/Texts.h"
#include "common/view/ShieldButtonOnClick.h"
#include "game/economy/UserData.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/assets/Assets.h"
#include "platform/core/Words.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/InputField.h"
#include "platform/widgets/Text.h"
#include "protocol/error_code.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/dialogs/WaitingManager.h"

namespace Game {

namespace {

using Offer = UIPopupBindEmailController;

bool IsDotAtom(std::string_view text) {
    auto isAllowed = [](unsigned char c) {
        return std::isalnum(c) || c >= 0x80 ||
               std::string_view(".!#$%&'*+-/=?^_`{|}~").find(char(c)) != std::string::npos;
    };
    return !text.empty() && text.front() != '.' && text.back() != '.' && text.find("..") == text.npos &&
           std::ranges::all_of(text, isAllowed);
}

// A quoted string or a domain literal. Inside, the delimiters need a backslash.
bool IsEnclosed(std::string_view text, char opening, char closing) {
    if (text.size() < 2 || text.front() != opening) return false;
    for (size_t i = 1; i < text.size(); ++i) {
        if (text[i] == closing) return i + 1 == text.size();
        if (text[i] == opening) return false;
        if (text[i] == '\\') ++i;
    }
    return false;
}

}

void BindEmailPanel::Init(UIPopupBindEmailController& window) {
    parentWindow = &window;
    Bind();
}

void BindEmailPanel::OnClose() {
    parentWindow->AnimCloseWindow();
}

void BindEmailPanel::OnTap(std::string_view button, ClickAction action) {
    parentWindow->BindClick(button, std::move(action), &GetNode());
}

// ---- The offer and the age

void UIPopupBindEmail_ShowReward::Bind() {
    OnTap("ButtonNext", [this] { parentWindow->NextStage(Offer::Eighteen); });
    Child<RewardRow>("RewardGroup").Show(Offer::Rewards());
}

void UIPopupBindEmail_Eighteen::Bind() {
    OnTap("ButtonYes", [this] { parentWindow->NextStage(Offer::InputEmail); });
    OnTap("ButtonNo", [this] { OnClose(); });
}

// ---- The address and the code

void BindEmailForm::BindForm(int inputLimit) {
    Child<InputField>("InputField").limit = inputLimit;
    OnTap("ButtonProtocol", [this] { SetAgreed(!isAgreed); });
    OnTap("ButtonNext", [this] {
        if (isAgreed) Submit(Child<InputField>("InputField").Value());
    });
    for (const char* button : {"ButtonProtocol", "ButtonNext"}) CommonUtils::SetShieldButUnEnable(&Child(button));
    SetAgreed(false);
}

void BindEmailForm::SetAgreed(bool agreed) {
    isAgreed = agreed;
    Child("ButtonProtocol/Agree").SetActive(agreed);
    Child<Button>("ButtonNext").SetInteractable(agreed);
    Child<Image>("ButtonNext").SetSprite(Assets::FindSprite(agreed ? "button-green" : "button-grey"));
    Text& label = Child<Text>("ButtonNext/Text");
    TextStyle style = label.Style();
    style.outline = *ParseColor(agreed ? "#2F6B1C" : "#6E6457");
    label.SetStyle(style);
}

void BindEmailForm::ShowError(int code) {
    std::string_view key = Offer::GetErrorKeyByCode(code);
    Child<Text>("Error/Error1").SetText(key.empty() ? "" : Localized(key));
}

Callback<bool, int> BindEmailForm::AwaitAnswer(int nextStage) {
    constexpr float timeOut = 30;
    const int wait = WaitingManager::OpenWindow(timeOut);
    return Unowned([form = Ref<BindEmailForm>(this), nextStage, wait](bool success, int code) {
        WaitingManager::End(wait);
        if (success) Offer::Progress().stage = nextStage;  // the reward stays due if the window is gone
        if (!form) return;
        if (success) return form->parentWindow->NextStage(nextStage);
        form->ShowError(code);
        if (Offer::GetErrorKeyByCode(code).empty()) UIPopupHintTipsController::ShowNoConnection();
    });
}

bool UIPopupBindEmail_InputEmail::IsValidAddress(std::string_view text) {
    size_t at = text.rfind('@');
    if (at == text.npos) return false;
    std::string_view local = text.substr(0, at), domain = text.substr(at + 1);
    return (IsDotAtom(local) || IsEnclosed(local, '"', '"')) && (IsDotAtom(domain) || IsEnclosed(domain, '[', ']'));
}

void UIPopupBindEmail_InputEmail::Bind() {
    constexpr int longestAddress = 500;
    BindForm(longestAddress);
    InputField& address = Child<InputField>("InputField");
    address.SetValue(Offer::Progress().email.Get());  // for whoever comes back after a restart to ask for another code
    address.changed.Add([](const std::string& text) { Offer::Progress().email = text; });
}

void UIPopupBindEmail_InputEmail::OnShow() {
    ShowError(Protocol::SUCCESS);
}

void UIPopupBindEmail_InputEmail::Submit(const std::string& address) {
    if (!IsValidAddress(address)) return ShowError(Protocol::EMAIL_FORMAT_ERROR);
    AccountManager::Instance().EmailAccountC2SSendAddress(address, AwaitAnswer(Offer::Code));
}

void UIPopupBindEmail_Code::Bind() {
    constexpr int longestCode = 30;
    BindForm(longestCode);
    OnTap("ButtonPrevious", [this] { parentWindow->NextStage(Offer::InputEmail); });
    std::string name = SavedHome().avatarData->userName;
    if (name.empty()) name = Localized("ui_bind_email_noName");
    Child<Text>("BG/Text2").SetText(Localized("ui_bind_email_greeting", name));
}

void UIPopupBindEmail_Code::OnShow() {
    Child<InputField>("InputField").SetValue("");
    SetAgreed(true);
    Child<Text>("BG/Text1").SetText(Offer::Progress().email.Get());
    ShowError(Protocol::SUCCESS);
}

void UIPopupBindEmail_Code::Submit(const std::string& code) {
    if (StringExtension::IsEmptyString(code)) return ShowError(Protocol::EMAIL_VERIFY_ERROR);
    AccountManager::Instance().EmailAccountBindEmailVerify(Offer::Progress().email, code,
                                                           AwaitAnswer(Offer::GetReward));
}

// ---- The reward and the way out

void UIPopupBindEmail_GetReward::Bind() {
    OnTap("ButtonNext", [this] { Collect(); });
    Child<RewardRow>("RewardGroup").Show(Offer::Rewards());
}

void UIPopupBindEmail_GetReward::Collect() {
    if (!Offer::Progress().isGetReward) {
        Offer::Progress().isGetReward = true;
        UserData::Instance().AddRes(Offer::Rewards(), {});
        FlyObjectManager::Instance().FlyObject(Child<RewardRow>("RewardGroup").Slots(), nullptr);
    }
    parentWindow->AnimCloseWindow();
}

void UIPopupBindEmail_ErrorTips::Bind() {
    OnTap("ButtonYes", [this] { GetNode().SetActive(false); });
    OnTap("ButtonNo", [this] { OnClose(); });
}

void UIPopupBindEmail_ErrorTips::OnClose() {
    if (Offer::Progress().stage == Offer::Code) Offer::Progress().stage = Offer::ShowReward;
    Offer::NoteSeenToday();
    parentWindow->AnimCloseWindow();
}

}
