#include "events/kit/views/EventViewCache.h"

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
    for (const EventWindowRow& row : Registry<EventWindowRow>::All())
        if (PrepareIfNew(*row.event, row.path)) return;
    for (const EventViewRow& row : Registry<EventViewRow>::All())
        if (PrepareIfNew(*row.event, row.path)) return;
}

bool EventViewCache::PrepareIfNew(const TimedEvent& event, const std::string& path) {
    if (!event.IsAvailable() || !views[&event].try_emplace(path).second) return false;
    auto keep = [this, &event, path](std::shared_ptr<ViewTemplate> view) {
        if (auto kept = views.find(&event); kept != views.end()) kept->second[path] = std::move(view);
    };
    PrepareView("Prefabs/" + path, Callback<std::shared_ptr<ViewTemplate>>(this, keep));
    return true;
}

}
