#include "spare/pictures/PhotoGraphBuilder.h"

#include "GameTest.h"
#include "platform/draw/PictureFile.h"
#include "platform/scene/Screen.h"
#include "spare/pictures/CameraTarget.h"

using namespace Game;

namespace {

using PhotoGraphBuilderTest = GameTest;

TEST_F(PhotoGraphBuilderTest, AHiddenCameraTakesPicturesInEachFormat) {
    using ImageFormat = PhotoGraphBuilder::ImageFormat;
    StartGame();
    Node* node = Node::Create("Lens", &Node::Root());
    Camera& camera = *node->Attach<Camera>();
    node->SetPosition(Camera::World()->GetNode().Position());
    node->SetActive(false);
    PhotoGraphBuilder builder(camera, ImageFormat::PNG);
    int width = 0, height = 0;
    builder.GetTextureSize(width, height);
    EXPECT_EQ(width, Screen::Width());

    node->Attach<CameraTarget>()->targetTexture = std::make_shared<RenderTexture>(32, 48, 0);
    const std::vector<uint8_t> seen = builder.CamCapture2Texture()->Pixels();
    EXPECT_NE(seen, std::vector<uint8_t>(32 * 48 * 4));
    for (ImageFormat format : {ImageFormat::PNG, ImageFormat::JPG}) {
        builder.SetImageFormat(format);
        EXPECT_EQ(ReadPicture("photo", builder.CamCapture())->Height(), 48);
    }
    builder.SetImageFormat(ImageFormat::TGA);
    EXPECT_EQ(builder.CamCapture().size(), 18 + seen.size());
    EXPECT_FALSE(node->IsActiveSelf());

    PhotoGrapher grapher(camera);
    node->DestroyNow();
    ExpectError("taking a picture");
    EXPECT_EQ(grapher.CamCapture(), "");
}

}
