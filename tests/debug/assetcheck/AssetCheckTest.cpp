#include "debug/assetcheck/AssetCheck.h"

#include "GameTest.h"
#include "platform/data/Files.h"
#include "sdk/asset/FilePathTools.h"

using namespace Game;

namespace {

class AssetCheckLong : public GameTest {
protected:
    // The command runs just before the last tap.
    void MakeGesture(const char* lastCommand = "run 0.1") {
        StartGame(Network::LocalServers);
        Play("option open Android/EnterAssetCheck", "run 1");
        for (int tap = 0; tap < 12; ++tap) {
            ASSERT_FALSE(Node::Root().Find("AssetCheck"));
            if (tap == 11) Play(lastCommand);
            Tap("Android/EnterAssetCheck", tap / 3 % 2 ? "Left" : "Right");
            Run(0.2);
        }
        ASSERT_TRUE(Node::Root().Find("AssetCheck"));
    }
    static const std::string& Lines() { return Node::Root().GetInChildren<AssetCheck>().at(0)->LogText(); }
    static bool Says(std::string_view part) { return Lines().find(part) != std::string::npos; }
    void RunUntil(std::string_view part) {
        for (int frame = 0; frame < 20'000 && !Says(part); ++frame) Frame();
        ASSERT_TRUE(Says(part)) << Lines();
    }
};

TEST_F(AssetCheckLong, TheRealBundlesPass) {
    ASSERT_NO_FATAL_FAILURE(MakeGesture());
    RunUntil("!!!");
    EXPECT_TRUE(Says("success!!!")) << Lines();
    EXPECT_TRUE(Says("copy progress：0.0%\ncopy progress：100.0%\ncopy initpackage done"));
}

TEST_F(AssetCheckLong, WithoutAServerTheCheckStopsAndSaysWhy) {
    ASSERT_NO_FATAL_FAILURE(MakeGesture("server offline on"));
    RunUntil("Response null. Server unreachable?");
    Run(5);
    EXPECT_FALSE(Says("init version done"));
}

TEST_F(AssetCheckLong, AFailedDownloadIsNamedAndStopsTheCheck) {
    ASSERT_NO_FATAL_FAILURE(MakeGesture());
    RunUntil("copy initpackage done");
    Play("server offline on");
    RunUntil("can not download : http");
    Run(5);
    EXPECT_FALSE(Says("download all asset done"));
}

TEST_F(AssetCheckLong, ADamagedBundleIsNamed) {
    ASSERT_NO_FATAL_FAILURE(MakeGesture());
    RunUntil("download all asset done");
    ExpectError("ua.ab");
    std::string file = FilePathTools::GetBundleLoadPath("ua.ab"), bytes = Files::Read(file).value();
    bytes.back() ^= 1;
    Files::Write(file, bytes);
    RunUntil("!!!");
    EXPECT_TRUE(Says("null in bundle load : ua.ab")) << Lines();
    EXPECT_TRUE(Says("fail!!!"));
}

}
