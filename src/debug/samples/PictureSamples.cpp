// `option open Samples/Pictures` shows online pictures, photos, a film and sharing.
#include <memory>
#include <optional>

#include "framework/Feature.h"
#include "platform/assets/Assets.h"
#include "platform/draw/WorldSprite.h"
#include "sdk/core/ConfigurationController.h"
#include "services/media/LoadVideoClip.h"
#include "spare/files/OnlineImgManager.h"
#include "spare/pictures/CameraManager.h"
#include "spare/pictures/PhotoGraphBuilder.h"
#include "spare/pictures/SceneRenderer2.h"
#include "spare/pictures/ShareUtils.h"
#include "spare/views/UIUtils.h"
#include "ui/windows/Window.h"

namespace Game {

namespace {

class PicturesSample : public Window<> {
public:
    void PrivateAwake() override {
        BindClick("Root/Fetch", [this] { Fetch(); });
        BindClick("Root/Share", [] { ShareScreen(); });
        UIUtils::SetPicture(&Child<RawImage>("Root/Online/Logo/Picture"), ShareUtils::DefaultWaterMarkImgPath);
        TakePictures();
    }
    void OnDestroy() override {
        CameraManager::DestroyCamera(camera.Get());
        Window::OnDestroy();
    }

private:
    void Fetch() {
        auto show = [this](const char* slot, const char* file) {
            Sdk::OnlineImgManager::Instance().Show(Child<Image>(Format("Root/Online/{0}/Picture", slot)),
                                                   ConfigurationController::Instance().APIServerURL() + file,
                                                   Assets::FindSprite("download"));
        };
        show("Good", "/pictures/lane.jpg");
        show("Damaged", "/videos/bakery.json");
    }

    static void ShareScreen() {
        PhotoGraphBuilder builder(*CameraManager::UICamera(), PhotoGraphBuilder::ImageFormat::JPG);
        ShareUtils::ShareImg(*builder.CamCapture2Texture(), "My lane", "Look what I have mended!", "A picture");
    }

    // The camera carries its own little scene, far from the lane.
    void TakePictures() {
        constexpr int edge = 128, filmFrames = 48;
        camera = &CameraManager::CreateCamera("Sample camera");
        Node& lens = camera->GetNode();
        lens.SetPosition({2000, 2000, 0});
        camera->SetOrthographicSize(0.6f);
        Node& star = *Node::Create("Star", &lens);
        star.Attach<WorldSprite>()->SetSprite(Assets::FindSprite("star"));
        lens.Attach<CameraTarget>()->targetTexture = std::make_shared<RenderTexture>(edge, edge, /*depth=*/0);

        PhotoGraphBuilder builder(*camera, PhotoGraphBuilder::ImageFormat::PNG);
        Child<RawImage>("Root/Taken/Photo/Picture").SetTexture(builder.CamCapture2Texture());

        auto film = std::make_shared<VideoClip>();
        PhotoGrapher grapher(*camera);
        for (int frame = 1; frame <= filmFrames; ++frame) {
            star.SetLocalAngle(360.f * static_cast<float>(frame) / filmFrames);
            film->frames.push_back(grapher.CamCapture());
        }
        Child<LoadVideoClip>("Root/Taken/Film/Picture").Play(film);

        lens.Attach<CameraTextureVisitor>()->RT = std::make_shared<RenderTexture>(edge, edge, /*depth=*/0);
        snapshot.emplace(*camera, Child<RawImage>("Root/Taken/Snapshot/Picture"));
        snapshot->Render(0.5f);
    }

    Ref<Camera> camera;
    std::optional<SceneRenderer2> snapshot;
};

}

void AddPictureSamples(Feature& feature) {
    feature.Window<PicturesSample>("Samples/Pictures");
}

}
