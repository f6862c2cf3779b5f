#include "platform/widgets/ListView.h"

#include "platform/input/InputTest.h"

using namespace Platform;
using testing::ElementsAre;

namespace {

// A window of 200 x 300 over rows of 100.
class ListViewTest : public InputTest {
protected:
    ListViewTest() {
        Node* window = Add("window", canvas, {-100, -150, 200, 300});
        list = window->Attach<ListView>();
        content = Node::Create("content", window);
        content->SetAnchors({0, 1}, {1, 1});
        content->SetPivot({0.5f, 1});
        content->SetAnchoredPosition({});
        Node* row = Node::Create("row", content);
        row->SetSize({200, 100});
        list->SetContent(content);
        list->settings.horizontal = false;
        list->bind = Unowned([this](int index, Node& bound) { Bind(index, bound); });
    }
    void Bind(int index, Node& row) {
        bound.push_back(index);
        row.SetLastSibling();
    }
    std::vector<int> Take() { return std::exchange(bound, {}); }
    // Which item stands at that height of the window, counted from its top.
    int At(float fromTop) const {
        for (int i = 0; i < list->Count(); ++i)
            if (Node* row = list->RowOf(i); row && RectContainsScreenPoint(*row, ToScreen({0, 150 - fromTop})))
                return i;
        return -1;
    }
    ListView* list;
    Node* content;
    std::vector<int> bound;
};

}

TEST_F(ListViewTest, AFewRowsShowALongList) {
    list->SetCount(50);
    EXPECT_THAT(Take(), ElementsAre(0, 1, 2)) << "inside the call";
    EXPECT_EQ(content->Size().y, 5000);
    list->SetContentPosition({0, 250});
    Frame();
    EXPECT_THAT(Take(), ElementsAre(3, 4, 5));
    EXPECT_EQ(At(10), 2);
    EXPECT_EQ(At(299), 5);
    EXPECT_EQ(content->ChildCount(), 5) << "the template and four rows";
    list->SetCount(1);
    EXPECT_THAT(Take(), ElementsAre());
    Frame(1), Frame(1);
    EXPECT_THAT(Take(), ElementsAre(0)) << "back from beyond the new end";
    EXPECT_EQ(At(10), 0);
    EXPECT_EQ(list->RowOf(5), nullptr);
}

TEST_F(ListViewTest, ItScrollsToAnItemAsFarAsTheEndsAllow) {
    list->SetCount(20);
    list->SetTail(150);
    struct Case {
        int index;
        float offset;
        float above;
    };
    for (const Case& c : {Case{4, 0, 400}, {-1, 0, 400}, {20, 0, 400}, {5, 30, 530}, {19, 0, 1850}, {0, -10, 0}}) {
        list->ScrollTo(c.index, 0, c.offset);
        EXPECT_NEAR(content->AnchoredPosition().y, c.above, 0.01f) << c.index;
    }
    list->ScrollTo(10, 0.5f);
    Frame(0.3);
    EXPECT_GT(content->AnchoredPosition().y, 100);
    EXPECT_LT(content->AnchoredPosition().y, 1000);
    Frame(0.3);
    EXPECT_EQ(At(0.5f), 10);
    list->ScrollTo(0, 1);
    Frame(0.3);
    Press({0, 0});
    float caught = content->AnchoredPosition().y;
    Frame(0.3);
    EXPECT_EQ(content->AnchoredPosition().y, caught) << "a finger holds it";
}

// A prize that is reached while the player looks through the list scrolls to the next one.
TEST_F(ListViewTest, AFingerKeepsTheListWhileCodeScrollsIt) {
    list->SetCount(20);
    list->settings.glides = false;
    for (bool isDraggedFirst : {false, true}) {
        SCOPED_TRACE(isDraggedFirst);
        list->ScrollTo(0);
        Press({0, 0});
        if (!isDraggedFirst) list->ScrollTo(15, 1);
        Move({0, 50});
        if (isDraggedFirst) list->ScrollTo(15, 1);
        const float held = content->AnchoredPosition().y;
        Frame(0.3);
        Move({0, 80});
        EXPECT_NEAR(content->AnchoredPosition().y, held + 30, 0.01f);
        Release({0, 80});
        Frame(1);
        EXPECT_NEAR(content->AnchoredPosition().y, held + 30, 0.01f) << "nor does it go on afterwards";
    }
}

TEST_F(ListViewTest, ItMayBeginAtAnyEdge) {
    struct Case {
        Node::Edge start;
        Vec2 scrolled;  // the content's position with the tenth item at the first edge
    };
    for (const Case& c : {Case{Node::Edge::Bottom, {0, -1000}},
                          {Node::Edge::Left, {-2000, 0}},
                          {Node::Edge::Right, {2000, 0}},
                          {Node::Edge::Top, {0, 1000}}}) {
        SCOPED_TRACE(static_cast<int>(c.start));
        list->start = c.start;
        list->SetCount(50);
        list->ScrollTo(10);
        EXPECT_EQ(content->AnchoredPosition(), c.scrolled);
        Take();
        Frame();
        EXPECT_TRUE(list->RowOf(10));
        EXPECT_FALSE(list->RowOf(9));
        EXPECT_FALSE(list->RowOf(14));
        list->ScrollTo(0);
        EXPECT_TRUE(list->RowOf(0));
    }
}

TEST_F(ListViewTest, BindingMayHideOrDestroyRows) {
    list->bind = Unowned([this](int index, Node& row) {
        bound.push_back(index);
        if (index == 1) row.SetActive(false);
        if (index == 2) row.DestroyNow();
    });
    list->SetCount(4);
    EXPECT_FALSE(list->RowOf(1)->IsActive());
    list->ScrollTo(3);
    EXPECT_TRUE(list->RowOf(3)->IsActive());
    EXPECT_EQ(Errors(), 0u);
}
