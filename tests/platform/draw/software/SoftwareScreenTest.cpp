// Small pictures, pixel by pixel.
#include "platform/draw/software/SoftwareScreen.h"

#include <gtest/gtest.h>

#include "platform/draw/Pictures.h"

using namespace Platform;

namespace {

// Enough for grey pixels, whose channels are all the same.
int Red8(uint32_t pixel) {
    return pixel & 255;
}

}

TEST(SoftwareScreen, SpritesStandUprightFromTheLowerLeftCorner) {
    DrawList list;
    // A texture's rows start at the top, while y in the list grows upwards. So red, the first
    // pixel, must appear at the upper left.
    list.AddSprite(MakeSprite(MakeTexture(2, 2, {Red, Green, Blue, White})), {1, 0, 2, 2});
    EXPECT_EQ(Show(list, 4, 3), "....\n.RG.\n.BW.\n");

    list.Clear();
    // x becomes 4 - x. The sprite from 1 to 3 lands on the same columns, with its sides swapped.
    list.SetPlacement({-1, 0, 0, 1, 4, 0});  // mirrored
    list.AddSprite(MakeSprite(MakeTexture(2, 2, {Red, Green, Blue, White})), {1, 0, 2, 2});
    EXPECT_EQ(Show(list, 4, 3), "....\n.GR.\n.WB.\n");
}

TEST(SoftwareScreen, NestedClipsCutAndMayLeaveNothing) {
    DrawList list;
    list.PushClip({1, 1, 3, 3});
    // Together with the first clip this leaves x from 1 to 3 and y from 1 to 2, the two white
    // pixels.
    list.PushClip({0, 0, 3, 2});
    list.AddRect({0, 0, 9, 9}, {});
    // Has nothing in common with the clips around it, so the red rectangle must vanish.
    list.PushClip({5, 5, 1, 1});
    list.AddRect({0, 0, 9, 9}, {1, 0, 0});
    list.PopClip();
    list.PopClip();
    // The first clip still holds after two pops and leaves one pixel of the green rectangle, at
    // (3, 3).
    list.AddRect({3, 3, 9, 9}, {0, 1, 0});
    EXPECT_EQ(Show(list, 5, 5), ".....\n...G.\n.....\n.WW..\n.....\n");
}

TEST(SoftwareScreen, BordersKeepTheirSizeAndTheMiddleStretches) {
    // A 4x4 picture: red frame, white corners, green middle.
    Sprite sprite = MakeSprite(MakeTexture(
        4, 4, {White, Red, Red, White, Red, Green, Green, Red, Red, Green, Green, Red, White, Red, Red, White}));
    sprite.border = {1, 1, 1, 1};
    DrawList list;
    // The corners stay at one pixel, while the green middle grows from 2 x 2 to 6 x 3.
    list.AddSprite(sprite, {0, 0, 8, 5});
    SoftwareScreen screen(8, 5);
    screen.Draw(list);
    EXPECT_EQ(screen.PixelAt(0, 0), White);
    EXPECT_EQ(screen.PixelAt(7, 4), White);
    EXPECT_EQ(screen.PixelAt(4, 0), Red);
    EXPECT_EQ(screen.PixelAt(0, 2), Red);
    EXPECT_EQ(screen.PixelAt(4, 2), Green);

    // Less room than the borders need: they share it, nothing turns inside out.
    list.Clear();
    // One pixel wide where the two borders want two. The sprite after it has no size at all and
    // must simply draw nothing.
    list.AddSprite(sprite, {1, 0, 1, 5});
    list.AddSprite(sprite, {3, 0, 0, 0});
    screen.Clear();
    screen.Draw(list);
    EXPECT_EQ(screen.PixelAt(0, 2), Black);
    EXPECT_NE(screen.PixelAt(1, 2), Black);
    EXPECT_EQ(screen.PixelAt(2, 2), Black);

    // A sliver between them would show as a line, so they meet: two columns of three parts.
    list.Clear();
    // Borders of 3.95 on both sides take 7.9 of the 8 units across and leave 0.1. Upwards there is
    // room for a middle, so there are 2 * 3 parts with 6 indices each.
    list.AddSprite(sprite, {0, 0, 8, 20}, {}, Blend::Normal, 3.95f);
    EXPECT_EQ(list.Indices().size(), 6 * 6);
}

TEST(SoftwareScreen, AFramesSqueezedMiddleStaysAsSharpAsItsCorners) {
    // A 4x64 picture with a red line down its left side.
    std::vector<uint32_t> pixels(4 * 64, White);
    for (int row = 0; row < 64; ++row) pixels[row * 4] = Red;
    Sprite sprite = MakeSprite(MakeTexture(4, 64, pixels));
    sprite.border = {.top = 8, .bottom = 8};
    DrawList list;
    // The borders keep 16 of the 22 rows, so the 48 rows between them are squeezed into 6. A copy
    // small enough for that would mix the red line with the white beside it, though the width is
    // not squeezed at all.
    list.AddSprite(sprite, {0, 0, 4, 22});
    SoftwareScreen screen(4, 22);
    screen.Draw(list);
    for (int row = 0; row < 22; ++row) {
        EXPECT_EQ(screen.PixelAt(0, row), Red) << row;
        EXPECT_EQ(screen.PixelAt(1, row), White) << row;
    }
}

TEST(SoftwareScreen, ColoursBlendByTheirAlpha) {
    DrawList list;
    list.SetTint({1, 1, 1, 0.5f});
    list.AddRect({0, 0, 1, 1}, {1, 0, 0});
    // Without a texture the quad is plain colour. The tint halves its alpha, just as for the
    // rectangle.
    list.AddQuad(nullptr, {1, 0, 1, 1}, {}, {1, 0, 0}, Blend::Add);
    SoftwareScreen screen(2, 1);
    screen.Clear({0.2f, 0.4f, 0.6f});
    screen.Draw(list);
    // The ground is 51, 102, 153 in red, green and blue. Half of it with half red gives 153, 51,
    // 76; adding half red gives 179, 102, 153.
    EXPECT_EQ(screen.PixelAt(0, 0), 0xFF4C3399u);  // half of the ground, half red
    EXPECT_EQ(screen.PixelAt(1, 0), 0xFF9966B3u);  // ground plus half red
}

TEST(SoftwareScreen, TurnedShapesHaveSmoothEdgesAndNoSeams) {
    // A turned sprite with borders consists of nine parts; together they cover what one plain square covers.
    Sprite sprite = MakeSprite(MakeTexture(1, 1, {White}));
    sprite.size = {10, 10};
    DrawList whole, parts;
    float s = std::sin(0.5f), c = std::cos(0.5f);
    for (DrawList* list : {&whole, &parts}) {
        list->SetPlacement({c, s, -s, c, 20, 20});
        list->AddSprite(sprite, {-10, -10, 20, 20});
        // Set after the sprite was added, so the first list gets it plain and only the second in
        // nine parts.
        sprite.border = {3, 3, 3, 3};
    }
    SoftwareScreen a(40, 40), b(40, 40);
    a.Draw(whole);
    b.Draw(parts);
    double sum = 0;
    int between = 0;
    for (int i = 0; i < 1600; ++i) {
        int grey = Red8(a.Pixels()[i]);
        // A seam would show as a darker pixel in the picture made of parts.
        EXPECT_NEAR(grey, Red8(b.Pixels()[i]), 2) << i % 40 << ", " << i / 40;
        sum += grey / 255.0;
        between += grey > 10 && grey < 245;
    }
    // Partly covered pixels count by their share, so the sum is the area of the square, 20 * 20.
    EXPECT_NEAR(sum, 400, 3);
    // The edges are 80 long together. Hard edges would leave hardly any grey pixels.
    EXPECT_GT(between, 50);
}

TEST(SoftwareScreen, PicturesShownSmallAreAveraged) {
    std::vector<uint32_t> checks(64 * 64);
    // Adding the row number shifts each row by one, which makes a chessboard.
    for (int i = 0; i < 64 * 64; ++i) checks[i] = (i + i / 64) % 2 ? White : Black;
    DrawList list;
    list.AddSprite(MakeSprite(MakeTexture(64, 64, checks)), {0, 0, 9, 9});
    SoftwareScreen screen(9, 9);
    screen.Draw(list);
    // One pixel on the screen stands for about 7 x 7 of the texture. Picking single ones would
    // give black or white instead of the middle.
    for (uint32_t pixel : screen.Pixels()) EXPECT_NEAR(Red8(pixel), 128, 2);
}

TEST(SoftwareScreen, RewrittenPartsShowAtEverySize) {
    TexturePtr texture = MakeTexture(16, 16, std::vector<uint32_t>(256, Black));
    DrawList list;
    list.AddSprite(MakeSprite(texture), {0, 0, 4, 4});
    // Drawn before the change too, so that a smaller copy made for this size would be out of date
    // if Write did not renew it.
    EXPECT_EQ(Show(list, 4, 4), "....\n....\n....\n....\n");
    std::vector<uint32_t> patch(64, Red);
    texture->Write(12, -4, 8, 8, reinterpret_cast<uint8_t*>(patch.data()));  // hangs over the upper right corner
    // Of the 8 x 8 patch 4 x 4 pixels lie inside the texture, which is one pixel at a quarter of
    // the size.
    EXPECT_EQ(Show(list, 4, 4), "...R\n....\n....\n....\n");
}

TEST(SoftwareScreen, PiesGrowFromTwelve) {
    Sprite sprite = MakeSprite(MakeTexture(1, 1, {Red}));
    struct Case {
        float share;
        bool clockwise;
        const char* picture;
    };
    // A quarter clockwise fills the upper right, counterclockwise the upper left. A share of 2
    // counts as a full pie.
    for (const Case& c : {Case{0, true, "....\n....\n....\n....\n"}, Case{0.25f, true, "..RR\n..RR\n....\n....\n"},
                          Case{0.25f, false, "RR..\nRR..\n....\n....\n"}, Case{0.75f, true, "..RR\n..RR\nRRRR\nRRRR\n"},
                          Case{2, true, "RRRR\nRRRR\nRRRR\nRRRR\n"}}) {
        DrawList list;
        list.AddPie(sprite, {0, 0, 4, 4}, c.share, c.clockwise);
        EXPECT_EQ(Show(list, 4, 4), c.picture) << c.share;
    }
}

TEST(DrawList, NeighboursOfOneTextureAreOneCall) {
    TexturePtr a = MakeTexture(1, 1, {Red}), b = MakeTexture(1, 1, {Blue});
    DrawList list;
    list.AddSprite(MakeSprite(a), {0, 0, 1, 1});
    list.AddSprite(MakeSprite(a), {1, 0, 1, 1});
    // Would split the row into three calls if it were kept, as it has another texture.
    list.AddSprite(MakeSprite(b), {2, 0, 1, 1}, {1, 1, 1, 0});  // clear: costs nothing
    list.AddSprite(MakeSprite(a), {2, 0, 1, 1});
    EXPECT_EQ(list.Calls().size(), 1u);
    list.PushClip({0, 0, 2, 2});
    list.AddSprite(MakeSprite(b), {5, 0, 1, 1});  // outside
    EXPECT_EQ(list.Calls().size(), 1u);
    // The same texture as before, but the clip makes it a call of its own. The sprite after the
    // pop is the third.
    list.AddSprite(MakeSprite(a), {0, 0, 1, 1});
    list.PopClip();
    list.AddSprite(MakeSprite(b), {0, 0, 1, 1});
    EXPECT_EQ(list.Calls().size(), 3u);
}

TEST(DrawList, GatheredCallsShowTheSamePicture) {
    // Rows of cards, each with an icon and a mark on it; some touch their neighbours.
    TexturePtr cards = MakeTexture(1, 1, {Red}), icons = MakeTexture(1, 1, {Green});
    DrawList list;
    for (int i = 0; i < 12; ++i) {
        list.SetTint({1, 1, 1, 0.6f});
        // Cards are 10 high, and some rows begin at 9 or 18 instead of 12 or 24, so these cards
        // overlap the ones above. As the cards are partly clear, a wrong order would change the
        // colours there.
        Vec2 corner{float(i % 4) * 12, float(i / 4) * (i % 3 ? 12.f : 9.f)};
        list.AddSprite(MakeSprite(cards), {corner.x, corner.y, 10, 10});
        list.SetTint({});
        list.AddSprite(MakeSprite(icons), {corner.x + 2, corner.y + 2, 6, 6});
        list.SetTint({0.5f, 0.5f, 0.5f});
        list.AddSprite(MakeSprite(cards), {corner.x + 5, corner.y + 5, 3, 3});
    }
    SoftwareScreen before(48, 36), after(48, 36);
    before.Draw(list);
    // The texture changes with each sprite, so 12 cards make 3 calls each.
    EXPECT_EQ(list.Calls().size(), 36u);
    list.Batch();
    after.Draw(list);
    // Calls may be gathered only where the order cannot be seen, so the pixels must be equal
    // without any tolerance.
    EXPECT_EQ(before.Pixels(), after.Pixels());
    EXPECT_LE(list.Calls().size(), 9u);
}

TEST(SoftwareScreen, UpdateNoticesChangesThatMoveNoCorner) {
    SoftwareScreen screen(100, 70);
    TexturePtr texture = MakeTexture(4, 4, std::vector<uint32_t>(16, Red));
    Color background{0, 0, 1};
    Blend blend = Blend::Normal;
    Rect clip{0, 0, 100, 70};
    bool isRectInFront = false;
    // Draws the same list twice, once on a new screen and once through Update on the old one. They
    // must agree, so an area that Update overlooks shows at once. Returns whether Update painted
    // anything.
    auto update = [&] {
        DrawList list;
        list.PushClip(clip);
        if (!isRectInFront) list.AddRect({30, 20, 20, 20}, {0, 1, 0});
        list.AddSprite(MakeSprite(texture), {20, 10, 21, 21}, {}, blend);
        if (isRectInFront) list.AddRect({30, 20, 20, 20}, {0, 1, 0});
        SoftwareScreen whole(100, 70);
        whole.Clear(background);
        whole.Draw(list);
        bool hasPainted = !screen.Update(list, background).empty();
        EXPECT_EQ(screen.Pixels(), whole.Pixels());
        return hasPainted;
    };
    // Each change alters the picture or the screen while the corners of the shapes stay in place.
    // The second one lets go of the old texture first, so the new one may get the same address,
    // and comparing pointers would not be enough. The last one changes the screen behind the back
    // of the list that Update knows.
    const std::function<void()> changes[] = {
        [&] { texture->Write(1, 1, 1, 1, reinterpret_cast<const uint8_t*>(&White)); },
        [&] { texture = nullptr, texture = MakeTexture(4, 4, std::vector<uint32_t>(16, 0x80004080)); },
        [&] { blend = Blend::Add; },
        [&] { clip.x = 25; },
        [&] { isRectInFront = true; },
        [&] {
            background = {1, 1, 0};
        },
        [&] { screen.Clear(); },
    };
    update();
    for (const auto& change : changes) {
        change();
        EXPECT_TRUE(update());
        // Not judged, so this call may still paint something. After it, the same list must paint
        // nothing.
        update();
        EXPECT_FALSE(update());
    }
}
