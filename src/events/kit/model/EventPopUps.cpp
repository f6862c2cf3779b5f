#include "events/kit/model/EventPopUps.h"

#include <string>
#include <utility>

#include "events/kit/model/SeenWindows.h"
#include "framework/Presence.h"
#include "platform/assets/Assets.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"
#include "services/player/CoolingTimeManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

constexpr auto untilMidnight = CoolingTimeManager::CDType::OtherDay;

std::function<bool()> Opener(std::string_view window) {
    return [window] { return IsOnDevice(window) && UIManager::Instance().OpenHomeWindow(window) != nullptr; };
}

}

bool IsOnDevice(std::string_view window) {
    return Assets::Load<ViewTemplate>("Prefabs/" + std::string(window)) || Assets::Load<ViewTemplate>(window);
}

bool PopUpOnce(Saved<bool>& seen, std::string_view window) {
    return PopUpOnce(seen, Opener(window));
}

bool PopUpOnce(Saved<bool>& seen, const std::function<bool()>& open) {
    if (seen || !open()) return false;
    seen = true;
    return true;
}

bool PopUpDaily(std::string_view coolTimeKey, std::string_view window) {
    return PopUpDaily(coolTimeKey, window, Opener(window));
}

bool PopUpDaily(std::string_view coolTimeKey, std::string_view window, const std::function<bool()>& open) {
    return !SeenWindows::IsSeenToday(window) && PopUpDaily(coolTimeKey, open);
}

bool PopUpDaily(std::string_view coolTimeKey, const std::function<bool()>& open) {
    if (CoolingTimeManager::IsCooling(untilMidnight, coolTimeKey) || !open()) return false;
    NoteDailyPopUp(coolTimeKey);
    return true;
}

void NoteDailyPopUp(std::string_view coolTimeKey) {
    CoolingTimeManager::UpdateCoolTime(untilMidnight, coolTimeKey);
}

void ForgetDailyPopUp(std::string_view coolTimeKey) {
    CoolingTimeManager::RemoveCooling(untilMidnight, coolTimeKey);
    SeenWindows::ForgetAll();
}

void WhenScreenIsFree(Callback<> open, Unasked what) {
    constexpr double period = 1;
    After(Presence::Owner(), period,
          [open = std::move(open), what] { MayOpen(what) ? open() : WhenScreenIsFree(open, what); });
}

}
