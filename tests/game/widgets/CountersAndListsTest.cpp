#include "GameTest.h"
#include "game/economy/RewardLists.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/ComponentSubject.h"
#include "services/view/Counters.h"
#include "services/view/ServerCountDown.h"
#include "ui/dialogs/Global.h"

using namespace Game;

namespace {

using CountersAndListsTest = SceneTest;

TEST_F(CountersAndListsTest, CountersEndOnTheirValueEvenWithoutTime) {
    Text* text = Node::Create("score", &root)->Attach<Text>();
    int ends = 0;
    Start(text, CommonUtils::DoNumberJump(text, 0, 10, 1, {.prefix = "x", .action = Unowned([&] { ++ends; })}));
    for (int step = 0; step < 15; ++step) Frame(0.034);
    EXPECT_EQ(text->GetText(), "x5");
    for (int step = 0; step < 15; ++step) Frame(0.034);
    EXPECT_EQ(text->GetText(), "x10");
    EXPECT_EQ(ends, 0);
    Frame(0.034);
    EXPECT_EQ(ends, 1);

    Slider* bar = Node::Create("bar", &root)->Attach<Slider>();
    Start(bar, CommonUtils::DoProgressJump(bar, 0, 0.7f, 0.01f, Unowned([&] { ++ends; })));
    EXPECT_EQ(bar->Value(), 0.7f);
    EXPECT_EQ(ends, 2);
    CommonUtils::DoTextAnim(*text, 3, 90, 0.2f);
    Frame(0.2), Frame(0.2);
    EXPECT_EQ(text->GetText(), "90");
}

TEST_F(CountersAndListsTest, ARewardTextKeepsItsGoodEntries) {
    std::string found;
    for (ResData reward : CommonUtils::FormatReward(CommonUtils::RewardStringToData("102,1;101,8,5;-1,3;7;x,2;102,10")))
        found += Format("{0}:{1} ", reward.id, reward.count);
    EXPECT_EQ(found, "102:10 101:5 ");
    EXPECT_EQ(Errors(), 1u);
}

TEST_F(CountersAndListsTest, EachNodeHasItsOwnBus) {
    Node *one = Node::Create("one", &root), *other = Node::Create("other", &root);
    int sum = 0;
    EXPECT_FALSE(SceneObjectSubject::Trigger(one, 1));
    one->Attach<ComponentSubject>(), other->Attach<ComponentSubject>();
    SceneObjectSubject::Subscribe<int>(one, {one, [&](const int& number) { sum += number; }});
    SceneObjectSubject::Trigger(one, 2), SceneObjectSubject::Trigger(other, 4), SceneObjectSubject::Trigger(one, 8.0);
    EXPECT_EQ(sum, 2);
}

}
