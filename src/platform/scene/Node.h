#pragma once
// A node of the scene tree. It has a name, a transform, components, and children in drawing order.
//
// Units. `Position` is world space, where 100 layout units are 1 unit; `LocalPosition` and `AnchoredPosition` are
// measured in the parent's space, which for interface nodes means layout units. Angles are degrees, counter-clockwise.
//
// UI nodes are rectangles. Anchors are fractions of the parent's rectangle and the pivot is a fraction of the node's
// own. Derived values are computed on demand, so they are always current.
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

enum class Keep { Local, World };  // which transform is kept when a node is reparented

// The position and size of a rectangle inside its parent.
struct RectPlacement {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f}, anchoredPosition, sizeDelta{100, 100};
};

class Node final : public Object {
public:
    // Creates a node as the parent's last child. A node without a parent is outside the tree and inactive.
    static Node* Create(std::string name, Node* parent = nullptr);
    // Returns the root of the tree. Nodes that survive scene changes are its direct children.
    static Node& Root();

    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }
    int Id() const { return id; }  // never used twice in a run
    const std::string& Layer() const;
    void SetLayer(std::string_view value, bool withDescendants = false);

    // Hierarchy.
    Node* Parent() const { return parent; }
    void SetParent(Node* newParent, Keep keep = Keep::Local);
    int ChildCount() const { return static_cast<int>(children.size()); }
    Node* Child(int index) const;                                    // null if out of range
    const std::vector<Node*>& Children() const { return children; }  // take a copy before changing them in a loop
    int SiblingIndex() const;
    void SetSibling(int index);  // beyond the end means last
    void SetFirstSibling() { SetSibling(0); }
    void SetLastSibling() { SetSibling(1 << 30); }
    bool IsDescendantOf(const Node* other) const;  // also true for itself

    // Finds a descendant by its exact path, such as "Root/Box (1)/Text", including hidden nodes. Returns null without
    // logging if there is none. The empty path is the node itself.
    Node* Find(std::string_view path) const;
    // Checked look-ups for what a view must have. A missing node or component is logged as an error and replaced by an
    // invisible stand-in, so the rest of the view keeps working.
    Node& Child(std::string_view path) const;
    template <class T>
    T& Child(std::string_view path) const {
        static_assert(std::is_default_constructible_v<T>, "the stand-in needs a default constructor");
        Node& child = Child(path);
        T* found = child.Get<T>();
        return found ? *found : static_cast<T&>(child.MissingComponent(TypeOf<T>()));
    }
    Node* FindDeep(std::string_view name) const;  // first descendant of that name, depth first
    void CollectDescendants(std::vector<Node*>& into) const;
    std::string Path() const;  // for logs

    // Visibility. A node is active when its own flag and those of all its ancestors are set.
    bool IsActiveSelf() const { return activeSelf; }
    bool IsActive() const { return activeInTree; }
    void SetActive(bool on);

    // Components.
    template <class T>
    T* Attach() {
        return static_cast<T*>(AttachNew(TypeOf<T>()));
    }
    Component* Attach(const ComponentType& type) { return AttachNew(type); }
    Component* Attach(std::string_view className);  // logs and returns null for an unregistered class
    // Attaches a component to a template. It is created when a copy is first shown, or by EnsureCreated.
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
    // Returns the components of this node and all descendants, depth first.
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
    // Returns true if a component of one of these kinds was ever attached. This saves most nodes a search.
    bool HadKind(uint8_t kinds) const { return (componentKinds & kinds) != 0; }
    // A fast lookup for classes with their own `componentKind`. Returns null if the component is disabled.
    template <class T>
    T* GetEnabled() const {
        if (HadKind(T::componentKind))
            for (Component* c : components)
                if (c->GetType().kind == T::componentKind && c->IsEnabled() && !IsRemoved(c)) return static_cast<T*>(c);
        return nullptr;
    }
    // A copy creates its components when it is first shown. Call this before filling a copy that is still hidden.
    void EnsureCreated();

    // Destruction. After Destroy the node stays intact and findable until the end of the frame.
    void Destroy();
    void DestroyAfter(double gameSeconds);
    void DestroyNow();
    void DestroyChildren();
    bool IsDestroyed() const { return dying; }  // or will be at the end of this frame

    // Makes a deep copy named "<name> (Copy)" as the parent's last child. It keeps the source's local transform and
    // active flag, and references into the source tree are redirected into the copy.
    static Node* Copy(const Node& source, Node* parent = nullptr);

    // Transform.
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
    // Returns the local-to-world transform for drawing and hit tests. Rotation about x or y narrows it, like a turning
    // card.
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
    void GetWorldCorners(Vec3 corners[4]) const;  // clockwise from the lower left
    enum class Edge { Left, Right, Top, Bottom };
    void SetInset(Edge edge, float distance, float size);  // distance from a parent's edge

    // Requests a redraw because this node or one of its components changed.
    void MarkDirty();

private:
    friend class Tree;
    friend class Component;
    friend class Drawable;
    friend void LayoutChanged(Node& node);
    friend void StepLayout();
    explicit Node(std::string name);
    ~Node() override;
    Component* AttachNew(const ComponentType& type);
    Component& MissingComponent(const ComponentType& type) const;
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
    void Moved();              // invalidates the world transform of this subtree
    void Resized();            // notifies components and stretched children
    Vec2 AnchorPoint() const;  // the origin of the anchored position, relative to the parent's pivot
    Affine LocalAffine() const;
    float WorldScaleZ() const;

    Node* parent = nullptr;
    std::vector<Node*> children;
    std::vector<Component*> components;
    // Invariant: if a node's world transform is cached, so are those of its ancestors.
    mutable bool worldKnown = false;
    bool activeSelf = true, activeInTree = false;
    bool dying = false, ended = false, buried = false;  // scheduled; OnDestroy ran; waiting to be freed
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
