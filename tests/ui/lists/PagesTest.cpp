#include "ui/lists/ListsTest.h"
#include "ui/lists/PageScrollView.h"
#include "ui/lists/UIPageable.h"
#include "ui/lists/UIRenderVisible.h"
#include "ui/lists/UIReuseable.h"

namespace Game {

namespace {

using testing::ElementsAre;

TEST_F(ListsTest, ThePagerCyclesBackAndForth) {
    for (int i = 0; i < 3; ++i) Node::Create("Page", content);
    scroll->settings = {.horizontal = true, .vertical = false};
    content->SetSize({900, 300});
    auto* pager = window->Attach<PageScrollView>();
    pager->IsAutoScroll = true;
    pager->onPageChange = Unowned([&](int page) { heard.push_back(page); });
    Run(13);
    Drag({-30, 0}), Run(1);
    EXPECT_THAT(heard, ElementsAre(1, 2, 1, 0, 1));
    EXPECT_NEAR(scroll->HorizontalPosition(), 0.5f, 1e-4);
}

TEST_F(ListsTest, TheLightPagerIgnoresAShortDrag) {
    scroll->settings = {.horizontal = true, .vertical = false};
    content->SetSize({1500, 300});
    auto* pager = window->Attach<UIPageable>();
    pager->DelegatePageChanged = Unowned([&](int page) { heard.push_back(page); });
    pager->Init(*scroll, 5, 2), Frame();
    for (float length : {50.f, 120.f}) Drag({-length, 0}), Run(0.2);
    EXPECT_THAT(heard, ElementsAre(2, 3));
    EXPECT_NEAR(scroll->HorizontalPosition(), 0.75f, 1e-4);
}

TEST_F(ListsTest, AChildOffScreenIsHiddenUnlessForced) {
    Node* child = Node::Create("RenderNode", window);
    auto* culling = window->Attach<UIRenderVisible>();
    Run(0.1);
    EXPECT_TRUE(child->IsActive());
    window->SetAnchoredPosition({2000, 0}), Frame();
    EXPECT_FALSE(child->IsActive());
    culling->ForceActive(), Run(4.9);
    EXPECT_TRUE(child->IsActive());
    Run(0.3);
    EXPECT_FALSE(child->IsActive());
}

TEST_F(ListsTest, PlaceholdersShareChildrenAndSkipDestroyedOnes) {
    Node *first = Node::Create("First", canvas), *second = Node::Create("Second", canvas);
    for (Node* place : {first, second}) place->Attach<UIReuseable>()->Init(*cell, {-1, -1, 2, 2}, [](Node&) {});
    second->SetPosition({5, 0}), Run(0.2);
    Node* child = first->Child(0);
    first->SetPosition({5, 0}), second->SetPosition({}), Run(0.1);
    EXPECT_EQ(child->Parent(), second);
    second->SetPosition({5, 0}), Run(0.1);
    second->DestroyNow();
    first->SetPosition({}), Run(0.1);
    EXPECT_EQ(first->ChildCount(), 1);
}

TEST_F(ListsTest, AnUprightPagerBeginsAtTheTop) {
    for (int i = 0; i < 3; ++i) Node::Create("Page", content);
    content->SetSize({300, 900});
    auto* pager = window->Attach<PageScrollView>();
    pager->pageScrollType = PageScrollType::Vertical;
    Frame();
    pager->ScrollPage(2), Run(0.4);
    EXPECT_NEAR(scroll->ContentPosition().y, 600, 0.01);
    pager->ScrollPageImmediately(1);
    EXPECT_EQ(pager->CaculateMinDistancePage(), 1);
    Run(0.4);
    pager->ScrollPageImmediately(5), Run(0.4);
    EXPECT_NEAR(scroll->ContentPosition().y, 300, 0.01);
}

}

}
