#pragma once
// A singleton that is a component, so it has frame steps, routines and timers. It is created on first use, on a node of
// its own that outlives every scene, and destroyed when the run ends. Use Singleton if it needs no frame steps.
//
//   class MergeManager : public Framework::Manager<MergeManager> { ... };
//   MergeManager::Instance().PlaceItem(...);
//
// Every source that calls Instance() compiles the manager's constructors. One that many folders use avoids this with an
// explicit instantiation, as UIManager does.
#include "platform/App.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Framework {

namespace Detail {
Platform::Node& CreateManagerNode(const Platform::ComponentType& type);
}

template <class T>
class Manager : public Platform::Component {
public:
    Manager() = default;
    Manager(const Manager&) = delete;

    static T& Instance() {
        T* known = instance.Get();
        return known ? *known : Make();
    }
    // Runs once, right after the manager was created. Unlike OnCreate, it may call Instance().
    virtual void InitImmediately() {}

private:
    static T& Make();
    static inline Platform::Ref<T> instance;
};

template <class T>
T& Manager<T>::Make() {
    // A manager that is first used while the program quits is destroyed at once and gets no steps.
    bool late = Platform::App::IsQuitting();
    Platform::Node& node = Detail::CreateManagerNode(Platform::TypeOf<T>());
    T* made = node.Attach<T>();
    instance = made;
    made->InitImmediately();
    if (late) node.Destroy();
    return *made;
}

}
