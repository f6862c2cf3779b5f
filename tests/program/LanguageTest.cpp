// What the program writes itself, without a text of the tables around it.
#include "GameTest.h"
#include "common/time/TimeTexts.h"
#include "events/passes/windows/PassOffers.h"
#include "services/localization/LocalizationManager.h"

using namespace Game;

namespace {

using LanguageTest = GameTest;

TEST_F(LanguageTest, TimesAndFactorsSpeakThePlayersLanguage) {
    StartGame();
    constexpr int64_t minute = 60'000, hour = 60 * minute;
    const struct {
        const char *locale, *days, *hours, *factor, *longerFactor;
    } cases[] = {{"en", "1d 23h", "3h 20m", "x1.5", "x2.25"},
                 {"fr", "1j 23h", "3h 20min", "x1,5", "x2,25"},
                 {"jp", "1日 23時間", "3時間 20分", "x1.5", "x2.25"}};
    for (const auto& [locale, days, hours, factor, longerFactor] : cases) {
        LocalizationManager::Instance().SetCurrentLocale(locale);
        EXPECT_EQ(CommonUtils::FormatLongToTimeStr(47 * hour), days);
        EXPECT_EQ(CommonUtils::IconTimeStr(3 * hour + 20 * minute), hours);
        EXPECT_EQ(BonusText(50), factor);
        EXPECT_EQ(BonusText(125), longerFactor);
    }
}

}
