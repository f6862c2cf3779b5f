#pragma once
// What a Unit collects from the view that it has loaded.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "platform/draw/Material.h"
#include "platform/effects/Particles.h"
#include "platform/input/TouchShape.h"
#include "platform/scene/Node.h"

namespace Game {

// Lists a node and everything below it, each node before its children. Use it before any of them is destroyed.
struct ComponentCollector {
    explicit ComponentCollector(Node& root);

    std::vector<Node*> Transforms;
    std::vector<Drawable*> Renderers;
    std::vector<TouchShape*> BoxColliders;
    std::vector<Particles*> ParticleSystems;
    Drawable* FirstRenderer = nullptr;
};

// Finds nodes by their name. Of two with one name it keeps the first.
class Skeleton {
public:
    explicit Skeleton(const std::vector<Node*>& nodes = {});
    Node* GetBone(std::string_view name) const;  // null if there is none

private:
    std::map<std::string, Ref<Node>, std::less<>> bones;
};

// Changes the look of several drawables at once, and skips those that have died. Only images take a material.
class RendererWrapper {
public:
    explicit RendererWrapper(const std::vector<Drawable*>& drawables = {});

    void SetVisible(bool visible);
    void SetMaterialProperty(Color color);
    void SetMaterial(const MaterialPtr& material);
    void ResetMaterial();

private:
    struct Entry {
        Ref<Drawable> drawable;
        MaterialPtr original;
    };
    std::vector<Entry> renderers;
};

}
