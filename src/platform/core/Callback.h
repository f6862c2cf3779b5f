#pragma once
// A function that is stored and called later. It is bound to an owner, and does nothing once the owner is destroyed.
//
//   Callback<int> a{this, &Board::OnCell};          // equal to any other {this, &Board::OnCell}
//   Callback<> b{this, [this] { Refresh(); }};      // equal only to its own copies
//   Callback<> c = [] { App::RequestQuit(); };      // captures nothing, so it needs no owner
//   Callback<> d = Unowned([id] { Reopen(id); });   // the author vouches that the captures stay valid
//
// A lambda that captures something does not compile without an owner or Unowned. Whatever must happen even if a window
// has closed belongs to the model, not to the window. A Query is a callback that returns a value.
#include <algorithm>
#include <atomic>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "platform/core/Guard.h"
#include "platform/core/Object.h"

namespace Platform {

namespace Detail {

uint64_t NewCallbackToken();

// The function of a callback, which its copies share.
struct Counted {
    virtual ~Counted();
    std::atomic<int> users{1};
};

class CountedPointer {
public:
    CountedPointer() = default;
    explicit CountedPointer(Counted* made) : target(made) {}
    CountedPointer(const CountedPointer& other) : target(other.target) {
        if (target) target->users.fetch_add(1, std::memory_order_relaxed);
    }
    CountedPointer(CountedPointer&& other) noexcept : target(std::exchange(other.target, nullptr)) {}
    CountedPointer& operator=(CountedPointer other) noexcept { return std::swap(target, other.target), *this; }
    ~CountedPointer() {
        if (target) Release();
    }
    Counted* Get() const { return target; }

private:
    void Release();
    Counted* target = nullptr;
};

template <class Function>
struct UnownedFunction {
    Function function;
};

template <class F, class Class, class Result, class... Args>
concept MethodOf = std::is_member_function_pointer_v<F> && std::is_invocable_r_v<Result, F, Class*, Args...>;

template <class F, class Result, class... Args>
concept Callable = !std::is_member_pointer_v<F> && std::is_invocable_r_v<Result, F&, Args...>;

template <class F>
concept Stateless = std::is_empty_v<F> || std::is_function_v<std::remove_pointer_t<F>>;

template <class F, class Result, class... Args>
concept Captureless = Stateless<F> && Callable<F, Result, Args...>;

template <class F, class Self, class Result, class... Args>
concept Capturing = !std::is_same_v<F, Self> && !Stateless<F> && Callable<F, Result, Args...>;

}

// Marks a function whose captures cannot dangle: plain values, Refs, or the locals of a test.
template <class Function>
Detail::UnownedFunction<Function> Unowned(Function function) {
    return {std::move(function)};
}

// Calling a query that is empty, or whose owner is gone, returns `Result()`.
template <class Result, class... Args>
class Query {
public:
    Query() = default;
    Query(std::nullptr_t) {}

    // With a null owner the callback is empty.
    template <std::derived_from<Object> Class, Detail::MethodOf<Class, Result, Args...> Method>
    Query(Class* owner, Method method) : life(owner) {
        if (!owner) return;
        static_assert(sizeof(method) <= sizeof(identity));
        std::memcpy(identity, &method, sizeof(method));
        Hold([owner, method](Args... args) {
            return static_cast<Result>((owner->*method)(std::forward<Args>(args)...));
        });
    }
    template <Detail::Callable<Result, Args...> Function>
    Query(const Object* owner, Function function) : life(owner) {
        if (owner) Store(std::move(function));
    }

    template <Detail::Captureless<Result, Args...> Function>
    Query(Function function) {
        Store(std::move(function));
    }
    template <Detail::Callable<Result, Args...> Function>
    Query(Detail::UnownedFunction<Function> unowned) {
        Store(std::move(unowned.function));
    }
    template <Detail::Capturing<Query, Result, Args...> Function>
    Query(Function) = delete;  // A capturing lambda needs an owner: write {this, lambda}, or Unowned(lambda).

    explicit operator bool() const { return call.Get() && (!life.WasSet() || life.IsAlive()); }
    Result operator()(Args... args) const {
        if (!*this) return Result();
        auto keep = call;  // the call may drop the last copy of this callback
        return static_cast<Stored*>(keep.Get())->Call(std::forward<Args>(args)...);
    }
    const Object* Owner() const { return life.Target(); }  // null without an owner, or after its destruction

    bool operator==(const Query& other) const {
        return life == other.life && identity[0] == other.identity[0] && identity[1] == other.identity[1];
    }
    size_t Hash() const { return life.Hash() ^ (identity[0] * 0x9E3779B97F4A7C15ull) ^ identity[1]; }

private:
    // This is lighter than a shared std::function: it takes one allocation, and far less time to compile.
    struct Stored : Detail::Counted {
        virtual Result Call(Args&&... args) = 0;
    };
    template <class Function>
    struct Holder final : Stored {
        explicit Holder(Function&& function) : function(std::move(function)) {}
        Result Call(Args&&... args) override { return static_cast<Result>(function(std::forward<Args>(args)...)); }
        Function function;
    };

    template <class Function>
    void Hold(Function function) {
        call = Detail::CountedPointer(new Holder<Function>(std::move(function)));
    }

    template <class Function>
    void Store(Function function) {
        identity[0] = Detail::NewCallbackToken();
        if constexpr (requires { function.target_type(); } || std::is_pointer_v<Function>)
            if (!function) return;
        Hold(std::move(function));
    }

    LifeRef life;
    uint64_t identity[2] = {0, 0};  // the member function, or a number that is never used twice
    Detail::CountedPointer call;
};

template <class... Args>
using Callback = Query<void, Args...>;

// Calls its listeners in the order they were added; one that was added twice is called twice. Raise works on a
// snapshot, so a listener may add, remove, raise again or destroy the list. An exception is logged and the other
// listeners still run. A copy of a list is empty, because copied views bind their own listeners.
template <class... Args>
class CallbackList {
public:
    CallbackList() = default;
    CallbackList(const CallbackList&) {}
    CallbackList& operator=(const CallbackList&) { return *this; }

    void Add(Callback<Args...> callback) {
        List& list = OwnList();
        // Drop the callbacks of destroyed owners before the vector has to grow.
        if (list.size() == list.capacity()) std::erase_if(list, [](const auto& known) { return !known; });
        list.push_back(std::move(callback));
    }
    bool Remove(const Callback<Args...>& callback) { return Take(callback, true); }        // removes the last match
    bool RemoveFirst(const Callback<Args...>& callback) { return Take(callback, false); }  // removes the first match
    void RemoveAll() { calls.reset(); }
    bool Has(const Callback<Args...>& callback) const {
        return calls && std::ranges::find(*calls, callback) != calls->end();
    }
    bool IsEmpty() const { return !calls || calls->empty(); }
    size_t Count() const { return calls ? calls->size() : 0; }

    void Raise(Args... args) const {
        auto walk = calls;
        if (!walk) return;
        for (const auto& callback : *walk) Guarded("a listener", [&] { callback(args...); });
    }

private:
    using List = std::vector<Callback<Args...>>;
    // Returns the list for writing. It is copied first if a Raise is iterating over it.
    List& OwnList() {
        if (!calls) calls = std::make_shared<List>();
        if (calls.use_count() > 1) calls = std::make_shared<List>(*calls);
        return *calls;
    }
    bool Take(const Callback<Args...>& callback, bool last) {
        if (!calls) return false;
        size_t found = calls->size();
        for (size_t i = 0; i < calls->size(); ++i)
            if ((*calls)[i] == callback) {
                found = i;
                if (!last) break;
            }
        if (found == calls->size()) return false;
        List& list = OwnList();
        list.erase(list.begin() + static_cast<std::ptrdiff_t>(found));
        return true;
    }
    std::shared_ptr<List> calls;
};

}
