/*
 * Holds the root node and camera of the decorated world and switches between it and the main
 * camera.
 */
#include "decoration/world/views/DecoSceneRoot.h"

#include "platform/scene/CanvasGroup.h"
#include "ui/windows/UIRoot.h"

namespace Game {

void DecoSceneRoot::OnCreate() {
    mRoot = Node::Create("Root", &GetNode());
    mSceneCamera = Node::Create("SceneCamera", &GetNode())->Attach<Camera>();
    mSceneCamera->SetRole(Camera::Role::World);
    // Touches and the scene itself stay off until they are asked for.
    EnableRaycaster(false);
    GetNode().SetActive(false);
}

void DecoSceneRoot::SetShown(bool shown) {
    GetNode().SetActive(shown);
    UIRoot::Instance().mWorldUIRoot->SetActive(shown);
    // The main camera rests while the world is shown.
    if (Camera* main = Camera::Main()) main->SetEnabled(!shown);
}

void DecoSceneRoot::EnableRaycaster(bool enable) {
    mRoot->Require<CanvasGroup>()->SetCatchesTouches(enable);
}

}

template class Framework::Manager<Game::DecoSceneRoot>;
