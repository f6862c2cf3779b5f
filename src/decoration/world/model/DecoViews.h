#pragma once
// What the model of the world asks of its views. Every class here works as it stands and shows nothing: waits end at
// once and touches miss. So the rules run without a scene, and the real views derive from these classes.
#include <limits>
#include <memory>

#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/time/Routine.h"

namespace Platform {
class Camera;
}

namespace Game {

class DecoArea;
class DecoItem;
class DecoNode;
class DecoStage;
class DecoWorld;

enum class Animate : bool { No, Yes };
enum class DecoNodeAction { OpenDoor = 1 };

// The animations that play when a node swaps its look.
struct SwapAnimations {
    bool playShowAnim = false;
    bool playHideAnim = false;
};

// A hit test's answer. A smaller depth is nearer to the player.
struct DecoItemTouchResult {
    static constexpr float DefaultZ = std::numeric_limits<float>::max();
    bool result = false;
    float z = DefaultZ;

    bool IsInFrontOf(const DecoItemTouchResult& other) const { return result && z < other.z; }
};

// The views of all levels share this base virtually, so that one class can implement loading for all of them.
class DecoView : public Object {
public:
    virtual void Load(Node* /*parent*/) {}
    virtual void Unload() {}
    virtual Node* ViewNode() const { return nullptr; }  // null while the view is not loaded
};

class ItemView : public virtual DecoView {
public:
    virtual Routine AsyncLoad(Ref<Node> parent, Callback<> onFinished, bool isPreview);
    virtual void Show(bool /*playNormalAnim*/) {}
    virtual Routine Hide(Animate);
    virtual void ShowSelectStatus(bool /*isShow*/) {}
    virtual void StopAnimators() {}   // skeletons keep moving
    virtual void ReplaceStandIn() {}  // shows the look itself if its bundle has arrived since
    virtual Routine PlayShowAnimation();
    virtual void PlayAnimation(std::string_view /*name*/) {}
    virtual void MarkGray(bool /*gray*/, Animate) {}
    virtual DecoItemTouchResult TouchTest(Vec2 /*screenPos*/) { return {}; }
    virtual Node* TipTransform() const { return nullptr; }
    virtual Node* CameraTipTransform() const { return nullptr; }
};

class NodeView : public virtual DecoView {
public:
    virtual void Show(bool /*playNormalAnim*/) {}
    // While these two run, the node's CurrentItem() is still the old look.
    virtual Routine ChangeItem(int itemId, SwapAnimations);
    virtual Routine ReplaceItem(int itemId, SwapAnimations);
    virtual void PlayAction(DecoNodeAction) {}
    virtual void PlayTapAnimation() {}  // adds the click animator on first use and plays "click"
    virtual Node* TipTransform() const { return nullptr; }
    virtual Node* CameraTipTransform() const { return nullptr; }
};

class StageView : public virtual DecoView {};

class AreaView : public virtual DecoView {
public:
    virtual void Show(bool /*fromLogin*/) {}
    virtual void RefreshMask(Animate) {}
    virtual void RefreshLoadingButton() {}
    virtual bool TouchTest(Vec2 /*screenPos*/) { return false; }
};

class WorldView : public virtual DecoView {
public:
    virtual void Show(bool /*fromLogin*/) {}
    virtual void Hide() {}
    virtual void ShowComingSoon() {}
    virtual void UpdateTouch() {}
    virtual Vec3 FindAreaBaseAnchor(int /*areaId*/) const { return {}; }
    virtual Node* Content() const { return nullptr; }  // the node that carries the map camera

    // The camera. Each move calls back once, also when a later move replaces it.
    virtual float CameraScale() const { return 1; }
    virtual void ResetCamera() {}
    virtual void JumpToFinishPosition() {}
    virtual void LookAtNode(DecoNode&, Animate, float /*scale*/, float /*focusTime*/, Callback<> done) { done(); }
    virtual void LookAtNodeBySpeed(DecoNode&, Animate, float /*scale*/, int /*speed*/, Callback<> done) { done(); }
    virtual void FocusOnFestivalView(int /*areaId*/, Node* /*point*/) {}
    virtual void PlayAreaFinishCameraAnimation(int /*areaId*/, Callback<> done) { done(); }
    virtual void PlayAreaUnlockCameraAnimation(int /*areaId*/, Callback<> done) { done(); }
};

// Makes the views, and stands for the scene that holds them.
class DecoViews : public Replaceable<DecoViews> {
public:
    // The model object is still being built: a view only remembers it here.
    virtual std::unique_ptr<WorldView> Create(DecoWorld&) { return std::make_unique<WorldView>(); }
    virtual std::unique_ptr<AreaView> Create(DecoArea&) { return std::make_unique<AreaView>(); }
    virtual std::unique_ptr<StageView> Create(DecoStage&) { return std::make_unique<StageView>(); }
    virtual std::unique_ptr<NodeView> Create(DecoNode&) { return std::make_unique<NodeView>(); }
    virtual std::unique_ptr<ItemView> Create(DecoItem&) { return std::make_unique<ItemView>(); }

    virtual Node* WorldsRoot() const { return nullptr; }
    virtual Camera* SceneCamera() const { return nullptr; }
    // Shows the world's scene with its camera and interface layer, or the main camera in its place. Returns false
    // when there is no such scene.
    virtual bool ShowScene(bool /*shown*/) { return true; }

    virtual void PrepareWorld(int /*worldId*/) {}  // makes the object pool once and reads the chunk grid
    virtual void ForceLoadCurrentChunk() {}
    virtual void HideFog(int /*areaId*/, float /*seconds*/) {}
    virtual void LoadPathMovers(int /*worldId*/) {}
    virtual void SetPathMoversActive(bool /*active*/) {}
};

}
