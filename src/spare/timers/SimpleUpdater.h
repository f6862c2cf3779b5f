#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Game {

// Runs one callback in each frame and one late in each frame, while its node is active.
class NewMachineSimpleUpdater : public Component {
public:
    // Each replaces the callback before it.
    void AddUpdateAction(Callback<> action) { updateAction = std::move(action); }
    void AddLateUpdateAction(Callback<> action) { lateUpdateAction = std::move(action); }

    void OnFrame() override { updateAction(); }
    void OnLate() override { lateUpdateAction(); }

private:
    Callback<> updateAction, lateUpdateAction;
};

// Gives a plain object frame steps and a running time, from its construction until it is stopped or destroyed.
class SimpleUpdater : public Object {
public:
    using Action = Callback<SimpleUpdater&>;

    SimpleUpdater();
    SimpleUpdater(const SimpleUpdater&) = delete;

    void BindingUpdateAction(Action action) { updateAction = std::move(action); }
    void BindingLateUpdateAction(Action action) { lateUpdateAction = std::move(action); }
    void BindingNewLateUpdateAction(Action action, Node& node);  // runs only while that node is active
    float GetAccumulateTime() const { return accumulateTime; }   // includes the present frame

    virtual void Update();
    virtual void LateUpdate();
    virtual void StopUpdater();  // may be called from the callbacks

private:
    float accumulateTime = 0;
    Action updateAction, lateUpdateAction;
    Ref<NewMachineSimpleUpdater> newUpdater;
};

}
