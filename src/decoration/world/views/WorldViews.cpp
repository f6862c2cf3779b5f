// Gives the model of the world its real views, its camera, its fog and its streaming.
#include "decoration/world/camera/LongPressArrowComponent.h"
#include "decoration/world/figures/IsometricObject.h"
#include "decoration/world/figures/PathMapConfigManager.h"
#include "decoration/world/figures/PathMoveElementManager.h"
#include "decoration/world/figures/PathMoveLogic.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/streaming/DynamicMapManager.h"
#include "decoration/world/streaming/QualityMgr.h"
#include "decoration/world/streaming/WorldFogManager.h"
#include "decoration/world/views/DecoAreaGraphic.h"
#include "decoration/world/views/DecoItemGraphic.h"
#include "decoration/world/views/DecoNodeGraphic.h"
#include "decoration/world/views/DecoSceneRoot.h"
#include "decoration/world/views/DecoStageGraphic.h"
#include "decoration/world/views/DecoWorldGraphic.h"
#include "decoration/world/views/RuntimeAnimatorManager.h"
#include "framework/Feature.h"

namespace Game {

namespace {

class WorldViews : public DecoViews {
public:
    std::unique_ptr<WorldView> Create(DecoWorld& world) override { return std::make_unique<DecoWorldGraphic>(world); }
    std::unique_ptr<AreaView> Create(DecoArea& area) override { return std::make_unique<DecoAreaGraphic>(area); }
    std::unique_ptr<StageView> Create(DecoStage& stage) override { return std::make_unique<DecoStageGraphic>(stage); }
    std::unique_ptr<NodeView> Create(DecoNode& node) override { return std::make_unique<DecoNodeGraphic>(node); }
    std::unique_ptr<ItemView> Create(DecoItem& item) override { return std::make_unique<DecoItemGraphic>(item); }

    Node* WorldsRoot() const override { return DecoSceneRoot::Instance().mRoot.Get(); }
    Camera* SceneCamera() const override { return DecoSceneRoot::Instance().mSceneCamera.Get(); }
    bool ShowScene(bool shown) override {
        DecoSceneRoot::Instance().SetShown(shown);
        return true;
    }

    void PrepareWorld(int worldId) override {
        RuntimeAnimatorManager::Instance().InitRuntimeAnimators();
        DynamicMapConfigManager::Instance().InitConfig(worldId);
        PathMapConfigManager::Instance().InitConfig();
    }
    void ForceLoadCurrentChunk() override { DynamicMapManager::Instance().ForceLoadCurrentChunk(); }
    void HideFog(int areaId, float seconds) override {
        WorldFogManager::Instance().Hide(areaId, Animate::Yes, {}, seconds);
    }
    void LoadPathMovers(int worldId) override { PathMoveElementManager::Instance().LoadElement(worldId); }
    void SetPathMoversActive(bool active) override { PathMoveElementManager::Instance().SetActive(active); }
};

// The way into a room has drawn the camera nearer. Unless it goes on to another place, it stays here.
void SettleCamera(bool isWorld) {
    DecoManager& deco = DecoManager::Instance();
    if (!isWorld || deco.IsInWorld || !deco.CurrentWorld()) return;
    const Vec2 place = deco.GetCamera()->GetNode().Position().XY();
    DecoWorldGraphic::Of(*deco.CurrentWorld()).Camera().Focus(place, {.seconds = DecoWorld::FocusTime});
}

}

void AddWorldViews(Feature& feature) {
    feature.Provide<WorldViews>();
    feature.OnInit([] {
        QualityMgr::Instance().Start();
        DecoManager::Instance().modeChanged.Add(&SettleCamera);
    });
    RegisterComponents<LongPressArrowComponent, PathMoveLogic, IsometricMoving, CircleMove>();
}

}
