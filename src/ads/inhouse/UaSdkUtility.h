#pragma once
#include "platform/core/Callback.h"

namespace Brightwell::Ad::UA {

// Runs the in-house client's deferred work on the main thread. Its hidden node is created on first use, and everything
// that was scheduled ends with that node.
class UaSdkUtility {
public:
    static constexpr const char* ObjectName = "[UaSdkUtility]";

    static void EnsureCreated();
    static void Release();

    static void EnqueueMainThreadTask(Platform::Callback<> task);  // from any thread
    static void DelayCall(Platform::Callback<> action, double gameSeconds);
    static void AddLooseUpdateListener(Platform::Callback<> action, double realSeconds);
    static void AddApplicationPauseCallback(Platform::Callback<bool> callback);
};

}
