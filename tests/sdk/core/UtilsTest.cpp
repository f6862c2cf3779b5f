#include "sdk/core/Utils.h"

#include "platform/SceneTest.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/core/DelayActionManager.h"
#include "sdk/core/QualityManager.h"

using namespace Sdk;
using Platform::Clock;

class UtilsTest : public SceneTest {};

TEST_F(UtilsTest, CipheredPreferencesComeBackAndDamagedOnesDoNot) {
    ExpectError("the preference secret");
    auto& settings = ConfigurationController::Instance();
    settings.RijndaelKey = "a key of thirty-two letters long";
    settings.RijndaelIV = "sixteen letters!";
    Utils::SaveToLocal("secret", "plums");
    EXPECT_EQ(Platform::Preferences::GetText("secret").find("plums"), std::string::npos);
    EXPECT_EQ(Utils::ReadFromLocal("secret"), "plums");
    Platform::Preferences::SetText("secret", "plums");
    EXPECT_EQ(Utils::ReadFromLocal("secret", "none"), "none");
    Platform::Preferences::Delete("secret");
    EXPECT_EQ(Utils::ReadFromLocal("secret", "none"), "none");
}

TEST_F(UtilsTest, Durations) {
    const struct {
        const char *format, *text;
        int seconds;
    } cases[] = {
        {"%mm:%ss", "62:05", 3725},     {"%dd %hh:%mm:%ss", "01 01:01:01", 90061},
        {"%dd", "10", 864000},          {"%dd %mm", "01 1501", 90061},
        {"%h h %m m", "1 h 2 m", 3725},
    };
    for (const auto& c : cases) EXPECT_EQ(Utils::GetTimeString(c.format, c.seconds), c.text);
}

TEST_F(UtilsTest, DatesFollowTheZoneWhereTheySaySo) {
    constexpr int64_t summer = 1'751'328'000'500;  // 2025-07-01 00:00:00.5 UTC
    Clock::UseManual(summer, "Europe/Berlin");
    EXPECT_EQ(Utils::GetTimeStamp(), summer);
    EXPECT_EQ(Utils::Now().hour, 0);
    EXPECT_EQ(Utils::GetTimeStamp(Utils::ParseTime(summer / 1000)), summer - 500);
    EXPECT_EQ(Utils::Countdown(Utils::ParseTimeFromNow(60)), 59.5);
    EXPECT_EQ(Utils::TotalSeconds(), summer / 1000);
    EXPECT_EQ(Utils::GetTomorrowTimestamp(), summer / 1000 + 86400);
    EXPECT_EQ(Utils::GetTimeStampDateString(1'735'689'600'000, "yyyy-MM-dd HH:mm:ss"), "2025-01-01 02:00:00");
    EXPECT_FALSE(Utils::IsSameDay(86'399, 86'400));
    EXPECT_TRUE(Utils::IsSameDay(86'400, 172'799));
}

TEST_F(UtilsTest, PlayerIdsLinksAndDraws) {
    for (uint64_t id : {0ull, 1ull, 123456789ull, ~0ull})
        EXPECT_EQ(Utils::StringToPlayerId(Utils::PlayerIdToString(id)), id);
    auto values = Utils::ParseQueryString("https://orchard.example/?a=1&b&c=2=3&A=4");
    EXPECT_EQ(values.Count(), 3u);
    EXPECT_EQ(values.Get("a"), "1,4");
    EXPECT_EQ(values.Get("c", "-"), "");
    for (int i = 0; i < 50; ++i) EXPECT_EQ(Utils::RandomByWeight({0, 3, 0}), 1);
    EXPECT_EQ(Utils::RandomByWeight({0, 0}), 0);
}

TEST_F(UtilsTest, OnlyTheLastOfManyActionsRuns) {
    std::string ran;
    for (int i = 0; i < 5; ++i) {
        DelayActionManager::DebounceInMainThread("report", 1000, Unowned([&ran, i] { ran += std::to_string(i); }));
        Frame(0.2);
    }
    DelayActionManager::DebounceInMainThread("other", 0, Unowned([&ran] { ran += "now "; }));
    Frame(0.5);
    EXPECT_EQ(ran, "now ");
    Frame(0.5);
    Frame(2);
    EXPECT_EQ(ran, "now 4");
}

TEST_F(UtilsTest, OnlyPhonesCanBeWeak) {
    Platform::DeviceFacts& device = Platform::DeviceFacts::Get();
    const Platform::DeviceFacts own = device;
    const struct {
        const char* system;
        int64_t megahertz, megabytes;
        bool isWeak;
    } cases[] = {{"Android API-33", 1249, 4000, true},
                 {"Android API-33", 1250, 1200, false},
                 {"Android API-33", 0, 1199, true},
                 {"Android API-33", 0, 0, false},
                 {"Linux 6.1", 800, 512, false}};
    for (const auto& [system, megahertz, megabytes, isWeak] : cases) {
        device.system = system;
        device.processorMhz = megahertz;
        device.memoryMb = megabytes;
        QualityManager::MatchQuality();
        EXPECT_EQ(QualityManager::IsLowPowerDevice(), isWeak) << system << megahertz << " " << megabytes;
    }
    device = own;
}
