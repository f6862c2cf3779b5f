#include "platform/animation/SkeletonView.h"
#include "platform/core/Format.h"
#include "platform/effects/Particles.h"
#include "platform/input/TouchShape.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/LayoutElement.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/scene/Node.h"
#include "platform/scene/RectMask.h"
#include "platform/views/FitScreen.h"
#include "platform/views/ViewElement.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/HoleMask.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/InputField.h"
#include "platform/widgets/ListView.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "platform/widgets/Toggle.h"

namespace Platform {

namespace {

template <class T>
T& Add(Node& node) {
    return static_cast<T&>(*node.AttachUncreated(TypeOf<T>()));
}

template <class T>
struct Word {
    const char* word;
    T meaning;
};

template <class T, size_t N>
T Choose(ViewElement& element, std::string_view name, const Word<T> (&words)[N], T fallback) {
    const std::string* value = element.Get(name);
    if (!value) return fallback;
    for (const Word<T>& w : words)
        if (*value == w.word) return w.meaning;
    element.Complain(Format("\"{0}\" is no value for {1}", *value, name));
    return fallback;
}

SpritePtr FindSprite(ViewElement& element, std::string_view name) {
    const std::string* sprite = element.Get(name);
    if (!sprite || sprite->empty()) return nullptr;
    SpritePtr found = element.build.sources.sprite(*sprite);
    if (!found) element.Complain(Format("there is no sprite \"{0}\"", *sprite));
    return found;
}

// --- Pictures --------------------------------------------------------------------------------------------------------

constexpr Word<Image::Fill> fillWords[] = {
    {"left", Image::Fill::Left},           {"right", Image::Fill::Right},
    {"bottom", Image::Fill::Bottom},       {"top", Image::Fill::Top},
    {"clockwise", Image::Fill::Clockwise}, {"counterclockwise", Image::Fill::Counterclockwise},
};

Vec2 MakePicture(ViewElement& element, Node& node) {
    Image& image = Add<Image>(node);
    image.SetSprite(FindSprite(element, "sprite"));
    image.SetColor(element.Colour("color"));
    image.catchesTouches = element.Flag("touch", true);
    image.keepsAspect = element.Flag("keeps-aspect");
    image.castsShadow = element.Flag("shadow");
    image.repeats = element.Flag("repeats");
    if (element.Has("border")) image.SetBorderScale(element.Number("border", 1));
    if (element.Has("grows"))
        image.SetFill(Choose(element, "grows", fillWords, Image::Fill::Left), element.Number("share", 1));
    return image.GetSprite() ? image.GetSprite()->size : Vec2{100, 100};
}

// An item or symbol. It keeps its aspect ratio, casts a small shadow and lets touches through.
Vec2 MakeIcon(ViewElement& element, Node& node) {
    element.Default("shadow", "yes");
    element.Default("keeps-aspect", "yes");
    element.Default("touch", "no");
    return MakePicture(element, node);
}

// A touch blocker: a plain rectangle in its colour, or invisible.
Vec2 MakeShield(ViewElement& element, Node& node) {
    Image& image = Add<Image>(node);
    image.drawsNothing = !element.Has("color");
    image.SetColor(element.Colour("color"));
    return {100, 100};
}

// --- Texts -----------------------------------------------------------------------------------------------------------

constexpr Word<Align> alignWords[] = {{"left", Align::Left}, {"center", Align::Center}, {"right", Align::Right}};
constexpr Word<AlignV> alignVWords[] = {{"top", AlignV::Top}, {"middle", AlignV::Middle}, {"bottom", AlignV::Bottom}};

Vec2 FillText(ViewElement& element, Text& text) {
    TextStyle style;
    style.font = element.Text("font", style.font);
    style.size = element.Number("letters", style.size);
    style.outline = element.Colour("outline", style.outline);
    style.characterSpacing = element.Number("spacing");
    style.lineSpacing = element.Number("line-spacing", 1);
    style.align = Choose(element, "align", alignWords, style.align);
    style.alignV = Choose(element, "align-v", alignVWords, style.alignV);
    style.wraps = element.Flag("wraps");
    style.shrinkTo = element.Number("shrink-to", style.shrinkTo);
    text.SetStyle(style);
    text.SetColor(element.Colour("color", Color::Hex(0x5B3A29)));
    // "&key." marks a text that is translated when its window is made. Templates pass on an empty key for none.
    std::string words = element.Text("text"), key = element.Text("key");
    if (!key.empty()) {
        if (!element.build.sources.hasText(key)) element.Complain(Format("there is no text \"{0}\"", key));
        words = "&key." + key;
    }
    text.SetText(words);
    return {0, style.size * 1.25f};
}

Vec2 MakeText(ViewElement& element, Node& node) {
    return FillText(element, Add<Text>(node));
}

Vec2 MakeRich(ViewElement& element, Node& node) {
    RichText& text = Add<RichText>(node);
    std::vector<SpritePtr> sprites;
    for (std::string list = element.Text("sprites"); std::string_view name : Words(list)) {
        sprites.push_back(element.build.sources.sprite(std::string(name)));
        if (!sprites.back()) element.Complain(Format("there is no sprite \"{0}\"", name));
    }
    text.SetSprites(std::move(sprites));
    return FillText(element, text);
}

// --- Things to operate --------------------------------------------------------------------------------------------

Vec2 MakeFace(ViewElement& element, Node& node) {
    return element.Has("sprite") ? MakePicture(element, node) : MakeShield(element, node);
}

Vec2 MakeButton(ViewElement& element, Node& node) {
    Vec2 natural = MakeFace(element, node);
    Button& button = Add<Button>(node);
    button.showsPress = element.Flag("shows-press", true);
    button.SetInteractable(!element.Flag("disabled"));
    return natural;
}

// A button with a text gets its label: in proportion to its height, in the middle of the face above the lip.
void FinishButton(ViewElement& element, Node& node) {
    element.Take("outline");
    if (!element.Has("text") && !element.Has("key")) return;
    constexpr float Share = 0.36f, Lip = 14, FullHeight = 84;
    float height = node.Size().y, lip = Lip * std::min(1.f, height / FullHeight);
    Node* label = Node::Create("Text", &node);
    RectPlacement place;
    place.anchorMin = {0, 0}, place.anchorMax = {1, 1};
    place.sizeDelta = {-height * 0.3f, -lip};
    place.anchoredPosition = {0, lip / 2};
    label->SetPlacement(place);
    element.Default("letters", std::to_string(std::round(height * Share)));
    if (element.Has("outline")) element.Override("color", "#FFFFFF");
    FillText(element, Add<Text>(*label));
}

constexpr Word<Node::Edge> edgeWords[] = {
    {"left", Node::Edge::Left},
    {"right", Node::Edge::Right},
    {"top", Node::Edge::Top},
    {"bottom", Node::Edge::Bottom},
};

constexpr Word<Slider::Direction> directionWords[] = {
    {"right", Slider::Direction::Right},
    {"left", Slider::Direction::Left},
    {"up", Slider::Direction::Up},
    {"down", Slider::Direction::Down},
};

// <slider> finds its moving nodes below it: "Fill" and "Handle", or as bar="..." and handle="..." say.
Vec2 MakeSlider(ViewElement&, Node&) {
    return {200, 40};
}

void FinishSlider(ViewElement& element, Node& node) {
    Slider& slider = Add<Slider>(node);
    slider.SetInteractable(element.Flag("draggable"));
    slider.SetDirection(Choose(element, "direction", directionWords, Slider::Direction::Right));
    slider.SetWhole(element.Flag("whole"));
    std::string bar = element.Text("bar", "Fill"), handle = element.Text("handle", "Handle");
    Node* fill = node.Find(bar);
    if (!fill) element.Complain(Format("the slider has no bar \"{0}\"", bar));
    slider.SetFill(fill);
    slider.SetHandle(node.Find(handle));
    slider.SetRange(element.Number("min", 0), element.Number("max", 1));
    slider.SetValueSilently(element.Number("value"));
}

// A switch, or with one-of="yes" one of several beside each other of which one is on. Its children "On" and "Off" show
// in turn.
void FinishToggle(ViewElement& element, Node& node) {
    Toggle& toggle = Add<Toggle>(node);
    toggle.SetInteractable(!element.Flag("disabled"));
    toggle.SetMarks(node.Find("On"), node.Find("Off"));
    if (element.Flag("one-of") && node.Parent()) {
        auto* group = node.Parent()->Get<ToggleGroup>();
        toggle.SetGroup(group ? group : &Add<ToggleGroup>(*node.Parent()));
    }
    toggle.SetOnSilently(element.Flag("on"));
}

// A place to type into, with a text "Text" and perhaps a "Placeholder" in it.
void FinishField(ViewElement& element, Node& node) {
    InputField& field = Add<InputField>(node);
    field.limit = static_cast<int>(element.Number("limit"));
    Node* text = node.Find("Text");
    if (!text || !text->Get<Text>()) return element.Complain("a field needs a text named \"Text\"");
    field.SetText(text->Get<Text>());
    field.SetPlaceholder(node.Find("Placeholder"));
}

// --- Scrolling -------------------------------------------------------------------------------------------------------

constexpr Word<ScrollView::Ends> endWords[] = {
    {"clamped", ScrollView::Ends::Clamped},
    {"elastic", ScrollView::Ends::Elastic},
    {"free", ScrollView::Ends::Free},
};

// An invisible hit area under the content lets the gaps between rows be dragged too.
Vec2 MakeScroll(ViewElement& element, Node& node) {
    MakeShield(element, node);
    return {300, 300};
}

// The first child is the content and its parent is the viewport. In a <list> the content's first child is the row
// template, and `starts` names the edge where the first row lies, and with it the way that the list moves.
template <class View>
void FinishScroll(ViewElement& element, Node& node) {
    View& scroll = Add<View>(node);
    bool across = element.Flag("across");
    if constexpr (std::is_same_v<View, ListView>) {
        scroll.start = Choose(element, "starts", edgeWords, across ? Node::Edge::Left : Node::Edge::Top);
        across = scroll.ScrollAxis() == Axis::X;
    }
    scroll.settings.horizontal = across;
    scroll.settings.vertical = element.Flag("down", !across);
    scroll.settings.ends = Choose(element, "ends", endWords, ScrollView::Ends::Elastic);
    Node* content = node.ChildCount() ? node.Child(0) : nullptr;
    if (const std::string* path = element.Get("content")) content = node.Find(*path);
    if (!content) return element.Complain("a scroll view needs content");
    scroll.SetContent(content);
    if (element.Flag("masks", true)) Add<RectMask>(*content->Parent());
}

// --- Groups ---------------------------------------------------------------------------------------------------------

// "14", "sides ends" or "left top right bottom".
LayoutGroup::Padding ReadPadding(ViewElement& element) {
    std::vector<float> n = element.Has("padding") ? element.Numbers("padding", 1, 4) : std::vector<float>{0};
    auto at = [&](size_t i, size_t otherwise) {
        return static_cast<int>(n[i < n.size() ? i : otherwise < n.size() ? otherwise : 0]);
    };
    return {at(0, 0), at(2, 0), at(1, 0), at(3, 1)};
}

Vec2 FillGroup(ViewElement& element, LayoutGroup& group) {
    LayoutGroup::Rules rules;
    rules.padding = ReadPadding(element);
    if (auto gap = element.Numbers("gap", 1, 2); !gap.empty()) rules.spacing = {gap[0], gap.back()};
    constexpr Word<float> across[] = {{"left", 0}, {"center", 0.5f}, {"right", 1}},
                          up[] = {{"bottom", 0}, {"middle", 0.5f}, {"top", 1}};
    rules.align = {Choose(element, "align", across, 0.5f), Choose(element, "align-v", up, 0.5f)};
    std::string sets = element.Text("stretches");  // "width", "height" or both: children get their preferred size
    rules.setsWidth = sets.find("width") != sets.npos;
    rules.setsHeight = sets.find("height") != sets.npos;
    if (auto cell = element.Numbers("cell", 1, 2); !cell.empty()) rules.cellSize = {cell[0], cell.back()};
    rules.columns = static_cast<int>(element.Number("columns"));
    rules.centresLastLine = element.Flag("centres-last-line");
    group.SetRules(rules);
    if (!element.Has("fill")) element.Default("size", "fit fit");
    return {100, 100};
}

// With `stacks-up-to`, neighbours no higher than that share columns.
Vec2 MakeRow(ViewElement& element, Node& node) {
    if (element.Has("stacks-up-to")) {
        auto& row = Add<StackingRow>(node);
        row.stacksUpTo = element.Number("stacks-up-to");
        return FillGroup(element, row);
    }
    return FillGroup(element, Add<HorizontalLayout>(node));
}
Vec2 MakeColumn(ViewElement& element, Node& node) {
    return FillGroup(element, Add<VerticalLayout>(node));
}
Vec2 MakeGrid(ViewElement& element, Node& node) {
    return FillGroup(element, Add<GridLayout>(node));
}

// --- Others ----------------------------------------------------------------------------------------------------------

// <particles effect="merge-stars"/>: begins anew each time it is shown.
Vec2 MakeParticles(ViewElement& element, Node& node) {
    std::string name = element.Text("effect");
    EffectPtr effect = element.build.sources.effect(name);
    if (!effect) element.Complain(Format("there is no effect \"{0}\"", name));
    Add<Particles>(node).SetEffect(effect);
    return {100, 100};
}

// Moved by the animations of a controller, which `animation` names.
Vec2 MakeFigure(ViewElement& element, Node& node) {
    auto& figure = Add<SkeletonView>(node);
    figure.startAnimation = element.Text("plays");
    figure.startLoops = element.Flag("loops", true);
    return {100, 100};
}

// A dimming overlay; code sets the hole.
Vec2 MakeHoleMask(ViewElement& element, Node& node) {
    Add<HoleMask>(node).SetColor(element.Colour("color", Color::Hex(0, 0.5f)));
    return {100, 100};
}

// Where something of the world is touched: corners="x y x y x y", seen from the node.
Vec2 MakeShape(ViewElement& element, Node& node) {
    auto& corners = Add<TouchShape>(node).corners;
    std::vector<float> numbers = element.Numbers("corners", 6, 1000);
    for (size_t i = 0; i + 1 < numbers.size(); i += 2) corners.push_back({numbers[i], numbers[i + 1]});
    return {100, 100};
}

// Code gives it its texture.
Vec2 MakeRawImage(ViewElement& element, Node& node) {
    Add<RawImage>(node).catchesTouches = element.Flag("touch", true);
    return {100, 100};
}

Vec2 MakeNothing(ViewElement&, Node&) {
    return {100, 100};
}

// The placeholder for a faulty element, in a bright colour so that its author notices it.
Vec2 MakeMissing(ViewElement& element, Node& node) {
    for (ViewElement::Attribute& a : element.attributes) a.used = true;
    Image& image = Add<Image>(node);
    image.SetColor(Color::Hex(0xFF00C8, 0.6f));
    image.catchesTouches = false;
    return {64, 64};
}

constexpr ViewKind kinds[] = {
    {"node", MakeNothing, true},
    {"image", MakePicture},
    {"icon", MakeIcon},
    {"raw-image", MakeRawImage},
    {"shield", MakeShield, true},
    {"text", MakeText, true},
    {"rich", MakeRich, true},
    {"button", MakeButton, false, FinishButton},
    {"slider", MakeSlider, false, FinishSlider},
    {"toggle", MakeFace, false, FinishToggle},
    {"field", MakeFace, false, FinishField},
    {"scroll", MakeScroll, true, FinishScroll<ScrollView>},
    {"list", MakeScroll, true, FinishScroll<ListView>},
    {"row", MakeRow},
    {"column", MakeColumn},
    {"grid", MakeGrid},
    {"particles", MakeParticles},
    {"figure", MakeFigure},
    {"hole-mask", MakeHoleMask, true},
    {"shape", MakeShape},
    {"sprite", MakeWorldSprite},
    {"sprites", MakeWorldSprites},
    {"missing", MakeMissing},
};

}

const ViewKind* FindViewKind(std::string_view tag) {
    for (const ViewKind& kind : kinds)
        if (tag == kind.tag) return &kind;
    return nullptr;
}

void FitToContents(Node& node, bool width, bool height) {
    Add<FitContent>(node).SetFit(width, height);
}

void FinishElement(ViewElement& element, Node& node) {
    if (element.Has("room") || element.Has("grows-by") || element.Has("free")) {
        LayoutElement::Sizes sizes;
        if (auto room = element.Numbers("room", 1, 2); !room.empty())
            sizes.preferredWidth = room[0], sizes.preferredHeight = room.back();
        if (auto flexible = element.Numbers("grows-by", 1, 2); !flexible.empty())
            sizes.flexibleWidth = flexible[0], sizes.flexibleHeight = flexible.back();
        sizes.ignoresGroup = element.Flag("free");
        Add<LayoutElement>(node).SetSizes(sizes);
    }
    if (auto foot = element.Numbers("foot", 2, 2); !foot.empty()) SetFoot(node, {foot[0], foot[1]});
    if (element.Has("depth")) node.SetLocalPosition(node.LocalPosition() + Vec3{0, 0, element.Number("depth")});
    if (auto* drawable = element.Has("world-layer") ? node.Get<Drawable>() : nullptr)
        drawable->SetWorldOrder(static_cast<int>(element.Number("world-layer")), 0);
    if (element.Has("order")) Add<Canvas>(node).SetOrder(static_cast<int>(element.Number("order")));
    if (element.Has("opacity") || element.Has("touchable")) {
        CanvasGroup& group = Add<CanvasGroup>(node);
        group.SetAlpha(element.Number("opacity", 1));
        group.SetCatchesTouches(element.Flag("touchable", true));
    }
    if (element.Has("masks") && !node.Get<ScrollView>() && element.Flag("masks")) Add<RectMask>(node);
    if (element.Has("design-height")) Add<FitScreen>(node).designHeight = element.Number("design-height");
    for (std::string list = element.Text("class"); std::string_view name : Words(list))
        if (!element.build.sources.attach(node, std::string(name)))
            element.Complain(Format("there is no class \"{0}\"", name));
    if (const std::string* controller = element.Get("animation"))
        if (!element.build.sources.animate(node, *controller))
            element.Complain(Format("there is no animation \"{0}\"", *controller));
}

}
