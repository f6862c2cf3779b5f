/*
 * Checks callbacks that fall silent when their owner dies, and the lists that raise them. A
 * callback joins an operation to an owner, and two are equal when both parts match, which is how a
 * list finds the entry to remove. Unowned lets a lambda capture locals without an owner, so the
 * test itself must keep those locals alive. The list tests cover callbacks that change the list,
 * destroy it or throw while it is raised.
 */
#include "platform/core/Callback.h"

#include <gtest/gtest.h>

#include <memory>
#include <optional>
#include <stdexcept>

#include "ExpectError.h"
#include "platform/core/Log.h"

using namespace Platform;

namespace {

// One virtual and one plain method, so that both kinds of method pointer are compared.
struct Listener : Object {
    virtual ~Listener() = default;
    virtual void Hear(int n) { heard.push_back(n); }
    void HearToo(int n) { heard.push_back(-n); }
    std::vector<int> heard;
};

}

TEST(Callback, EqualByObjectAndOperation) {
    Listener a, b;
    using Call = Callback<int>;
    Call one(&a, &Listener::Hear);
    EXPECT_EQ(one, Call(&a, &Listener::Hear));
    EXPECT_EQ(one.Hash(), Call(&a, &Listener::Hear).Hash());
    EXPECT_FALSE(one == Call(&b, &Listener::Hear));
    EXPECT_FALSE(one == Call(&a, &Listener::HearToo));
    Call free([](int) {});
    EXPECT_EQ(free, Call(free));
    // Each lambda expression has a type of its own, so one written alike is still another
    // operation.
    EXPECT_FALSE(free == Call([](int) {}));

    // Another object in the place of a dead one is another object.
    std::optional<Listener> place(std::in_place);
    Call former(&*place, &Listener::Hear);
    // Destroys the old Listener and builds a new one in the same storage, so comparing addresses
    // alone would call the two equal.
    place.emplace();
    EXPECT_FALSE(former == Call(&*place, &Listener::Hear));
}

TEST(Callback, FallsSilentWithItsObject) {
    auto a = std::make_unique<Listener>();
    int calls = 0;
    Callback<int> method(a.get(), &Listener::Hear), function(a.get(), [&](int) { ++calls; });
    function(1);
    a.reset();
    method(2);
    function(2);
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(method);
}

TEST(Callback, CapturesNeedAnOwnerThatIsAnObject) {
    struct Plain {
        void Hear() {}
    };
    int local = 0;
    auto capturing = [&local] { ++local; };
    // None of these may compile: nothing would tell the callback that a captured variable or a
    // Plain is gone.
    static_assert(!std::is_constructible_v<Callback<>, decltype(capturing)>);
    static_assert(!std::is_constructible_v<Callback<>, std::function<void()>>);
    static_assert(!std::is_constructible_v<Callback<>, Plain*, decltype(capturing)>);
    static_assert(!std::is_constructible_v<Callback<>, Plain*, decltype(&Plain::Hear)>);

    Listener* gone = nullptr;
    // An owner that is null from the start silences the call just as a dead one does.
    Callback<>(gone, capturing)();
    EXPECT_EQ(local, 0);
    Callback<>(Unowned(capturing))();
    EXPECT_EQ(local, 1);
}

TEST(Callback, AQueryWithoutItsOwnerReturnsTheDefault) {
    std::optional<Object> owner(std::in_place);
    Query<int, int> twice(&*owner, [](int n) { return 2 * n; });
    EXPECT_EQ(twice(4), 8);
    owner.reset();
    EXPECT_EQ(twice(4), 0);
}

TEST(CallbackList, RemoveTakesTheLastEqualEntry) {
    std::string order;
    Callback<> a(Unowned([&] { order += 'a'; })), b(Unowned([&] { order += 'b'; }));
    CallbackList<> list;
    for (auto& c : {a, b, a}) list.Add(c);
    // The list a, b, a loses its last a and leaves ab. Adding a makes aba, from which RemoveFirst
    // leaves ba.
    EXPECT_TRUE(list.Remove(a));
    list.Raise();
    EXPECT_EQ(order, "ab");
    list.Add(a);
    EXPECT_TRUE(list.RemoveFirst(a));
    order.clear();
    list.Raise();
    EXPECT_EQ(order, "ba");
    EXPECT_TRUE(list.Remove(a));
    EXPECT_FALSE(list.Remove(a));
}

TEST(CallbackList, RaiseWalksTheListAsItWas) {
    auto list = std::make_unique<CallbackList<int>>();
    std::vector<int> heard;
    Callback<int> second(Unowned([&](int n) { heard.push_back(n); }));
    // Raise(1) calls this entry first. It swaps second for two copies, which the inner Raise(2)
    // reaches: 2, 2. Then the list is destroyed, yet the outer walk still calls the second it
    // started with: 1.
    list->Add(Callback<int>(Unowned([&](int n) {
        if (n > 1) return;
        list->Remove(second);
        list->Add(second);
        list->Add(second);
        list->Raise(2);
        list.reset();
    })));
    list->Add(second);
    list->Raise(1);
    EXPECT_EQ(heard, (std::vector<int>{2, 2, 1}));
}

TEST(CallbackList, OneThatThrowsDoesNotSilenceTheNext) {
    ExpectError("a listener failed");
    Log::SetEcho(Log::Level::Silent);
    Log::ClearEntries();
    int calls = 0;
    CallbackList<> list;
    list.Add(Callback<>([] { throw std::runtime_error("no bread"); }));
    // Not a std::exception, so it has no text to offer, but it must be caught and logged too.
    list.Add(Callback<>([] { throw 7; }));
    list.Add(Callback<>(Unowned([&] { ++calls; })));
    list.Raise();
    Log::SetEcho(Log::Level::Warning);
    EXPECT_EQ(calls, 1);
    ASSERT_EQ(Log::Entries().size(), 2u);
    EXPECT_NE(Log::Entries()[0].text.find("no bread"), std::string::npos);
}

TEST(CallbackList, ForgetsCallbacksOfTheDead) {
    CallbackList<> list;
    for (int i = 0; i < 1000; ++i) {
        // Dies at the end of each round, so the list has to shed dead entries without any Remove
        // or Raise.
        Object owner;
        list.Add({&owner, [] {}});
    }
    EXPECT_LT(list.Count(), 10u);
}
