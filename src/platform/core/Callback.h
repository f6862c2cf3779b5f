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
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "platform/core/Counted.h"
#include "platform/core/Guard.h"
#include "platform/core/Object.h"

namespace Platform {

namespace Detail {

// The part of a callback that does not depend on its signature, and so is compiled only once.
class AnyCallback {
public:
    using Identity = uint64_t[2];  // the member function, or a number that is never used twice

    AnyCallback() = default;
    AnyCallback(const AnyCallback&);
    AnyCallback(AnyCallback&&) noexcept = default;
    AnyCallback& operator=(const AnyCallback&);
    AnyCallback& operator=(AnyCallback&&) noexcept;
    ~AnyCallback();

    // Both take over `function`.
    void Bind(const Object* owner, Counted* function);
    void BindMethod(const Object* owner, Counted* function, const void* method, size_t methodSize);

    explicit operator bool() const { return call.Get() && (!life.WasSet() || life.IsAlive()); }
    const CountedPointer& Function() const { return call; }
    const Object* Owner() const { return life.Target(); }

    bool operator==(const AnyCallback& other) const {
        return life == other.life && identity[0] == other.identity[0] && identity[1] == other.identity[1];
    }
    size_t Hash() const { return life.Hash() ^ (identity[0] * 0x9E3779B97F4A7C15ull) ^ identity[1]; }

private:
    LifeRef life;
    Identity identity = {0, 0};
    CountedPointer call;
};

// The same for CallbackList.
class AnyCallbackList {
public:
    using List = std::vector<AnyCallback>;

    AnyCallbackList() = default;
    AnyCallbackList(const AnyCallbackList&) {}
    AnyCallbackList& operator=(const AnyCallbackList&) { return *this; }
    ~AnyCallbackList();

    void Add(AnyCallback&& callback);
    bool RemoveFirst(const AnyCallback& callback);
    bool RemoveLast(const AnyCallback& callback);
    void RemoveAll();
    bool Has(const AnyCallback& callback) const;
    size_t Count() const { return calls ? calls->size() : 0; }

    // Calls `visit` with the function of each callback whose owner lives.
    template <class Visit>
    void ForEach(Visit visit) const {
        if (calls) Walk([](void* context, Counted& function) { (*static_cast<Visit*>(context))(function); }, &visit);
    }

private:
    void Walk(void (*visit)(void* context, Counted& function), void* context) const;
    List& OwnList();
    void RemoveAt(std::ptrdiff_t index);

    std::shared_ptr<List> calls;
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
    Query(Class* owner, Method method) {
        if (!owner) return;
        static_assert(sizeof(method) <= sizeof(Detail::AnyCallback::Identity));
        bound.BindMethod(owner, new MethodHolder<Class, Method>(owner, method), &method, sizeof(method));
    }
    template <Detail::Callable<Result, Args...> Function>
    Query(const Object* owner, Function function) {
        if (owner) Store(owner, function);
    }

    template <Detail::Captureless<Result, Args...> Function>
    Query(Function function) {
        Store(nullptr, function);
    }
    template <Detail::Callable<Result, Args...> Function>
    Query(Detail::UnownedFunction<Function> unowned) {
        Store(nullptr, unowned.function);
    }
    template <Detail::Capturing<Query, Result, Args...> Function>
    Query(Function) = delete;  // A capturing lambda needs an owner: write {this, lambda}, or Unowned(lambda).

    explicit operator bool() const { return bool(bound); }
    Result operator()(Args... args) const {
        if (!bound) return Result();
        Detail::CountedPointer keep = bound.Function();  // the call may drop the last copy of this callback
        return static_cast<Stored*>(keep.Get())->Call(std::forward<Args>(args)...);
    }
    const Object* Owner() const { return bound.Owner(); }  // null without an owner, or after its destruction

    bool operator==(const Query& other) const { return bound == other.bound; }
    size_t Hash() const { return bound.Hash(); }

private:
    template <class...>
    friend class CallbackList;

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
    template <class Class, class Method>
    struct MethodHolder final : Stored {
        MethodHolder(Class* owner, Method method) : owner(owner), method(method) {}
        Result Call(Args&&... args) override {
            return static_cast<Result>((owner->*method)(std::forward<Args>(args)...));
        }
        Class* owner;
        Method method;
    };

    // Moves from `function`.
    template <class Function>
    void Store(const Object* owner, Function& function) {
        if constexpr (requires { function.target_type(); } || std::is_pointer_v<Function>)
            if (!function) return bound.Bind(owner, nullptr);
        bound.Bind(owner, new Holder<Function>(std::move(function)));
    }

    Detail::AnyCallback bound;
};

template <class... Args>
using Callback = Query<void, Args...>;

// Calls its listeners in the order they were added; one that was added twice is called twice. Raise works on a
// snapshot, so a listener may add, remove, raise again or destroy the list. An exception is logged and the other
// listeners still run. A copy of a list is empty, because copied views bind their own listeners.
template <class... Args>
class CallbackList {
public:
    void Add(Callback<Args...> callback) { AddTo(list, std::move(callback)); }
    bool Remove(const Callback<Args...>& callback) { return list.RemoveLast(callback.bound); }
    bool RemoveFirst(const Callback<Args...>& callback) { return list.RemoveFirst(callback.bound); }
    void RemoveAll() { list.RemoveAll(); }
    bool Has(const Callback<Args...>& callback) const { return list.Has(callback.bound); }
    bool IsEmpty() const { return Count() == 0; }
    size_t Count() const { return list.Count(); }

    void Raise(Args... args) const { RaiseIn(list, args...); }

    // For hooks that keep several lists, such as OrderedCallbacks. A list must be used with one signature only.
    static void AddTo(Detail::AnyCallbackList& list, Callback<Args...>&& callback) {
        list.Add(std::move(callback.bound));
    }
    static void RaiseIn(const Detail::AnyCallbackList& list, Args&... args) {
        // Each listener gets its own copy of what is passed by value.
        list.ForEach([&](Detail::Counted& function) {
            static_cast<typename Callback<Args...>::Stored&>(function).Call(static_cast<Args>(args)...);
        });
    }

private:
    Detail::AnyCallbackList list;
};

}
