#pragma once
#include "ui/windows/Window.h"

namespace Game {

struct NewDayArgs {
    Callback<> closeAction;
    int day = 0;  // the story day that is over, for a line about what it has mended
};

// Night falls over the lane for a moment and lifts again. The window closes by itself.
class UIPopupTaskNewDayController : public Window<NewDayArgs> {
public:
    static constexpr std::string_view Path = "Home/UIPopupTaskNewDay";

    void PrivateAwake() override;
    void OnOpen() override;
};

}
