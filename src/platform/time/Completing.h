#pragma once
// Lets a routine wait for something that reports through a callback:
//
//   Task<> arrived;
//   camera.FocusNode(node, Completing(arrived));
//   co_await arrived;
#include "platform/core/Callback.h"
#include "platform/time/Task.h"

namespace Platform {

// Returns a callback that completes the task and ignores its arguments. The task also ends if the callback is dropped.
template <class... Args>
Callback<Args...> Completing(Task<>& task) {
    TaskSource<> source;
    task = source.GetTask();
    return Unowned([source](Args...) { source.Complete(); });
}

}
