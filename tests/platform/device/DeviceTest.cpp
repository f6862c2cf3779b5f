/*
 * Addresses for the browser, the parts of a locale and the life of a notification are checked
 * here. A notification goes from Schedule through DisplayDue to OpenDisplayed, after which
 * OpenedBy tells which one it was. This state is static and outlives a test, so the tests that
 * schedule something also cancel what is left.
 */
#include <gtest/gtest.h>

#include "ExpectError.h"
#include "platform/core/Clock.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/DeviceSystem.h"
#include "platform/device/Notifications.h"

using namespace Platform;

TEST(Device, OpensOnlyWebAddresses) {
    ExpectError("not an address for a browser");
    EXPECT_TRUE(DeviceSystem::OpenAddress("HTTPS://example.org/help"));
    for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "example.org", "https:/x", ""})
        EXPECT_FALSE(DeviceSystem::OpenAddress(address)) << address;
    // The refused addresses leave no trace, and the accepted one keeps its capitals.
    EXPECT_EQ(DeviceSystem::LastAddress(), "HTTPS://example.org/help");
}

TEST(Device, TheLanguageIsTheWholeFirstPartOfTheLocale) {
    // A language may have three letters, so cutting after two would fail for "kok". In zh-Hant-TW
    // the middle part is a script and not a region, so TW counts. Without a region it is US; "C"
    // and an empty locale give en and US.
    const struct {
        const char *locale, *language, *region;
    } cases[] = {{"de_AT.UTF-8", "de", "AT"}, {"kok_IN.UTF-8", "kok", "IN"},
                 {"zh_TW", "zh", "TW"},       {"fr", "fr", "US"},
                 {"ca@valencia", "ca", "US"}, {"de-AT", "de", "AT"},
                 {"zh-Hant-TW", "zh", "TW"},  {"zh-Hans", "zh", "US"},
                 {"C.UTF-8", "en", "US"},     {"", "en", "US"}};
    for (const auto& each : cases) {
        DeviceFacts facts;
        facts.SetLocale(each.locale);
        EXPECT_EQ(facts.language, each.language) << each.locale;
        EXPECT_EQ(facts.region, each.region) << each.locale;
    }
}

TEST(Device, ANotificationReplacesTheOneWithItsId) {
    Notifications::Schedule({.id = 1, .time = 10, .text = "old"});
    Notifications::Schedule({.id = 2, .time = 20, .text = "other"});
    Notifications::Schedule({.id = 1, .time = 30, .text = "new"});
    ASSERT_EQ(Notifications::Scheduled().size(), 2u);
    // The replacement goes to the end of the list, so after Cancel(1) the last one is "other".
    EXPECT_EQ(Notifications::Scheduled().back().text, "new");
    Notifications::Cancel(1);
    EXPECT_EQ(Notifications::Scheduled().back().text, "other");
    Notifications::CancelScheduled();
    EXPECT_TRUE(Notifications::Scheduled().empty());
}

TEST(Device, AReminderThatIsDueOpensTheGame) {
    const int64_t now = Clock::DeviceMs(), later = now + 3'600'000;
    for (auto [id, time] : {std::pair(1, now - 2), {2, now - 1}, {3, later}})
        Notifications::Schedule({.id = id, .time = time});
    const Notification* shown = Notifications::DisplayDue();
    ASSERT_TRUE(shown);
    // Two are due, but only the later of them is shown. Both leave the list, so the next call
    // finds nothing and just the one an hour ahead remains.
    EXPECT_EQ(shown->id, 2);
    EXPECT_EQ(Notifications::DisplayDue(), nullptr);
    EXPECT_EQ(Notifications::Scheduled().size(), 1u);
    Notifications::OpenDisplayed();
    ASSERT_TRUE(Notifications::OpenedBy());
    EXPECT_EQ(Notifications::OpenedBy()->id, 2);
    // Takes back the opened notification, which later tests would otherwise still find.
    Notifications::PretendOpenedBy({});
    Notifications::CancelScheduled();
}
