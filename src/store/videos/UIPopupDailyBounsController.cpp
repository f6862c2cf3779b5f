#include "store/videos/UIPopupDailyBounsController.h"

#include "common/events/EventEnum.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

using BonusState = DailyBonusModel::BonusState;

void DailyBonusItem::OnCreate() {
    for (const char* group : {"ButtonCanReceive", "NormalGroup"})
        Child<Button>(group).clicked.Add({this, &DailyBonusItem::ShowTip});
}

void DailyBonusItem::SetData(int day) {
    if (day >= 0 && day <= DailyBonusModel::DailyDays) dayIndex = day;
    for (const char* label : {"ButtonCanReceive/Text", "NormalGroup/Text"})
        Child<Text>(label).SetText(Localized("ui_daily_bonus_day", dayIndex));
}

void DailyBonusItem::SetState(BonusState state, int showDay) {
    bool canClaim = showDay == dayIndex && state == BonusState::CanClaim;
    Child("ButtonCanReceive").SetActive(canClaim);
    Child("NormalGroup").SetActive(!canClaim);
    Child("NormalGroup/FinishGroup").SetActive(dayIndex < showDay);
}

void DailyBonusItem::ShowTip() {
    if (dayIndex != DailyBonusModel::DailyDays) return;
    hideTip.Cancel();
    Child("UIBoubble").SetActive(true);
    hideTip = After(this, 2, [this] { Child("UIBoubble").SetActive(false); });
}

bool UIPopupDailyBounsController::CanShowUI() {
    DailyBonusModel& bonus = DailyBonusModel::Instance();
    return bonus.CheckIsHaveCanClaim() && bonus.IsOpen() && Open();
}

void UIPopupDailyBounsController::PrivateAwake() {
    BindClick("Root/ButtonGroup/ButtonCollect", [this] { Collect(); });
    for (Node* tile : Child("Root/MiddleGroup").Children())
        tile->Attach<DailyBonusItem>()->SetData(tile->SiblingIndex() + 1);
    EventEnum::UpdateDailyBonus.Listen({this, &UIPopupDailyBounsController::OnOpen});
}

void UIPopupDailyBounsController::OnOpen() {
    shownDay = 1;
    shownState = BonusState::NotCanClaim;
    for (int day = 1; day <= DailyBonusModel::DailyDays; ++day) {
        BonusState state = DailyBonusModel::Instance().GetDailyBonusState(day);
        if (state == BonusState::NotCanClaim) continue;
        shownDay = day;
        shownState = state;
    }
    for (DailyBonusItem* tile : GetNode().GetInChildren<DailyBonusItem>()) tile->SetState(shownState, shownDay);
}

void UIPopupDailyBounsController::Collect() {
    if (shownState != BonusState::CanClaim) return;
    if (DailyBonusModel::Instance().ClaimBonus(shownDay))
        CloseNow();
    else
        OnOpen();
}

}
