#pragma once
#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Callback.h"

namespace Game {

// Not for new code: use Every or a component's frame steps.
// Calls plain objects each frame, late in each frame, at each fixed step, and once or twice a second. After a stall an
// interval list runs once; nothing is caught up.
class UpdateScheduler : public Manager<UpdateScheduler> {
public:
    void HookUpdate(Callback<> call) { updateAction.Add(std::move(call)); }
    void HookLateUpdate(Callback<> call) { lateUpdateAction.Add(std::move(call)); }
    void HookFixedUpdate(Callback<> call) { fixedUpdateAction.Add(std::move(call)); }
    void HookSecondUpdate(Callback<> call) { secondUpdateAction.Add(std::move(call)); }
    void HookHalfSecondUpdate(Callback<> call) { halfSecondUpdateAction.Add(std::move(call)); }
    void UnhookUpdate(const Callback<>& call);  // from the interval lists too
    void UnhookLateUpdate(const Callback<>& call) { lateUpdateAction.Remove(call); }
    void UnhookFixedUpdate(const Callback<>& call) { fixedUpdateAction.Remove(call); }
    void DetachFromListener();  // empties all lists

    void OnFrame() override;
    void OnLate() override { lateUpdateAction.Raise(); }
    void OnFixed() override { fixedUpdateAction.Raise(); }

private:
    CallbackList<> updateAction, secondUpdateAction, halfSecondUpdateAction, lateUpdateAction, fixedUpdateAction;
    double halfSecondIntervalUpdaterNextActionTime = 0, secondIntervalUpdaterNextActionTime = 0;
};

}
