/*
 * Checks that structs built from Field members can be listed, compared and cleared by their
 * fields. FieldsOf describes the fields of a struct and fieldType the way a value is stored. Node
 * inherits, nests and points to other structs, so that their fields could be mistaken for its own.
 * OrderedMap, which also serves as a field here, is tested on its own at the end.
 */
#include "platform/data/FieldList.h"

#include <gtest/gtest.h>

#include "platform/core/Format.h"
#include "platform/core/Value.h"
#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"

using namespace Platform;

namespace {

enum class Mood { Calm, Wild };
// The negative value and the gap show that names go with values, not with positions.
enum class Season { None = -1, Spring, Autumn = 3 };

struct Place {
    Field<int> x{"x"};
    Field<int> y{"y", 7};
};
struct Base {
    Field<int64_t> stamp{"stamp"};
};
struct Node : Base {
    Field<Place> first{"first"};  // at the same address as its own first field
    Field<std::string> name{"name", "none"};
    // Not a Field, so listing and clearing pass over it.
    int notSaved = 5;
    Field<Mood> mood{"mood", Mood::Wild};
    Field<std::vector<int>> output{"output", {1, 2}};
    Field<std::vector<Node>> children{"children"};
    Field<std::vector<Place>> places{"places", {Place()}};
    Field<OrderedMap<int, std::shared_ptr<Place>>> byId{"byId"};
    // Its fields lie outside the Node in memory and must not be listed as the Node's.
    std::shared_ptr<Place> apart = std::make_shared<Place>();
    Field<bool> last{"last", true};
};

}

// A key takes no room in the object: a Field is as large as its value.
static_assert(sizeof(Field<int>) == 4 && sizeof(Field<std::string>) == sizeof(std::string));

TEST(FieldList, NamesOwnFieldsInOrderAndLeavesInnerOnesOut) {
    std::string keys;
    for (const FieldInfo& field : FieldsOf<Node>()) keys += std::string(field.key) + ' ';
    // The inherited stamp leads, and x and y of the nested Place do not appear.
    EXPECT_EQ(keys, "stamp first name mood output children places byId last ");
    EXPECT_EQ(FieldsOf<Place>().Count(), 2u);

    Node node;
    const FieldInfo* name = FieldsOf<Node>().Find("name");
    ASSERT_TRUE(name);
    EXPECT_EQ(name->In(&node), static_cast<std::string*>(&node.name));
    EXPECT_FALSE(FieldsOf<Node>().Find("Name"));
    EXPECT_EQ(FieldsOf<Node>().Find("NAME", true), name);
}

TEST(FieldList, AnEnumIsStoredAsANumberAndKnowsItsNames) {
    const FieldType& season = fieldType<Season>;
    EXPECT_EQ(season.kind, FieldKind::Int32);
    std::string names;
    for (const EnumName& row : season.names()) names += Format("{0} {1}, ", row.value, row.name);
    EXPECT_EQ(names, "-1 None, 0 Spring, 3 Autumn, ");
}

TEST(FieldList, FieldsBehaveLikeTheirValues) {
    Node node;
    node.name = "bee";
    node.name += "s";
    node.first.y += 2;
    ++node.first.y;
    node.output = {4, 5, 6};
    node.mood = Mood::Calm;
    // y starts at 7, so 7 + 2 + 1 = 10, and three outputs make 13.
    int sum = node.first.y + static_cast<int>(node.output.size());
    EXPECT_EQ(sum, 13);
    EXPECT_TRUE(node.mood == Mood::Calm && node.last);
    EXPECT_EQ(Format("{0} {1:D2}", node.name, node.first.y), "bees 10");
    EXPECT_EQ(Value(node.first.y).As<int>(), 10);
    EXPECT_EQ(Value(node.name).As<std::string>(), "bees");
    // Compiles only because a Field turns into its number by itself.
    switch (node.first.y) {
        case 10: break;
        default: ADD_FAILURE();
    }
}

TEST(FieldList, ComparesAndClearsByContent) {
    Node a, b;
    // Separate objects with equal content: shared pointers are compared by what they point to.
    a.byId[3] = std::make_shared<Place>();
    b.byId[3] = std::make_shared<Place>();
    a.children.emplace_back();
    b.children.emplace_back();
    EXPECT_TRUE(SameFields(a, b));
    b.children[0].first.x = 1;
    EXPECT_FALSE(SameFields(a, b));
    b.children[0].first.x = 0;
    b.byId[3] = nullptr;
    EXPECT_FALSE(SameFields(a, b));

    // Clearing gives zero or empty values, not the declared defaults: y becomes 0 instead of 7.
    ClearFields(a);
    EXPECT_TRUE(a.name.empty() && a.output.empty() && a.children.empty() && a.byId.IsEmpty());
    EXPECT_EQ(a.first.y, 0);
    EXPECT_FALSE(a.last);
    EXPECT_EQ(a.notSaved, 5);
}

TEST(OrderedMap, KeepsOrderThroughReplacingAndRemoving) {
    OrderedMap<std::string, int> map;
    // 7 and 100 share no factor, so each key from 0 to 99 comes once, in mixed order. Key 21 comes
    // at i = 3.
    for (int i = 0; i < 100; ++i) map[std::to_string(i * 7 % 100)] = i;
    map["21"] = -1;
    EXPECT_EQ(map.At(3).key, "21");
    EXPECT_FALSE(map.Add("21", 5));
    EXPECT_EQ(map.Get("21"), -1);
    EXPECT_EQ(map.Get("none", 9), 9);
    EXPECT_TRUE(map.Add("", 1));

    EXPECT_TRUE(map.Remove("0"));
    EXPECT_FALSE(map.Remove("0"));
    // Of the 50 even values, 0 has already gone with its key, which leaves 49.
    EXPECT_EQ(map.RemoveIf([](const std::string&, int value) { return value % 2 == 0; }), 49u);
    // Value 1, then -1 where 3 was replaced, the odd values from 5 on, and last the 1 added under
    // the empty key.
    std::vector<int> values, expected = {1, -1};
    for (int i = 5; i < 100; i += 2) expected.push_back(i);
    expected.push_back(1);
    for (auto& [key, value] : map) {
        // Entries have moved up, so looking up each key shows that the lookup moved with them.
        EXPECT_EQ(map.Find(key), &value);
        values.push_back(value);
    }
    EXPECT_EQ(values, expected);
    EXPECT_EQ(map.At(map.Count() - 1).key, "");
}
