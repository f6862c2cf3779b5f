#include "common/text/Texts.h"

#include <gtest/gtest.h>

using namespace Game;

TEST(TextsTest, KnowsAnAddressWhenItSeesOne) {
    for (const char* good : {"june@lane.org", "  j.alder-9@mail.quiet-lane.garden ", "a_b@ab.co"})
        EXPECT_TRUE(CommonUtils::IsEmail(good)) << good;
    for (const char* bad :
         {"", "june", "june.@lane.org", ".june@lane.org", "june@lane", "june@lane.o", "june@lane.neighbourhood",
          "june@-lane.org", "june@lane..org", "ju ne@lane.org", "june@lane.org@lane.org", "@lane.org"})
        EXPECT_FALSE(CommonUtils::IsEmail(bad)) << bad;
}
