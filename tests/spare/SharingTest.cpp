#include "GameTest.h"
#include "platform/data/Files.h"
#include "platform/device/DeviceSystem.h"
#include "platform/draw/PictureFile.h"
#include "platform/draw/Pictures.h"
#include "sdk/asset/FilePathTools.h"
#include "spare/pictures/ShareUtils.h"

using namespace Game;

namespace {

using SharingTest = GameTest;

TEST_F(SharingTest, TheWatermarkIsBlendedIntoTheLowerRightCorner) {
    const TexturePtr picture = WhiteTexture(2, 2);
    ShareUtils::AddWatermark(*picture, Texture("mark", 3, 1, {9, 9, 9, 255, 0, 0, 0, 0, 128, 0, 0, 128}), 0, 0);
    std::vector<uint8_t> expected(16, 255);
    expected[13] = expected[14] = 127;
    EXPECT_EQ(picture->Pixels(), expected);
}

TEST_F(SharingTest, SharedFilesTakeTurns) {
    StartGame();
    for (int width : {8, 16, 24}) ShareUtils::ShareImg(*WhiteTexture(width, 8), "Title", "Text", "Subject");
    Run(1);
    for (auto [file, width] : {std::pair{"Share/shared_img1.jpg", 24}, {"Share/shared_img0.jpg", 16}})
        EXPECT_EQ(ReadPicture(file, Files::Read(Sdk::FilePathTools::GetBundleLoadPath(file)).value())->Width(), width);
    EXPECT_EQ(ShareSheet::Get().Journal().size(), 3u);
    Tap("Common/ShareNotice", "Root/Copy");
    EXPECT_EQ(DeviceSystem::Clipboard(), Sdk::FilePathTools::GetBundleLoadPath("Share/shared_img1.jpg"));
}

TEST_F(SharingTest, ASharedPictureGetsTheLogo) {
    StartGame();
    const TexturePtr picture = WhiteTexture(200, 200);
    ShareUtils::ShareImg(*picture, "Title", "Text", "Subject");
    auto blueAt = [&](int x, int y) { return picture->Pixels()[4 * (y * 200 + x) + 2]; };
    EXPECT_LT(blueAt(152, 156), 128);
    EXPECT_EQ(blueAt(48, 44), 255);
}

}
