#pragma once
#include "decoration/world/streaming/ViewObjectPoolManager.h"
#include "framework/Manager.h"
#include "platform/scene/Camera.h"

namespace Game {

// The scene that holds the worlds: their parent node, their camera and the pool of their small views. It begins hidden.
class DecoSceneRoot : public Manager<DecoSceneRoot> {
public:
    Ref<Node> mRoot;
    Ref<Camera> mSceneCamera;
    ViewObjectPoolManager PoolManager{"DecoObjectPoolRoot"};

    void SetShown(bool shown);
    void EnableRaycaster(bool enable);  // whether touch shapes of the world get pointer events; off at first

    void OnCreate() override;
};

}

extern template class Framework::Manager<Game::DecoSceneRoot>;
