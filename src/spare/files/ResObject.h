#pragma once
#include <memory>
#include <string>

#include "framework/Game.h"
#include "platform/assets/Asset.h"
#include "platform/core/Callback.h"

namespace Platform {
class Node;
}

namespace Game {

// One resource that NewDecoAssetManager has loaded.
struct AssetData {
    std::string resKey;
    Asset asset;
    int refCount = 0;          // of the handles that hold it
    double lastUsingTime = 0;  // the game time at which the last one let go
};

// A caller's hold on a resource that is loaded on demand. It lets go when it is disposed or destroyed. Assets never
// change and are shared; only of a view does each handle get a copy of its own.
class ResObject {
public:
    using OnReady = Callback<const ResObject*>;  // null when there is no such resource

    explicit ResObject(OnReady onReady) : onReady(std::move(onReady)) {}
    ResObject(const ResObject&) = delete;
    ~ResObject() { Dispose(); }

    Asset GetInstance() const { return assetData ? assetData->asset : Asset(); }
    Node* GetView() const { return instance.Get(); }  // the copy; it lies outside the tree at first

    void Load(std::shared_ptr<AssetData> data);
    void Dispose();
    bool Disposed() const { return disposed; }

private:
    std::shared_ptr<AssetData> assetData;
    OnReady onReady;
    Ref<Node> instance;
    bool disposed = false;
};

}
