#include "game/rewards/CurrencyGroupManager.h"

#include <algorithm>
#include <utility>

#include "common/view/ScreenShape.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeEvent.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "platform/App.h"
#include "platform/core/Number.h"
#include "platform/time/Durations.h"
#include "platform/time/Timers.h"
#include "ui/widgets/AnimControlManager.h"

namespace Game {

namespace {

// In place of an amount, the bar shows how long unlimited energy lasts, and the energy itself counts that.
void HoldBackTime(int resId, int64_t seconds) {
    if (resId == UserData::Infinity_Energy) EnergyModel::Instance().SetEnergyUnlimitedTimeDelay(seconds * SecondMs);
}

}

void CurrencyGroupManager::Show() {
    currencyController = UIManager::Open<UICurrencyGroupController>();
    if (!currencyController) return;
    currencyController->UpdateUI(0);
    ScreenShape::NotchAdapte(currencyController->FindObj("Root"));
    AnimControlManager::Instance().InitAnimControl(AnimKey::Main_ResBar, &currencyController->GetNode(),
                                                   GroupMotion::Animator);
}

// --- What is expected

struct CurrencyGroupManager::Expected::Gains {
    ResList list;
    Ref<CurrencyGroupManager> manager;
    LifeRef player;

    ~Gains() { Release(); }
    void Release() {
        const ResList gains = std::exchange(list, {});
        if (!gains.empty() && manager && player.IsAlive() && !App::IsQuitting()) manager->Arrive(gains);
    }
};

void CurrencyGroupManager::Expected::Add(const Expected& others) {
    if (!gains) {
        gains = others.gains;
    } else if (others.gains) {
        const ResList list = std::exchange(others.gains->list, {});
        gains->list.insert(gains->list.end(), list.begin(), list.end());
    }
}

void CurrencyGroupManager::Expected::Release() const {
    if (gains) gains->Release();
}

bool CurrencyGroupManager::Expected::IsHeld() const {
    return gains && !gains->list.empty();
}

CurrencyGroupManager::Expected CurrencyGroupManager::Expect(const ResList& rewards) {
    return LeaveOut(WhatArrives(rewards));
}

CurrencyGroupManager::Expected CurrencyGroupManager::Expect(const ResData& gain) {
    return LeaveOut({gain});
}

CurrencyGroupManager::Expected CurrencyGroupManager::LeaveOut(ResList gains) {
    for (const ResData& gain : gains) HoldBackTime(gain.id, (*expected)[gain.id] += gain.count);
    Expected all;
    all.gains.reset(new Expected::Gains{std::move(gains), this, Presence::Owner()});
    return all;
}

void CurrencyGroupManager::Arrive(const ResList& gains) {
    for (const ResData& gain : gains) HoldBackTime(gain.id, (*expected)[gain.id] -= gain.count);
    if (!std::ranges::all_of(gains, UserData::IsResource, &ResData::id)) MergeEvent::MERGE_REWARD_REFRESH.Raise();
    // Whoever lets go of a gain may hand it on to a flight in the same step.
    After(this, 0, [this] {
        if (currencyController) currencyController->UpdateUI();
        if (storeBar) storeBar->UpdateUI();
    });
}

int64_t CurrencyGroupManager::GetExpected(int id) const {
    auto found = expected->find(id);
    return found == expected->end() ? 0 : found->second;
}

int CurrencyGroupManager::GetShown(int resId) const {
    return ToWhole(std::max(0.0, double(UserData::Instance().GetRes(resId)) - double(GetExpected(resId))));
}

bool CurrencyGroupManager::IsExpecting() const {
    return std::ranges::any_of(*expected, [](const auto& gain) { return gain.second > 0; });
}

void CurrencyGroupManager::UpdateText(int type, int count, int resNum, float time, Callback<> callBack) {
    UpdateText(nullptr, type, count, resNum, time, std::move(callBack));
}

void CurrencyGroupManager::UpdateText(UICurrencyGroupController* curController, int type, int count, int resNum,
                                      float time, Callback<> callBack) {
    if (auto* bar = curController ? curController : Bar())
        bar->UpdateText(type, count, resNum, time, std::move(callBack));
    else
        callBack();
}

void CurrencyGroupManager::PlayShakeAnim(UICurrencyGroupController* curController, int resId) {
    if (auto* bar = curController ? curController : Bar()) bar->PlayShakeAnim(resId);
}

Node* CurrencyGroupManager::GetIconTransform(int resId) const {
    return currencyController ? currencyController->GetIconTransform(resId) : nullptr;
}

Vec3 CurrencyGroupManager::GetResourcePosition(int resId) const {
    return currencyController ? currencyController->GetResourcePosition(resId) : Vec3{};
}

void CurrencyGroupManager::TriggerGuide() {
    if (currencyController) currencyController->TriggerGuide();
}

void CurrencyGroupManager::CostCurrency(int type, int count, const ItemChangeReasonArgs& reason) {
    if (type == UserData::Energy)
        EnergyModel::Instance().CostEnergy(count, reason);
    else if (type == UserData::Diamond || type == UserData::Coin || type == UserData::Exp)
        UserData::Instance().ConsumeRes(type, count, reason);
}

void CurrencyGroupManager::SetCanvasSortOrder(int order) {
    if (currencyController && !storeBar) currencyController->SetCanvasSortOrder(order);
}

void CurrencyGroupManager::RecoverCanvasSortOrder() {
    if (currencyController) currencyController->RecoverCanvasSortOrder();
}

}

template class Framework::Manager<Game::CurrencyGroupManager>;
