#include "events/kit/views/ProgressBar.h"

#include "GameTest.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

using namespace Game;

namespace {

class ProgressBarTest : public GameTest {};

// Each tap moves the bar of an event. The next tool costs more than the last.
TEST_F(ProgressBarTest, AFullBarBeginsAgainUnderFastFingers) {
    StartGame();
    Node& fill = *Node::Create("Fill");
    fill.Attach<Image>();
    auto& numbers = *Node::Create("Text", &fill)->Attach<Platform::Text>();
    auto& bar = *fill.Attach<ProgressBar>();
    bar.MoveTo({0, 5});
    EXPECT_EQ(numbers.GetText(), "0/5") << "a new bar was full";
    bar.Show({4, 5});
    for (int energy = 0; energy < 5; ++energy) {
        bar.MoveTo({energy, 10});
        Run(0.15);
    }
    EXPECT_THAT(numbers.GetText(), testing::EndsWith("/10"));
    bar.Show({7100, 600});
    EXPECT_EQ(numbers.GetText(), "600/600") << "the rest counts for the next prize";
    fill.Destroy();
}

}
