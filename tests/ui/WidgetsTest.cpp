#include "platform/scene/Screen.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"
#include "ui/TextFaults.h"
#include "ui/UseFaults.h"
#include "ui/WindowTest.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/RedDot.h"
#include "ui/windows/UIRoot.h"

using namespace Game;

namespace {

class WidgetsTest : public WindowTest {
protected:
    Node& view = *Node::Create("view", UIRoot::Instance().mUIRoot);
    Node& widget = *Node::Create("widget", &view);
    Text& label = *Node::Create("Label", &widget)->Attach<Text>();
};

TEST_F(WidgetsTest, AMissingChildIsLoggedOnceAndDoesNoHarm) {
    EXPECT_EQ(&label.Child<Text>(""), &label);
    EXPECT_EQ(&view.Child<Text>("widget/Label"), &label);
    EXPECT_EQ(Errors(), 0u);
    view.Child("wigdet").Child<Text>("Label").SetText("lost");
    EXPECT_EQ(Errors(), 1u);
    view.Child<Text>("widget").SetText("lost");
    EXPECT_EQ(Errors(), 2u);
    EXPECT_EQ(label.GetText(), "");
}

TEST_F(WidgetsTest, ACountdownEndsOnceAndAgainAfterAnExtension) {
    int64_t left = 61'500;
    int ends = 0;
    widget.Attach<Countdown>()->Run(Unowned([&] { return left; }), Unowned([&] { ++ends; }));
    EXPECT_EQ(label.GetText(), "00:01:01");
    left = 400;
    Frame();
    EXPECT_EQ(ends, 0);
    left = -5000;
    Run(0.1);
    EXPECT_EQ(label.GetText(), "00:00:00");
    EXPECT_EQ(ends, 1);

    view.SetActive(false);
    left = 2000;
    view.SetActive(true);
    EXPECT_EQ(label.GetText(), "00:00:02");
    Frame();
    left = 0;
    Frame();
    EXPECT_EQ(ends, 2);
}

TEST_F(WidgetsTest, AWatchingRedDotComesBackAfterItHidItself) {
    int count = 0;
    widget.Attach<RedDot>()->Watch(Unowned([&] { return count; }));
    EXPECT_FALSE(widget.IsActive());
    count = 100;
    Run(0.6);
    EXPECT_TRUE(widget.IsActive());
    EXPECT_EQ(label.GetText(), "99+");
}

TEST_F(WidgetsTest, TheTextCheckFindsEachKindOfFault) {
    const struct {
        const char *text, *fault;
        float x = 0;
    } cases[] = {
        {"Abholen", nullptr},
        {"UI_button_ok", "bare key"},
        {"Level {0}", "placeholder"},
        {"Donaudampfschifffahrtsgesellschaft", "middle of a word"},
        {"viel zu viele Worte in einer so kleinen Box am Weg", "taller"},
        {"Abholen", "leaves the screen", 370},
    };
    label.GetNode().SetSize({160, 34});
    for (const auto& [text, fault, x] : cases) {
        label.SetText(text);
        widget.SetAnchoredPosition({x, 0});
        if (fault)
            EXPECT_THAT(FindTextFaults(view), testing::ElementsAre(testing::HasSubstr(fault)));
        else
            EXPECT_THAT(FindTextFaults(view), testing::IsEmpty());
    }
}

TEST_F(WidgetsTest, TheUseCheckFindsEachKindOfFault) {
    auto expect = [&](const char* fault) {
        if (fault)
            EXPECT_THAT(FindUseFaults(view), testing::Contains(testing::HasSubstr(fault)));
        else
            EXPECT_THAT(FindUseFaults(view), testing::IsEmpty());
    };
    label.GetNode().SetSize({160, 34});
    label.SetText("Abholen");
    widget.Attach<Image>()->SetColor(Color::Hex(0x2B1A10));
    widget.Attach<Button>();
    expect("does nothing");
    widget.Get<Button>()->clicked.Add(Unowned([] {}));
    expect(nullptr);
    label.SetColor(Color::Hex(0x2B1A10));
    expect("cannot be seen");
    label.SetColor({});
    label.GetNode().SetLocalScale(0);
    expect("cannot be seen");
    label.GetNode().SetLocalScale(1);

    Node& cover = *Node::Create("cover", &view);
    cover.Attach<Image>();
    expect("widget lies below");
    expect("cannot be seen");
    cover.SetAnchoredPosition({0, 300});
    expect(nullptr);

    auto* scroll = view.Attach<ScrollView>();
    scroll->SetContent(&widget);
    scroll->settings.horizontal = false;
    Node::Copy(label.GetNode(), &widget)->SetAnchoredPosition({3000, 0});
    expect("only moves up and down");
}

TEST_F(WidgetsTest, TheInterfaceFillsTheCameraAtBothReferenceResolutions) {
    using Scaler = UIRoot::ECanvasScaler;
    for (auto [scaler, width] : {std::pair{Scaler::S1334_750, 750.f}, {Scaler::S1365_768, 768.f}}) {
        UIRoot::SwitchCanvasScaler(scaler);
        EXPECT_FLOAT_EQ(UIRoot::Instance().mRootCanvas->Size().x, width);
        EXPECT_NEAR(UIRoot::CameraPlanes().width * Screen::unitsPerWorldUnit, width, 0.01);
    }
}

}
