#include "sdk/core/EventManager.h"

#include <gtest/gtest.h>

#include <string>

using namespace Sdk;

namespace {

struct Rang {
    std::string who;
};

class Listener : public Platform::Object {
public:
    Listener(std::string name, std::string& heard) : name(std::move(name)), heard(heard) {}
    void OnRang(const Rang& event) {
        heard += name + event.who + ' ';
        if (leaves) EventManager::Unsubscribe<Rang>({this, &Listener::OnRang});
        if (brings) EventManager::Subscribe<Rang>({brings, &Listener::OnRang});
    }
    std::string name;
    std::string& heard;
    bool leaves = false;
    Listener* brings = nullptr;
};

}

TEST(EventManager, TellsEachHandlerOnceInOrder) {
    std::string heard;
    auto a = std::make_unique<Listener>("a", heard);
    Listener b("b", heard), c("c", heard);
    for (Listener* listener : {a.get(), &b, a.get()}) EventManager::Subscribe<Rang>({listener, &Listener::OnRang});
    a->leaves = true;
    a->brings = &c;
    EventManager::Trigger(Rang{"1"});
    EXPECT_EQ(heard, "a1 b1 ");
    EventManager::Subscribe<Rang>({a.get(), &Listener::OnRang});
    a.reset();
    EventManager::TriggerInMainThread(Rang{"2"});
    EXPECT_EQ(heard, "a1 b1 ");
    Platform::DrainMainQueue();
    EXPECT_EQ(heard, "a1 b1 b2 c2 ");
}
