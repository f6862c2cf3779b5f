/*
 * Delivers events by name to lists of listeners that are replaced rather than changed. Add and
 * Remove build a new list and swap it in under the lock, so Deliver can walk the list it fetched
 * without holding the lock. Queued events wait for OnFrame, which looks up their listeners only at
 * delivery; immediate ones go straight to Deliver.
 */
#include "common/events/EventDispatcher.h"

#include <algorithm>
#include <iterator>

#include "platform/core/Guard.h"
#include "platform/core/Log.h"

namespace Game {

namespace {

// Caps the deliveries of one frame step. Without it, two listeners that queue an event for each
// other would keep OnFrame from returning.
constexpr int MostInAFrame = 10000;

}

void EventDispatcher::AddEventListener(std::string_view name, EventListener listener) {
    Add(name, std::make_shared<PlainListener>(std::move(listener)));
}

void EventDispatcher::RemoveEventListener(std::string_view name, const EventListener& listener) {
    Remove(name, PlainListener(listener));
}

void EventDispatcher::Add(std::string_view name, std::shared_ptr<const Listener> listener) {
    std::lock_guard guard(lock);
    auto found = listeners.find(name);
    if (found == listeners.end()) found = listeners.emplace(name, nullptr).first;
    auto changed = std::make_shared<std::vector<std::shared_ptr<const Listener>>>();
    // Views come and go all day: those that went are forgotten here.
    if (found->second)
        std::ranges::copy_if(*found->second, std::back_inserter(*changed),
                             [](const auto& known) { return known->IsAlive(); });
    // Duplicates are not filtered: a listener added twice is heard twice and must be removed
    // twice.
    changed->push_back(std::move(listener));
    found->second = std::move(changed);
}

void EventDispatcher::Remove(std::string_view name, const Listener& listener) {
    std::lock_guard guard(lock);
    auto found = listeners.find(name);
    if (found == listeners.end()) return;
    auto changed = std::make_shared<std::vector<std::shared_ptr<const Listener>>>(*found->second);
    // Searches from the back. In a list A, B, A, removing A finds the last one, and
    // std::next(last).base() is the forward iterator to that same element, which leaves A, B.
    auto last = std::find_if(changed->rbegin(), changed->rend(), [&](const auto& l) { return l->Equals(listener); });
    if (last == changed->rend()) return;
    changed->erase(std::next(last).base());
    // The name goes with its last listener, because HasListeners looks only for the name.
    if (changed->empty())
        listeners.erase(found);
    else
        found->second = std::move(changed);
}

EventDispatcher::Listeners EventDispatcher::Find(std::string_view name) const {
    std::lock_guard guard(lock);
    auto found = listeners.find(name);
    return found == listeners.end() ? nullptr : found->second;
}

// Listeners whose owners have died still count until the list is rebuilt, so true does not promise
// that anybody will hear the event.
bool EventDispatcher::HasListeners(std::string_view name) const {
    std::lock_guard guard(lock);
    return listeners.find(name) != listeners.end();
}

// Queued events stay in the queue and are delivered to whoever listens by then.
void EventDispatcher::ClearEvent() {
    std::lock_guard guard(lock);
    listeners.clear();
}

bool EventDispatcher::Queue(std::shared_ptr<const BaseEvent> event) {
    std::lock_guard guard(lock);
    queue.push_back(std::move(event));
    return true;
}

bool EventDispatcher::Deliver(const BaseEvent& event) {
    Listeners heard = Find(event.type);
    if (!heard) return false;
    // The fetched list stays as it is during the loop: a listener added meanwhile misses this
    // event, and one removed meanwhile still gets it if its owner lives.
    for (const auto& listener : *heard) Guarded("an event listener", [&] { listener->Hear(event); });
    return true;
}

void EventDispatcher::OnFrame() {
    for (int delivered = 0; delivered < MostInAFrame; ++delivered) {
        std::shared_ptr<const BaseEvent> event;
        {
            // Covers only the removal from the queue, since a listener may dispatch events itself
            // and the mutex cannot be locked twice by one thread.
            std::lock_guard guard(lock);
            if (queue.empty()) return;
            event = std::move(queue.front());
            queue.pop_front();
        }
        Deliver(*event);
    }
    Log::Error("listeners answer each other without end; the rest of the events waits for the next frame");
}

}

// The header declares this instantiation extern, so the template's code for this class is
// generated here.
template class Framework::Manager<Game::EventDispatcher>;
