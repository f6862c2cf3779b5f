/*
 * Checks where layout groups put their children, mostly by exact rectangles after a frame. The
 * fixture offers a box of 300 x 200 and helpers to fill it, to make rules and to read places from
 * the upper left corner. A change to a child, to the rules or to the box takes effect in the next
 * Frame; only RebuildNow settles a layout without one. FitContent works the other way round and
 * sizes the box by what the group needs.
 */
#include "platform/scene/Layout.h"

#include "platform/SceneTest.h"
#include "platform/scene/LayoutElement.h"
#include "platform/scene/LayoutGroup.h"

using namespace Platform;

namespace {

class LayoutTest : public SceneTest {
protected:
    LayoutTest() { box->SetSizeDelta({300, 200}); }
    static Node* Add(Node* parent, Vec2 size) {
        Node* node = Node::Create("child", parent);
        node->SetSizeDelta(size);
        return node;
    }
    // Where the node lies in its parent, from the parent's upper left corner.
    static Rect PlaceOf(const Node& node) {
        Vec2 corner = node.OffsetMin(), size = node.Size();
        // The scene counts y upwards, the tests downwards from the top edge, so the upper edge
        // changes its sign.
        return {corner.x, -corner.y - size.y, size.x, size.y};
    }
    // The same spacing in both directions; the padding is given as left, right, top, bottom.
    static LayoutGroup::Rules Spaced(float spacing, LayoutGroup::Padding padding = {}) {
        LayoutGroup::Rules rules;
        rules.spacing = {spacing, spacing};
        rules.padding = padding;
        return rules;
    }
    Node* box = Node::Create("box", &root);
};

}

TEST_F(LayoutTest, LinesFollowWhateverChanges) {
    Node *a = Add(box, {50, 20}), *b = Add(box, {30, 40}), *c = Add(box, {20, 20});
    auto* line = box->Attach<HorizontalLayout>();
    line->SetRules(Spaced(10, {5, 0, 7, 0}));
    Frame();
    EXPECT_EQ(PlaceOf(*a), (Rect{5, 7, 50, 20}));
    // Left padding 5, then 50 for a and a gap of 10.
    EXPECT_EQ(PlaceOf(*b), (Rect{65, 7, 30, 40}));
    EXPECT_EQ(PlaceOf(*c), (Rect{105, 7, 20, 20}));
    a->SetActive(false);
    Frame();
    // An inactive child takes neither room nor a gap.
    EXPECT_EQ(PlaceOf(*b).x, 5);
    c->SetFirstSibling();
    Frame();
    // c now stands first: 5 + 20 + 10.
    EXPECT_EQ(PlaceOf(*b).x, 35);
    c->SetSize({40, 20});
    Frame();
    EXPECT_EQ(PlaceOf(*b).x, 55);
    c->SetParent(&root);
    Frame();
    EXPECT_EQ(PlaceOf(*b).x, 5);
    LayoutElement::Sizes free;
    // b keeps its parent but no longer counts, so a is alone in the line.
    free.ignoresGroup = true;
    b->Attach<LayoutElement>()->SetSizes(free);
    a->SetActive(true);
    Frame();
    EXPECT_EQ(PlaceOf(*a).x, 5);
    auto rules = line->GetRules();
    rules.align = {1, 0};
    line->SetRules(rules);
    Frame();
    // Aligned to the right and the bottom, where there is no padding: 300 - 50 and 200 - 20.
    EXPECT_EQ(PlaceOf(*a), (Rect{250, 180, 50, 20}));

    // Switched off, the group lets them go.
    line->SetEnabled(false);
    a->SetAnchoredPosition({500, 0});
    Frame();
    EXPECT_EQ(a->AnchoredPosition(), (Vec2{500, 0}));
    line->SetEnabled(true);
    Frame();
    EXPECT_EQ(PlaceOf(*a).x, 250);
}

TEST_F(LayoutTest, WishesShareTheRoom) {
    Node *a = Add(box, {1, 1}), *b = Add(box, {1, 1});
    a->Attach<LayoutElement>()->SetSizes({.minWidth = 50, .preferredWidth = 100, .preferredHeight = 30});
    b->Attach<LayoutElement>()->SetSizes({.preferredWidth = 100, .flexibleWidth = 1, .flexibleHeight = 1});
    auto rules = Spaced(0);
    rules.setsWidth = rules.setsHeight = true;
    box->Attach<HorizontalLayout>()->SetRules(rules);
    struct {
        float room, first, second;
    } const cases[] = {{300, 100, 200}, {200, 100, 100}, {125, 75, 50}, {50, 50, 0}, {20, 50, 0}};
    for (auto [room, first, second] : cases) {
        box->SetSize({room, 200});
        Frame();
        EXPECT_EQ(PlaceOf(*a), (Rect{0, 0, first, 30})) << room;
        EXPECT_EQ(PlaceOf(*b), (Rect{first, 0, second, 200})) << room;
    }
}

TEST_F(LayoutTest, GridsFindTheirColumns) {
    std::vector<Node*> cells;
    for (int i = 0; i < 7; ++i) cells.push_back(Add(box, {1, 1}));
    auto rules = Spaced(10, {20, 20, 5, 0});
    rules.cellSize = {80, 50};
    auto* grid = box->Attach<GridLayout>();
    grid->SetRules(rules);
    struct {
        float width;
        int columns;
    } const cases[] = {{300, 3}, {299, 2}, {10, 1}, {390, 4}};
    for (auto [width, columns] : cases) {
        box->SetSize({width, 200});
        Frame();
        EXPECT_EQ(grid->Columns(), columns) << width;
    }
    rules.columns = 3;
    rules.align = {0.5f, 1};
    grid->SetRules(rules);
    box->Attach<FitContent>()->SetFit(false, true);
    Frame();
    // The box is still 390 wide, so the three columns of 260 sit in the middle of the inner 350:
    // 20 + 45, and one cell with its gap further.
    EXPECT_EQ(PlaceOf(*cells[4]), (Rect{150 + 5, 65, 80, 50}));
    // Only the height is fitted: 5 + 3 * 50 + 2 * 10.
    EXPECT_EQ(box->Size(), (Vec2{390, 175}));
    rules.centresLastLine = true;
    grid->SetRules(rules);
    Frame();
    EXPECT_EQ(PlaceOf(*cells[4]), (Rect{150 + 5, 65, 80, 50}));
    // The lone seventh cell moves to the middle, 20 + (350 - 80) / 2, while full lines stay where
    // they were.
    EXPECT_EQ(PlaceOf(*cells[6]), (Rect{150 + 5, 125, 80, 50}));
}

TEST_F(LayoutTest, SmallNeighboursShareColumns) {
    std::vector<Node*> tiles;
    for (int i = 0; i < 5; ++i) tiles.push_back(Add(box, {60, 50}));
    Node *card = Add(box, {100, 150}), *last = Add(box, {70, 50});
    auto* row = box->Attach<StackingRow>();
    // Children up to this height may share a column; the card is too high and stands alone.
    row->stacksUpTo = 50;
    auto rules = Spaced(10, {5, 5, 20, 0});  // room for three of them
    rules.align = {0, 0};
    row->SetRules(rules);
    box->Attach<FitContent>()->SetFit(true, false);
    Frame();
    // Columns stand on the bottom edge, and the tiles in them touch: the spacing counts only
    // between columns.
    EXPECT_EQ(PlaceOf(*tiles[0]), (Rect{5, 50, 60, 50}));
    EXPECT_EQ(PlaceOf(*tiles[2]), (Rect{5, 150, 60, 50}));
    EXPECT_EQ(PlaceOf(*tiles[3]), (Rect{75, 100, 60, 50}));
    EXPECT_EQ(PlaceOf(*card), (Rect{145, 50, 100, 150}));
    // Small enough to stack, but the card parts it from the other tiles, and only neighbours share
    // a column.
    EXPECT_EQ(PlaceOf(*last), (Rect{255, 150, 70, 50}));
    EXPECT_EQ(box->Size().x, 330);

    tiles[0]->SetActive(false);  // four make two and two
    Frame();
    EXPECT_EQ(PlaceOf(*tiles[1]), (Rect{5, 100, 60, 50}));
    EXPECT_EQ(PlaceOf(*tiles[3]), (Rect{75, 100, 60, 50}));
    tiles[1]->SetActive(false);
    Frame();
    // The three tiles left fit into one column, so the card moves up to 5 + 60 + 10.
    EXPECT_EQ(PlaceOf(*card).x, 75);
}

TEST_F(LayoutTest, RebuildNowSettlesInnerGroupsInTheSameCall) {
    box->Attach<VerticalLayout>()->SetRules(Spaced(10));
    box->Attach<FitContent>();
    std::vector<Node*> rows;
    for (int i = 0; i < 2; ++i) {
        Node* row = rows.emplace_back(Add(box, {1, 1}));
        row->Attach<HorizontalLayout>()->SetRules(Spaced(5, {1, 1, 1, 1}));
        row->Attach<FitContent>();
        // The first row gets one child, the second two.
        for (int n = 0; n <= i; ++n) Add(row, {40, 30});
    }
    box->SetActive(false);  // windows are measured before they show
    RebuildNow(*box);
    // The second row is the widest with 1 + 40 + 5 + 40 + 1, and two rows of 32 with a gap of 10
    // make 74. The box can only know this once the rows have their sizes.
    EXPECT_EQ(box->Size(), (Vec2{87, 74}));
    EXPECT_EQ(PlaceOf(*rows[1]), (Rect{0, 42, 87, 32}));
    EXPECT_EQ(PlaceOf(*rows[1]->Child(1)), (Rect{46, 1, 40, 30}));

    // In the tree a change deep inside moves the neighbours outside within the same frame.
    box->SetActive(true);
    Frame();
    rows[0]->Child(0)->SetSize({40, 130});
    Frame();
    // The first row has grown to 132, and the gap of 10 follows.
    EXPECT_EQ(PlaceOf(*rows[1]).y, 142);
    EXPECT_EQ(box->Size().y, 174);
}
