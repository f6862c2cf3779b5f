/*
 * Downloads decoration assets from a test server and checks lookup by key, refused paths and the
 * release of unused bundles. The fixture publishes a path file, which maps keys to paths, along
 * with four text bundles and a picture. A test must read the path file before it can load by key,
 * and loading finishes over several frames, so the tests wait until a handle has its instance.
 */
#include "spare/files/NewDecoAssetManager.h"

#include "ExpectError.h"
#include "platform/assets/Atlas.h"
#include "platform/assets/BundleWriter.h"
#include "platform/data/Digest.h"
#include "platform/draw/PictureFile.h"
#include "sdk/ServerTest.h"

using namespace Game;

namespace {

class NewDecoAssetManagerTest : public ServerTest {
protected:
    NewDecoAssetManagerTest() {
        // The object stays open here: each entry added below starts with a comma, and the closing
        // brace comes with the publishing.
        std::string paths = R"({"picture": {"path": "ui/remotedyn/picture.png"}, "lost": {"path": "lost.ab"})";
        for (std::string name : {"a", "b", "c", "d"}) {
            BundleWriter writer(name + ".ab");
            writer.Add(AssetKind::Text, name, "text " + name);
            Publish("scene/remotedyn/" + name, ".ab", writer.Bytes());
            paths += Format(R"(, "{0}": {{"path": "scene/remotedyn/{0}.ab"}})", name);
        }
        Publish("pathfile", ".json", paths + "}");
        // One value for each pixel of the 3 by 2 picture.
        const uint32_t pixels[6] = {};
        WritePng(folder / "picture.png", 3, 2, pixels);
        Publish("ui/remotedyn/picture", ".png", *Files::Read(folder / "picture.png"));
        assets.Init();
    }

    void Publish(const std::string& name, const std::string& extension, const std::string& bytes) {
        std::string path = folder / "published/android/DynRes" / name;
        Files::Write(path + extension, bytes);
        // Each published file has its MD5 beside it as a .txt under the same name.
        Files::Write(path + ".txt", Hex(Md5(bytes)) + "\n");
    }
    // Runs a request to its end and returns its outcome.
    template <class Request>
    bool Await(Request request) {
        // Empty means no answer yet, which keeps a request that never answers apart from one that
        // fails.
        std::optional<bool> outcome;
        request(Callback<bool>(&assets, [&](bool success) { outcome = success; }));
        EXPECT_TRUE(Until([&] { return outcome.has_value(); }));
        return outcome.value_or(false);
    }
    bool ReadPaths() {
        return Await([&](Callback<bool> done) { assets.DownPathFile(done); });
    }

    NewDecoAssetManager assets;
};

TEST_F(NewDecoAssetManagerTest, KeysAreKnownOnceThePathFileIsHere) {
    EXPECT_EQ(assets.LoadJpeg("picture", nullptr), nullptr);
    ASSERT_TRUE(ReadPaths());
    // The capital letter is deliberate: keys are found regardless of case.
    auto picture = assets.LoadJpeg("Picture", nullptr);
    ASSERT_TRUE(Until([&] { return bool(picture->GetInstance()); }));
    EXPECT_EQ(picture->GetInstance().As<const Sprite>()->texture->Width(), 3);

    int fetches = services.CountRequests("/resources/android/DynRes/pathfile.json");
    EXPECT_GT(fetches, 0);
    EXPECT_TRUE(ReadPaths());
    // The second reading succeeds without fetching the JSON again. Only that address is counted,
    // not the checksum file beside it.
    EXPECT_EQ(services.CountRequests("/resources/android/DynRes/pathfile.json"), fetches);

    ExpectError("StatusCode = 404");
    // The path file lists this key, but nothing was published at its path.
    EXPECT_FALSE(Await([&](Callback<bool> done) { assets.Download("lost", done); }));
}

TEST_F(NewDecoAssetManagerTest, APathThatLeavesTheDownloadFolderIsRefused) {
    // Replaces the fixture's path file, so it has to happen before ReadPaths.
    Publish("pathfile", ".json", R"({"save": {"path": "../../preferences.json"}})");
    ExpectError("leaves the download folder");
    ASSERT_TRUE(ReadPaths());
    EXPECT_EQ(assets.Load<TextAsset>("save", nullptr), nullptr);
}

TEST_F(NewDecoAssetManagerTest, CleaningKeepsWhatIsHeldAndTheThreeUsedLast) {
    ASSERT_TRUE(ReadPaths());
    std::vector<NewDecoAssetManager::Handle> handles;
    for (const char* key : {"a", "b", "c", "d"}) handles.push_back(assets.Load<TextAsset>(key, nullptr));
    ASSERT_TRUE(Until([&] { return std::ranges::all_of(handles, [](auto& h) { return bool(h->GetInstance()); }); }));
    // A second handle on a bundle that is already loaded has its instance at once, without
    // waiting.
    auto second = assets.Load<TextAsset>("b", nullptr);
    EXPECT_EQ(second->GetInstance().As<TextAsset>()->text, "text b");

    // Index 1 is disposed twice, but that may release only one hold, as the second handle still
    // needs b. Then c, a and d are let go in turn. These three are the unheld bundles used last,
    // so all of them stay, and b stays because it is held.
    for (int index : {1, 1, 2, 0, 3}) {
        handles[index]->Dispose();
        Frame(4);
    }
    EXPECT_TRUE(assets.IsLoaded("b") && assets.IsLoaded("c"));
    // Now b is unheld too, which makes four. The one released longest ago, c, has to go.
    second.reset();
    Frame(4);
    EXPECT_FALSE(assets.IsLoaded("c"));
    EXPECT_TRUE(assets.IsLoaded("a") && assets.IsLoaded("b") && assets.IsLoaded("d"));
}

}
