#include "platform/core/Callback.h"

#include <algorithm>
#include <atomic>
#include <cstring>
#include <iterator>

namespace Platform::Detail {

AnyCallback::AnyCallback(const AnyCallback&) = default;
AnyCallback& AnyCallback::operator=(const AnyCallback&) = default;
AnyCallback& AnyCallback::operator=(AnyCallback&&) noexcept = default;
AnyCallback::~AnyCallback() = default;

void AnyCallback::Bind(const Object* owner, Counted* function) {
    static std::atomic<uint64_t> lastToken{0};
    call = CountedPointer(function);
    life = owner;
    identity[0] = ++lastToken;
}

void AnyCallback::BindMethod(const Object* owner, Counted* function, const void* method, size_t methodSize) {
    call = CountedPointer(function);
    life = owner;
    std::memcpy(identity, method, methodSize);
}

AnyCallbackList::~AnyCallbackList() = default;

void AnyCallbackList::Add(AnyCallback&& callback) {
    List& list = OwnList();
    List dead;                             // What they held may add others when it goes.
    if (list.size() == list.capacity()) {  // Drop the callbacks of destroyed owners before the vector has to grow.
        auto isDead = [](const AnyCallback& known) { return !known; };
        std::ranges::copy_if(list, std::back_inserter(dead), isDead);
        std::erase_if(list, isDead);
    }
    list.push_back(std::move(callback));
}

bool AnyCallbackList::RemoveFirst(const AnyCallback& callback) {
    if (!Has(callback)) return false;
    RemoveAt(std::find(calls->begin(), calls->end(), callback) - calls->begin());
    return true;
}

bool AnyCallbackList::RemoveLast(const AnyCallback& callback) {
    if (!Has(callback)) return false;
    RemoveAt(calls->rend() - std::find(calls->rbegin(), calls->rend(), callback) - 1);
    return true;
}

void AnyCallbackList::RemoveAll() {
    calls.reset();
}

bool AnyCallbackList::Has(const AnyCallback& callback) const {
    return calls && std::find(calls->begin(), calls->end(), callback) != calls->end();
}

void AnyCallbackList::Walk(void (*visit)(void*, Counted&), void* context) const {
    auto snapshot = calls;
    for (const AnyCallback& callback : *snapshot)
        if (callback) Guarded("a listener", [&] { visit(context, *callback.Function().Get()); });
}

// Returns the list for writing. It is copied first if a Raise is iterating over it.
AnyCallbackList::List& AnyCallbackList::OwnList() {
    if (!calls) calls = std::make_shared<List>();
    if (calls.use_count() > 1) calls = std::make_shared<List>(*calls);
    return *calls;
}

void AnyCallbackList::RemoveAt(std::ptrdiff_t index) {
    List& list = OwnList();
    list.erase(list.begin() + index);
}

}
