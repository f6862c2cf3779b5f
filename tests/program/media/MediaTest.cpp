#include "GameTest.h"
#include "platform/assets/BundleWriter.h"
#include "platform/data/Files.h"
#include "platform/device/DeviceSystem.h"
#include "platform/draw/PictureEncoding.h"
#include "platform/draw/PictureFile.h"
#include "platform/views/Views.h"
#include "sdk/asset/FilePathTools.h"
#include "services/media/LoadVideoClip.h"
#include "services/media/PreLoadVideoManager.h"
#include "services/media/ShareUtils.h"

using namespace Game;

namespace {

using MediaTest = GameTest;

Texture White(int width, int height) {
    return Texture("white", width, height, std::vector<uint8_t>(size_t(4) * width * height, 255));
}

TEST_F(MediaTest, TheWatermarkIsBlendedIntoTheLowerRightCorner) {
    Texture picture = White(2, 2);
    ShareUtils::AddWatermark(picture, Texture("mark", 3, 1, {9, 9, 9, 255, 0, 0, 0, 0, 128, 0, 0, 128}), 0, 0);
    std::vector<uint8_t> expected(16, 255);
    expected[13] = expected[14] = 127;
    EXPECT_EQ(picture.Pixels(), expected);
}

TEST_F(MediaTest, SharedFilesTakeTurns) {
    StartGame();
    for (int width : {8, 16, 24}) {
        Texture picture = White(width, 8);
        ShareUtils::ShareImg(picture, "Title", "Text", "Subject");
    }
    Run(1);
    for (auto [file, width] : {std::pair{"Share/shared_img1.jpg", 24}, {"Share/shared_img0.jpg", 16}})
        EXPECT_EQ(ReadPicture(file, Files::Read(Sdk::FilePathTools::GetBundleLoadPath(file)).value())->Width(), width);
    EXPECT_EQ(ShareSheet::Get().Journal().size(), 3u);
    Tap("Common/ShareNotice", "Root/Copy");
    EXPECT_EQ(DeviceSystem::Clipboard(), Sdk::FilePathTools::GetBundleLoadPath("Share/shared_img1.jpg"));
}

TEST_F(MediaTest, ASharedPictureGetsTheLogo) {
    StartGame();
    Texture picture = White(200, 200);
    ShareUtils::ShareImg(picture, "Title", "Text", "Subject");
    auto blueAt = [&](int x, int y) { return picture.Pixels()[4 * (y * 200 + x) + 2]; };
    EXPECT_LT(blueAt(152, 156), 128);
    EXPECT_EQ(blueAt(48, 44), 255);
}

TEST_F(MediaTest, AClipPlaysToItsEndAndComesIntoSightAfterASecond) {
    StartGame();
    BundleWriter bundle("video.ab");
    bundle.Add(AssetKind::Text, "intro", EncodeJpeg(White(8, 8)) + EncodeJpeg(White(16, 8)));
    bundle.Add(AssetKind::View, "player",
               R"xml(<view><raw-image name="Film" class="LoadVideoClip(Video/Intro)"/></view>)xml");
    Files::Write(Sdk::FilePathTools::GetBundleLoadPath("video.ab"), bundle.Bytes());
    auto& clips = PreLoadVideoManager::Instance();
    clips.PreLoadVideo("Intro");
    EXPECT_EQ(clips.LoadVideo("Video/Intro"), clips.LoadVideo("Video/Intro"));
    EXPECT_FALSE(clips.LoadVideo("Video/None"));

    Node* node = Views::TryCreate("Video/Player", &Node::Root());
    ASSERT_TRUE(node);
    node = &node->Child("Film");
    auto* picture = node->Get<RawImage>();
    Frame();
    ASSERT_TRUE(picture->GetTexture());
    EXPECT_EQ(picture->GetTexture()->Width(), 8);
    EXPECT_EQ(node->LocalPosition().x, 10000);
    Run(1.2);
    EXPECT_EQ(picture->GetTexture()->Width(), 16);
    EXPECT_EQ(node->LocalPosition().x, 0);
}

}
