#pragma once
// A node of the one tree that holds everything on screen: a name, a place, children in drawing order, components.
//
// Units. `Position` is world space, where 100 layout units are 1 unit; `LocalPosition` and `AnchoredPosition` are
// measured in the parent's space, which for interface nodes means layout units. Angles are degrees, counter-clockwise.
//
// Interface nodes are rectangles: anchors are shares of the parent's rectangle, the pivot is a share of the own one.
// All of it is computed when read, so it is right at any moment.
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/Math.h"
#include "platform/core/Object.h"
#include "platform/scene/Component.h"

namespace Platform {

class Canvas;
class Drawable;
class Tree;

enum class Keep { Local, World };  // what stays when a node moves to another parent

// Placement of a rectangle in its parent's, as a set that can be copied.
struct RectPlacement {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f}, anchoredPosition, sizeDelta{100, 100};
};

class Node final : public Object {
public:
    // A node with a rectangle; last among the parent's children. Without a parent it lies outside the tree, inactive.
    static Node* Create(std::string name, Node* parent = nullptr);
    // The root of the tree; what is kept across scenes lies directly below it.
    static Node& Root();

    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }
    int Id() const { return id; }  // never used twice in a run
    const std::string& Layer() const;
    void SetLayer(std::string_view value, bool withDescendants = false);

    // Family.
    Node* Parent() const { return parent; }
    void SetParent(Node* newParent, Keep keep = Keep::Local);
    int ChildCount() const { return static_cast<int>(children.size()); }
    Node* Child(int index) const;                                    // none beyond the ends
    const std::vector<Node*>& Children() const { return children; }  // take a copy before changing them in a loop
    int SiblingIndex() const;
    void SetSibling(int index);  // beyond the end means last
    void SetFirstSibling() { SetSibling(0); }
    void SetLastSibling() { SetSibling(1 << 30); }
    bool IsDescendantOf(const Node* other) const;  // also true for itself

    // "Root/Box (1)/Text": exact names, hidden nodes too. None when missing, silently. "" is the node itself.
    Node* Find(std::string_view path) const;
    Node* FindDeep(std::string_view name) const;  // first descendant of that name, depth first
    void CollectDescendants(std::vector<Node*>& into) const;
    std::string Path() const;  // for logs

    // Whether it shows: its own flag, and the answer for the whole line of parents.
    bool IsActiveSelf() const { return activeSelf; }
    bool IsActive() const { return activeInTree; }
    void SetActive(bool on);

    // Components.
    template <class T>
    T* Attach() {
        return static_cast<T*>(AttachNew(TypeOf<T>()));
    }
    Component* Attach(const ComponentType& type) { return AttachNew(type); }
    Component* Attach(std::string_view className);  // from the registered classes; none and a log line when unknown
    // For whoever builds templates: the component's steps begin when a copy is first shown, or with EnsureCreated.
    Component* AttachUncreated(const ComponentType& type);
    template <class T>
    T* Get() const {
        for (Component* c : components)
            if (auto* found = dynamic_cast<T*>(c); found && !IsRemoved(c)) return found;
        return nullptr;
    }
    template <class T>
    T* Require() {
        T* found = Get<T>();
        return found ? found : Attach<T>();
    }
    template <class T>
    T* GetInParents() const {
        for (const Node* n = this; n; n = n->parent)
            if (T* found = n->Get<T>()) return found;
        return nullptr;
    }
    // This node's and all descendants', depth first.
    template <class T>
    std::vector<T*> GetInChildren(bool hiddenToo = true) const {
        std::vector<T*> all;
        Walk(hiddenToo, [&](const Node& n) {
            for (Component* c : n.components)
                if (auto* found = dynamic_cast<T*>(c); found && !IsRemoved(c)) all.push_back(found);
        });
        return all;
    }
    const std::vector<Component*>& Components() const { return components; }
    // Whether a component of one of these kinds was ever attached; spares most nodes a search.
    bool HadKind(uint8_t kinds) const { return (componentKinds & kinds) != 0; }
    // Quick search for the classes that have a kind of their own; none while it is switched off.
    template <class T>
    T* GetEnabled() const {
        if (HadKind(T::componentKind))
            for (Component* c : components)
                if (c->GetType().kind == T::componentKind && c->IsEnabled() && !IsRemoved(c)) return static_cast<T*>(c);
        return nullptr;
    }
    // A copied node creates its components when it is first shown; whoever fills a hidden copy calls this first.
    void EnsureCreated();

    // End. Until the end of the frame the node is whole, found and counted.
    void Destroy();
    void DestroyAfter(double gameSeconds);
    void DestroyNow();
    void DestroyChildren();
    bool IsDestroyed() const { return dying; }  // or will be at the end of this frame

    // A deep copy, last among the parent's children, called "<name> (Copy)", with local placement and own active flag
    // of the source; references inside the source point inside the copy. Reads no file.
    static Node* Copy(const Node& source, Node* parent = nullptr);

    // Placement.
    Vec3 Position() const;  // world
    void SetPosition(Vec3 world);
    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 value);
    Vec3 LocalScale() const { return scale; }
    void SetLocalScale(Vec3 value);
    void SetLocalScale(float value) { SetLocalScale(Vec3{value, value, value}); }
    Vec3 WorldScale() const;
    void SetWorldScale(Vec3 value);
    Vec3 LocalAngles() const;  // read back in 0 to 360
    void SetLocalAngles(Vec3 degrees);
    float LocalAngle() const { return LocalAngles().z; }
    void SetLocalAngle(float degrees) { SetLocalAngles({0, 0, degrees}); }
    float WorldAngle() const;
    void SetWorldAngle(float degrees);
    Vec3 ToWorld(Vec3 local) const;
    Vec3 ToLocal(Vec3 world) const;
    // Local to world, for drawing and hit tests. Turned around x or y it is narrower, as a turned card looks.
    const Affine& WorldAffine() const;
    float WorldZ() const;

    // Rectangle.
    const RectPlacement& Placement() const { return rect; }
    void SetPlacement(const RectPlacement& value);
    Vec2 AnchorMin() const { return rect.anchorMin; }
    Vec2 AnchorMax() const { return rect.anchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    Vec2 Pivot() const { return rect.pivot; }
    void SetPivot(Vec2 value);
    Vec2 AnchoredPosition() const { return rect.anchoredPosition; }
    void SetAnchoredPosition(Vec2 value);
    Vec2 SizeDelta() const { return rect.sizeDelta; }
    void SetSizeDelta(Vec2 value);
    Vec2 OffsetMin() const;  // lower left corner from the lower left anchor
    Vec2 OffsetMax() const;
    void SetOffsets(Vec2 min, Vec2 max);
    Vec2 Size() const;                            // of the rectangle, computed from parent and anchors
    void SetSize(Vec2 value);                     // the anchors stay
    Rect LocalRect() const;                       // around the pivot at (0, 0)
    void GetWorldCorners(Vec3 corners[4]) const;  // from the lower left by way of the upper left
    enum class Edge { Left, Right, Top, Bottom };
    void SetInset(Edge edge, float distance, float size);  // distance from a parent's edge

    // Something about this node or its components looks different now; the next frame is drawn anew.
    void Touch();

private:
    friend class Tree;
    friend class Component;
    friend class Drawable;
    friend void LayoutChanged(Node& node);
    friend void StepLayout();
    explicit Node(std::string name);
    ~Node() override;
    Component* AttachNew(const ComponentType& type);
    static Node* CopyAlone(const Node& source, class Copies& copies);
    void Adopt(Node& child);  // as the last one
    static bool IsRemoved(const Component* component);
    template <class F>
    void Walk(bool hiddenToo, F&& visit) const {
        visit(*this);
        for (const Node* child : children)
            if (hiddenToo || child->activeSelf) child->Walk(hiddenToo, visit);
    }
    void Place(const RectPlacement& value, float newZ);
    void Moved();              // the world placement of this node and all below is computed anew when asked for
    void Resized();            // tells components, and children that stretch along
    Vec2 AnchorPoint() const;  // what the anchored position counts from, seen from the parent's pivot
    Affine LocalAffine() const;
    float WorldScaleZ() const;

    Node* parent = nullptr;
    std::vector<Node*> children;
    std::vector<Component*> components;
    // Invariant: where the world placement is known, it is known for all parents.
    mutable bool worldKnown = false;
    bool activeSelf = true, activeInTree = false;
    bool dying = false, ended = false, buried = false;  // to go; destroyed; out of reach, and only the memory is left
    bool layoutDue = false;
    uint8_t componentKinds = 0;
    uint16_t layer = 0;
    int id = 0;
    mutable Affine world;
    RectPlacement rect;
    Vec3 scale{1, 1, 1};
    Vec3 angles;
    float z = 0;
    std::string name;
};

}
