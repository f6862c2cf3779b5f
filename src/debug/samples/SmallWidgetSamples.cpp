// `option open Samples/SmallWidgets` shows the wheel, the small components and a camera that draws into an image.
#include <optional>

#include "framework/Feature.h"
#include "platform/assets/Assets.h"
#include "platform/draw/WorldSprite.h"
#include "spare/pictures/CameraManager.h"
#include "spare/pictures/SceneRenderer.h"
#include "spare/views/GoodsItem.h"
#include "spare/views/UIUtils.h"
#include "spare/wheel/RollerView.h"
#include "ui/components/ButtonLongPress.h"
#include "ui/components/CircleText.h"
#include "ui/components/FixedColor.h"
#include "ui/windows/Window.h"

namespace Game {

namespace {

// It stops on the fourth of its eight segments, the gem, and stays on the screen.
class SampleWheel : public RollerView {
public:
    using RollerView::RollerView;
    int GetStopIndex() const override { return 3; }

private:
    ElementConfigs BuildRollerElementConfigList() override { return {{0}, {1}, {2}, {3}, {4}, {5}, {6}, {7}}; }
    Node& GetWheelElementTransform(int index) override { return transform->Child(Format("Disc/Segment{0}", index)); }
    Node& GetWheelContentTransform() override { return transform->Child("Disc"); }
    Task<> Close() override { return {}; }
};

class SmallWidgetsSample : public Window<> {
public:
    void PrivateAwake() override {
        wheel.emplace(Child("Root/Wheel"));
        wheel->Init();
        Child<CircleText>("Root/Arc").radius = 236;
        Child<CircleText>("Root/Arc").totalDegree = 60;
        Child<CircleText>("Root/Arc").PutAroundCircle(25);
        Child<FixedColor>("Root/Looks/Boxed").SetLockBoxSaturation();
        Child<FixedColor>("Root/Looks/Webbed").SetWeblockSaturation();

        constexpr int anItem = 11003;
        goods.emplace(&Child("Root/Others/Goods"));
        goods->Refresh(anItem, 3);
        auto count = [this] { ExtendMethods::SetFormat(&Child<Text>("Root/Others/Hold/Text"), "{0}", ++heldFrames); };
        Child<ButtonLongPress>("Root/Others/Hold").onPress.Add({this, count});
        ShowScene();
        wheel->PerformRoller();
    }
    void OnDestroy() override {
        CameraManager::DestroyCamera(camera.Get());
        Window::OnDestroy();
    }

private:
    // The camera carries its own little scene, far from the lane.
    void ShowScene() {
        camera = &CameraManager::CreateCamera("Sample camera");
        camera->GetNode().SetPosition({1000, 1000, 0});
        camera->SetOrthographicSize(0.6f);
        Node::Create("Star", &camera->GetNode())->Attach<WorldSprite>()->SetSprite(Assets::FindSprite("star"));
        scene.emplace("Sample", *camera, *Child("Root/Others/Scene/Picture").Attach<RawImage>());
        scene->Render(0);
    }

    std::optional<SampleWheel> wheel;
    std::optional<GoodsItem> goods;
    std::optional<SceneRenderer> scene;
    Ref<Camera> camera;
    int heldFrames = 0;
};

}

void AddSmallWidgetSamples(Feature& feature) {
    feature.Window<SmallWidgetsSample>("Samples/SmallWidgets");
}

}
