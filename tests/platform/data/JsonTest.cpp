/*
 * Structs made of Field members go through WriteJson and ReadJson, and a JsonValue tree takes the
 * same way without a struct. ReadJson fills an object that exists already, so several tests put
 * values in first and check which of them survive. A failed read shows in two places: in the
 * returned bool and in the last line of the Log, which the whole program shares. That line names
 * the source, the path to the value and the reason.
 */
#include "platform/data/Json.h"

#include <gtest/gtest.h>

#include "ExpectError.h"
#include "platform/core/Log.h"
#include "platform/data/Field.h"
#include "platform/data/JsonValue.h"
#include "platform/data/OrderedMap.h"

using namespace Platform;

namespace {

enum class Temper { Calm, Wild };

struct Coin {
    Field<float> part{"part"};
    Field<int> rest{"rest", 7};
};
// Has a member for each kind of value under test, from plain text to a map with number keys. The
// order of declaration is the order in the written text.
struct Player {
    Field<std::string> name{"name", "none"};
    Field<uint64_t> id{"id"};
    Field<Temper> mood{"mood"};
    Field<bool> isNew{"isNew"};
    Field<Coin> purse{"purse"};
    Field<std::vector<int>> output{"output"};
    Field<std::vector<std::shared_ptr<Coin>>> coins{"coins"};
    Field<OrderedMap<int64_t, Coin>> byTime{"byTime"};
    Field<std::shared_ptr<Coin>> spare{"spare"};
    Field<std::optional<std::vector<int>>> maybe{"maybe"};
};

// Gives "" for an empty log, so a comparison with it fails instead of crashing.
std::string LastProblem() {
    auto entries = Log::Entries();
    return entries.empty() ? "" : entries.back().text;
}

}

TEST(Json, WritesFieldsInOrderAndReadsThemBack) {
    Player player;
    player.name = "a\"\\\n\x01 \u00e9";
    // The largest 64 bit number loses digits as a double and does not fit a signed integer, so it
    // shows a detour through either.
    player.id = UINT64_MAX;
    player.mood = Temper::Wild;
    player.purse.part = 3;
    player.output = {1, -2};
    player.coins = {nullptr, std::make_shared<Coin>()};
    player.byTime[-1].part = 4.99f;
    // Added after -1 although it is smaller: the map is written in the order of insertion, not
    // sorted. The key also needs more than 32 bits.
    player.byTime[-9000000000].rest = 5;
    const std::string start =
        R"({"name":"a\"\\\n\u0001 é","id":18446744073709551615,"mood":1,"isNew":false,"purse":{"part":3.0,"rest":7},)"
        R"("output":[1,-2],"coins":[null,{"part":0.0,"rest":7}],"byTime":{"-1":{"part":4.99,"rest":7},"-9000000000":{"part":0.0,"rest":5}})";
    // Leaves out the two null members at the end, but the null inside "coins" stays, since
    // dropping it would shift the list.
    EXPECT_EQ(WriteJson(player, {.omitNull = true}), start + "}");
    EXPECT_EQ(WriteJson(player), start + R"(,"spare":null,"maybe":null})");
    EXPECT_EQ(WriteJson(player.purse, {.shortFloats = true}), R"({"part":3,"rest":7})");

    Player copy;
    ASSERT_TRUE(ReadJson(WriteJson(player), copy));
    EXPECT_TRUE(SameFields(player, copy));
}

// A device's name in Latin-1, for example. The server would refuse the whole save.
TEST(Json, ATextThatIsNoUtf8IsWrittenAsSuch) {
    OrderedMap<std::string, JsonValue> facts;
    // The text is split after \xFC because a hex escape takes in the hex digits that follow, and
    // the c of "cher" is one.
    facts
        ["b\xFC"
         "cher"] = "MedBook\xAE é";
    EXPECT_EQ(WriteJson(facts), "{\"b\uFFFDcher\":\"MedBook\uFFFD é\"}");
}

TEST(Json, ReadingLeavesAloneWhatTheTextDoesNotGive) {
    Player player;
    player.output = {1};
    player.spare = std::make_shared<Coin>();
    Coin* spare = player.spare.get();
    player.byTime[5].rest = 1;
    // A null keeps the old name, the unknown key "other" is skipped with all it holds, and "spare"
    // is filled where it lies, so the pointer stays the same. With append, the 2 goes behind the
    // 1.
    ASSERT_TRUE(ReadJson(
        R"( {"name":null,"other":[{"name":"x"},[]],"spare":{"part":2},"output":[2],"byTime":{"5":{"part":1}},"maybe":[]} )",
        player, {.append = true}));
    EXPECT_EQ(player.name, "none");
    EXPECT_EQ(player.spare.get(), spare);
    EXPECT_EQ(spare->part, 2);
    EXPECT_EQ(player.output, (std::vector<int>{1, 2}));
    EXPECT_EQ(player.byTime[5].rest, 7);  // a new entry, not the old one filled up
    EXPECT_TRUE(player.maybe.has_value() && player.maybe->empty());

    // Without append the list is replaced. Without anyCase "OUTPUT" is an unknown key, so 3 stays
    // and 4 is ignored.
    ASSERT_TRUE(ReadJson(R"({"output":[3],"OUTPUT":[4]})", player));
    EXPECT_EQ(player.output, (std::vector<int>{3}));
    ASSERT_TRUE(ReadJson(R"({"OUTPUT":[4]})", player, {.anyCase = true}));
    EXPECT_EQ(player.output, (std::vector<int>{4}));
}

TEST(Json, ConvertsWhatIsMeant) {
    Player player;
    // Numbers and bools may come in quotes, and a whole object may come as a text that is parsed
    // in turn. Where a text is wanted, a number keeps its spelling: 5e3 does not become 5000.
    ASSERT_TRUE(ReadJson(
        R"({"id":"12","mood":1.0,"isNew":"true","name":5e3,"purse":"{\"part\":\"0.5\",\"rest\":1e2}","spare":""})",
        player));
    EXPECT_EQ(player.id, 12u);
    EXPECT_TRUE(player.mood == Temper::Wild && player.isNew);
    EXPECT_EQ(player.name, "5e3");
    EXPECT_EQ(player.purse.part, 0.5f);
    EXPECT_EQ(player.purse.rest, 100);
}

TEST(Json, SaysWhereAndWhyReadingEnded) {
    ExpectError("[json] save");
    struct Case {
        std::string text, problem;
    };
    // All texts but the empty one give the name first, so "x" shows that what was read before the
    // error stays in the object. Paths count list entries from 0: output.1 is the second. Byte
    // positions do too: {"name":"x" has 11 bytes, so the missing brace is reported at byte 11. The
    // zero byte needs the explicit length 14, or the string would end before it. The last case
    // nests under an unknown key, so the depth limit also holds for skipped values.
    const Case cases[] = {
        {"", "The document is empty. at byte 0"},
        {R"({"name":"x","output":[1,2.5]})", "output.1: \"2.5\" does not fit"},
        {R"({"name":"x","mood":3000000000})", "mood: \"3000000000\" does not fit"},
        {R"({"name":"x","id":-1})", "id: \"-1\" does not fit"},
        {R"({"name":"x","isNew":2})", "isNew: \"2\" does not fit"},
        {R"({"name":"x","output":{}})", "output: no object is wanted"},
        {R"({"name":"x","byTime":{"a":{}}})", "byTime.a: the key is no number"},
        {R"({"name":"x","purse":"{\"rest\":[]}"})", "purse: in the text: rest: no list is wanted"},
        {R"({"name":"x")", "Missing a comma or '}' after an object member. at byte 11"},
        {R"({"name":"x"} 1)", "The document root must not be followed by other values. at byte 13"},
        {std::string("{\"name\":\"x\"}\0 ", 14), "a zero byte"},
        {R"({"name":"x","no":)" + std::string(100000, '['), "nested too deeply"},
    };
    for (const Case& test : cases) {
        Player player;
        EXPECT_FALSE(ReadJson(test.text, player, {.source = "save"})) << test.text.substr(0, 100);
        EXPECT_EQ(player.name, test.text.empty() ? "none" : "x");
        EXPECT_NE(LastProblem().find(test.problem), std::string::npos) << LastProblem();
        EXPECT_EQ(LastProblem().find("[json] save: "), 0u);
    }
}

TEST(Json, ABrokenRowCostsOnlyItself) {
    ExpectError("[json] a text");
    std::vector<Player> rows;
    // The count of entries below must cover this read alone.
    Log::ClearEntries();
    ASSERT_TRUE(
        ReadJson(R"([{"name":"a"},{"purse":{"rest":"x","part":1},"name":"b","output":[1]},{"output":[[1],2],"name":"c"},
                            {"byTime":{"x":{"rest":1}},"name":"d"},7,{"id":[]},{"purse":"{\"rest\":[]}","id":3},{"name":"e"}])",
                 rows, {.dropBroken = true}));
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].name, "a");
    EXPECT_EQ(rows[1].name, "e");
    // The dropped row "b" had filled its output before row "e" was read; nothing of it may carry
    // over.
    EXPECT_TRUE(rows[1].output.empty());
    EXPECT_EQ(Log::Entries().size(), 6u);
    // Only rows with unfit values can be dropped. A text that breaks off is no JSON, and the whole
    // read fails.
    EXPECT_FALSE(ReadJson(R"([{"name":"a"},{)", rows, {.dropBroken = true}));
}

TEST(Json, ATreeChangesInOnePlaceOnly) {
    const std::string text = R"({"b":1.50,"a":{"x":[1,"2",null,true]},"c":"","big":123456789012345678901})";
    JsonValue tree;
    ASSERT_TRUE(ReadJson(text, tree));
    // Numbers keep their spelling in the tree: 1.50 does not lose its zero, and the 21 digits of
    // "big" fit no 64 bit integer.
    EXPECT_EQ(WriteJson(tree), text);
    EXPECT_EQ(tree["a"]["x"][1].As<int>(), 2);
    EXPECT_TRUE(tree["a"]["x"][3].As<bool>());
    // An empty text is a value, so the default is not used. The missing path in the next line does
    // get its default, and asking for it adds nothing to the tree.
    EXPECT_EQ(tree["c"].As<std::string>("none"), "");
    EXPECT_EQ(tree["no"]["x"][7].As<int>(-1), -1);
    EXPECT_TRUE(tree.Has("c") && !tree.Has("x"));
    tree.Set("b", 2);
    // Set returns the value in its place in the tree, and Add turns that null into a list.
    tree.Set("d", JsonValue()).Add("new");
    EXPECT_EQ(WriteJson(tree), R"({"b":2,"a":{"x":[1,"2",null,true]},"c":"","big":123456789012345678901,"d":["new"]})");
}
