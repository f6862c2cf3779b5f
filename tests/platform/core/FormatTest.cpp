/*
 * Pins down how numbers and dates become text and how text becomes numbers. Valid patterns run
 * through a table, and faulty ones must come back unchanged instead of failing. The language of
 * numbers is shared state: the last test changes it and ends on one that gives comma groups and a
 * decimal point again.
 */
#include "platform/core/Format.h"

#include <gtest/gtest.h>

#include "platform/core/Clock.h"
#include "platform/core/Number.h"

#include "platform/core/NumberSigns.h"

using namespace Platform;

TEST(Format, EveryForm) {
    // Halves round away from zero by their decimal digits: 1.005 gives 1.01 although the double
    // lies just below it. A result of zero loses its minus, so -0.4 gives 0. D2 counts digits
    // without the sign, so -7 gives -07.
    struct Case {
        const char* pattern;
        FormatArg arg;
        const char* text;
    } cases[] = {
        {"{0} left", 3, "3 left"},
        {"{0:D2}", 7, "07"},
        {"{0:d2}", -7, "-07"},
        {"{0:D2}", 123, "123"},
        {"{0:D2}", 0, "00"},
        {"+ {0:N0}", 1250, "+ 1,250"},
        {"{0:N0}", 999, "999"},
        {"{0:N0}", -1234567.5, "-1,234,568"},
        {"{0:N1}M", 1536.25, "1,536.3M"},
        {"{0:N1}", 0.05f, "0.1"},
        {"{0:N0}", 0.4, "0"},
        {"{0:N0}", -0.4, "0"},
        {"{0:F1}", 0.95, "1.0"},
        {"{0:F1}", 99.95, "100.0"},
        {"{0:F2}", 1.005, "1.01"},
        {"{0:F1}", 1e-9, "0.0"},
        {"{0:0.0}", 12, "12.0"},
        {"{0:#0.0}", .25, "0.3"},
        {"{0:#0.##}", 4.5, "4.5"},
        {"{0:00}m", 5, "05m"},
        {"{0}", 4.99f, "4.99"},
        {"{0}", 100000.0, "100000"},
        {"{0}", INT64_MIN, "-9223372036854775808"},
        {"{0:N0}", UINT64_MAX, "18,446,744,073,709,551,615"},
        {"{0}", true, "True"},
        {"{0:N0}", "text", "text"},
        {"{{{0}}}", 1, "{1}"},
    };
    for (const Case& c : cases) EXPECT_EQ(FormatList(c.pattern, {&c.arg, 1}), c.text) << c.pattern;
    EXPECT_EQ(Format("{1} of {0}", "b", std::string("a")), "a of b");
}

TEST(Format, FaultyPatternsComeBackAsTheyAre) {
    for (const char* pattern :
         {"{", "}", "{0", "{1}", "{-1}", "{x}", "{}", "{0:Q}", "{0:D}{0:Dx}", "a } b {0}", "{0:N999999999999}"})
        EXPECT_EQ(Format(pattern, 5), pattern);
    // D takes whole numbers only, so a fraction also returns the pattern.
    EXPECT_EQ(Format("{0:D2}", 1.5), "{0:D2}");
}

TEST(Format, DatesByPattern) {
    LocalDate date{.year = 2026, .month = 3, .day = 9, .hour = 0, .minute = 5, .second = 7};
    EXPECT_EQ(FormatDate("yyyy-MM-dd HH:mm:ss", date), "2026-03-09 00:05:07");
    EXPECT_EQ(FormatDate("yyyy-M-d hh:mm tt", date), "2026-3-9 12:05 AM");
    EXPECT_EQ(FormatDate("yyyyMMdd", date), "20260309");
}

TEST(Number, ConversionsKeepToTheRange) {
    EXPECT_EQ(ToWhole(-2.9), -2);
    // Too large a number stops at the upper limit instead of overflowing.
    EXPECT_EQ(ToWhole(1e20), 2147483647);
    EXPECT_EQ(ToWhole(std::nan("")), 0);
    EXPECT_EQ(ToWhole<int64_t>(9.3e18), INT64_MAX);
    // Halves go to the even neighbour: 2.5 to 2, -3.5 to -4.
    EXPECT_EQ(RoundHalfEven(2.5), 2);
    EXPECT_EQ(RoundHalfEven(-3.5), -4);
    EXPECT_EQ(ParseNumber<int>(" +12 "), 12);
    EXPECT_EQ(ParseNumber<uint64_t>("18446744073709551615"), UINT64_MAX);
    for (const char* bad : {"", "+", "12x", "+-1", "99999999999", "1.5"}) EXPECT_FALSE(ParseNumber<int>(bad)) << bad;
}

TEST(Format, OnlyNumbersForPlayersFollowTheirLanguage) {
    SetNumberLanguage("de");
    EXPECT_EQ(Format("{0:N0} {1:N1} {1:F1} {1:0.0} {1}", 123456, 1250.5), "123.456 1.250,5 1250.5 1250.5 1250.5");
    const FormatArg counts[] = {1250, 7};
    // Here even a plain {0} is grouped, unlike in Format, while D2 still only pads.
    EXPECT_EQ(FormatForPlayer("{0} {1:D2}", counts), "1.250 07");
    SetNumberLanguage("jp");
    EXPECT_EQ(Format("{0:N1}", 1250.5), "1,250.5");
}
