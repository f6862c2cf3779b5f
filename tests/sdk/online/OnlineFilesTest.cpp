#include "platform/draw/PictureFile.h"
#include "platform/widgets/Image.h"
#include "sdk/ServerTest.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/online/NetworkFileIOManager.h"
#include "sdk/online/OnlineImgManager.h"

using namespace Platform;
using namespace Sdk;

namespace {

class OnlineFilesTest : public ServerTest {
protected:
    std::string FileOf(const std::string& name) const { return folder / "published" / name; }
    std::string UrlOf(const std::string& name) { return services.ResourceAddress() + name; }
    void Publish(const std::string& name, int width) {
        WritePng(FileOf(name), width, 1, std::vector<uint32_t>(size_t(width), 0xFF0000FF).data());
    }
    static void Settle() {
        for (int i = 0; i < 5; ++i) Frame();
        EXPECT_TRUE(Until([] { return Http::Pending() == 0; }));
    }
    int WidthOf(const std::string& name, OnlineImgManager::Cache cache = OnlineImgManager::Cache::Use) {
        int width = -1;
        auto note = [&](bool success, TexturePtr texture) { width = success ? texture->Width() : 0; };
        OnlineImgManager::Instance().LoadImage(UrlOf(name), Unowned(note), cache);
        Settle();
        return width;
    }
};

TEST_F(OnlineFilesTest, APictureIsFetchedOnceUnlessForcedOrLost) {
    Publish("a.png", 10);
    EXPECT_EQ(WidthOf("a.png"), 10);
    Publish("a.png", 20);
    EXPECT_EQ(WidthOf("a.png"), 10);
    EXPECT_EQ(WidthOf("a.png", OnlineImgManager::Cache::ForceUpdate), 20);
    Publish("a.png", 30);
    Files::Delete(FilePathTools::DownloadPath("room_img/a.png"));
    EXPECT_EQ(WidthOf("a.png"), 30);
    Files::Write(FileOf("a.png"), "rubbish");
    EXPECT_EQ(WidthOf("a.png", OnlineImgManager::Cache::ForceUpdate), 0);
    EXPECT_EQ(WidthOf("a.png"), 30);
}

TEST_F(OnlineFilesTest, ABadPictureLeavesTheDefaultAndALogLine) {
    for (const char* name : {"good.png", "cut.png"}) Publish(name, 84);
    Publish("huge.png", 5000);
    Files::Write(FileOf("cut.png"), Files::Read(FileOf("cut.png"))->substr(0, 40));
    ExpectError("missing.png");
    Image& image = *Node::Create("Picture", &root)->Attach<Image>();
    auto standard = std::make_shared<Sprite>();
    for (std::string name : {"cut.png", "huge.png", "missing.png", "good.png"}) {
        size_t lines = Log::Entries().size();
        OnlineImgManager::Instance().Show(image, UrlOf(name), standard);
        Settle();
        EXPECT_EQ(image.GetSprite() == standard, name != "good.png") << name;
        EXPECT_EQ(Log::Entries().size() > lines, name != "good.png") << name;
    }
}

TEST_F(OnlineFilesTest, CallersShareATransferAndErrorPagesAreNotCached) {
    Files::Write(FileOf("note"), "hello");
    auto& files = NetworkFileIOManager::Instance();
    std::vector<std::string> heard;
    NetworkFileIOManager::OnResponse hear = Unowned([&](bool success, FileBytes bytes, int status) {
        heard.push_back(Format("{0} {1}", status, success ? *bytes : "failed"));
    });
    for (int caller = 0; caller < 2; ++caller) EXPECT_FALSE(files.GetFileBytesWithUrl(UrlOf("note"), hear));
    Settle();
    EXPECT_TRUE(files.GetFileBytesWithUrl(UrlOf("note"), hear));
    files.GetFileBytesWithUrl(UrlOf("none"), hear);
    files.RemoveGetFileBytesResponse(UrlOf("none"));
    files.GetFileBytesWithUrl(UrlOf("none"), hear);
    Settle();
    EXPECT_EQ(heard, (std::vector<std::string>{"200 hello", "200 hello", "0 hello", "404 failed"}));
    EXPECT_FALSE(files.IsImageDownloaded(UrlOf("none")));
}

TEST_F(OnlineFilesTest, TheCacheDropsWhatWasUsedLongestAgo) {
    auto& cache = FileMemoryCacheManager::Instance();
    auto fourMegabytes = std::make_shared<std::string>(4 << 20, 'x');
    for (int i = 0; i < 12; ++i) cache.AddDataToMemoryCache(std::to_string(i), fourMegabytes);
    cache.AddDataToMemoryCache("5", fourMegabytes);
    cache.AddDataToMemoryCache("large", std::make_shared<std::string>(5 << 20, 'x'));
    EXPECT_TRUE(cache.GetDataFromMemoryCache("0"));
    cache.AddDataToMemoryCache("new", fourMegabytes);
    EXPECT_TRUE(cache.GetDataFromMemoryCache("0"));
    EXPECT_FALSE(cache.GetDataFromMemoryCache("1"));
    EXPECT_FALSE(cache.GetDataFromMemoryCache("large"));
    EXPECT_EQ(cache.CurrentMemoryCacheSize(), 48u << 20);
}

}
