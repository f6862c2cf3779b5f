// Without a graphics card the window paints only what has changed. These tests play the real game through it.
#include <algorithm>
#include <optional>

#include "GameTest.h"
#include "debug/script/ScriptPlayer.h"
#include "platform/App.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/software/SoftwareScreen.h"
#include "platform/scene/Screen.h"

namespace {

class RepaintTest : public GameTest {
protected:
    static constexpr Platform::Color Background{0.2f, 0.1f, 0.2f};

    // Plays lines of a script and copies what Update reports into `window`. Every few frames that must be the same as
    // a whole new picture. Returns the share of the pixels that were painted.
    double PlayAndCompare(std::initializer_list<const char*> lines) {
        using namespace Platform;
        const int width = Screen::Width(), height = Screen::Height();
        if (!screen) screen.emplace(width, height), window.resize(size_t(width) * height);
        double painted = 0, all = 0;
        Game::ScriptPlayer player([&] {
            for (const Texture::Box& box : screen->Update(App::LastFrame(), Background))
                for (int y = box.top; y < box.bottom; ++y) {
                    std::copy_n(&screen->Pixels()[y * width + box.left], box.right - box.left,
                                &window[y * width + box.left]);
                    painted += box.right - box.left;
                }
            all += width * height;
            if (++frames % 4 != 0 || HasFailure()) return;
            SoftwareScreen whole(width, height);
            whole.Clear(Background);
            whole.Draw(App::LastFrame());
            auto at = std::ranges::mismatch(window, whole.Pixels()).in1 - window.begin();
            EXPECT_EQ(at, std::ssize(window)) << "frame " << frames << " at " << at % width << ", " << at / width;
        });
        for (const char* line : lines) player.Do(line);
        return painted / all;
    }

    std::optional<Platform::SoftwareScreen> screen;
    std::vector<uint32_t> window;
    int frames = 0;
};

}

TEST_F(RepaintTest, PaintingWhatChangedGivesTheWholePicture) {
    Platform::Screen::SetSize(315, 601);  // no multiple of a tile
    GoToBoard();
    PlayAndCompare({"option frame-rate 20", "option level 5", "run 1", "drag cell 30 31", "run 1", "tap cell 31",
                    "run 0.3", "tap cell 31", "option play 6", "option open Home/UIPopupSet", "run 1", "back",
                    "run 1"});
    PlayAndCompare({"option home", "run 2", "option world-mend 3", "run 1"});
    EXPECT_GT(frames, 200);
}

TEST_F(RepaintTest, ARestingBoardIsHardlyPainted) {
    Platform::Screen::SetSize(384, 683);
    GoToBoard();
    PlayAndCompare({"option frame-rate 20", "drag cell 30 31", "run 3"});
    EXPECT_LT(PlayAndCompare({"run 4"}), 0.1);
}
