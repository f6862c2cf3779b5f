// Input as it can be asked for, and locks.
#include "platform/input/DesktopInput.h"
#include "platform/input/InputTest.h"
#include "platform/widgets/Control.h"

#include <SDL.h>

using namespace Platform;
using testing::ElementsAre;

using PolledInputTest = InputTest;

// All three events come before a single frame. If they were merged, code that polls once a frame
// would miss the tap.
TEST_F(PolledInputTest, AQuickTapIsSeenInTwoFrames) {
    Feed(TouchPhase::Began, {0, 0});
    Feed(TouchPhase::Moved, {10, 0});
    Feed(TouchPhase::Ended, {20, 0});
    Frame();
    Vec2 where;
    EXPECT_TRUE(Input::WentDown(&where));
    // Where the finger went down, not where it had got to by the end of the frame.
    EXPECT_EQ(where, ToScreen({0, 0}));
    Frame();
    EXPECT_FALSE(Input::WentDown());
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    // The move and the release add up to one delta.
    EXPECT_EQ(Input::Touches()[0].delta, Vec2(20, 0));
    Frame();
    EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(PolledInputTest, LocksCountAndEndWithTheirOwner) {
    Node* flight = Node::Create("flight", &root);
    // A copy shares the lock of its original, so "flight" is listed once although two objects hold
    // it.
    InputLock first(flight, "flight"), second = first, third(nullptr, "story");
    Input::SetOn(false);
    EXPECT_THAT(Input::LockReasons(), ElementsAre("flight", "story", "switched off"));
    // Ends the first lock for both of its holders, without a Release.
    flight->DestroyNow();
    third.Release();
    EXPECT_THAT(Input::LockReasons(), ElementsAre("switched off"));
    // What arrives under a lock is dropped and not kept for later.
    Input::FeedBack();
    Press({0, 0});
    EXPECT_FALSE(Input::BackPressed());
    EXPECT_FALSE(Input::WentDown());
    Input::SetOn(true);
    EXPECT_FALSE(Input::IsLocked());

    InputLock forgotten(nullptr, "forgotten");
    Input::SetOn(false);
    Input::ReleaseForgottenLocks();
    EXPECT_FALSE(Input::IsLocked());
    EXPECT_TRUE(Input::IsOn());
    // One warning for the forgotten lock and one for the input left switched off.
    EXPECT_EQ(Log::Entries(Log::Level::Warning).size(), 2u);
}

TEST_F(PolledInputTest, ATapThatLocksTheInputComesBeforeTheBackKeyOfItsFrame) {
    Input::FeedBack();
    Frame();
    EXPECT_TRUE(Input::BackPressed());
    const InputLock video(nullptr, "a video is on its way");
    // The same frame that answered yes above: the lock is looked at when the question is asked,
    // not when the key arrives.
    EXPECT_FALSE(Input::BackPressed()) << "it would close the window that the video pays for";
}

TEST_F(PolledInputTest, TypedTextGoesToTheControlPressedLast) {
    struct Field : Control {
        void OnTyped(const std::string& utf8) override { typed += utf8; }
        std::string typed;
    };
    auto* name = Add("name", canvas, {0, 0, 100, 100})->Attach<Field>();
    auto* mail = Add("mail", canvas, {0, 200, 100, 100})->Attach<Field>();
    // A tap runs two frames, so the selection is settled before the text is fed.
    Tap({50, 50});
    Input::FeedText("a");
    Frame();
    Tap({50, 250});
    Input::FeedText("b");
    Frame();
    EXPECT_EQ(Input::Selected(), &mail->GetNode());
    // A tap beside all controls deselects, and the "c" reaches nobody.
    Tap({-200, 0});
    Input::FeedText("c");
    Frame();
    EXPECT_EQ(name->typed + "," + mail->typed, "a,b");
    EXPECT_EQ(Input::Selected(), nullptr);
}

TEST_F(PolledInputTest, TheWindowsMouseAndKeysArriveInTheGame) {
    DesktopInput input;
    auto mouse = [&](uint32_t type, int x, int y) {
        SDL_Event event{};
        event.type = type;
        // SDL_Event is a union: only the member that belongs to the type may be filled in.
        if (type == SDL_MOUSEMOTION)
            event.motion.x = x, event.motion.y = y;
        else
            event.button.button = SDL_BUTTON_LEFT, event.button.x = x, event.button.y = y;
        input.Take(event);
    };
    auto key = [&](int code, bool again) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = code;
        event.key.repeat = again;
        input.Take(event);
    };
    mouse(SDL_MOUSEBUTTONDOWN, 100, 66);
    key(SDLK_ESCAPE, false);
    Frame();
    Vec2 where;
    ASSERT_TRUE(Input::WentDown(&where));
    // SDL counts y from above and the game from below: 1366 - 66 - 0.5 = 1299.5, the middle of the
    // pixel.
    EXPECT_EQ(where, Vec2(100.5f, 1299.5f)) << "y is counted from below";
    EXPECT_TRUE(Input::BackPressed());
    // A repeat of the key still held down, which must not count as another press.
    key(SDLK_ESCAPE, true);
    mouse(SDL_MOUSEMOTION, 110, 66);
    Frame();
    EXPECT_FALSE(Input::BackPressed()) << "once a press";
    EXPECT_EQ(Input::Touches()[0].delta, Vec2(10, 0));

    // The button is still down. Its release may go to another window, so the touch is cancelled
    // rather than ended.
    SDL_Event away{};
    away.type = SDL_WINDOWEVENT;
    away.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    input.Take(away);
    Frame();
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Cancelled);
}
