#include "platform/core/Utf8.h"

#include <gtest/gtest.h>

using namespace Platform;

TEST(Utf8, WalksThroughCodePointsAndOverFaults) {
    struct Case {
        std::string_view text;
        std::u32string codes;
    };
    for (const Case& c : {Case{"aé日🍎", U"aé日🍎"}, Case{"", U""}, Case{"\xC3", U"\xFFFD"},  // cut off
                          Case{"\xE6\x97|", U"\xFFFD\xFFFD|"},             // what follows is not swallowed
                          Case{"\xC0\xAF", U"\xFFFD\xFFFD"},               // a longer form than needed
                          Case{"\xED\xA0\x80", U"\xFFFD\xFFFD\xFFFD"}}) {  // half a pair
        std::u32string codes;
        for (size_t at = 0; at < c.text.size();) codes += NextCodePoint(c.text, at);
        EXPECT_EQ(codes, c.codes) << c.text;
    }
}
