// Copies of trees of nodes.
#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/scene/StandIn.h"
#include "platform/scene/Tree.h"

namespace Platform {

// Maps originals to copies. A referenced object's control block temporarily holds its index in this list, so lookups
// need no search.
class Copies final : public CopyMap {
public:
    struct Pair {
        const Object* original;
        Object* copy;
    };
    std::vector<Pair> pairs;

    void Add(const Object& original, Object& copy) {
        // The index is the place the pair is about to take, so it must be stored before the push.
        if (auto* life = original.KnownLife()) life->copyIndex = static_cast<uint32_t>(pairs.size());
        pairs.push_back({&original, &copy});
    }
    Object* Find(Object* original) const override {
        if (!original) return nullptr;
        // The index may be left over from another copy run, so it counts only if the pair found
        // there holds this very original. Otherwise the list is searched.
        if (auto* life = original->KnownLife())
            if (life->copyIndex < pairs.size() && pairs[life->copyIndex].original == original)
                return pairs[life->copyIndex].copy;
        for (const Pair& pair : pairs)
            if (pair.original == original) return pair.copy;
        return nullptr;
    }
};

Node* Node::Copy(const Node& source, Node* parent) {
    Copies copies;
    copies.pairs.reserve(128);
    Node* copy = CopyAlone(source, copies);
    copy->name += " (Copy)";
    // Runs after the whole tree is duplicated, so a component can also look up nodes and
    // components that come later in the tree than itself.
    for (const auto& pair : copies.pairs)
        if (auto* component = dynamic_cast<Component*>(pair.copy))
            Guarded("OnCopied", [&] { component->OnCopied(copies); });
    if (!parent) return copy;
    parent->Adopt(*copy);
    Tree::UpdateActive(*copy);
    return copy;
}

Node* Node::CopyAlone(const Node& source, Copies& copies) {
    Node* copy = new Node(source.name);
    copies.Add(source, *copy);
    copy->activeSelf = source.activeSelf;
    copy->componentKinds = source.componentKinds;
    copy->layer = source.layer;
    copy->rect = source.rect;
    copy->scale = source.scale;
    copy->angles = source.angles;
    copy->z = source.z;

    copy->components.reserve(source.components.size());
    for (const Component* original : source.components) {
        // The kinds copied above may still include that of a skipped component, which is harmless
        // because they only say where a search is worthwhile.
        if (original->removed) continue;
        if (!original->type->copy) {
            Log::Error("{0}: {1} cannot be copied", source.Path(), original->TypeName());
            continue;
        }
        // The component is only linked, not created, which is why EnsureCreated exists for copies
        // that are still hidden.
        Component* component = original->type->copy(*original);
        component->node = copy;
        component->type = original->type;
        copy->components.push_back(component);
        copies.Add(*original, *component);
    }
    // Rows that were put into a missing list are no part of a missing row. Else they would double with each copy.
    if (source.children.empty() || &source == &StandInNode()) return copy;
    copy->children.reserve(source.children.size());
    for (const Node* child : source.children) {
        Node* twin = CopyAlone(*child, copies);
        // Linked directly instead of through Adopt and UpdateActive, since Copy updates the active
        // state once for the finished tree.
        twin->parent = copy;
        copy->children.push_back(twin);
    }
    return copy;
}

}
