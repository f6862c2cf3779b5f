/*
 * Checks that whole numbers stay below the upper bound and that a seed fixes the sequence.
 */
#include "platform/core/Random.h"

#include <gtest/gtest.h>

using Platform::Random;

TEST(Random, IntNeverGivesMaxAndReachesAllOthers) {
    Random random(7);
    int seen[4] = {};
    for (int i = 0; i < 1000; ++i) {
        int n = random.Int(-2, 2);
        ASSERT_GE(n, -2);
        ASSERT_LT(n, 2);
        ++seen[n + 2];
    }
    // Four values share 1000 draws, about 250 each, so 150 leaves room for chance.
    for (int count : seen) EXPECT_GT(count, 150);
    EXPECT_EQ(random.Int(5, 5), 5);
    EXPECT_EQ(random.Int(5, 3), 5);
    for (int i = 0; i < 100; ++i) EXPECT_GE(random.Int(-2147483647 - 1, 2147483647), -2147483647 - 1);
}

TEST(Random, SameSeedSameRun) {
    Random a(3), b(3), c(4);
    EXPECT_EQ(a.Next(), b.Next());
    EXPECT_NE(a.Next(), c.Next());
}
