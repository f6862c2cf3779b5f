#include "platform/assets/AssetCache.h"

#include "TestFolder.h"
#include "platform/SceneTest.h"
#include "platform/assets/Assets.h"
#include "platform/assets/BundleWriter.h"
#include "platform/core/Threads.h"

using namespace Platform;

namespace {

class AssetCacheTest : public SceneTest {
protected:
    AssetCacheTest() {
        BundleWriter writer("notes.ab");
        for (const char* name : {"one", "two"}) writer.Add(AssetKind::Text, name, name);
        writer.Add(AssetKind::Text, "table", std::string(1 << 20, 'x'));
        folder.Write("notes.ab", writer.Bytes());
        Assets::SetFolders({folder.path});
    }
    ~AssetCacheTest() override {
        AssetCache::SetAlwaysCache(false);
        Assets::SetFolders({});
    }
    // The caller keeps nothing alive, so the asset lasts only while it is cached.
    static std::weak_ptr<TextAsset> Watch(const char* path) { return Assets::Load<TextAsset>(path); }

    TestFolder folder{"cache"};
};

TEST_F(AssetCacheTest, AnOldEntryGoesWithTheNextMissHoweverOftenItWasUsed) {
    auto one = Watch("Notes/One");
    Frame(119);
    Watch("notes/none");
    EXPECT_FALSE(one.expired());
    Frame(2);
    EXPECT_EQ(Watch("notes\\one").lock(), one.lock());
    EXPECT_FALSE(one.expired());
    auto two = Watch("notes/two");
    EXPECT_TRUE(one.expired());

    AssetCache::SetAlwaysCache(true);
    Frame(500);
    Watch("notes/one");
    EXPECT_FALSE(two.expired());
    EXPECT_TRUE(Watch("notes/table").expired());
}

TEST_F(AssetCacheTest, EveryWayToLetGoReachesTheCache) {
    void (*const ways[])() = {[] { AssetCache::RemoveCacheByPath("Notes/One"); }, [] { Assets::Release("Notes/One"); },
                              [] { Assets::Forget("Notes.ab"); }, Assets::FreeUnused, Assets::Clear};
    for (auto letGo : ways) {
        auto one = Watch("notes/one");
        ASSERT_FALSE(one.expired());
        letGo();
        EXPECT_TRUE(one.expired());
    }
}

TEST_F(AssetCacheTest, ABackgroundLoadIsCachedUnlessItsFileWasReplacedMeanwhile) {
    for (bool isReplaced : {true, false}) {
        int answers = 0;
        auto load = [&] { Assets::LoadInBackground("notes/one", AssetKind::Text, [&](const Asset&) { ++answers; }); };
        Assets::Clear();
        load();
        if (isReplaced) Assets::Forget("notes.ab");
        WaitForWorkers(), DrainMainQueue();
        load();
        EXPECT_EQ(answers, isReplaced ? 1 : 2);
        WaitForWorkers(), DrainMainQueue();
    }
}

}
