#include "ads/inhouse/UaSdkUtility.h"

#include <deque>

#include "platform/App.h"
#include "platform/core/Threads.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"

namespace Brightwell::Ad::UA {

using namespace Platform;

namespace {

class MainRunner : public Component {
public:
    void AddMainThreadTask(Callback<> task) { actions.push_back(std::move(task)); }

    // A task that is queued meanwhile runs in the same frame.
    void OnFrame() override {
        for (; !actions.empty(); actions.pop_front()) Guarded("MainThreadTask", actions.front());
    }
    void OnPause(bool paused) override { applicationPauseCallbacks.Raise(paused); }

    CallbackList<bool> applicationPauseCallbacks;

private:
    std::deque<Callback<>> actions;
};

// Returns null while the program quits.
MainRunner* Runner() {
    if (App::IsQuitting()) return nullptr;
    Node* node = Node::Root().Find(UaSdkUtility::ObjectName);
    return (node ? node : Node::Create(UaSdkUtility::ObjectName, &Node::Root()))->Require<MainRunner>();
}

}

void UaSdkUtility::EnsureCreated() {
    Runner();
}

void UaSdkUtility::Release() {
    if (Node* node = Node::Root().Find(ObjectName)) node->DestroyNow();
}

void UaSdkUtility::EnqueueMainThreadTask(Callback<> task) {
    if (!IsMainThread()) return RunOnMain([task = std::move(task)] { EnqueueMainThreadTask(task); });
    if (MainRunner* runner = Runner()) runner->AddMainThreadTask(std::move(task));
}

void UaSdkUtility::DelayCall(Callback<> action, double gameSeconds) {
    if (MainRunner* runner = Runner()) After(runner, gameSeconds, std::move(action));
}

void UaSdkUtility::AddLooseUpdateListener(Callback<> action, double realSeconds) {
    if (MainRunner* runner = Runner())
        Every(runner, "LooseUpdate", realSeconds, realSeconds, std::move(action), ClockKind::Real);
}

void UaSdkUtility::AddApplicationPauseCallback(Callback<bool> callback) {
    if (MainRunner* runner = Runner()) runner->applicationPauseCallbacks.Add(std::move(callback));
}

}
