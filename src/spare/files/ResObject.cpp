/*
 * Fills a handle with loaded data and lets it go again, keeping the number of holders in the
 * shared AssetData.
 */
#include "spare/files/ResObject.h"

#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"

namespace Game {

void ResObject::Load(std::shared_ptr<AssetData> data) {
    if (!data || disposed) return;
    if (assetData) return Log::Error("A {0} load asset twice.", "ResObject");
    if (auto view = data->asset.As<ViewTemplate>(); view && view->root) instance = Node::Copy(*view->root);
    assetData = std::move(data);
    ++assetData->refCount;
    // Comes last, so that the callback can already use GetInstance and GetView.
    onReady(this);
}

void ResObject::Dispose() {
    if (instance) instance->Destroy();
    if (assetData && --assetData->refCount == 0) assetData->lastUsingTime = Clock::GameTime();
    instance = nullptr;
    onReady = nullptr;
    assetData = nullptr;
    disposed = true;
}

}
