#include "spare/timers/SimpleUpdater.h"

#include "platform/core/Clock.h"
#include "spare/timers/UpdateScheduler.h"

namespace Game {

SimpleUpdater::SimpleUpdater() {
    UpdateScheduler::Instance().HookUpdate({this, &SimpleUpdater::Update});
    UpdateScheduler::Instance().HookLateUpdate({this, &SimpleUpdater::LateUpdate});
}

void SimpleUpdater::BindingNewLateUpdateAction(Action action, Node& node) {
    newUpdater = node.Attach<NewMachineSimpleUpdater>();
    newUpdater->AddLateUpdateAction({this, [this, action] { action(*this); }});
}

void SimpleUpdater::Update() {
    accumulateTime += static_cast<float>(Clock::FrameTime());
    updateAction(*this);
}

void SimpleUpdater::LateUpdate() {
    lateUpdateAction(*this);
}

void SimpleUpdater::StopUpdater() {
    if (newUpdater) newUpdater->Remove();
    UpdateScheduler::Instance().UnhookUpdate({this, &SimpleUpdater::Update});
    UpdateScheduler::Instance().UnhookLateUpdate({this, &SimpleUpdater::LateUpdate});
}

}
