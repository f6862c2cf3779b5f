#pragma once
// Remembers which windows of events the player has had open today, whoever opened them. Such a window does not open by
// itself again on that day, unless it belongs to another run by then, or to the next phase of this one.
#include <map>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "framework/Presence.h"
#include "framework/Singleton.h"

namespace Game {

class SeenWindows : public Singleton<SeenWindows> {
public:
    SeenWindows();
    static bool IsSeenToday(std::string_view window);
    static void Forget(std::string_view window);  // it has news
    static void ForgetAll();                      // for the debug options

private:
    void NoteOpened(std::string_view window);
    void NoteClosed(std::string_view window);  // perhaps on the next day

    OfPlayer<std::map<std::string, std::string, std::less<>>> open;  // with the key under which each was noted
};

}
