#include "debug/player/SimplePlayer.h"

#include <algorithm>

#include "framework/Registry.h"
#include "ui/WindowTest.h"

using namespace Game;

namespace {

struct PlainWindow : Window<> {};

constexpr std::string_view board = UINameConst::UIMsgBox, popUp = UINameConst::UIPopupRateUs;

class SimplePlayerTest : public WindowTest {
protected:
    SimplePlayerTest() {
        Feature& feature = Feature::Create("Test");
        feature.Window<PlainWindow>(board);
        feature.Window<PlainWindow>(popUp);
        feature.Add(StayingWindow{board});
        feature.Add(PlayerHabit{"merges", board, 30, Do<'m'>});
        feature.Add(PlayerHabit{"orders", board, 10, Do<'o'>});
        ui.OpenWindow(board);
    }
    ~SimplePlayerTest() override { done.clear(); }

    // Notes what the habit does, and a choice that it makes.
    template <char Deed>
    static bool Do(SimplePlayer& player) {
        EXPECT_FALSE(UIManager::Instance().GetOpenedWindowByPath(popUp)) << "it lies above the board";
        done += {Deed, static_cast<char>('0' + player.dice.Int(0, 10))};
        return true;
    }
    static std::string PlayTwoMinutes() {
        done.clear();
        Random::Shared().Seed(1);
        SimplePlayer({.watch = [] { Frame(); }}).Play(120);
        return done;
    }

    static inline std::string done;
};

TEST_F(SimplePlayerTest, ANewHabitWithoutAnythingToDoLeavesAllOthersAsTheyWere) {
    const std::string before = PlayTwoMinutes();
    const auto merges = std::ranges::count(before, 'm'), orders = std::ranges::count(before, 'o');
    EXPECT_GT(merges, 2 * orders);
    EXPECT_LT(merges, 4 * orders);
    Registry<PlayerHabit>::Add({"barrels filled", board, 50, [](SimplePlayer& player) {
                                    player.dice.Int(0, 10);
                                    return false;
                                }});
    EXPECT_EQ(PlayTwoMinutes(), before);
}

TEST_F(SimplePlayerTest, LeavesAWindowThatHasOpenedWhileAHabitLookedForSomethingToDo) {
    Registry<PlayerHabit>::Add({"long searches", board, 100, [](SimplePlayer& player) {
                                    player.Wait(1);
                                    UIManager::Instance().OpenWindow(popUp);
                                    return false;
                                }});
    EXPECT_NE(PlayTwoMinutes(), "");
}

}
