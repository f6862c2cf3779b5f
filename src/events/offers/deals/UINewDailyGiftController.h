#pragma once
// The window of Market Day: a stall for each pack of today's set, and the time until the next set.
#include <string>

#include "ui/windows/Window.h"

namespace Game {

struct DailyDealsArgs {
    std::string source = "pack";  // tells the store and analytics what opened the window
};

class UINewDailyGiftController : public Window<DailyDealsArgs> {
public:
    // Each of these lays out today's set if it is due.
    static bool CanShowUI();                   // opens the window as often in a day as the player's segment allows
    static bool CanShowUIWithOutOpenWindow();  // only tells whether something is on sale
    static bool CanShowUIWithOpenWindow();     // opens the window without counting it
    static bool CanShowUILevelUp();            // never opens the window

private:
    void PrivateAwake() override;
    void OnOpen() override { ShowStalls(); }
    void ShowStalls();
};

}
