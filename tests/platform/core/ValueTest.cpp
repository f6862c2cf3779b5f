/*
 * Checks what a Value gives back for the type it is read as. Numbers and enums convert into each
 * other, other mismatches give the default, and a dead object reads as null.
 */
#include "platform/core/Value.h"

#include <gtest/gtest.h>

#include <memory>

using namespace Platform;

namespace {

enum class Fruit { Apple = 3 };
struct Thing : Object {};
struct Special : Thing {};

}

TEST(Value, ReadersGetTheirTypeOrTheDefault) {
    EXPECT_EQ(Value(Fruit::Apple).As<int>(), 3);
    EXPECT_EQ(Value(3).As<Fruit>(), Fruit::Apple);
    EXPECT_EQ(Value(3).As<int64_t>(), 3);
    EXPECT_EQ(Value(3).As<double>(), 3.0);
    // Text is not parsed and true does not count as 1, so both give the default.
    EXPECT_EQ(Value("3").As<int>(-1), -1);
    EXPECT_EQ(Value(true).As<int>(-1), -1);
    EXPECT_EQ(Value(std::string_view("text")).As<std::string>(), "text");
    EXPECT_EQ(Value(std::make_shared<int>(5)).As<std::shared_ptr<int>>() ? 5 : 0, 5);
    // Holding no list is different from holding an empty one.
    EXPECT_EQ(Value().AsList(), nullptr);
    ASSERT_NE(Value(Value::List{}).AsList(), nullptr);
    EXPECT_TRUE(Value(Value::List{}).AsList()->empty());
}

TEST(Value, ObjectsReadAsTheirClassOrABaseUntilTheyDie) {
    auto special = std::make_unique<Special>();
    Value byPointer(special.get()), byRef(Ref<Special>(special.get()));
    EXPECT_EQ(byPointer.AsObject<Thing>(), special.get());
    EXPECT_EQ(byRef.AsObject<Special>(), special.get());
    Thing plain;
    EXPECT_EQ(Value(&plain).AsObject<Special>(), nullptr);
    // The Value does not keep the object alive; it only notices its end.
    special.reset();
    EXPECT_EQ(byPointer.AsObject<Thing>(), nullptr);
}
