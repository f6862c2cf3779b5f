#pragma once
// A manager exists once and is reached from anywhere. It is a component, so it has steps, routines and timers, on a
// node of its own that outlives every scene. Its first use makes it; after the program's end a new run makes a new one.
//
//   class MergeManager : public Framework::Manager<MergeManager> { ... };
//   MergeManager::Instance().PlaceItem(...);
#include "platform/App.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Framework {

template <class T>
class Manager : public Platform::Component {
public:
    static T& Instance() {
        T* known = instance.Get();
        return known ? *known : Make();
    }
    // Runs once, right after the manager was made. Unlike OnCreate it may already ask for Instance().
    virtual void InitImmediately() {}

private:
    static T& Make() {
        // Whoever asks for a new manager while the program ends gets one that takes part in nothing.
        bool late = Platform::App::IsQuitting();
        std::string name = Platform::TypeOf<T>().name + " (Singleton)";
        if (late) Platform::Log::Warning("{0} was asked for while the program ends", name);
        Platform::Node* node = Platform::Node::Create(std::move(name), late ? nullptr : &Platform::Node::Root());
        T* made = node->Attach<T>();
        instance = made;
        made->InitImmediately();
        if (late) node->Destroy();
        return *made;
    }
    static inline Platform::Ref<T> instance;
};

}
