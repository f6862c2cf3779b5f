#pragma once
// The two kinds of automatic pop-up. Each opens the window if it is due, notes that, and returns whether it did; a
// window that fails to open stays due.
//
//   bool CanShowJoin() { return IsRunning() && PopUpOnce(Storage().isJoin, UINameConst::UIPopupFrenzyCard); }
//   bool CanShowUI() { return IsRunning() && PopUpDaily("candyCoolTime", UINameConst::UIPopupCandyMain); }
#include <functional>
#include <string_view>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "sdk/storage/Saved.h"
#include "ui/popups/Unasked.h"

namespace Game {

// Opens it once in a run. `seen` is a flag of the run's record.
bool PopUpOnce(Saved<bool>& seen, std::string_view window);
bool PopUpOnce(Saved<bool>& seen, const std::function<bool()>& open);

// Opens it once in a day of the device's calendar, unless the player has already had that window open; see
// SeenWindows.h. The last one is for what is no window.
bool PopUpDaily(std::string_view coolTimeKey, std::string_view window);
bool PopUpDaily(std::string_view coolTimeKey, std::string_view window, const std::function<bool()>& open);
bool PopUpDaily(std::string_view coolTimeKey, const std::function<bool()>& open);
void NoteDailyPopUp(std::string_view coolTimeKey);    // something else has taken its place today
void ForgetDailyPopUp(std::string_view coolTimeKey);  // for the debug options

// Whether the view is here. An end window may be due for a run whose files have never come to this device.
bool IsOnDevice(std::string_view window);

// Opens something that the player did not ask for, as soon as no window, lesson or finger is in the way. What does not
// answer to their last deed waits longer.
void WhenScreenIsFree(Callback<> open, Unasked what = Unasked::Answer);

}
