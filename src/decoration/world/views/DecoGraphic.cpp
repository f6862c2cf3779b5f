/*
 * Creates a view from its template, collects its renderers and takes it down again. Load and
 * LoadInBackground both end in LoadInit, so OnLoad finds the renderer lists filled. From the start
 * of a background load until LoadInit, isAsync makes Unload leave only a mark, which LoadInit
 * honours as its last step.
 */
#include "decoration/world/views/DecoGraphic.h"

#include "decoration/world/streaming/OpUtils.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/draw/WorldBatch.h"
#include "platform/draw/WorldMesh.h"
#include "platform/draw/WorldSprite.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"

namespace Game {

namespace {

template <class T>
void Assign(std::vector<Ref<T>>& references, const std::vector<T*>& components) {
    references.assign(components.begin(), components.end());
}

template <class T>
void EnableAll(const std::vector<Ref<T>>& components, bool enable) {
    for (const Ref<T>& component : components)
        if (component) component->SetEnabled(enable);
}

}

DecoGraphic::~DecoGraphic() {
    if (view) view->Destroy();
}

Node* DecoGraphic::Instantiate(Node* parent) {
    std::string path = PrefabPath();
    return path.empty() ? nullptr : Views::TryCreate(path, parent);
}

void DecoGraphic::Load(Node* parent) {
    if (view) return;
    // A null parent keeps the former one, which lets a view be loaded again in its old place.
    if (parent) parentNode = parent;
    isMarkUnLoad = false;  // somebody needs it again
    view = Instantiate(parentNode.Get());
    LoadInit();
}

Routine DecoGraphic::LoadInBackground(Ref<Node> parent, Callback<> onFinished, bool isPreview) {
    if (!view) {
        isAsync = true;
        if (parent) parentNode = parent;
        if (std::string path = PrefabPath(); !path.empty()) {
            // The flag is shared, so the callback can still set it if this routine is gone by
            // then.
            auto hasArrived = std::make_shared<bool>(false);
            Views::LoadInBackground(path, [hasArrived] { *hasArrived = true; });
            while (!*hasArrived) co_await NextFrame();
        }
        // Somebody may have needed the view at once meanwhile.
        if (!view) {
            view = Instantiate(parentNode.Get());
            if (view && isPreview) view->SetActive(false);
            LoadInit();
        }
    }
    // Also runs when the view existed already, or when LoadInit has just carried out a marked
    // unload.
    onFinished();
}

void DecoGraphic::LoadInit() {
    InitRenders();
    ShowGraphic(true);
    EnableAnimator(true, Skeletons::Too);
    OnLoad();
    // Has to be cleared before Unload, which would otherwise only set the mark again.
    isAsync = false;
    if (std::exchange(isMarkUnLoad, false)) Unload();
}

void DecoGraphic::InitRenders() {
    if (!view) return;
    Assign(tilemaps, view->GetInChildren<WorldBatch>());
    Assign(sprites, view->GetInChildren<WorldSprite>());
    Assign(meshes, view->GetInChildren<WorldMesh>());
    Assign(skeletons, view->GetInChildren<SkeletonView>(/*hiddenToo=*/false));
    for (const Ref<WorldSprite>& sprite : sprites) OpUtils::ReplaceDefaultShader(*sprite);
}

void DecoGraphic::Unload() {
    if (isAsync) {
        isMarkUnLoad = true;
        return;
    }
    // Runs while the view and its lists still exist, and also when no view was ever created.
    OnUnload();
    tilemaps.clear(), sprites.clear(), meshes.clear(), skeletons.clear();
    if (!view) return;
    OpUtils::UnloadObjFromBundleManager(PrefabPath());
    view->DestroyNow();
    view = nullptr;
}

void DecoGraphic::ShowGraphic(bool show) {
    EnableAll(sprites, show);
    EnableAll(meshes, show);
}

void DecoGraphic::EnableAnimator(bool enable, Skeletons which) {
    // Covers the numbered steps only. Animators that a subclass keeps in lists of its own are not
    // touched.
    for (const auto& [step, animators] : stepAnimators) EnableAll(animators, enable);
    if (which == Skeletons::Too) EnableAll(skeletons, enable);
}

}
