#include "GameTest.h"
#include "platform/assets/BundleWriter.h"
#include "platform/data/Files.h"
#include "platform/draw/PictureEncoding.h"
#include "platform/draw/PictureFile.h"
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
        EXPECT_EQ(ReadPicture(file, Files::Read(Sdk::FilePathTools::DownloadPath(file)).value())->Width(), width);
    EXPECT_EQ(ShareSheet::Get().Journal().size(), 3u);
}

TEST_F(MediaTest, AClipPlaysToItsEndAndComesIntoSightAfterASecond) {
    StartGame();
    BundleWriter bundle("video.ab");
    bundle.Add(AssetKind::Text, "intro", EncodeJpeg(White(8, 8)) + EncodeJpeg(White(16, 8)));
    Files::Write(Sdk::FilePathTools::DownloadPath("video.ab"), bundle.Bytes());
    auto& clips = PreLoadVideoManager::Instance();
    clips.PreLoadVideo("Intro");
    EXPECT_EQ(clips.LoadVideo("Video/Intro"), clips.LoadVideo("Video/Intro"));
    EXPECT_FALSE(clips.LoadVideo("Video/None"));

    Node* node = Node::Create("Film", &Node::Root());
    auto* picture = node->Attach<RawImage>();
    auto* player = node->Attach<LoadVideoClip>();
    player->videoClipPath = "Video/Intro";
    player->PlayVideo();
    Frame();
    ASSERT_TRUE(picture->GetTexture());
    EXPECT_EQ(picture->GetTexture()->Width(), 8);
    EXPECT_EQ(node->LocalPosition().x, 10000);
    Run(1.2);
    EXPECT_EQ(picture->GetTexture()->Width(), 16);
    EXPECT_EQ(node->LocalPosition().x, 0);
}

}
