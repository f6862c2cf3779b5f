#pragma once
// A component adds behaviour or visuals to a node. Derive from it, override the callbacks you need, and attach it:
//
//   class Clock : public Component {
//   public:
//       void OnCreate() override { label = &Child<Text>("Root/Time"); }
//       void OnFrame() override { label->SetText(Now()); }
//   private:
//       Ref<Text> label;
//   };
//   node->Attach<Clock>();
//
// OnCreate   once, inside the attach call, on hidden nodes too
// OnShow     each time the node becomes active in the tree, also the first time
// OnStart    once, before the first frame in which the node is active
// OnFrame, OnLate, OnFixed   while active and enabled; only classes that override them are visited
// OnHide     each time it stops being active
// OnDestroy  once, if it was created
// A disabled component counts as hidden: switching it off and on hides and shows it.
// Steps that are overridden must be public: the type table looks at them.
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "platform/core/Object.h"

namespace Platform {

class Node;
class Component;

// Maps the nodes and components of a copied tree to their counterparts in the copy.
class CopyMap {
public:
    virtual Object* Find(Object* original) const = 0;
    // Redirects a reference into the copy if it points inside the source tree.
    template <class T>
    void Follow(Ref<T>& reference) const {
        if (T* original = reference.Get())
            if (Object* copy = Find(original)) reference = static_cast<T*>(copy);
    }

protected:
    ~CopyMap() = default;
};

struct ComponentType {
    enum Steps : uint8_t { Frame = 1, Late = 2, Fixed = 4, Start = 8, RectChanged = 16, ParentChanged = 32 };
    // Marks the components that drawing and layout look up on every node. Base classes declare it as `componentKind`.
    enum Kind : uint8_t {
        Other = 0,
        Drawable = 1,
        Canvas = 2,
        Group = 4,
        Mask = 8,
        Layout = 16,
        Fit = 32,
        LayoutElement = 64,
        Squeeze = 128
    };

    ComponentType(const std::type_info& info, uint8_t steps, Kind kind, Component* (*make)(),
                  Component* (*copy)(const Component&));
    ~ComponentType();

    std::string name;  // with namespace: "Framework.CoroutineManager"
    uint8_t steps;
    Kind kind;
    Component* (*make)();                  // null without a default constructor
    Component* (*copy)(const Component&);  // null if the class cannot be copied
};

class Component : public Object {
public:
    static constexpr auto componentKind = ComponentType::Other;

    Component() = default;
    Component(const Component& other) : Object(other), enabled(other.enabled) {}
    ~Component() override;

    Node& GetNode() const { return *node; }
    // Finds a descendant of this component's node, or a component on it. See Node::Child.
    Node& Child(std::string_view path) const;
    template <class T, class OwnNode = Node>  // OwnNode lets this header do without Node.h
    T& Child(std::string_view path) const {
        return static_cast<const OwnNode*>(node)->template Child<T>(path);
    }
    const ComponentType& GetType() const { return *type; }
    const std::string& TypeName() const { return type->name; }

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool on);
    bool IsActiveAndEnabled() const;
    bool IsShown() const { return shown && !removed; }  // true between OnShow and OnHide
    // Detaches this component. Get stops finding it at once; it is hidden and destroyed at the end of the frame.
    void Remove();
    void RemoveNow();  // hidden and destroyed inside this call

    virtual void OnCreate() {}
    virtual void OnShow() {}
    virtual void OnStart() {}
    virtual void OnFrame() {}
    virtual void OnLate() {}
    virtual void OnFixed() {}
    virtual void OnHide() {}
    virtual void OnDestroy() {}

    // Notifications. OnParentChanged, OnRectChanged and OnQuit also reach hidden components; the others only active
    // ones.
    virtual void OnParentChanged() {}  // of this node or of one above it
    virtual void OnRectChanged() {}    // the node's size changed
    virtual void OnPause(bool /*paused*/) {}
    virtual void OnFocus(bool /*hasFocus*/) {}
    virtual void OnLowMemory() {}
    virtual void OnQuit() {}

    // Called on a fresh copy, so that it can redirect its references into the copied tree.
    virtual void OnCopied(const CopyMap&) {}

private:
    friend class Node;
    friend class Tree;
    Node* node = nullptr;
    const ComponentType* type = nullptr;
    uint32_t number = 0;  // in order of creation
    uint8_t listed = 0;   // the update lists it is in, as ComponentType::Steps
    bool enabled = true, created = false, shown = false, started = false;
    bool removed = false, ended = false, buried = false;  // scheduled; OnDestroy ran; waiting to be freed
};

namespace Detail {

std::string ReadableTypeName(const char* mangled);

template <class T>
constexpr uint8_t OverriddenSteps() {
    using Inherited = void (Component::*)();
    uint8_t steps = 0;
    if (!std::is_same_v<decltype(&T::OnFrame), Inherited>) steps |= ComponentType::Frame;
    if (!std::is_same_v<decltype(&T::OnLate), Inherited>) steps |= ComponentType::Late;
    if (!std::is_same_v<decltype(&T::OnFixed), Inherited>) steps |= ComponentType::Fixed;
    if (!std::is_same_v<decltype(&T::OnStart), Inherited>) steps |= ComponentType::Start;
    if (!std::is_same_v<decltype(&T::OnRectChanged), Inherited>) steps |= ComponentType::RectChanged;
    if (!std::is_same_v<decltype(&T::OnParentChanged), Inherited>) steps |= ComponentType::ParentChanged;
    return steps;
}

}

// Returns the type record of a component class, built on first use. Every source that asks for it compiles the class's
// constructors; a class that many folders use avoids this with an explicit instantiation, as Text does.
template <class T>
const ComponentType& TypeOf() {
    Component* (*make)() = nullptr;
    Component* (*copy)(const Component&) = nullptr;
    if constexpr (std::is_default_constructible_v<T>) make = []() -> Component* { return new T; };
    if constexpr (std::is_copy_constructible_v<T>)
        copy = [](const Component& from) -> Component* { return new T(static_cast<const T&>(from)); };
    static const ComponentType type(typeid(T), Detail::OverriddenSteps<T>(), T::componentKind, make, copy);
    return type;
}

// Registers a class so that views can attach it by name. Features do this at start-up.
void RegisterComponent(const ComponentType& type);
const ComponentType* FindComponentType(std::string_view name);  // the namespace is optional; null if unknown
template <class... T>
void RegisterComponents() {
    (RegisterComponent(TypeOf<T>()), ...);
}

}
