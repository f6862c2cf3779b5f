#include "events/kit/model/SeenWindows.h"

#include "events/kit/views/EventWindow.h"
#include "framework/Registry.h"
#include "platform/core/Format.h"
#include "services/player/CoolingTimeManager.h"
#include "ui/windows/WindowHooks.h"

namespace Game {

namespace {

constexpr auto untilTomorrow = CoolingTimeManager::CDType::OtherDay;
constexpr std::string_view notePrefix = "Seen/";

// Returns nothing for a window that belongs to no event.
std::string KeyOf(std::string_view window) {
    const EventWindowRow* row = Registry<EventWindowRow>::Find(&EventWindowRow::path, window);
    if (!row) return {};
    return Format("{0}{1}/{2}/{3}", notePrefix, window, row->event->ActivityId, static_cast<int>(row->event->Phase()));
}

}

SeenWindows::SeenWindows() {
    WindowHooks::Instance().opened.Add({this, &SeenWindows::NoteOpened});
    WindowHooks::Instance().closed.Add({this, &SeenWindows::NoteClosed});
}

bool SeenWindows::IsSeenToday(std::string_view window) {
    const std::string key = KeyOf(window);
    return !key.empty() && CoolingTimeManager::IsCooling(untilTomorrow, key);
}

void SeenWindows::Forget(std::string_view window) {
    CoolingTimeManager::RemoveCooling(untilTomorrow, KeyOf(window));
}

void SeenWindows::ForgetAll() {
    CoolingTimeManager::RemoveAllDays(notePrefix);
}

void SeenWindows::NoteOpened(std::string_view window) {
    const std::string key = KeyOf(window);
    if (key.empty() || !Presence::IsThere()) return;
    if (!CoolingTimeManager::IsCooling(untilTomorrow, notePrefix)) {  // the first window of this day
        CoolingTimeManager::RemovePastDays(notePrefix);
        CoolingTimeManager::UpdateCoolTime(untilTomorrow, notePrefix);
    }
    CoolingTimeManager::UpdateCoolTime(untilTomorrow, key);
    open->insert_or_assign(std::string(window), key);
}

void SeenWindows::NoteClosed(std::string_view window) {
    const auto noted = open->find(window);
    if (noted == open->end()) return;
    // A window that its event has closed, at the end of a phase, has not shown the next one.
    if (Presence::IsThere() && noted->second == KeyOf(window))
        CoolingTimeManager::UpdateCoolTime(untilTomorrow, noted->second);
    open->erase(noted);
}

}
