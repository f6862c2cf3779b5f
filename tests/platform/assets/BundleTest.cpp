#include "platform/assets/Bundle.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include "ExpectError.h"
#include "TestFolder.h"
#include "platform/assets/Assets.h"
#include "platform/assets/BundleWriter.h"
#include "platform/core/Lockstep.h"
#include "platform/core/Log.h"
#include "platform/core/Threads.h"
#include "platform/effects/Effect.h"

using namespace Platform;

namespace {

std::string AtlasBytes(int pixels, const std::string& size) {
    BundleWriter writer("spriteatlas/testatlas/" + size + ".ab");
    writer.AddTexture("sheet", pixels, pixels, std::string(pixels * pixels * 4, '\x7f'));
    Sprite coin;
    coin.name = "Coin";
    coin.size = {8, 8};
    coin.pixels = {0, 0, float(pixels), float(pixels)};
    const std::string sheet[] = {"sheet"};
    const BundleWriter::Placed sprites[] = {{coin}};
    writer.AddAtlas("TestAtlas", sheet, sprites);
    return writer.Bytes();
}

std::string TextBytes(std::string_view key = {}) {
    BundleWriter writer("configs/merge.ab");
    writer.Add(AssetKind::Text, "MergeItem", "[1,2,3]");
    writer.Add(AssetKind::View, "mergeitem", "<node/>");
    return writer.Bytes(key);
}

// A folder with bundles that the program finds assets in; gone after the test.
class AssetFolder : public TestFolder {
public:
    AssetFolder() : TestFolder("bundles") { Assets::SetFolders({path}); }
    ~AssetFolder() {
        Assets::SetFolders({});
        Assets::SetPixelsPerUnit(1);
    }
};

}

TEST(Bundle, FindsByNameInAnyCaseAndByKind) {
    BundlePtr bundle = Bundle::FromBytes(TextBytes());
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->Name(), "configs/merge.ab");
    ASSERT_TRUE(bundle->Load<TextAsset>("mergeITEM"));
    EXPECT_EQ(bundle->Load<TextAsset>("mergeITEM")->text, "[1,2,3]");
    EXPECT_FALSE(bundle->Load<Atlas>("mergeitem"));
    EXPECT_FALSE(bundle->Load<TextAsset>("merge"));
}

TEST(Bundle, AssetsOutliveTheirBundleAndAreSharedWhileUsed) {
    BundlePtr bundle = Bundle::FromBytes(TextBytes());
    auto text = bundle->Load<TextAsset>("mergeitem");
    EXPECT_EQ(text, bundle->Load<TextAsset>("mergeitem"));
    bundle.reset();
    EXPECT_EQ(text->text, "[1,2,3]");
}

TEST(Bundle, OnlyTheKeyOpensACipheredOne) {
    ExpectError("the key is wrong");
    std::string bytes = TextBytes("orchard");
    EXPECT_EQ(bytes.find("mergeitem"), bytes.npos);
    EXPECT_EQ(bytes.find("[1,2,3]"), bytes.npos);
    EXPECT_FALSE(Bundle::FromBytes(bytes));
    Bundle::SetKey("orchard");
    BundlePtr ciphered = Bundle::FromBytes(bytes), plain = Bundle::FromBytes(TextBytes());
    Bundle::SetKey("");
    ASSERT_TRUE(ciphered && plain);
    EXPECT_EQ(ciphered->Load<TextAsset>("mergeitem")->text, "[1,2,3]");
    EXPECT_EQ(plain->Load<TextAsset>("mergeitem")->text, "[1,2,3]");
}

// Its text is 99 letters, packed with deflate.
TEST(Bundle, OneOfAnOlderWriterStaysReadable) {
    constexpr char old[] =
        "QOLAB\000\000\001\000\000\000\000\000\000\000\0000\000\000\000\340\005\376\251\134\000\000\000\000\000\000\000"
        "\006\000old.ab\001\000\000\000\004\000hens"
        "\006\001P\000\000\000\000\000\000\000\014\000\000\000\000\000\000\000c\000\000\000\000\000\000\000H\003\315"
        "\030"
        "x^KN\2469\000\000{\016&J";
    const BundlePtr bundle = Bundle::FromBytes(std::string(old, sizeof old - 1));
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->Load<TextAsset>("hens")->text, std::string(99, 'c'));
}

TEST(Bundle, DamageAnywhereIsNoticedAndNeverStops) {
    ExpectError("asset bundle");
    const std::string whole = AtlasBytes(8, "sd");
    for (size_t place = 0; place < whole.size(); ++place) {
        if (place >= 8 && place < 16) continue;  // the cipher's seed means nothing to a plain bundle
        std::string damaged = whole;
        damaged[place] ^= 0x55;
        Log::ClearEntries();
        BundlePtr bundle = Bundle::FromBytes(damaged);
        auto atlas = bundle ? bundle->Load<Atlas>("testatlas") : nullptr;
        ASSERT_FALSE(Log::Entries().empty()) << place;
        if (atlas) {
            ASSERT_EQ(atlas->Find("Coin")->texture, Atlas::StandIn()->texture) << place;
        }
    }
    for (size_t size = 0; size < whole.size(); size += 7) EXPECT_FALSE(Bundle::FromBytes(whole.substr(0, size)));
}

TEST(Bundle, OnlyAssetsInUseAnswerWithinTheCall) {
    BundlePtr bundle = Bundle::FromBytes(TextBytes());
    std::vector<Asset> answers;
    auto load = [&](const char* name) {
        bundle->LoadInBackground(name, AssetKind::Text, [&](Asset a) { answers.push_back(a); });
    };
    load("mergeitem");
    load("mergeitem");
    load("missing");
    EXPECT_TRUE(answers.empty());
    WaitForWorkers();
    EXPECT_TRUE(answers.empty());
    DrainMainQueue();
    ASSERT_EQ(answers.size(), 3u);
    EXPECT_EQ(std::count_if(answers.begin(), answers.end(), [](const Asset& a) { return bool(a); }), 2);

    load("mergeitem");
    EXPECT_EQ(answers.size(), 4u);
    answers.clear();
    load("mergeitem");
    EXPECT_TRUE(answers.empty());  // nobody used it any more
    WaitForWorkers();
    DrainMainQueue();
    EXPECT_EQ(answers.size(), 1u);
}

TEST(Assets, PathsNameBundleAndAsset) {
    AssetFolder folder;
    folder.Write("configs/merge.ab", TextBytes());
    EXPECT_EQ(Assets::Load<TextAsset>("Configs/Merge/MergeItem")->text, "[1,2,3]");
    EXPECT_EQ(Assets::Load<TextAsset>("configs\\merge\\mergeitem")->text, "[1,2,3]");
    EXPECT_FALSE(Assets::Load<TextAsset>("configs/mergeitem"));
}

TEST(Assets, TheScreenPicksTheSizeOfAnAtlas) {
    AssetFolder folder;
    folder.Write("spriteatlas/testatlas/sd.ab", AtlasBytes(8, "sd"));
    SpritePtr small = Assets::FindSprite("TestAtlas/Coin");
    ASSERT_TRUE(small);
    EXPECT_EQ(small->texture->Width(), 8);
    EXPECT_FALSE(Assets::FindSprite("TestAtlas/coin"));

    Assets::SetPixelsPerUnit(2);  // there is no larger one
    EXPECT_EQ(small->texture->Width(), 8);

    Assets::SetFolders({folder.path});
    Assets::SetPixelsPerUnit(1);
    small = Assets::FindSprite("TestAtlas/Coin");
    folder.Write("spriteatlas/testatlas/hd.ab", AtlasBytes(16, "hd"));
    Assets::SetPixelsPerUnit(2);  // what is shown already becomes sharper
    EXPECT_EQ(small->texture->Width(), 8) << "but nobody waits for it";
    WaitForWorkers();
    DrainMainQueue();
    EXPECT_EQ(small->texture->Width(), 16);
    EXPECT_EQ(small->pixels.width, 16);
    EXPECT_EQ(small->size.x, 8);
}

TEST(Assets, ASharperAtlasThatIsDamagedGivesWayToWhatWasShipped) {
    ExpectError("downloads/spriteatlas/testatlas/hd.ab");
    std::string damaged = AtlasBytes(32, "hd");
    damaged.back() ^= 1;  // found out only when its pixels are read
    for (bool isShipped : {true, false}) {
        AssetFolder folder;
        folder.Write("shipped/spriteatlas/testatlas/sd.ab", AtlasBytes(8, "sd"));
        if (isShipped) folder.Write("shipped/spriteatlas/testatlas/hd.ab", AtlasBytes(16, "hd"));
        folder.Write("downloads/spriteatlas/testatlas/hd.ab", damaged);
        Assets::SetFolders({folder.path / "downloads", folder.path / "shipped"});
        SpritePtr small = Assets::FindSprite("TestAtlas/Coin");
        Assets::SetPixelsPerUnit(2);
        for (int load = 0; load < 2; ++load) {
            WaitForWorkers();
            DrainMainQueue();
        }
        EXPECT_EQ(small->texture->Width(), isShipped ? 16 : 8);
    }
}

TEST(Assets, AnAtlasOfOneSizeIsLoadedAheadAndReplacedOnASharpScreenToo) {
    AssetFolder folder;
    folder.Write("spriteatlas/testatlas/sd.ab", AtlasBytes(8, "sd"));
    Assets::SetPixelsPerUnit(2);
    Assets::LoadAtlasInBackground("TestAtlas", [] {});
    WaitForWorkers();
    DrainMainQueue();
    EXPECT_EQ(Assets::GetAllCachedAtlasName(), std::vector<std::string>{"TestAtlas"});

    Assets::SetPixelsPerUnit(3);
    Assets::Forget("spriteatlas/testatlas/sd.ab");
    EXPECT_TRUE(Assets::GetAllCachedAtlasName().empty());
}

TEST(Assets, ASpriteIsAnAssetOfItsAtlasBundle) {
    AssetFolder folder;
    folder.Write("spriteatlas/testatlas/sd.ab", AtlasBytes(8, "sd"));
    auto coin = Assets::Load<const Sprite>("SpriteAtlas/TestAtlas/Sd/coin");
    ASSERT_TRUE(coin);
    EXPECT_EQ(coin->name, "Coin");
    EXPECT_FALSE(Assets::Load<const Sprite>("SpriteAtlas/TestAtlas/Sd/TestAtlas"));
    Asset answer;
    Assets::LoadInBackground("SpriteAtlas/TestAtlas/Sd/coin", AssetKind::Sprite, [&](Asset asset) { answer = asset; });
    EXPECT_EQ(answer.As<const Sprite>(), coin);  // its atlas is in use
}

TEST(Assets, AReplacedBundleIsReadAnew) {
    AssetFolder folder;
    folder.Write("spriteatlas/testatlas/sd.ab", AtlasBytes(8, "sd"));
    folder.Write("configs/merge.ab", TextBytes());
    SpritePtr old = Assets::FindSprite("TestAtlas/Coin");
    std::filesystem::remove(folder.path / "spriteatlas/testatlas/sd.ab");
    folder.Write("spriteatlas/testatlas/sd.ab", AtlasBytes(4, "sd"));
    EXPECT_EQ(Assets::FindSprite("TestAtlas/Coin"), old);
    Assets::Forget("spriteatlas/testatlas/sd.ab");
    EXPECT_EQ(Assets::FindSprite("TestAtlas/Coin")->texture->Width(), 4);
    EXPECT_EQ(old->texture->Width(), 8);
}

TEST(Assets, AnAtlasReplacedDuringItsBackgroundLoadIsReadAnew) {
    AssetFolder folder;
    folder.Write("spriteatlas/testatlas/sd.ab", AtlasBytes(8, "sd"));
    Assets::LoadAtlasInBackground("TestAtlas", [] {});
    std::filesystem::remove(folder.path / "spriteatlas/testatlas/sd.ab");
    folder.Write("spriteatlas/testatlas/sd.ab", AtlasBytes(4, "sd"));
    Assets::Forget("spriteatlas/testatlas/sd.ab");
    WaitForWorkers();
    DrainMainQueue();
    EXPECT_EQ(Assets::FindSprite("TestAtlas/Coin")->texture->Width(), 4);
}

TEST(Assets, EffectsAndViewsAreMadeOnceUntilNobodyUsesThem) {
    AssetFolder folder;
    BundleWriter writer("effects.ab");
    writer.Add(AssetKind::Effect, "stars", "<effect/>");
    folder.Write("effects.ab", writer.Bytes());
    int made = 0;
    SetAssetMaker(AssetKind::Effect, [&](const std::string&, const std::string&) -> Asset {
        return ++made, std::make_shared<const Effect>();
    });
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(Assets::Load<const Effect>("effects/stars"));
    EXPECT_EQ(made, 1);
    auto used = Assets::Load<const Effect>("effects/stars");
    Assets::FreeUnused();
    EXPECT_EQ(Assets::Load<const Effect>("effects/stars"), used);
    used.reset();
    Assets::FreeUnused();
    Assets::Load<const Effect>("effects/stars");
    EXPECT_EQ(made, 2);
    BeginEffects();
}

TEST(Assets, DamageIsLoggedOnce) {
    ExpectError("merge.ab");
    AssetFolder folder;
    folder.Write("configs/merge.ab", "rubbish");
    Log::ClearEntries();
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(Assets::Load<TextAsset>("configs/merge/mergeitem"));
    EXPECT_EQ(Log::Entries().size(), 1u);
}

TEST(Assets, ADamagedAtlasShowsSomething) {
    ExpectError("testatlas/sd.ab");
    ExpectError("SpriteAtlas Path Error");
    AssetFolder folder;
    folder.Write("spriteatlas/testatlas/sd.ab", "rubbish");
    EXPECT_EQ(Assets::FindSprite("TestAtlas/Coin"), Atlas::StandIn());
    EXPECT_FALSE(Assets::FindSprite("OtherAtlas/Coin"));
}

// A program may hold only so many files open. Then nothing tells whether a download is damaged.
TEST(Assets, ADownloadThatCannotBeOpenedNowIsKept) {
#ifdef __SANITIZE_ADDRESS__
    GTEST_SKIP() << "the sanitizers open files of their own";
#endif
    AssetFolder folder;
    folder.Write("downloads/configs/merge.ab", TextBytes());
    Assets::SetFolders({folder.path / "downloads", folder.path / "shipped"});
    rlimit usual{};
    getrlimit(RLIMIT_NOFILE, &usual);
    const rlimit none{0, usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    const bool isThere = IsBundleDownloaded("configs/merge.ab");
    const auto text = Assets::Load<TextAsset>("configs/merge/MergeItem");
    setrlimit(RLIMIT_NOFILE, &usual);
    EXPECT_TRUE(isThere);
    EXPECT_FALSE(text);
    Assets::SetFolders({folder.path / "downloads", folder.path / "shipped"});
    EXPECT_TRUE(Assets::Load<TextAsset>("configs/merge/MergeItem"));
}

TEST(Assets, ADamagedDownloadGivesWayToWhatWasShipped) {
    ExpectError("downloads/configs/merge.ab");
    AssetFolder folder;
    std::string damaged = TextBytes();
    damaged[damaged.find("[1,2,3]")] ^= 1;  // found out only when the asset is read
    const std::string another = AtlasBytes(8, "sd");
    for (const std::string& bytes : {damaged, std::string("rubbish"), another}) {
        folder.Write("downloads/configs/merge.ab", bytes);
        folder.Write("shipped/configs/merge.ab", TextBytes());
        Assets::SetFolders({folder.path / "downloads", folder.path / "shipped"});
        EXPECT_EQ(Assets::Load<TextAsset>("configs/merge/mergeitem")->text, "[1,2,3]");
        EXPECT_FALSE(std::filesystem::exists(folder.path / "downloads/configs/merge.ab"));
    }
}

TEST(Assets, AnOlderDownloadGivesWayOnceAViewIsMissing) {
    ExpectError("another version");
    AssetFolder folder;
    BundleWriter older("configs/merge.ab");
    older.Add(AssetKind::Text, "MergeItem", "[0]");
    folder.Write("shipped/configs/merge.ab", TextBytes());
    folder.Write("downloads/configs/merge.ab", older.Bytes());
    for (bool isAsListed : {true, false}) {
        int questions = 0;
        Assets::SetFolders({folder.path / "downloads", folder.path / "shipped"});
        Assets::SetDownloadCheck([&](const auto&, const auto&) { return ++questions, isAsListed; });
        for (int i = 0; i < 2; ++i) Assets::Load("configs/merge/optional", AssetKind::View);
        EXPECT_EQ(questions, 1);
        EXPECT_EQ(Assets::Load<TextAsset>("configs/merge/mergeitem")->text, isAsListed ? "[0]" : "[1,2,3]");
    }
    Assets::SetDownloadCheck([](const auto&, const auto&) { return std::nullopt; });
}

TEST(Bundle, AnAtlasPageIsUnpackedWhenItsPixelsAreFirstRead) {
    BundleWriter writer("spriteatlas/testatlas/sd.ab");
    const std::string pages[] = {"first", "second"};
    std::vector<BundleWriter::Placed> sprites;
    for (uint16_t page : {0, 1}) {
        writer.AddTexture(pages[page], 8, 8, std::string(8 * 8 * 4, '\x7f'));
        sprites.push_back({{.name = pages[page], .pixels = {0, 0, 8, 8}}, page});
    }
    writer.AddAtlas("TestAtlas", pages, sprites);
    AssetFolder folder;
    folder.Write("spriteatlas/testatlas/sd.ab", writer.Bytes());
    const Lockstep lockstep;  // Otherwise workers unpack ahead.
    SpritePtr first = Assets::FindSprite("TestAtlas/first"), second = Assets::FindSprite("TestAtlas/second");
    EXPECT_EQ(first->texture->Pixels()[0], 0x7f);

    // The file is emptied under the open bundle, which only a page that is still packed can notice.
    ExpectError("second in asset bundle");
    std::filesystem::resize_file(folder.path / "spriteatlas/testatlas/sd.ab", 0);
    EXPECT_EQ(first->texture->Pixels()[0], 0x7f);
    EXPECT_EQ(second->texture->Width(), 8);
    EXPECT_EQ(second->texture->Pixels()[0], Atlas::StandIn()->texture->Pixels()[0]);
}
