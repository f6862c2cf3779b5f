#include "platform/views/ViewReader.h"

#include <gtest/gtest.h>

#include "platform/draw/Texture.h"
#include "platform/input/TouchShape.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/InputField.h"
#include "platform/widgets/ListView.h"
#include "platform/widgets/Text.h"
#include "platform/widgets/Toggle.h"

using namespace Platform;

namespace {

class ViewReaderTest : public testing::Test {
protected:
    ViewReaderTest() : reader(Sources()) {}

    static ViewSources Sources() {
        ViewSources sources;
        sources.sprite = [](const std::string& name) -> SpritePtr {
            auto sprite = std::make_shared<Sprite>();
            sprite->name = name;
            // The size an image takes when its element names none, as the corner image in the
            // first test does.
            sprite->size = {80, 40};
            return name == "unknown" ? nullptr : sprite;
        };
        sources.hasText = [](const std::string& key) { return key != "unknown"; };
        sources.animate = [](Node&, const std::string& name) { return name != "unknown"; };
        sources.attach = [](Node&, const std::string& name) { return name != "unknown"; };
        return sources;
    }
    // A view that covers a screen of 768 x 1366.
    Node& Read(std::string_view xml) {
        Node* root = reader.Read(xml, "Test/View.xml");
        root->SetParent(screen);
        return *root;
    }
    std::string Problems() const {
        std::string all;
        for (const ViewProblem& p : reader.Problems())
            all += p.file + ":" + std::to_string(p.line) + ": " + p.what + "\n";
        return all;
    }
    // The node's rectangle in its parent's coordinates. The screen's origin is its middle with y
    // upwards, so its edges lie at 384 to each side and 683 up and down.
    static Rect Box(const Node& node) {
        Rect own = node.LocalRect();
        Vec2 at = node.LocalPosition().XY();
        return {own.x + at.x, own.y + at.y, own.width, own.height};
    }
    void SetUp() override { screen->SetSize({768, 1366}); }
    void TearDown() override { screen->DestroyNow(); }

    Node* screen = Node::Create("Screen", &Node::Root());
    ViewReader reader;
};

TEST_F(ViewReaderTest, PlacesByEdgesAndStretches) {
    Node& view = Read(R"(<view>
        <image name="Corner" sprite="x" at="top-right -10 -20"/>
        <image name="Bar" sprite="x" size="*-32 50" at="bottom 0 8"/>
        <node name="Rest" fill="10 20 30 40"/>
        <node name="Group/Sub" size="10 10"/>
        <node name="Group/Other" size="10 10"/>
    </view>)");
    EXPECT_EQ(Problems(), "");
    // The right edge is 384 - 10 = 374, less the width of 80 gives 294. The top is 683 - 20 = 663,
    // less 40 gives 623.
    EXPECT_EQ(Box(*view.Find("Corner")), (Rect{294, 623, 80, 40}));
    // "*-32" is the parent's width less 32, 768 - 32 = 736, and the bottom edge is -683 + 8 =
    // -675.
    EXPECT_EQ(Box(*view.Find("Bar")), (Rect{-368, -675, 736, 50}));
    // The four numbers are left, top, right and bottom: the width is 768 - 10 - 30 = 728, the
    // height 1366 - 20 - 40 = 1306, and y begins at -683 + 40.
    EXPECT_EQ(Box(*view.Find("Rest")), (Rect{-374, -643, 728, 1306}));
    // Both paths name a parent that has no element. It is made once and shared; made anew for each
    // path, it would hold only one child.
    EXPECT_EQ(view.Find("Group")->ChildCount(), 2);
}

TEST_F(ViewReaderTest, TemplatesTakeParametersStylesAndChildren) {
    reader.ReadLibrary(R"(<library>
        <style name="big" letters="50"/>
        <style name="loud" style="big" color="#FF0000"/>
        <template name="Card" title="none"><image sprite="card"><text name="Title" text="{title}" style="loud"/><node name="Body"><slot/></node></image></template>
    </library>)",
                       "styles.xml");
    // Repeating counts n from 1 and fills it in everywhere, even in the child that goes into the
    // slot. The colour given here lands on the image at the template's root.
    Node& view = Read(
        R"(<view><Card name="Card{n}" title="Number {n}" repeat="2" at="top" color="#00FF00"><icon name="Own" sprite="a{n}"/></Card></view>)");
    EXPECT_EQ(Problems(), "");
    ASSERT_EQ(view.ChildCount(), 2);
    Node& second = *view.Find("Card2");
    EXPECT_EQ(second.Get<Image>()->GetColor(), Color::Hex(0x00FF00));
    EXPECT_EQ(second.Find("Title")->Get<Text>()->GetText(), "Number 2");
    // The size comes from "big" through "loud", which adds only the colour.
    EXPECT_EQ(second.Find("Title")->Get<Text>()->Style().size, 50);
    EXPECT_EQ(second.Find("Title")->Get<Text>()->GetColor(), Color::Hex(0xFF0000));
    EXPECT_EQ(second.Find("Body/Own")->Get<Image>()->GetSprite()->name, "a2");
}

TEST_F(ViewReaderTest, FaultsNameTheirLineAndLeaveSomethingToSee) {
    Node& view = Read(
        "<view>\n<image sprite=\"unknown\"/>\n<imagge/>\n<text colour=\"#FF0000\"/>\n<text key=\"unknown\" size=\"a "
        "b\"/>\n"
        "<image style=\"nobody\" color=\"red\" at=\"middle\"/>\n</view>");
    EXPECT_EQ(Problems(),
              "Test/View.xml:2: there is no sprite \"unknown\"\n"
              "Test/View.xml:3: there is no element <imagge>\n"
              "Test/View.xml:4: <text> has no \"colour\"\n"
              "Test/View.xml:5: there is no text \"unknown\"\n"
              "Test/View.xml:5: \"a\" is no size\n"
              "Test/View.xml:5: \"b\" is no size\n"
              "Test/View.xml:6: there is no style \"nobody\"\n"
              "Test/View.xml:6: \"red\" is no colour for color\n"
              "Test/View.xml:6: \"middle\" is no place: an anchor word, then x and y\n");
    // Each faulty element still leaves a node, so the places of its siblings do not shift.
    EXPECT_EQ(view.ChildCount(), 5);
    // The element with the unknown name became an image.
    EXPECT_TRUE(view.Child(1)->Get<Image>());

    reader.ClearProblems();
    reader.ReadLibrary("<library>\n<template name=\"Card\" title=\"\"><text key=\"{title}\"/></template>\n</library>",
                       "styles.xml");
    // The template is used twice with the same bad text, but the fault is told once: at its line
    // in the library, with the first use named behind it.
    Read("<view>\n<Card title=\"unknown\"/>\n<Card title=\"unknown\"/>\n</view>");
    EXPECT_EQ(Problems(), "styles.xml:2: there is no text \"unknown\" (used by Test/View.xml:2)\n");

    reader.ClearProblems();
    // The inner node is never closed. What was read up to there stays, and the broken markup
    // counts as one fault, not one for each tag.
    Node& broken = Read("<view>\n<node>\n</view>");
    EXPECT_TRUE(broken.ChildCount() > 0);
    EXPECT_EQ(reader.Problems().size(), 1u);
}

TEST_F(ViewReaderTest, ControlsFindTheirParts) {
    Node& view = Read(R"(<view>
        <toggle name="Tab1" one-of="yes"/>
        <toggle name="Tab2" one-of="yes" on="yes"><node name="On"/><node name="Off"/></toggle>
        <field name="Name" limit="4"><text name="Text"/><text name="Placeholder" text="Your name"/></field>
        <list name="Rows"><node name="Content"><node name="Row" size="* 40"/></node></list>
        <shape name="Pond" corners="-1 -1 1 -1 0 1"/>
        <field name="Empty"/>
    </view>)");
    EXPECT_EQ(Problems(), "Test/View.xml:7: a field needs a text named \"Text\"\n");
    auto* tab = view.Find("Tab2")->Get<Toggle>();
    // Toggles marked one-of under the same parent share a group, which can be reached from either
    // of them.
    EXPECT_EQ(view.Find("Tab1")->Get<Toggle>()->Group()->On(), tab);
    // Children called On and Off are taken as the marks, and only the one that fits the state is
    // active.
    EXPECT_FALSE(tab->GetNode().Find("Off")->IsActive());
    view.Find("Name")->Get<InputField>()->SetValue("Annabel");
    // The limit cuts "Annabel" to four letters, and a field with a value hides its placeholder.
    EXPECT_EQ(view.Find("Name/Text")->Get<Text>()->GetText(), "Anna");
    EXPECT_FALSE(view.Find("Name/Placeholder")->IsActive());
    view.Find("Rows")->Get<ListView>()->SetCount(100);
    // A hundred rows of the 40 given by the row in the view.
    EXPECT_EQ(view.Find("Rows/Content")->Size().y, 4000);
    EXPECT_EQ(view.Find("Pond")->Get<TouchShape>()->corners.size(), 3u);
}

TEST_F(ViewReaderTest, TemplatesThatUseEachOtherEnd) {
    // Each template contains the other, so unfolding them would never end by itself. The reader
    // has to break off and say so; the wording is left open here.
    reader.ReadLibrary(
        R"(<library><template name="A"><node><B/></node></template><template name="B"><A/></template></library>)",
        "styles.xml");
    Read("<view><A/></view>");
    EXPECT_FALSE(reader.Problems().empty());
}

}
