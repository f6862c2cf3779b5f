#include "common/time/Delays.h"

#include "common/view/ScaleTweens.h"
#include "platform/SceneTest.h"
#include "platform/scene/Screen.h"

using namespace Game;

namespace {

class DelaysTest : public SceneTest {
protected:
    struct View : Component {};
    int calls = 0;
    Callback<> count = Unowned([this] { ++calls; });
    View* view = Node::Create("view", &root)->Attach<View>();
};

TEST_F(DelaysTest, SomeEndWithTheViewAndSomeDoNot) {
    Start(view, CommonUtils::DelayWork(1, count));
    Start(view, CommonUtils::DelayWork(1, {}));
    XUtility::WaitSeconds(1, count);
    view->GetNode().SetActive(false);
    Frame(0.9);
    EXPECT_EQ(calls, 0);
    Frame(0.2);
    EXPECT_EQ(calls, 1);
}

TEST_F(DelaysTest, NoDelayRunsInTheCall) {
    XUtility::WaitSeconds(0, count);
    XUtility::WaitFrames(0, count);
    Start(view, CommonUtils::DelayWorkFrame(0, count));
    EXPECT_EQ(calls, 3);
    Start(view, CommonUtils::DelayWorkFrame(2, count));
    Frame();
    EXPECT_EQ(calls, 3);
    Frame();
    EXPECT_EQ(calls, 4);
}

TEST_F(DelaysTest, PopUpsSwellToTheirSize) {
    Screen::SetSize(1536, 2048);
    Node& node = view->GetNode();
    CommonUtils::TweenOpen(node, true);
    EXPECT_EQ(node.LocalScale().x, 0);
    Frame();
    Frame(0.14);
    EXPECT_GT(node.LocalScale().x, 0.85f);
    Frame(0.2);
    EXPECT_EQ(node.LocalScale().x, 0.83f);
    CommonUtils::TweenClose(node, count);
    for (int i = 0; i < 20; ++i) Frame();
    EXPECT_EQ(calls, 1);
}

}
