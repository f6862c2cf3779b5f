/*
 * Fetches pictures and files from a test server through an image manager, a download queue and a
 * file manager with a memory and a disk cache. The tests change the published files, delay or cut
 * answers, and then see which copy a caller receives. Settle runs frames until no request is
 * pending, so results are read only after it or a similar wait. Request counts and cache listings
 * show whether the network or a stored copy was used.
 */
#include "platform/draw/PictureEncoding.h"
#include "platform/draw/PictureFile.h"
#include "platform/widgets/Image.h"
#include "sdk/ServerTest.h"
#include "sdk/asset/FilePathTools.h"
#include "spare/files/CustomDownloadSubsystem.h"
#include "spare/files/NetworkFileIOManager.h"
#include "spare/files/OnlineImgManager.h"

using namespace Platform;
using namespace Sdk;

namespace {

class OnlineFilesTest : public ServerTest {
protected:
    std::string FileOf(const std::string& name) const { return folder / "published" / name; }
    std::string UrlOf(const std::string& name) { return services.ResourceAddress() + name; }
    void Publish(const std::string& name, int width) {
        // The width serves as a mark: it tells the tests which published version they received.
        WritePng(FileOf(name), width, 1, std::vector<uint32_t>(size_t(width), 0xFF0000FF).data());
    }
    static void Settle() {
        // Requests may start a few frames after they are asked for. Without these frames the
        // pending count could be zero before anything has begun.
        for (int i = 0; i < 5; ++i) Frame();
        EXPECT_TRUE(Until([] { return Http::Pending() == 0; }));
    }
    int WidthOf(const std::string& name, OnlineImgManager::Cache cache = OnlineImgManager::Cache::Use) {
        // -1 means the callback never came, 0 a failure, and any other value the width of the
        // picture.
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
    // The server already has the 20 wide version, but the stored copy is used until an update is
    // forced.
    EXPECT_EQ(WidthOf("a.png"), 10);
    EXPECT_EQ(WidthOf("a.png", OnlineImgManager::Cache::ForceUpdate), 20);
    Publish("a.png", 30);
    // With the local file gone the manager has to fetch again, even though it has loaded this
    // address before.
    Files::Delete(FilePathTools::GetBundleLoadPath("room_img/a.png"));
    EXPECT_EQ(WidthOf("a.png"), 30);
    Files::Write(FileOf("a.png"), "rubbish");
    EXPECT_EQ(WidthOf("a.png", OnlineImgManager::Cache::ForceUpdate), 0);
    // A failed update must leave the older copy in place, so the width is 30 again and not 0.
    EXPECT_EQ(WidthOf("a.png"), 30);
}

TEST_F(OnlineFilesTest, ABadPictureLeavesTheDefaultAndALogLine) {
    for (const char* name : {"good.png", "cut.png", "late.png"}) Publish(name, 84);
    Publish("huge.png", 5000);
    // A PNG's signature and header chunk take 33 bytes, so 40 bytes still state the size but lack
    // the pixels.
    Files::Write(FileOf("cut.png"), Files::Read(FileOf("cut.png"))->substr(0, 40));
    std::vector<uint8_t> noise(4 * 64 * 64);
    // Every fourth byte is set to 255 for full opacity. The uneven values compress badly, so the
    // JPEG is long enough to lose 200 bytes and still begin like a picture.
    for (size_t i = 0; i < noise.size(); ++i) noise[i] = static_cast<uint8_t>(i * i % 251 | (i % 4 == 3 ? 255 : 0));
    const std::string photo = EncodeJpeg(Texture("photo", 64, 64, noise));
    Files::Write(FileOf("good.jpg"), photo);
    Files::Write(FileOf("cut.jpg"), photo.substr(0, photo.size() - 200));
    // The picture itself is valid; 17 MB of trailing spaces make the answer too long.
    Files::Write(FileOf("long.png"), *Files::Read(FileOf("good.png")) + std::string(17 << 20, ' '));
    services.Add({.path = "/resources/late.png", .delayMs = 11'000});
    for (const char* name : {"missing.png", "late.png", "long.png"}) ExpectError(name);

    Image& image = *Node::Create("Picture", &root)->Attach<Image>();
    auto standard = std::make_shared<Sprite>();
    // The good pictures come last, so the bad ones are judged while the default is still showing.
    for (std::string name :
         {"cut.png", "cut.jpg", "huge.png", "long.png", "missing.png", "late.png", "good.png", "good.jpg"}) {
        const bool isBad = !name.starts_with("good");
        size_t lines = Log::Entries().size();
        OnlineImgManager::Instance().Show(image, UrlOf(name), standard);
        Settle();
        EXPECT_EQ(image.GetSprite() == standard, isBad) << name;
        // Each bad picture has to leave exactly one log line, which also names it, and a good one
        // none.
        ASSERT_EQ(Log::Entries().size() - lines, isBad ? 1u : 0u) << name;
        EXPECT_TRUE(!isBad || Log::Entries().back().text.find(name) != std::string::npos) << name;
    }
}

TEST_F(OnlineFilesTest, ASlowPictureDoesNotReplaceALaterOne) {
    Publish("slow.png", 10);
    Publish("quick.png", 20);
    services.Add({.path = "/resources/slow.png", .delayMs = 3000});
    Image& image = *Node::Create("Picture", &root)->Attach<Image>();
    // The slow answer arrives last, when the image has already been asked to show another address,
    // and must then be ignored.
    for (const char* name : {"slow.png", "quick.png"}) OnlineImgManager::Instance().Show(image, UrlOf(name), nullptr);
    Settle();
    EXPECT_EQ(image.GetSprite()->size.x, 20);
}

TEST_F(OnlineFilesTest, TheQueueStartsOneDownloadAFrameAndRunsFour) {
    Files::Write(FileOf("note"), "hello");
    // Slow answers make the downloads overlap, so that the running count can climb.
    services.Add({.times = -1, .delayMs = 2000});
    auto& queue = CustomDownloadSubsystem::Instance();
    std::string heard;
    CustomDownloadSubsystem::Result hear = Unowned(
        [&](bool success, const HttpAnswer* answer) { heard += success && answer->body == "hello" ? '+' : '-'; });
    queue.Download("", hear);
    for (int i = 0; i < 5; ++i) queue.Download(UrlOf("note"), hear);
    // The first request fails and uses up its frame, hence 0. Then one download starts per frame
    // until four are running, and the fifth has to wait.
    for (int running : {0, 1, 2, 3, 4, 4}) {
        Frame();
        EXPECT_EQ(queue.CurrentDownloadCount(), running);
    }
    EXPECT_TRUE(Until([&] { return heard == "-+++++"; })) << heard;

    heard.clear();
    for (int i = 0; i < 3; ++i) queue.Download(UrlOf("note"), hear);
    Frame();
    // One of the three has started by now. It still reports its answer, the single '+', while the
    // two waiting ones are dropped without a call.
    queue.CancelAllDownloading();
    EXPECT_EQ(queue.CurrentDownloadCount(), 0);
    Settle();
    ExpectError("no address");
    queue.Download("no address", hear);
    Settle();
    EXPECT_EQ(heard, "+-");
    // The late answer of the cancelled transfer must not be subtracted again, which would take the
    // count below zero.
    EXPECT_EQ(queue.CurrentDownloadCount(), 0);
}

TEST_F(OnlineFilesTest, AStoredFileServesWhileItIsFreshOrTheServerConfirmsIt) {
    auto fetch = [&](const std::string& name) {
        std::string heard = "nothing";
        // Empties the memory so that the answer has to come from the disk cache or the server.
        FileMemoryCacheManager::Instance().ClearMemoryCache();
        NetworkFileIOManager::Instance().GetFileBytesWithUrl(
            UrlOf(name),
            Unowned([&](bool, FileBytes bytes, int status) { heard = Format("{0} {1}", status, *bytes); }));
        Settle();
        Frame();
        return heard;
    };
    const std::string note = FileOf("note");
    Files::Write(note, "first");
    EXPECT_EQ(fetch("note"), "200 first");
    // The server knows a file by its size and time, so it does not notice this change.
    const auto written = std::filesystem::last_write_time(note);
    Files::Write(note, "other");
    std::filesystem::last_write_time(note, written);
    EXPECT_EQ(fetch("note"), "200 first");
    // Six letters instead of five change the size, so the server no longer confirms the stored
    // copy.
    Files::Write(note, "second");
    EXPECT_EQ(fetch("note"), "200 second");

    // Puts an entry straight into the folder and under the key that the manager uses. Nothing is
    // published under this name, so only the disk can supply it, and the request count stays 0.
    HttpDiskCache(Files::Join(Files::DataFolder(), "HTTPCache"))
        .Store(NetworkFileIOManager::Url2Key(UrlOf("fresh")), {.headers = {{"Cache-Control", "max-age=60"}}},
               {.body = "kept"}, Clock::DeviceMs());
    EXPECT_EQ(fetch("fresh"), "200 kept");
    EXPECT_EQ(services.CountRequests("/resources/fresh"), 0);

    ExpectError("download unfinished");
    // The first transfer breaks off after three bytes and reports status 0 with what it has. The
    // next one must deliver the whole file, so the fragment was not kept as a complete copy.
    services.Add({.cutAfter = 3});
    Files::Write(FileOf("cut"), "broken");
    EXPECT_EQ(fetch("cut"), "0 bro");
    EXPECT_EQ(fetch("cut"), "200 broken");
}

TEST_F(OnlineFilesTest, TheHeadersDecideWhatIsStoredAndForHowLong) {
    using Headers = std::vector<std::pair<std::string, std::string>>;
    // Takes the place of a fresh time when the cache has no entry. A value of 0 differs from it:
    // the entry is stored but must be confirmed before use.
    constexpr int64_t notStored = -1;
    // An age of 10 s shortens 60 s to 50, and two minutes between Date and Expires give 120 s.
    // With no-cache or Last-Modified alone, the entry is kept only for confirmation by the server.
    const std::pair<Headers, int64_t> cases[] = {
        {{{"Cache-Control", "public, Max-Age=60, immutable"}, {"Age", "10"}}, 50'000},
        {{{"Cache-Control", "no-store, max-age=60"}, {"ETag", "a"}}, notStored},
        {{{"Cache-Control", "no-cache, max-age=60"}, {"ETag", "a"}}, 0},
        {{{"Date", "Thu, 01 Jan 2026 10:00:00 GMT"}, {"Expires", "Thu, 01 Jan 2026 10:02:00 GMT"}}, 120'000},
        {{{"Expires", "0"}}, notStored},
        {{{"Last-Modified", "Thu, 01 Jan 2026 10:00:00 GMT"}}, 0},
    };
    HttpDiskCache cache(folder / "cache");
    for (const auto& [headers, freshTime] : cases) {
        // All cases share one key, so an answer that may not be stored also has to remove the
        // entry left by the case before it.
        cache.Store("key", {.headers = headers}, {.body = "two\nlines"}, today);
        auto entry = cache.Find("key", today);
        EXPECT_EQ(entry ? entry->freshUntil - today : notStored, freshTime) << headers[0].second;
        EXPECT_TRUE(!entry || entry->body == "two\nlines");
    }
    // The file no longer has the length it was written with and must be refused as damaged.
    Files::Append(folder / "cache/key", "!");
    EXPECT_FALSE(cache.Find("key", today));
}

TEST_F(OnlineFilesTest, TheDiskCacheDropsOldFilesAtTheStartAndKeepsItsSize) {
    constexpr int64_t day = 86'400'000;
    HttpDiskCache cache(Files::Join(Files::DataFolder(), "HTTPCache"));
    // The number is both the key and the days since the last use. The files must exist before the
    // manager is first requested, because it cleans the folder when it starts; 6 days pass and 8
    // do not.
    for (int age : {1, 2, 6, 8})
        cache.Store(std::to_string(age), {.headers = {{"ETag", "a"}}}, {.body = std::string(1000, 'x')},
                    today - age * day);
    NetworkFileIOManager::Instance();
    Settle();
    EXPECT_EQ(Files::List(cache.Folder()), (std::vector<std::string>{"1", "2", "6"}));
    // Reading marks 6 as used today, so 2 becomes the entry unused for longest.
    cache.Find("6", today);
    // An oldest use of 0 rules nothing out by age. Three bodies of 1000 bytes exceed 2500, so one
    // file has to go.
    cache.Maintain(/*oldestUse=*/0, /*mostBytes=*/2500);
    EXPECT_EQ(Files::List(cache.Folder()), (std::vector<std::string>{"1", "6"}));
}

TEST_F(OnlineFilesTest, CallersShareATransferAndErrorPagesAreNotCached) {
    Files::Write(FileOf("note"), "hello");
    auto& files = NetworkFileIOManager::Instance();
    std::vector<std::string> heard;
    NetworkFileIOManager::OnResponse hear = Unowned([&](bool success, FileBytes bytes, int status) {
        heard.push_back(Format("{0} {1}", status, success ? *bytes : "failed"));
    });
    // False means the bytes were not at hand. The second caller asks before the first transfer has
    // ended, and both get the answer.
    for (int caller = 0; caller < 2; ++caller) EXPECT_FALSE(files.GetFileBytesWithUrl(UrlOf("note"), hear));
    Settle();
    // Served from memory, which shows in the result true and the status 0.
    EXPECT_TRUE(files.GetFileBytesWithUrl(UrlOf("note"), hear));
    files.GetFileBytesWithUrl(UrlOf("none"), hear);
    // Withdraws the first listener, so the two requests for this address bring one failure rather
    // than two.
    files.RemoveGetFileBytesResponse(UrlOf("none"));
    files.GetFileBytesWithUrl(UrlOf("none"), hear);
    Settle();
    EXPECT_EQ(heard, (std::vector<std::string>{"200 hello", "200 hello", "0 hello", "404 failed"}));
    EXPECT_FALSE(files.IsImageDownloaded(UrlOf("none")));
}

TEST_F(OnlineFilesTest, TheCacheDropsWhatWasUsedLongestAgo) {
    auto& cache = FileMemoryCacheManager::Instance();
    auto fourMegabytes = std::make_shared<std::string>(4 << 20, 'x');
    // Twelve entries of 4 MB fill the 48 MB exactly. They share one string, but each key counts
    // with the full size.
    for (int i = 0; i < 12; ++i) cache.AddDataToMemoryCache(std::to_string(i), fourMegabytes);
    // Adding a known key again must not count its size twice.
    cache.AddDataToMemoryCache("5", fourMegabytes);
    // An entry of 5 MB is too large to be taken and must not push others out.
    cache.AddDataToMemoryCache("large", std::make_shared<std::string>(5 << 20, 'x'));
    // Looking up 0 makes it the entry used last, so the new one displaces 1 instead.
    EXPECT_TRUE(cache.GetDataFromMemoryCache("0"));
    cache.AddDataToMemoryCache("new", fourMegabytes);
    EXPECT_TRUE(cache.GetDataFromMemoryCache("0"));
    EXPECT_FALSE(cache.GetDataFromMemoryCache("1"));
    EXPECT_FALSE(cache.GetDataFromMemoryCache("large"));
    EXPECT_EQ(cache.CurrentMemoryCacheSize(), 48u << 20);
}

}
