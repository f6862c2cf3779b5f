// A window shows what the screen in memory shows, whatever draws it.
#include "platform/draw/WindowScreen.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "platform/core/Threads.h"
#include "platform/draw/Pictures.h"
#include "platform/input/DesktopInput.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/InputField.h"

using namespace Platform;

namespace {

// Runs each test with two SDL video drivers. The window may have a renderer or just a surface, and
// the tests ask SDL which it is where that matters.
class WindowScreenTest : public testing::TestWithParam<const char*> {
protected:
    void SetUp() override {
        // SDL reads the hints when video starts and the renderer is made, so they must be set
        // before Open.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, GetParam());
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");  // also a computed one
        screen = WindowScreen::Open("test", 64, 48, false);
        // Only the offscreen driver may be missing its graphics. If the dummy driver opens no
        // window, the test fails.
        if (!screen && std::string_view(GetParam()) == "offscreen")
            GTEST_SKIP() << "no graphics card, not even a computed one";
        ASSERT_TRUE(screen);
    }
    void TearDown() override {
        // The window must be gone before video ends. Ending video lets the next test start it with
        // another driver.
        screen.reset();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    std::vector<uint32_t> ReadPixels() {
        std::vector<uint32_t> pixels(64 * 48);
        if (SDL_Renderer* renderer = SDL_GetRenderer(screen->Window())) {
            // Null stands for the whole window, in case drawing has left a smaller viewport.
            SDL_RenderSetViewport(renderer, nullptr);
            EXPECT_EQ(SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.data(), 64 * 4), 0);
        } else {
            // The surface has a format of its own, so it is converted to the byte order that the
            // other branch reads.
            SDL_Surface* surface = SDL_GetWindowSurface(screen->Window());
            SDL_ConvertPixels(64, 48, surface->format->format, surface->pixels, surface->pitch, SDL_PIXELFORMAT_RGBA32,
                              pixels.data(), 64 * 4);
        }
        return pixels;
    }
    // Draws the list on a SoftwareScreen and in the window over the same ground. Red, green and
    // blue may differ by 3 of 255, as a card rounds in its own way; alpha is not compared.
    void ExpectSame(const DrawList& list) {
        SoftwareScreen expected(64, 48);
        expected.Clear({0.2f, 0.4f, 0.6f});
        expected.Draw(list);
        screen->Show(list, {0.2f, 0.4f, 0.6f});
        std::vector<uint32_t> pixels = ReadPixels();
        for (int i = 0; i < 64 * 48; ++i)
            for (int shift : {0, 8, 16})
                ASSERT_NEAR(pixels[i] >> shift & 255, expected.Pixels()[i] >> shift & 255, 3)
                    << i % 64 << ", " << i / 64;
    }
    std::unique_ptr<WindowScreen> screen;
};

}

TEST_P(WindowScreenTest, ShowsSpritesClipsAndChangedTextures) {
    std::vector<uint32_t> pixels(32 * 32);
    // 256 pixels are 8 rows of 32, so stripes of half clear and solid colour alternate.
    for (uint32_t i = 0; i < pixels.size(); ++i) pixels[i] = i / 256 % 2 ? Red : 0x80004080;
    TexturePtr texture = MakeTexture(32, 32, pixels);
    Sprite sprite = MakeSprite(texture);
    DrawList list;
    list.AddSprite(sprite, {2, 2, 32, 32});
    list.AddSprite(sprite, {40, 2, 8, 8}, {1, 1, 1, 0.5f});  // small: from a smaller copy
    list.AddSprite(sprite, {40, 20, 16, 16}, {}, Blend::Add);
    list.AddRect({50.5f, 4.5f, 5, 9}, {0, 0, 1});  // edges right through pixels
    list.PushClip({10, 36, 20, 8});
    list.AddRect({0, 0, 64, 48}, {1, 1, 0});
    ExpectSame(list);

    std::vector<uint32_t> patch(16, White);
    // The window has shown the texture already, so a copy made for it must take over the new
    // pixels. The patches lie apart, and the last one reaches the edge: 28 + 4 = 32.
    for (int at : {0, 12, 28}) texture->Write(at, at, 4, 4, reinterpret_cast<uint8_t*>(patch.data()));
    ExpectSame(list);
}

TEST_P(WindowScreenTest, DrawsTheMarginsOncePerSize) {
    int drawn = 0;
    screen->SetMargins([&drawn](DrawList& list, Vec2 size) {
        ++drawn;
        list.AddRect({0, 0, size.x, size.y}, {1, 0, 0});
    });
    screen->FollowSize(0.5f);
    DrawList game;
    game.AddRect({0, 0, 24, 48}, {0, 0, 1});
    for (int frame = 0; frame < 2; ++frame) {
        screen->Show(game, {0, 1, 0});
        const std::vector<uint32_t> pixels = ReadPixels();
        // The game is 48 * 0.5 = 24 pixels wide and begins at (64 - 24) / 2 = 20. Columns 8 and 56
        // lie in the margins, 32 in the game.
        const uint32_t left = pixels[64 * 20 + 8], middle = pixels[64 * 20 + 32], right = pixels[64 * 20 + 56];
        EXPECT_EQ(left & 0xFFFFFF, 0x0000FFu);
        EXPECT_EQ(middle & 0xFFFFFF, 0xFF0000u);
        EXPECT_EQ(right, left);
    }
    // One call serves both margins and both frames, so what it drew has to be kept.
    EXPECT_EQ(drawn, 1);
}

TEST_P(WindowScreenTest, DropsPixelsThatTheCardHasAndReadsThemAgain) {
    int made = 0;
    // Given a function instead of pixels, the texture can let them go and ask for them again. The
    // counter shows how often it did.
    auto texture = std::make_shared<Texture>("dropped", 32, 32, [&made] {
        std::vector<uint8_t> pixels(4 * 32 * 32, 255);
        // A row has 128 bytes, so red changes every 4 rows while the other channels stay full.
        for (size_t i = 0; i < pixels.size(); i += 4) pixels[i] = i / 512 % 2 ? 255 : 0;
        ++made;
        return pixels;
    });
    DrawList list, small;
    list.AddSprite(MakeSprite(texture), {2, 2, 32, 32});
    small.AddSprite(MakeSprite(texture), {2, 2, 8, 8});
    ExpectSame(list);
    // Enough pictures without a change for the pixels to be dropped once the card has its copy.
    for (int i = 0; i < 20; ++i) screen->Show(list);
    if (!SDL_GetRenderer(screen->Window())) {
        EXPECT_TRUE(texture->HasPixels()) << "there is no card that could keep them";
        return;
    }
    EXPECT_FALSE(texture->HasPixels());
    screen->Show(small);  // from the large copy, until a worker has read the pixels again
    // The pixels come back on another thread; without waiting, the count and the next picture
    // would depend on its speed.
    WaitForWorkers();
    EXPECT_EQ(made, 2);
    ExpectSame(small);

    for (int i = 0; i < 20; ++i) screen->Show(list);
    EXPECT_FALSE(texture->HasPixels());
    // Tells the window that the card has lost its textures. The pixels were dropped too, so they
    // have to be made a third time, and that one time must do for both screens.
    SDL_Event lost{.type = SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&lost);
    ExpectSame(list);
    EXPECT_EQ(made, 3);
}

TEST_P(WindowScreenTest, AWindowThatWasPutAwayStaysAway) {
    screen->Show({}, {});
    EXPECT_TRUE(SDL_GetWindowFlags(screen->Window()) & SDL_WINDOW_SHOWN);
    // The first Show has made the window visible. Later ones must not, or a window hidden by hand
    // would come back with the next frame.
    SDL_HideWindow(screen->Window());
    screen->Show({}, {});
    EXPECT_FALSE(SDL_GetWindowFlags(screen->Window()) & SDL_WINDOW_SHOWN);
}

TEST_P(WindowScreenTest, AWindowThatIsTooWideHasMargins) {
    screen->FollowSize(0.5f);
    EXPECT_EQ(Screen::Width(), 24);
    EXPECT_EQ(Screen::Height(), 48);
    DrawList list;
    // Reaches from -10 to 30 in a game that is 24 wide, so it would spill into both margins if it
    // were not cut.
    list.AddRect({-10, 0, 40, 48}, {1, 0, 0});
    screen->Show(list, {0, 0, 1});
    std::vector<uint32_t> pixels = ReadPixels();
    // Columns 20 to 43 belong to the game. Right beside them the margins have the blue of the
    // ground.
    for (int x : {19, 44}) EXPECT_EQ(pixels[64 * 20 + x], 0xFFFF0000) << x;
    for (int x : {20, 43}) EXPECT_EQ(pixels[64 * 20 + x], 0xFF0000FF) << x;

    SDL_Event press{};
    press.type = SDL_MOUSEBUTTONDOWN;
    press.button = {.type = SDL_MOUSEBUTTONDOWN,
                    .windowID = SDL_GetWindowID(screen->Window()),
                    .button = SDL_BUTTON_LEFT,
                    .x = 30,
                    .y = 8};
    DesktopInput().Take(press);
    Input::Step();
    Vec2 where;
    ASSERT_TRUE(Input::WentDown(&where));
    // The margin of 20 comes off x and y is turned to count from the bottom, both to the middle of
    // the pixel: 30 - 20 + 0.5 and 48 - 8 - 0.5.
    EXPECT_EQ(where, Vec2(10.5f, 39.5f));
    // Input is shared, so the press is ended before another test sees it.
    Input::Feed(0, TouchPhase::Ended, where);
    Input::Step();

    screen->FollowSize(0.51f);
    // 48 * 0.51 is 24.48. A width of 25 would leave 39 columns, which cannot be halved; 26 leaves
    // 19 on each side.
    EXPECT_EQ(Screen::Width(), 26) << "or one margin is wider than the other";
}

TEST_P(WindowScreenTest, PastesTheClipboardAsOneLine) {
    auto* field = Node::Create("field", &Node::Root())->Attach<InputField>();
    field->Select();
    // The tab in front and the line break at the end vanish, the one in the middle becomes a
    // space.
    SDL_SetClipboardText("\tnine ripe\napples\n");
    SDL_Event key{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_v, .mod = KMOD_LCTRL}}};
    DesktopInput().Take(key);
    Input::Step();
    EXPECT_EQ(field->Value(), "nine ripe apples");
    // The field hangs below the shared root, so it would outlive the test.
    field->GetNode().DestroyNow();
}

// The prefix is empty, and the driver's name ends the name of the test.
INSTANTIATE_TEST_SUITE_P(, WindowScreenTest, testing::Values("dummy", "offscreen"),
                         [](const auto& info) { return std::string(info.param); });

#ifdef __SANITIZE_ADDRESS__
// Keeps the graphics driver loaded. Once it is unloaded, the leak checker takes the driver's globals for lost memory.
extern "C" int dlclose(void*) noexcept {
    // Zero means success, so the caller goes on as if the library were gone.
    return 0;
}
#endif
