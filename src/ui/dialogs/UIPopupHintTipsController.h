#pragma once
#include <functional>
#include <string>

#include "platform/time/Routine.h"
#include "ui/windows/UIWindow.h"

namespace Game {

// A few words over everything that go by themselves. The next ones take their place.
class UIPopupHintTipsController : public UIWindowController {
public:
    static void ShowTips(const std::string& info, std::function<void()> callBack = {});
    void PrivateAwake() override {}

private:
    static Routine HideLater(Ref<UIPopupHintTipsController> window, int tip, std::function<void()> callBack);
    int tips = 0;  // shown so far
};

}
