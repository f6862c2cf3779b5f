#pragma once
// What is left to tell of runs that have ended. Results, goodbyes and last offers are news for three days. What has
// been paid is told whenever the player comes back: until a window has shown it, it lies in the save.
#include <cstdint>
#include <string_view>

#include "game/economy/ResData.h"

namespace Game::EndNews {

bool IsOld(int64_t endTime);

// These name an event by its key.
void AddPrizes(std::string_view event, const ResList& arrived, int64_t endTime);
bool HasPrizes(std::string_view event);
ResList TakePrizes(std::string_view event);  // for the window that is about to show them
// Lists them in a window. The event may have begun anew since.
void ShowPrizes(std::string_view event, const ResList& taken, bool isOfLastTime);
bool ShowOldPrizes();  // of all events in one window; returns false if there are none

}
