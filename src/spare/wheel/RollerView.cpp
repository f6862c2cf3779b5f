#include "spare/wheel/RollerView.h"

#include "platform/time/Completing.h"
#include "ui/components/PointerEventCustomHandler.h"

namespace Game {

void RollerView::Init() {
    InitRollerElementConfigList();
    InitRollerConfig();
    InitRollerElementList();
    InitWheelContent();
}

void RollerView::InitRollerElementList() {
    rollerElementList.clear();
    for (int i = 0; i < GetElementCount(); ++i)
        rollerElementList.push_back(CreateRollerElement(GetWheelElementTransform(i)));
}

std::unique_ptr<RollerController> RollerView::CreateRollingController() {
    return std::make_unique<RollerController>(GetWheelContent(), GetRollerConfig());
}

float RollerView::GetStopRotation() const {
    return GetElementCount() > 0 ? GetStopIndex() * 360.f / GetElementCount() : 0;
}

void RollerView::RefreshRewardState(const RollerElement::Params& param) {
    for (const RollerElementConfig& config : GetRollerElementConfigList())
        rollerElementList.at(config.index)->RefreshState(config, param);
}

void RollerView::ResetRollerOnShow() {
    RefreshRewardState({});
    ResetRotation();
}

Task<> RollerView::Open() {
    Show();
    return {};
}

Task<> RollerView::Close() {
    Hide();
    return {};
}

Task<> RollerView::StartSpin() {
    Ref<PointerEventCustomHandler> handler = GetRollerStartBtn().GetNode().Attach<PointerEventCustomHandler>();
    Task<> clicked;
    handler->BindingPointerClick(Completing<PointerEvent&>(clicked));
    co_await clicked;
    if (handler) handler->Remove();
}

Task<> RollerView::PerformRoller() {
    auto isGone = [self = Ref<RollerView>(this)] {
        return !self || !self->transform || self->transform->IsDestroyed();
    };
    Show();
    ResetRollerOnShow();
    co_await Open();
    if (isGone()) co_return;
    co_await StartSpin();
    if (isGone()) co_return;
    co_await OnClickStartBtn();
    if (isGone()) co_return;
    std::unique_ptr<RollerController> controller = CreateRollingController();
    Task<bool> spin = controller->StartRolling();
    co_await GetDataReceiveTask();
    if (isGone()) co_return;
    controller->SetResult(GetStopRotation());
    co_await spin;
    if (isGone()) co_return;
    co_await OnRollingFinish();
    if (isGone()) co_return;
    co_await CollectReward();
}

}
