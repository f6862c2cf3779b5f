#include "platform/widgets/Image.h"

#include "platform/SceneTest.h"
#include "platform/draw/Pictures.h"

using namespace Platform;

namespace {

// A node whose rectangle covers a small screen from its lower left corner.
class ImageTest : public SceneTest {
protected:
    template <class T>
    T* Make(float width, float height) {
        Node* node = Node::Create("picture", &root);
        node->SetPivot({0, 0});
        node->SetSize({width, height});
        return node->Attach<T>();
    }
    static std::string Shown(Drawable& drawable, int width, int height) {
        DrawList list;
        drawable.Draw(list);
        return Show(list, width, height);
    }
    static SpritePtr Shared(TexturePtr texture) { return std::make_shared<Sprite>(MakeSprite(std::move(texture))); }
};

}

TEST_F(ImageTest, FillCutsThePictureWithoutSqueezingIt) {
    Image* image = Make<Image>(4, 2);
    image->SetSprite(Shared(MakeTexture(4, 2, {Red, Green, Blue, White, White, Blue, Green, Red})));
    struct Case {
        Image::Fill fill;
        float amount;
        const char* picture;
    };
    for (const Case& c :
         {Case{Image::Fill::None, 0.5f, "RGBW\nWBGR\n"}, Case{Image::Fill::Left, 0.5f, "RG..\nWB..\n"},
          Case{Image::Fill::Right, 0.25f, "...W\n...R\n"}, Case{Image::Fill::Bottom, 0.5f, "....\nWBGR\n"},
          Case{Image::Fill::Top, 0.5f, "RGBW\n....\n"}, Case{Image::Fill::Left, 0, "....\n....\n"},
          Case{Image::Fill::Left, 7, "RGBW\nWBGR\n"}, Case{Image::Fill::Left, NAN, "....\n....\n"},
          Case{Image::Fill::Clockwise, 0.5f, "..BW\n..GR\n"}}) {
        image->SetFill(c.fill, c.amount);
        EXPECT_EQ(Shown(*image, 4, 2), c.picture) << int(c.fill) << " " << c.amount;
    }
}

TEST_F(ImageTest, FilledBarsKeepTheirBorder) {
    auto bar = std::make_shared<Sprite>(MakeSprite(MakeTexture(3, 1, {Red, Green, Blue})));
    bar->border = {1, 1, 0, 0};
    Image* image = Make<Image>(8, 1);
    image->SetSprite(bar);
    EXPECT_EQ(Shown(*image, 1, 1), "R\n");
    for (auto [amount, last] : {std::pair{1.f, 7}, {0.5f, 3}, {0.125f, 0}}) {
        image->SetFill(Image::Fill::Left, amount);
        DrawList list;
        image->Draw(list);
        SoftwareScreen screen(8, 1);
        screen.Draw(list);
        EXPECT_EQ(screen.PixelAt(0, 0), Red);
        EXPECT_NE(screen.PixelAt(last, 0), Black);
        if (last < 7) {
            EXPECT_EQ(screen.PixelAt(last + 1, 0), Black);
        }
    }
}

TEST_F(ImageTest, ItIsAPlainRectangleUnlessItsPictureIsMissing) {
    Image* image = Make<Image>(2, 1);
    image->SetColor({1, 0, 0});
    EXPECT_EQ(Shown(*image, 3, 1), "RR.\n");
    image->drawsNothing = true;
    EXPECT_EQ(Shown(*image, 3, 1), "...\n");
    image->drawsNothing = false;
    image->SetSprite(nullptr);
    EXPECT_EQ(Shown(*image, 3, 1), "...\n");
    EXPECT_EQ(Shown(*Node::Copy(image->GetNode(), &root)->Get<Image>(), 3, 1), "...\n");
}

TEST_F(ImageTest, AspectIsKeptInTheMiddle) {
    Image* image = Make<Image>(4, 2);
    image->SetSprite(Shared(MakeTexture(1, 1, {Red})));
    image->keepsAspect = true;
    EXPECT_EQ(Shown(*image, 4, 2), ".RR.\n.RR.\n");
    image->SetNaturalSize();
    EXPECT_EQ(image->GetNode().Size(), (Vec2{1, 1}));
}

TEST_F(ImageTest, MaterialsChangeColoursAndShareTheResult) {
    SpritePtr sprite = Shared(MakeTexture(2, 1, {Green, 0x80000080}));  // red, half clear
    auto grey = std::make_shared<Material>();
    grey->saturation = 0;
    Image* image = Make<Image>(2, 1);
    image->SetSprite(sprite);
    image->SetMaterial(grey);
    DrawList list;
    image->Draw(list);
    image->Draw(list);
    Image* other = Make<Image>(2, 1);
    other->SetMaterial(std::make_shared<Material>(*grey));
    other->SetSprite(sprite);
    other->Draw(list);
    ASSERT_EQ(list.Calls().size(), 1u);
    const auto& pixels = list.Calls()[0].texture->Pixels();
    EXPECT_EQ(std::vector<int>(pixels.begin(), pixels.end()), (std::vector<int>{182, 182, 182, 255, 27, 27, 27, 128}));

    image->SetMaterial(nullptr);
    EXPECT_EQ(Shown(*image, 1, 1), "G\n");
    auto faded = std::make_shared<Material>();
    faded->alpha = 0;
    image->SetMaterial(faded);
    EXPECT_EQ(Shown(*image, 1, 1), ".\n");
    EXPECT_EQ(image->GetSprite(), sprite);
}

TEST_F(ImageTest, RawImagesShowAPartOfATexture) {
    RawImage* image = Make<RawImage>(2, 1);
    image->SetTexture(MakeTexture(2, 2, {Red, Red, Green, Blue}));
    image->SetPart({0, 0, 1, 0.5f});
    EXPECT_EQ(Shown(*image, 2, 1), "GB\n");
}
