/*
 * Walks through sound and broken UTF-8 and checks that each broken byte becomes one replacement
 * character.
 */
#include "platform/core/Utf8.h"

#include <gtest/gtest.h>

using namespace Platform;

TEST(Utf8, WalksThroughCodePointsAndOverFaults) {
    struct Case {
        std::string_view text;
        std::u32string codes;
        std::string_view valid;
    };
    for (const Case& c : {Case{"aé日🍎\uFFFD", U"aé日🍎\xFFFD", "aé日🍎\uFFFD"}, Case{"", U"", ""},
                          Case{"\xC3", U"\xFFFD", "\uFFFD"},                     // cut off
                          Case{"\xE6\x97|", U"\xFFFD\xFFFD|", "\uFFFD\uFFFD|"},  // what follows is not swallowed
                          Case{"\xC0\xAF", U"\xFFFD\xFFFD", "\uFFFD\uFFFD"},     // a longer form than needed
                          Case{"\xED\xA0\x80", U"\xFFFD\xFFFD\xFFFD", "\uFFFD\uFFFD\uFFFD"}}) {  // half a pair
        std::u32string codes;
        // NextCodePoint moves at forward itself. It must do so on a fault too, or this loop would
        // not end.
        for (size_t at = 0; at < c.text.size();) codes += NextCodePoint(c.text, at);
        EXPECT_EQ(codes, c.codes) << c.text;
        // Sound text needs no repair, so it equals its valid form.
        EXPECT_EQ(IsUtf8(c.text), c.text == c.valid);
        EXPECT_EQ(ToUtf8(c.text), c.valid);
    }
}
