#pragma once
#include <string>

#include "platform/time/Routine.h"
#include "ui/windows/Window.h"

namespace Game {

struct HintTipArgs {
    std::string info;     // already localised
    Callback<> callBack;  // runs when the hint has had its time
};

// Shows a short hint above everything and hides it again. A new hint replaces the one that is showing.
class UIPopupHintTipsController : public Window<HintTipArgs> {
public:
    static void ShowTips(const std::string& info, Callback<> callBack = {});
    static void ShowNoConnection();

private:
    void OnOpen() override;
    Routine HideLater(int tip, Callback<> callBack);

    int tips = 0;  // counts the openings
};

}
