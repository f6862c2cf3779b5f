#include "TestFolder.h"
#include "framework/Singleton.h"
#include "platform/SceneTest.h"
#include "platform/assets/Assets.h"
#include "platform/assets/BundleWriter.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/services/NativeHost.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/core/EncryptDecrypt.h"
#include "sdk/native/SableNativeBridge.h"

using namespace Platform;
using Bridge = Sdk::SableNativeBridge;

namespace {

class NativeBridgeTest : public SceneTest {
protected:
    ~NativeBridgeTest() override { Assets::SetFolders({}); }

    // Begins a run whose list of ad units is this text.
    void Ship(const std::string& adUnits) {
        root.DestroyChildren();
        Frame(0);
        Framework::Singletons::EndRun();
        Sdk::ConfigurationController::Instance().TextKey = "sixteen letters!";
        BundleWriter writer("settings.ab");
        writer.Add(AssetKind::Text, "AppLovinSetting", Sdk::EncryptDecrypt::Encrypt(adUnits));
        folder.Write("settings.ab", writer.Bytes());
        Assets::SetFolders({folder.path});
    }
    static std::string Units(const std::string& package, const std::string& name) {
        return R"({"package": ")" + package + R"(", "inter-i": "", "rv-i": "", "inter-a": ")" + name +
               R"(-break", "rv-a": ")" + name + R"(-video"})";
    }
    static const std::deque<std::string>& Told() { return NativeHost::Get().Journal(); }

    TestFolder folder{"bridge"};
};

TEST_F(NativeBridgeTest, ItStartsWithTheUnitsOfThisApplicationOrWithNone) {
    ExpectError("the ad units");
    const std::string theirs = Units("another", "theirs"), ours = Units(NativeHost::applicationId, "ours");
    const std::pair<std::string, const char*> cases[] = {
        {"[" + theirs + "," + ours + "]", "initialize [ours-break] [ours-video]"},
        {"[" + theirs + "]", "initialize [] []"},
        {R"([{"package": "another"},)" + ours + "]", "initialize [] []"},
        {"{}", "initialize [] []"}};
    for (const auto& [list, told] : cases) {
        Ship(list);
        EXPECT_EQ(Bridge::GetVersionCode(), DeviceFacts::Get().versionCode) << list;
        EXPECT_THAT(Told(), testing::ElementsAre(told)) << list;
    }
}

TEST_F(NativeBridgeTest, CallsReachTheDeviceWithTheirArgumentsInOrder) {
    struct Switch : Sdk::NativeSoundSwitch {
        bool SoundClose() const override { return isOff; }
        bool isOff = true;
    } sounds;
    Ship("[]");
    sounds.Use();
    EXPECT_EQ(Bridge::PlaySound("bell", /*loop=*/false), -1);
    sounds.isOff = false;
    const int bell = Bridge::LoadSound("bell");
    EXPECT_EQ(Bridge::PlaySound("bell", /*loop=*/false), bell);
    Bridge::ShowPrivacy("a", "b", "c", "d", "e", "f", "g");
    EXPECT_FALSE(Bridge::FBMessagerShare("1", "2", "3", "4", "5", "6")) << "the desktop has no messenger";
    Bridge::OpenNotifycationSetting();
    EXPECT_THAT(Told(), testing::ElementsAre("initialize [] []", testing::StartsWith("play-sound bell"),
                                             "privacy a|b|c|d|e|f|g", "share 1|2|3|4|5|6", "notification-setting"));

    Bridge::RequestAndLoadRVAd();
    Frame(10);
    EXPECT_FALSE(Bridge::IsRVAdReady()) << "there is no unit to load";
}

}
