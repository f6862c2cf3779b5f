#include "home/account/UIPopupBindEmailController.h"

#include "config/global/GlobalConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "home/account/BindEmailPanels.h"
#include "home/post/GiftItems.h"
#include "platform/scene/Node.h"
#include "protocol/account.pb.h"
#include "protocol/error_code.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"
#include "services/player/CoolingTimeManager.h"

namespace Game {

namespace {

constexpr auto onceADay = CoolingTimeManager::CDType::OtherDay;
constexpr std::string_view coolingKey = "UIPopupBindEmailController";

bool IsResumed(int stage) {
    return stage == UIPopupBindEmailController::Code || stage == UIPopupBindEmailController::GetReward;
}

// The answer to the code may have been lost. Then the next login tells that the address is bound.
bool IsBoundByOffer() {
    const std::string& address = UIPopupBindEmailController::Progress().email;
    const Protocol::SLogin* login = AccountManager::Instance().LoginResult();
    return login && !address.empty() && login->email() == address && AccountManager::Instance().HasBindEmail();
}

template <class Panel>
BindEmailPanel* AddPanel(UIPopupBindEmailController& window, std::string_view path) {
    BindEmailPanel* panel = window.Child(path).Attach<Panel>();
    panel->Init(window);
    return panel;
}

}

// ---- The offer

Sdk::StorageBuildEmail& UIPopupBindEmailController::Progress() {
    return *SavedHome().buildEmail;
}

ResList UIPopupBindEmailController::Rewards() {
    ResList rewards;
    for (const auto& entry : GiftItems::Configured("build_email_reward"))
        if (entry) rewards.push_back(*entry);
    return rewards;
}

bool UIPopupBindEmailController::CanShowBindEmailButton() {
    return !AccountManager::Instance().HasBindEmail() && !Progress().isGetReward &&
           ExperenceModel::Instance().GetLevel() >=
               Config::GlobalConfigManager::GetNumValue("build_email_unlock_level");
}

bool UIPopupBindEmailController::CanShow() {
    if (Progress().isGetReward) return false;
    if (IsBoundByOffer()) Progress().stage = int{GetReward};
    if (!IsResumed(Progress().stage)) {
        if (!CanShowBindEmailButton() || CoolingTimeManager::IsCooling(onceADay, coolingKey)) return false;
        if (Progress().autoPopNum > Config::GlobalConfigManager::GetNumValue("build_email_pop_num")) return false;
        NoteSeenToday();
        Progress().autoPopNum += 1;
    }
    UIManager::Open<UIPopupBindEmailController>();
    return true;
}

void UIPopupBindEmailController::NoteSeenToday() {
    CoolingTimeManager::UpdateCoolTime(onceADay, coolingKey);
}

std::string_view UIPopupBindEmailController::GetErrorKeyByCode(int code) {
    switch (code) {
        case Protocol::EMAIL_ALREADY_BINDED_ERROR: return "ui_bind_email_alreadyBindedError";
        case Protocol::EMAIL_FORMAT_ERROR: return "ui_bind_email_formatError";
        case Protocol::EMAIL_VERIFY_ERROR: return "ui_bind_email_verifyError";
        case Protocol::EMAIL_COUNT_ERROR: return "ui_bind_email_countError";
        default: return {};
    }
}

// ---- The window

void UIPopupBindEmailController::PrivateAwake() {
    steps = {AddPanel<UIPopupBindEmail_ShowReward>(*this, "Root/Step1"),
             AddPanel<UIPopupBindEmail_Eighteen>(*this, "Root/Step2"),
             AddPanel<UIPopupBindEmail_InputEmail>(*this, "Root/Step3"),
             AddPanel<UIPopupBindEmail_Code>(*this, "Root/Step4"),
             AddPanel<UIPopupBindEmail_GetReward>(*this, "Root/Step5")};
    exitPanel = AddPanel<UIPopupBindEmail_ErrorTips>(*this, "Root/Exit");
}

void UIPopupBindEmailController::OnOpen() {
    int stage = Progress().stage;
    NextStage(IsResumed(stage) ? stage : ShowReward);
}

void UIPopupBindEmailController::NextStage(int stage) {
    Progress().stage = stage;
    exitPanel->GetNode().SetActive(false);
    for (const auto& step : steps) step->GetNode().SetActive(false);
    if (stage >= ShowReward && stage <= GetReward) steps[static_cast<size_t>(stage)]->GetNode().SetActive(true);
}

void UIPopupBindEmailController::ShowErrorTips(std::string_view) {
    exitPanel->GetNode().SetActive(true);
}

void UIPopupBindEmailController::OnCloseClicked() {
    if (exitPanel->IsShown()) return exitPanel->OnClose();
    for (const auto& step : steps)
        if (step->IsShown()) return step->OnClose();
    AnimCloseWindow();
}

bool UIPopupBindEmailController::OnBack() {
    OnCloseClicked();
    return true;
}

}
