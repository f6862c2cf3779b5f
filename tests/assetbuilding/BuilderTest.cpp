#include "assetbuilder/Builder.h"

#include <gtest/gtest.h>

#include "TestFolder.h"
#include "platform/assets/Assets.h"
#include "platform/data/Digest.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"

namespace fs = std::filesystem;
using namespace Platform;

namespace {

const char* const Square = R"(<svg xmlns="http://www.w3.org/2000/svg" width="10" height="8" data-slice="1 2 3 4">
<rect width="10" height="8" fill="#FF0000"/></svg>)";

// A small authors' folder and what becomes of it.
class BuilderTest : public testing::Test {
protected:
    BuilderTest() {
        Write("settings/groups.tsv", "folder\tgroup\tinitial\twhole\nconfigs/\tData\t1\t1\n\tUI\t1\t0\n");
        Write("settings/AssetConfigController.json", R"({"RootVersion":"v1","VersionCode":"7"})");
        Write("art/parts/square.svg", Square);
        Write("art/icons/fruit.tsv", "atlas\tsprite\ticon\nFruitAtlas\tapple\t🍎\nBoxAtlas\tbox\tsquare x2\n");
        Write("texts/en/fruit.tsv", "key\ttext\napple\tApple\n");
        Write("configs/shop/fruit.tsv",
              "id\tname:key\ticon:sprite=FruitAtlas\tprices:numbers\trare:flag\tjoke:note\n"
              "1\tapple\tapple\t3,4.5\t1\tha\n2\n");
    }
    ~BuilderTest() override { Assets::SetFolders({}); }

    void Write(const std::string& file, const std::string& text) { folder.Write("authors/" + file, text); }
    std::vector<std::string> Build(Audience audience = Audience::Developers) {
        Builder builder(source, target, "", BundleCache(), audience);
        builder.Run();
        return builder.Problems();
    }
    std::map<std::string, fs::file_time_type> Times() const {
        std::map<std::string, fs::file_time_type> times;
        for (const auto& entry : fs::recursive_directory_iterator(target))
            if (entry.path().extension() == ".ab") times[fs::relative(entry.path(), target)] = entry.last_write_time();
        return times;
    }

    TestFolder folder{"assetbuilding"};
    const fs::path source = folder.path / "authors", target = folder.path / "bundles";
};

}

TEST_F(BuilderTest, TheProgramFindsWhatAuthorsWrote) {
    ASSERT_EQ(Build(), std::vector<std::string>());
    Assets::SetFolders({target});
    SpritePtr square = Assets::FindSprite("square");
    ASSERT_TRUE(square);
    EXPECT_EQ(square->size, Vec2(10, 8));
    EXPECT_EQ(square->border.left, 4);
    EXPECT_EQ(square->border.top, 1);
    const uint8_t* pixel =
        &square->texture
             ->Pixels()[(size_t(square->pixels.y) * square->texture->Width() + size_t(square->pixels.x)) * 4];
    EXPECT_EQ(std::vector<uint8_t>(pixel, pixel + 4), (std::vector<uint8_t>{255, 0, 0, 255}));
    EXPECT_TRUE(Assets::FindSprite("FruitAtlas/apple"));

    EXPECT_EQ(Assets::Load<TextAsset>("Configs/Shop/fruit")->text,
              R"([{"id":1,"name":"apple","icon":"apple","prices":[3,4.5],"rare":true},{"id":2}])");
    EXPECT_EQ(Assets::Load<TextAsset>("Configs/LocaleConfig/locale_de")->text, R"([{"Key":"apple","Value":"Apple"}])");

    JsonValue version;
    ASSERT_TRUE(ReadJson(Assets::Load<TextAsset>("versionfile/Version")->text, version));
    EXPECT_EQ(version["ResGroups"]["Data"]["AssetBundles"].Count(), 2u);
    std::string digest =
        version["ResGroups"]["UI"]["AssetBundles"]["spriteatlas/fruitatlas/sd.ab"]["Md5"].As<std::string>();
    EXPECT_EQ(digest, Hex(Md5OfFile(target / "android/v1/spriteatlas/fruitatlas/sd.ab").value()));
    EXPECT_TRUE(fs::exists(target / "android/Version.7.txt"));
}

TEST_F(BuilderTest, AnOutlineInChalkLiesAroundItsPartAndIgnoresItsShadow) {
    Write("art/drawings/bed.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="100">
<rect width="200" height="100" opacity=".3"/><rect width="100" height="100" fill="#FF0000"/></svg>)");
    Write("art/icons/room.tsv", "atlas\tsprite\ticon\nRoomAtlas\tbed-place\t=bed chalk\n");
    ASSERT_EQ(Build(), std::vector<std::string>());
    Assets::SetFolders({target});
    SpritePtr place = Assets::FindSprite("RoomAtlas/bed-place");
    ASSERT_TRUE(place);
    const Vec2 margin = (place->size - Vec2{200, 100}) / 2;
    EXPECT_EQ(margin.x, margin.y);
    auto isDrawnAt = [&](float x, float y) {  // in the part's own units
        const float scale = place->pixels.width / place->size.x;
        const size_t column = size_t(place->pixels.x + (x + margin.x) * scale),
                     row = size_t(place->pixels.y + (y + margin.y) * scale);
        return place->texture->Pixels()[(row * place->texture->Width() + column) * 4 + 3] > 0;
    };
    EXPECT_TRUE(isDrawnAt(50, 50));
    EXPECT_TRUE(isDrawnAt(104, 50) || isDrawnAt(104, 66));  // a dash or a gap
    EXPECT_FALSE(isDrawnAt(150, 50));
}

TEST_F(BuilderTest, OnlyWhatDependsOnAChangeIsBuiltAgain) {
    Build();
    auto before = Times();
    Build();
    EXPECT_EQ(before, Times());

    std::string blue = Square;
    blue.replace(blue.find("FF0000"), 6, "0000FF");
    Write("art/parts/square.svg", blue);
    fs::remove(source / "configs/shop/fruit.tsv");
    Build();
    std::vector<std::string> changed;
    for (auto& [bundle, time] : before)
        if (!Times().count(bundle) || Times()[bundle] != time) changed.push_back(bundle);
    EXPECT_EQ(changed, (std::vector<std::string>{"configs/shop.ab", "settings.ab", "spriteatlas/boxatlas/hd.ab",
                                                 "spriteatlas/boxatlas/sd.ab", "spriteatlas/coomonatlas/hd.ab",
                                                 "spriteatlas/coomonatlas/sd.ab", "versionfile.ab"}));
}

TEST_F(BuilderTest, APublicationLeavesTheFilesOfEarlierOnesAlone) {
    Build();
    const fs::path bundle = "configs/shop.ab", served = target / "android";
    const std::string first = ReadFile(served / "v1" / bundle);
    Write("configs/shop/fruit.tsv", "id\n7\n");
    Write("settings/AssetConfigController.json", R"({"RootVersion":"v2","VersionCode":"7"})");
    Build();
    EXPECT_TRUE(ReadFile(served / "v1" / bundle) == first);
    EXPECT_TRUE(ReadFile(served / "v2" / bundle) == ReadFile(target / bundle));
    EXPECT_FALSE(ReadFile(served / "v2" / bundle) == first);
}

TEST_F(BuilderTest, TheSharedCacheGivesTheSameBundlesAndSurvivesDamage) {
    fs::path cache = folder.path / "cache";
    auto build = [&](const char* name, const fs::path& cacheFolder) {
        EXPECT_TRUE(Builder(source, folder.path / name, "", BundleCache(cacheFolder)).Run());
        return ReadFile(folder.path / name / "bundles.tsv");  // It holds the digest of every bundle.
    };
    auto cachedFiles = [&] { return std::distance(fs::directory_iterator(cache), {}); };
    std::string expected = build("plain", {});
    EXPECT_EQ(build("first", cache), expected);
    auto filled = cachedFiles();
    EXPECT_EQ(build("second", cache), expected);
    EXPECT_EQ(cachedFiles(), filled);

    for (const auto& entry : fs::directory_iterator(cache)) fs::resize_file(entry, entry.file_size() - 1);
    EXPECT_EQ(build("damaged", cache), expected);

    Write("art/icons/fruit.tsv", "atlas\tsprite\ticon\nFruitAtlas\tapple\t🍐\nBoxAtlas\tbox\tsquare x2\n");
    EXPECT_EQ(build("changed", cache), build("plain", {}));
}

TEST_F(BuilderTest, ABundleThatCannotBeWrittenIsToldAndMissingUntilTheNextBuild) {
    folder.Write("bundles/configs", "in the way");
    EXPECT_THROW(Build(), fs::filesystem_error);
    fs::remove(target / "configs");
    EXPECT_EQ(Build(), std::vector<std::string>());
    EXPECT_TRUE(fs::exists(target / "configs/shop.ab"));
}

TEST_F(BuilderTest, FaultsStopItWithTheirPlace) {
    const struct {
        const char *file, *content, *problem;
    } cases[] = {
        {"art/icons/a.tsv", "atlas\tsprite\ticon\nFruitAtlas\tpear\tsquares\n",
         "art/icons/a.tsv:2: there is no part 'squares'"},
        {"art/icons/a.tsv", "atlas\tsprite\ticon\nFruitAtlas\tpear\t🍎 x9\n", "art/icons/a.tsv:2: unknown mark 'x9'"},
        {"art/icons/a.tsv", "atlas\tsprite\ticon\nFruitAtlas\tpear\t🍎🍎\n",
         "art/icons/a.tsv:2: '🍎🍎' falls apart into 2 pictures"},
        {"art/icons/z.tsv", "atlas\tsprite\ticon\nFruitAtlas\tapple\t🍐\n",
         "art/icons/z.tsv:2: FruitAtlas has a sprite 'apple' already, see art/icons/fruit.tsv:2"},
        {"art/parts/Other/square.svg", Square,
         "art/parts/square.svg:1: a part 'square' is also in art/parts/Other/square.svg"},
        {"art/parts/bad.svg", "<svg width='1' height='1'>\n<g></svg>", "art/parts/bad.svg:2: "},
        {"configs/shop/a.tsv", "id\ticon:sprite\n1\tsquare\n2\tapple\n",
         "configs/shop/a.tsv:3: icon 'apple' is no sprite"},
        {"configs/shop/a.tsv", "id\tname:key\n1\tpear\n", "configs/shop/a.tsv:2: name 'pear' is no text key"},
        {"configs/shop/a.tsv", "id\tprice\n1\tfree\n", "configs/shop/a.tsv:2: price 'free' is no number"},
        {"configs/shop/a.tsv", "id\n\n# note\n7\n7\n", "configs/shop/a.tsv:5: id '7' is there already in line 4"},
        {"configs/shop/a.tsv", "id\tprice\n1\t2\t3\n", "configs/shop/a.tsv:2: has 3 cells"},
        {"configs/shop/a.tsv", "id\tgoods:rows=shop/fruit\n1\t1,2\n2\t2,3\n",
         "configs/shop/a.tsv:3: goods '2,3' names 3, which is no row of shop/fruit"},
        {"configs/shop/a.tsv", "id\tgoods:numbers\tamounts:numbers=goods\n1\t4,5\t1,1\n2\t4,5\t1\n",
         "configs/shop/a.tsv:3: amounts '1' is not as long as goods"},
        {"configs/shop/FRUIT.tsv", "id\n", "the program cannot tell this from configs/shop/FRUIT.tsv"},
        {"views/Shop/Main.xml", "<view>\n<image name='A' sprite='squares'/>\n</view>", "views/Shop/Main.xml:2: "},
        {"texts/en/a.tsv", "key\ttext\napple\tPomme\n", "the text 'apple' is there already, see texts/en/a.tsv:2"},
        {"texts/de/a.tsv", "key\ttext\nappel\tApfel\n", "texts/de/a.tsv:2: there is no English text 'appel'"},
        {"texts/de/a.tsv", "key\ttext\napple\t{0} Äpfel\n",
         "texts/de/a.tsv:2: fills in other places than the English text 'Apple'"},
        {"texts/fr/a.tsv", "key\ttext\napple\t« Pomme\u00a0»\n", "texts/fr/a.tsv:2: '« ' needs a non-breaking space"},
    };
    fs::remove_all(target);
    for (const auto& [file, content, problem] : cases) {
        Write(file, content);
        auto problems = Build();
        EXPECT_EQ(problems.size(), 1u) << file << ": " << problem;
        if (!problems.empty()) {
            EXPECT_NE(problems[0].find(problem), std::string::npos) << problems[0] << "\ninstead of " << problem;
        }
        EXPECT_FALSE(fs::exists(target));
        fs::remove(source / file);
    }
}

TEST_F(BuilderTest, ASlipInTheSettingsOfAReleaseStopsItToo) {
    Write("settings/ConfigurationController.json", R"({"TrackerURL": "https://orchard.example"})");
    const struct {
        const char *settings, *problem;
    } cases[] = {
        {R"({"version": 0, "API_Server_URL_Release": "a", "API_Server_Secret_Release": "b", "Res_Server_URL_Release": "c/",
             "TrackerURL": "", "BundleKey": "x", "TextKey": "sixteen letters!", "PatchPublicKey": ""})",
         ""},
        {R"({"Bundlekey": "x"})", "the program knows no setting 'Bundlekey'"},
        {R"({"RijndaelKey": "a key of only thirty-one letter"})", "RijndaelKey needs 32 characters"},
        {R"({"API_Server_URL_Release": "a"})", "does not say version"},
        {R"({"version": 0, "API_Server_URL_Beta": "a"})", "does not say API_Server_URL_Release"},
        {R"({"version": 1, "API_Server_URL_Beta": "a", "API_Server_Secret_Beta": "b"})",
         "does not say Res_Server_URL_Beta"},
        {R"({"version": 1, "API_Server_URL_Beta": "a/", "API_Server_Secret_Beta": "b", "Res_Server_URL_Beta": "c/"})",
         "API_Server_URL_Beta ends in a slash"},
        {R"({"version": 1, "API_Server_URL_Beta": "a", "API_Server_Secret_Beta": "b", "Res_Server_URL_Beta": "c"})",
         "Res_Server_URL_Beta ends without a slash"},
    };
    for (const auto& [settings, problem] : cases) {
        folder.Write("release.json", settings);
        std::string told;
        try {
            EXPECT_TRUE(Builder(source, target, folder.path / "release.json", BundleCache(), Audience::Players).Run());
        } catch (const std::exception& error) {
            told = error.what();
        }
        EXPECT_TRUE(told.ends_with(problem) && told.empty() == std::string_view(problem).empty()) << told;
    }
}

TEST_F(BuilderTest, AWorldBecomesStepsAroundTheFootAndOnlyAChangedLookIsBuiltAgain) {
    auto hut = [](const std::string& roof) {
        return R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40" viewBox="-20 -40 40 40">
<g id="step1"><rect x="-10" y="-10" width="20" height="10"/></g>
<g id="step2"><rect x="0" y="-30" width="10" height="10" fill=")" +
               roof + R"("/></g></svg>)";
    };
    const std::string world = "worlds/world1/", placed = "sprite\tx\ty\tscale\tflip\tangle\ttint\topacity\tlayer\n";
    Write(world + "art/area-101/hut.svg", hut("red"));
    Write(world + "art/props/rock.svg", Square);
    Write(world + "marks.tsv",
          "mark\tx\ty\nmin\t0\t0\nmax\t2000\t1000\nchunk\t1000\t1000\nstart\t0\t0\nfinish\t0\t0\ncoming-soon\t0\t0\n");
    Write(world + "places.tsv", "node\tarea\tx\ty\tlayer\tbubble\tcamera\n7\t101\t100\t100\t10\t100,150\t100,100\n");
    Write(world + "looks.tsv", "id\tnode\tsprite\toutline\n71\t7\thut\t0,0,9,0,9,9\n");
    for (const char* empty : {"areas", "dressing", "fog"}) Write(world + empty + ".tsv", "id\n");
    Write(world + "scenery.tsv", placed + "rok\t5\t5\t1\t0\t0\t\t1\t10\n");
    EXPECT_EQ(Build(), std::vector<std::string>{"worlds/world1/scenery.tsv:2: there is no drawing 'rok'"});
    Write(world + "scenery.tsv", placed + "rock\t5\t5\t1\t0\t0\t\t1\t10\n");
    ASSERT_TRUE(Build().empty());

    Assets::SetFolders({target});
    EXPECT_TRUE(Assets::FindSprite("WorldAtlas/rock"));
    SpritePtr roof = Assets::FindSprite("Decoration/Worlds/World1/Prefabs/Building/101/71/step2");
    ASSERT_TRUE(roof);
    EXPECT_EQ(roof->size, (Vec2{12, 12}));  // trimmed, with a clear unit around it
    EXPECT_EQ(roof->pivot * -12, (Vec2{-1, 19}));
    JsonValue map;
    ASSERT_TRUE(ReadJson(Assets::Load<TextAsset>("configs/Decoration/DynamicMap_1")->text, map));
    EXPECT_EQ(map["_chunks"][0]["_blocks"].Count(), 1u);
    EXPECT_EQ(map["_chunks"][1]["_blocks"].Count(), 0u);

    const std::string look = "decoration/worlds/world1/prefabs/building/101/71.ab";
    auto before = Times();
    Write(world + "art/area-101/hut.svg", hut("blue"));
    ASSERT_TRUE(Build().empty());
    for (const auto& [bundle, time] : Times())
        if (bundle != "versionfile.ab") {
            EXPECT_EQ(time != before[bundle], bundle == look) << bundle;
        }
}

TEST_F(BuilderTest, AReleaseLeavesOutWhatOnlyDevelopersNeed) {
    Write("settings/development-only.tsv", "path\nviews/Samples/\nart/parts/SampleAtlas/\n");
    Write("art/parts/SampleAtlas/disc.svg", Square);
    Write("views/Samples/Wheel.xml", R"(<view><image sprite="SampleAtlas/disc"/></view>)");
    Write("views/Home/Main.xml", R"(<view><image sprite="square"/></view>)");
    ASSERT_EQ(Build(), std::vector<std::string>());
    EXPECT_TRUE(Times().contains("prefabs/samples.ab"));

    ASSERT_EQ(Build(Audience::Players), std::vector<std::string>());
    EXPECT_TRUE(Times().contains("prefabs/home.ab"));
    for (const auto& [bundle, time] : Times()) EXPECT_EQ(bundle.find("sample"), bundle.npos) << bundle;

    Write("views/Home/Main.xml", R"(<view><image sprite="SampleAtlas/disc"/></view>)");
    EXPECT_EQ(Build(Audience::Players).size(), 1u);
}
