#include "events/kit/views/EventViewCache.h"

#include <algorithm>
#include <utility>

#include "events/kit/views/EventWindow.h"
#include "framework/Registry.h"
#include "platform/assets/Assets.h"
#include "platform/time/Timers.h"
#include "platform/views/PrepareView.h"

namespace Game {

void EventViewCache::InitImmediately() {
    constexpr double secondsPerView = 0.25;
    Every(this, "Update", secondsPerView, secondsPerView, [this] { Update(); });
}

void EventViewCache::Update() {
    if (std::erase_if(views, [](const auto& entry) { return !entry.first->IsAvailable(); }) > 0) {
        // The first call drops the views. Their nodes, and the event's closing windows, hold the pictures a bit longer.
        constexpr double lingerSeconds = 2;
        Assets::FreeUnused();
        After(this, lingerSeconds, [] { Assets::FreeUnused(); });
    }
    const TimedEvent* event = nullptr;  // the last one asked: its rows follow each other
    bool isAvailable = false;
    auto hasBegunOne = [&](const auto& rows) {
        return std::ranges::any_of(rows, [&](const auto& row) {
            if (std::exchange(event, row.event) != row.event) isAvailable = event->IsAvailable();
            return isAvailable && PrepareIfNew(*event, row.path);
        });
    };
    if (!hasBegunOne(Registry<EventWindowRow>::All())) hasBegunOne(Registry<EventViewRow>::All());
}

bool EventViewCache::PrepareIfNew(const TimedEvent& event, const std::string& path) {
    if (!views[&event].try_emplace(path).second) return false;
    auto keep = [this, &event, path](std::shared_ptr<ViewTemplate> view) {
        if (auto kept = views.find(&event); kept != views.end()) kept->second[path] = std::move(view);
    };
    PrepareView("Prefabs/" + path, Callback<std::shared_ptr<ViewTemplate>>(this, keep));
    return true;
}

}
