#pragma once
#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "platform/input/Input.h"

namespace Sdk {

// Calls its listeners, in the order in which they were added, when the back key is pressed.
class Device : public Framework::Manager<Device> {
public:
    void AddBackButtonCallback(Platform::Callback<> action) { backButtonCallbacks.Add(std::move(action)); }
    void RemoveBackButtonCallback(const Platform::Callback<>& action) { backButtonCallbacks.Remove(action); }

    void OnFrame() override {
        if (Platform::Input::BackPressed()) backButtonCallbacks.Raise();
    }

private:
    Platform::CallbackList<> backButtonCallbacks;
};

}
