#include "spare/services/FacebookPicMgr.h"

#include "platform/draw/PictureFile.h"
#include "sdk/ServerTest.h"

using namespace Game;

namespace {

class FacebookPicMgrTest : public ServerTest {
protected:
    std::string PictureOf(const std::string& id) const { return folder / "published" / id / "picture"; }
    void Publish(const std::string& id, int width) {
        WritePng(PictureOf(id), width, 1, std::vector<uint32_t>(size_t(width), 0xFF0000FF).data());
    }
    // Returns the widths of the pictures that arrive; 0 stands for none.
    std::vector<int> Fetch(const std::string& id) {
        std::vector<int> widths;
        FacebookPicMgr& pictures = FacebookPicMgr::Instance();
        pictures.fbAvatarUrl = services.ResourceAddress() + "{0}/picture";
        pictures.GetFacebookPic(id, Unowned([&](const std::string&, TexturePtr picture) {
                                    widths.push_back(picture ? picture->Width() : 0);
                                }));
        Frame();
        EXPECT_TRUE(Until([] { return Http::Pending() == 0; }));
        std::ranges::sort(widths);
        return widths;
    }
};

TEST_F(FacebookPicMgrTest, PicturesComeFromMemoryDiskAndNetwork) {
    Publish("77", 84);
    EXPECT_EQ(Fetch("77"), std::vector{84});
    Publish("77", 90);
    EXPECT_EQ(Fetch("77"), std::vector{84});
    Start("phone");
    EXPECT_EQ(Fetch("77").back(), 90);
    Files::Delete(PictureOf("77"));
    Start("phone");
    EXPECT_EQ(Fetch("77"), std::vector{90});
    EXPECT_EQ(Errors(), 1u);
    EXPECT_TRUE(FacebookPicMgr::CacheFile("a").ends_with("ImageCache/372029373"));
}

TEST_F(FacebookPicMgrTest, BadIdsAndBadPicturesGiveNoPicture) {
    for (const char* id : {"", "0", "../me"}) EXPECT_EQ(Fetch(id), std::vector{0}) << id;
    Publish("huge", 5000);
    Publish("cut", 84);
    Files::Write(PictureOf("cut"), Files::Read(PictureOf("cut"))->substr(0, 40));
    for (const char* id : {"huge", "cut"}) EXPECT_TRUE(Fetch(id).empty()) << id;
}

}
