#include "common/events/EventDispatcher.h"

#include <thread>

#include "common/events/Event.h"
#include "common/events/EventEnum.h"
#include "platform/SceneTest.h"

using namespace Game;

namespace {

class EventDispatcherTest : public SceneTest {
protected:
    EventDispatcher& bus = EventDispatcher::Instance();
    std::vector<int> heard;
    EventListener Noting(int base = 0) {
        return Unowned([this, base](const BaseEvent& e) { heard.push_back(base + e.Int(0)); });
    }
};

TEST_F(EventDispatcherTest, ATypedEventDeliversItsDataAndOutlivesWhatItPointsAt) {
    struct Change {
        int cell;
    };
    constexpr Event<const Change&, Node*> moved{"moved"};
    Node *listener = Node::Create("Listener", &root), *item = Node::Create("Item", &root);
    moved.Listen(
        {listener, [this](const Change& change, Node* node) { heard.push_back(node ? change.cell : -change.cell); }});
    moved.Listen({&root, [this] { heard.push_back(0); }});
    moved.Post({2}, item);
    moved.Raise({1}, item);
    item->DestroyNow();
    Frame();
    listener->DestroyNow();
    moved.Raise({3}, nullptr);
    EXPECT_THAT(heard, testing::ElementsAre(1, 0, -2, 0, 0));
}

TEST_F(EventDispatcherTest, QueuesUntilTheFrameAndDeliversWhatListenersAdd) {
    EXPECT_FALSE(bus.DispatchEvent("a", 1));
    bus.AddEventListener("a", Noting());
    bus.AddEventListener("a", Unowned([this](const BaseEvent& e) {
                             if (e.Int(0) == 1) bus.DispatchEvent("a", 3);
                         }));
    EXPECT_TRUE(bus.DispatchEvent("a", 1));
    EXPECT_TRUE(bus.DispatchEvent("a", 2));
    EXPECT_TRUE(bus.DispatchEventImmediately("a", 9));
    EXPECT_THAT(heard, testing::ElementsAre(9));
    Frame();
    EXPECT_THAT(heard, testing::ElementsAre(9, 1, 2, 3));
}

TEST_F(EventDispatcherTest, OneRemovalTakesOneOfTwoEqualListeners) {
    EventListener listener = Noting();
    bus.AddEventListener("a", listener);
    bus.AddEventListener("a", listener);
    bus.RemoveEventListener("a", listener);
    bus.DispatchEventImmediately("a", 1);
    EXPECT_EQ(heard.size(), 1u);
    bus.RemoveEventListener("a", listener);
    EXPECT_FALSE(bus.DispatchEventImmediately("a", 1));
}

TEST_F(EventDispatcherTest, ListenersThatDiedAreForgotten) {
    struct View : Component {};
    for (int i = 0; i < 3; ++i) {
        Node* view = Node::Create("view", &root);
        bus.AddEventListener("a", {view->Attach<View>(), Noting()});
        view->DestroyNow();
    }
    EventListener listener = Noting();
    bus.AddEventListener("a", listener);
    bus.RemoveEventListener("a", listener);
    EXPECT_FALSE(bus.HasListeners("a"));
}

TEST_F(EventDispatcherTest, AThrowingListenerEndsAlone) {
    ExpectError("an event listener failed");
    bus.AddEventListener("a", [](const BaseEvent&) { throw std::runtime_error("no"); });
    bus.AddEventListener("a", Noting());
    bus.DispatchEvent("a", 1);
    bus.DispatchEvent("a", 2);
    Frame();
    EXPECT_THAT(heard, testing::ElementsAre(1, 2));
}

struct StarsChanged : BaseEvent {
    StarsChanged() : BaseEvent("StarsChanged") {}
    int stars = 0;
};

TEST_F(EventDispatcherTest, TypedListenersHearFieldsOrNone) {
    Callback<const StarsChanged*> listener =
        Unowned([this](const StarsChanged* e) { heard.push_back(e ? e->stars : -1); });
    bus.AddEvent<StarsChanged>(listener);
    StarsChanged event;
    event.stars = 7;
    bus.SendEvent(event);
    bus.DispatchEvent("StarsChanged", 5);
    Frame();
    EXPECT_THAT(heard, testing::ElementsAre(7, -1));
    bus.RemoveEvent<StarsChanged>(listener);
    EXPECT_FALSE(bus.SendEvent(event));
}

TEST_F(EventDispatcherTest, TakesEventsFromOtherThreads) {
    bus.AddEventListener(EventEnum::AddCoin, Noting());
    std::thread([&] {
        for (int i = 0; i < 1000; ++i) bus.DispatchEvent(EventEnum::AddCoin, i);
    }).join();
    Frame();
    EXPECT_EQ(heard.size(), 1000u);
    EXPECT_EQ(std::string_view(EventEnum::VIEW_NEW_HEAD), std::string_view(EventEnum::GET_NEW_HEAD));
}

}
