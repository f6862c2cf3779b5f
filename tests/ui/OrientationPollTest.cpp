#include "ui/windows/OrientationPoll.h"

#include "ui/WindowTest.h"

using namespace Game;

namespace {

using OrientationPollTest = WindowTest;

TEST_F(OrientationPollTest, AnnouncesTheFirstOrientationAndEachTurn) {
    std::vector<ScreenOrientation> heard;
    EventEnum::SCREEN_ORIENTATION_CHANGED.Listen(
        {&root, [&](ScreenOrientation orientation) { heard.push_back(orientation); }});
    RoutineHandle poll = StartShared(SetFullScreenIOS());
    Run(1.5);
    Screen::SetSize(1366, 768);
    Run(1.5);
    poll.Stop();
    EXPECT_THAT(heard, testing::ElementsAre(ScreenOrientation::Portrait, ScreenOrientation::Landscape));
}

}
