#include "sdk/storage/Record.h"

#include <gtest/gtest.h>

#include <functional>
#include <iterator>

#include "ExpectError.h"
#include "platform/core/Log.h"
#include "platform/core/Random.h"
#include "sdk/storage/StorageCurrency.h"

using namespace Sdk;

namespace {

class Inner : public StorageBase {
public:
    Saved<int> count{"count"};
};

class Sample : public StorageBase {
public:
    Saved<int> number{"number"};
    Saved<int> untouched{"untouched"};
    Saved<double> share{"share"};
    Saved<std::string> text{"text"};
    SavedNow<uint64_t> account{"account"};
    StorageList<int> list{"list"};
    StorageList<Inner> records{"records"};
    StorageDictionary<std::string, int> map{"map"};
    StorageDictionary<int, std::string> forced{"forced", true, true};
    Record<Inner> inner{"inner"};
};

class Records : public testing::Test {
protected:
    void SetUp() override {
        storageChanges = {};
        Platform::Log::SetEcho(Platform::Log::Level::Silent);
    }
    void TearDown() override { Platform::Log::SetEcho(Platform::Log::Level::Warning); }
    static uint64_t ChangesBy(const std::function<void()>& work) {
        uint64_t before = storageChanges.localVersion;
        work();
        return storageChanges.localVersion - before;
    }
    Sample sample;
};

}

TEST_F(Records, EachOperationCountsItsChanges) {
    ExpectError("is outside a list");
    ExpectError("already in the dictionary");
    auto& s = sample;
    const struct {
        const char* what;
        uint64_t changes;
        std::function<void()> work;
    } cases[] = {
        {"a new value", 1, [&] { s.number = 5; }},
        {"the same value", 0, [&] { s.number = 5; }},
        {"adding to it", 1, [&] { s.number += 2; }},
        {"a new text", 1, [&] { s.text = "bee"; }},
        {"the same text", 0, [&] { s.text = std::string("bee"); }},
        {"one item", 1, [&] { s.list.Add(1); }},
        {"five items at once", 1,
         [&] {
             s.list.AddRange(std::vector{2, 3, 4, 5, 6});
         }},
        {"no items at once", 1, [&] { s.list.AddRange(std::vector<int>()); }},
        {"the list to itself", 1, [&] { s.list.InsertRange(0, s.list); }},
        {"an equal item in its place", 0, [&] { s.list.Set(0, 1); }},
        {"another item in its place", 1, [&] { s.list.Set(0, 9); }},
        {"a place outside the list", 0, [&] { s.list.Set(99, 1), s.list.Insert(99, 1), s.list.RemoveRange(10, 3); }},
        {"removing what is not there", 1, [&] { EXPECT_FALSE(s.list.Remove(77)); }},
        {"removing by a test", 1, [&] { EXPECT_EQ(s.list.RemoveAll([](int i) { return i > 4; }), 5u); }},
        {"emptying twice", 2, [&] { s.list.Clear(), s.list.Clear(); }},
        {"a new key", 1, [&] { s.map.Set("a", 1); }},
        {"an equal value", 0, [&] { s.map.Set("a", 1); }},
        {"a known key added", 0,
         [&] {
             s.map.Add("a", 2);
             EXPECT_FALSE(s.map.TryAdd("a", 2));
         }},
        {"removing an unknown key", 1, [&] { EXPECT_FALSE(s.map.Remove("b")); }},
    };
    for (const auto& c : cases) EXPECT_EQ(ChangesBy(c.work), c.changes) << c.what;
    EXPECT_EQ(s.map.Get("a"), 1);
    EXPECT_FALSE(storageChanges.syncForce || storageChanges.syncForceRemote);
}

TEST_F(Records, SomeChangesAreSavedAtOnce) {
    sample.account = 0u;
    EXPECT_FALSE(storageChanges.syncForce);
    sample.account = 7u;
    EXPECT_TRUE(storageChanges.syncForce);
    EXPECT_FALSE(storageChanges.syncForceRemote);
    storageChanges = {};
    sample.forced.Remove(1);
    EXPECT_TRUE(storageChanges.syncForce && storageChanges.syncForceRemote);
}

TEST_F(Records, AreTheSameOnlyWhenTheyAreOneObject) {
    ExpectError("is outside a list");
    auto one = std::make_shared<Inner>(), twin = std::make_shared<Inner>();
    sample.records.Add(one);
    EXPECT_EQ(ChangesBy([&] { sample.records.Set(0, one); }), 0u);
    EXPECT_EQ(ChangesBy([&] { sample.records.Set(0, twin); }), 1u);
    EXPECT_FALSE(sample.records.Contains(one));
    EXPECT_EQ(sample.records[5], nullptr);
}

TEST_F(Records, ClearEmptiesAndKeepsTheObjects) {
    sample.number = 3;
    sample.share = 0.5;
    sample.text = "x";
    sample.list.Add(1);
    Inner* inner = &*sample.inner;
    inner->count = 4;
    // three values, four containers and one value of the record inside
    EXPECT_EQ(ChangesBy([&] { StorageBase::Clear(sample); }), 8u);
    EXPECT_EQ(&*sample.inner, inner);
    EXPECT_TRUE(sample.number == 0 && sample.share == 0 && sample.text.empty() && sample.list.IsEmpty() &&
                inner->count == 0);
}

TEST_F(Records, AmountsAreExactAndNeverStoredAsTheyAre) {
    Platform::Random::Shared().Seed(11);
    StorageCurrency coins;
    EXPECT_EQ(ChangesBy([&] { coins.SetValue(-5); }), 1u);
    for (int value : {1, 7, 250, 16'777'217, 99'999'999, 2'147'483'647}) {
        for (int i = 0; i < 100; ++i) {
            coins.SetValue(0);
            coins.SetValue(value);
            ASSERT_EQ(coins.GetValue(), value);
        }
        EXPECT_EQ(ChangesBy([&] { coins.SetValue(value); }), 0u);
    }
}
