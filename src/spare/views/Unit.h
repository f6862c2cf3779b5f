#pragma once
#include <string>
#include <vector>

#include "platform/core/Callback.h"
#include "spare/views/UnitParts.h"

namespace Game {

// Loads a view below a node of its own and registers it with the GameplayInfoManager, so that a touch on any part of
// the view leads back to the unit's id. Its nodes end with it.
class Unit {
public:
    Unit();
    Unit(const Unit&) = delete;
    virtual ~Unit() { Unit::Dispose(); }

    // Takes a full path. If there is no such view, it logs an error and does not call back.
    void Load(std::string viewPath, const Callback<Node&>& onLoad = {});
    bool IsLoaded() const { return bool(copy); }
    virtual void Dispose();
    bool IsDispose() const { return !node; }

    int GetID() const { return id; }
    Node* GetNode() const { return node.Get(); }
    const std::string& Path() const { return path; }

    // Load fills these.
    Skeleton skeleton;
    RendererWrapper rendererWrapper;
    std::vector<Ref<TouchShape>> BoxColliders;
    std::vector<Ref<Particles>> ParticleSystems;

private:
    void Unload();

    int id;
    Ref<Node> node, copy;
    std::string path;
};

}
