// Script keys and options for looking at windows.
#include <algorithm>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "common/events/EventEnum.h"
#include "events/kit/views/EventWindow.h"
#include "framework/Feature.h"
#include "framework/Manager.h"
#include "framework/Presence.h"
#include "framework/SceneFsm.h"
#include "platform/core/Clock.h"
#include "platform/data/JsonValue.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/widgets/ClickAnswer.h"
#include "platform/widgets/Text.h"
#include "sdk/api/APIManager.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/popups/WindowsSinceMerge.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"
#include "ui/windows/WindowHooks.h"

namespace Game {

namespace {

JsonValue ListOfNames(const std::vector<std::string>& names) {
    JsonValue list(JsonValue::Kind::List);
    for (const std::string& name : names) list.Add(name);
    return list;
}

// Whoever leaves a window with the back key has led to what follows as much as with its cross. The pop-up queue may
// open the next one in the same frame.
bool IsPlayersDoing() {
    return ClickAnswer::IsUnderWay() || Input::BackPressed();
}

// Notes the windows that open by themselves between the player's coming and their first merge, and those that open over
// the board in the half minute after it. At first, one that follows a touch was asked for, unless the pop-up queue has
// opened it. What the touch has begun may take its time, such as the way to a room; no other touch counts until then.
// Who merges touches the board all the time, so later a window is asked for only within a click. The simple player
// leaves windows with the back key.
class UnaskedWindows : public Manager<UnaskedWindows> {
public:
    void InitImmediately() override {
        WindowHooks::Instance().opened.Add({this, &UnaskedWindows::NoteOpened});
        AutoPopUpUIQueue::Instance().opened.Add({this, &UnaskedWindows::NotePopUp});
        EventEnum::MergeItem.Listen({this, [this] {
                                         if (!*firstMerge) *firstMerge = Clock::GameTime();
                                     }});
    }
    void OnFrame() override {
        if (!Input::Touches().empty() || Input::IsLocked()) lastTouch = Clock::GameTime();
    }
    std::vector<std::string> Names(bool whileMerging) const {
        std::vector<std::string> names;
        for (const Opening& opening : *openings)
            if (!opening.isAsked && opening.isWhileMerging == whileMerging) names.push_back(opening.window);
        return names;
    }

private:
    struct Opening {
        std::string window;
        int64_t frame;
        bool isAsked, isWhileMerging;
    };
    void NoteOpened(std::string_view window) {
        constexpr double follows = 1, halfAMinute = 30;
        if (!Presence::IsThere() || !WindowsSinceMerge::Counts(window)) return;
        const bool hasMerged = firstMerge->has_value();
        if (hasMerged && (Clock::GameTime() - **firstMerge > halfAMinute || SceneFsm::IsAtHome())) return;
        const bool isAsked = hasMerged ? IsPlayersDoing() : Clock::GameTime() - lastTouch < follows;
        openings->push_back({std::string(window), Clock::FrameNumber(), isAsked, hasMerged});
    }
    void NotePopUp(std::string_view /*name*/) {
        for (Opening& opening : *openings)
            if (opening.frame == Clock::FrameNumber()) opening.isAsked = false;
    }

    OfPlayer<std::vector<Opening>> openings;
    OfPlayer<std::optional<double>> firstMerge;  // as Clock::GameTime
    double lastTouch = -1;
};

// Notes the windows that name a price in money and that the player has not led to.
class Tills : public Manager<Tills> {
public:
    void InitImmediately() override {
        WindowHooks::Instance().opened.Add({this, [this](std::string_view window) {
                                                fresh.push_back({std::string(window), IsPlayersDoing()});
                                            }});
        AutoPopUpUIQueue::Instance().opened.Add({this, [this](std::string_view /*name*/) {
                                                     if (!fresh.empty()) fresh.back().isAsked = false;
                                                 }});
    }
    void OnFrame() override {
        for (const auto& [path, isAsked] : std::exchange(fresh, {}))
            if (const UIWindow* window = UIManager::Instance().GetOpenedWindowByPath(path);
                window && !isAsked && Sells(*window))
                opened.emplace_back(APIManager::Now() / 1000, path);
    }
    JsonValue Since(int64_t serverSeconds) const {
        std::vector<std::string> names;
        for (const auto& [when, window] : opened)
            if (when >= serverSeconds) names.push_back(window);
        return ListOfNames(names);
    }

private:
    static bool Sells(const UIWindow& window) {
        return window.LiesOverScreen() &&
               std::ranges::any_of(window.GetNode().GetInChildren<Text>(/*hiddenToo=*/false),
                                   [](const Text* text) { return text->GetText().starts_with('$'); });
    }

    struct Opening {
        std::string path;
        bool isAsked;
    };
    std::vector<Opening> fresh;
    std::vector<std::pair<int64_t, std::string>> opened;
};

}

void AddWindowsDebug(Feature& feature) {
    feature.OnInit([] { UnaskedWindows::Instance(); });
    feature.OnInit([] { Tills::Instance(); });
    feature.ScriptKey("tills", [](int since) { return Tills::Instance().Since(since); });
    feature.ScriptKey("unasked", [] { return ListOfNames(UnaskedWindows::Instance().Names(/*whileMerging=*/false)); });
    feature.ScriptKey("interruptions",
                      [] { return ListOfNames(UnaskedWindows::Instance().Names(/*whileMerging=*/true)); });
    feature.ScriptKey("registered", [] { return ListOfNames(UIManager::Instance().RegisteredPaths()); });
    feature.Option("open", [](const std::string& path) {
        const ClickAnswer answer;  // also when a script asks
        if (UIManager::Instance().OpenSample(path)) return;
        const EventWindowRow* window = Registry<EventWindowRow>::Find(&EventWindowRow::path, path);
        if (!window) throw std::runtime_error("cannot open " + path);
        throw std::runtime_error(
            Format("cannot open {0}: first say server event {1}", path, window->event->Info().key));
    });
    feature.Option("close",
                   [](const std::string& path) { UIManager::Instance().CloseWindow(path, CloseMode::Destroy); });
}

}
