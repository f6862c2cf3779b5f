#include "GameTest.h"
#include "platform/assets/BundleWriter.h"
#include "platform/data/Files.h"
#include "platform/device/DeviceSystem.h"
#include "platform/draw/PictureEncoding.h"
#include "platform/draw/Pictures.h"
#include "platform/views/Views.h"
#include "sdk/asset/FilePathTools.h"
#include "services/media/LoadVideoClip.h"
#include "services/media/PreLoadVideoManager.h"

using namespace Game;

namespace {

using MediaTest = GameTest;

TEST_F(MediaTest, AClipPlaysToItsEndAndComesIntoSightAfterASecond) {
    StartGame();
    BundleWriter bundle("video.ab");
    bundle.Add(AssetKind::Text, "intro", EncodeJpeg(*WhiteTexture(8, 8)) + EncodeJpeg(*WhiteTexture(16, 8)));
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
