#include "ui/UseFaults.h"

#include <algorithm>
#include <cctype>
#include <span>

#include "common/view/ShieldButtonOnClick.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/software/SoftwareScreen.h"
#include "platform/input/Pointer.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/scene/Stage.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "ui/components/CircleText.h"

using namespace Platform;

namespace {

Rect WholeScreen() {
    return {0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
}

float Area(const Rect& rect) {
    return rect.width * rect.height;
}

// --- Scroll views

// Stretches `low` and `high` around the middles of all buttons and texts in the content, in the space of `frame`.
void Measure(const Node& node, const Node& frame, Vec2& low, Vec2& high) {
    const Text* text = node.Get<Text>();
    if (node.Get<Button>() || (text && !text->GetText().empty())) {
        Vec2 middle = node.LocalRect().Center();
        Vec2 at = frame.ToLocal(node.ToWorld({middle.x, middle.y})).XY();
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    for (const Node* child : node.Children())
        if (child->IsActiveSelf() && !child->Get<ScrollView>()) Measure(*child, frame, low, high);
}

// One that moves in no direction is moved by the program.
const char* FaultOf(const ScrollView& scroll) {
    const auto& settings = scroll.settings;
    if (!scroll.IsShown() || !scroll.Viewport() || settings.horizontal == settings.vertical) return nullptr;
    Vec2 frame = scroll.Viewport()->Size(), low, high;
    Measure(*scroll.Content(), *scroll.Viewport(), low, high);
    if (!settings.horizontal && high.x - low.x > frame.x) return "is wider than its frame, but only moves up and down";
    if (!settings.vertical && high.y - low.y > frame.y) return "is higher than its frame, but only moves sideways";
    return nullptr;
}

// --- Texts

struct ShownText {
    Text* text;
    Rect letters, visible;  // on the screen
    bool mayBeCovered = false;
};

// Returns whether `above` may cover the text: a frame that the text's list scrolls behind, or another one of several
// equal pieces, such as the boats of a race or a fan of cards.
bool MayCover(const Node& above, const Node& text) {
    const auto* scroll = text.GetInParents<ScrollView>();
    if (scroll && text.IsDescendantOf(scroll->Content()) && !above.IsDescendantOf(scroll->Content())) return true;
    auto isOneOfSeveral = [](const std::string& name) {
        return name.ends_with("(Copy)") || (!name.empty() && std::isdigit(static_cast<unsigned char>(name.back())));
    };
    const Node* piece = &text;
    while (piece && !isOneOfSeveral(piece->Name())) piece = piece->Parent();
    return piece && !above.IsDescendantOf(piece) && above.IsDescendantOf(piece->Parent());
}

// A group that is faded out and has an animation appears with that, for example after a tap.
bool WaitsForMotion(const Node& node) {
    for (const Node* above = &node; above; above = above->Parent())
        if (auto* group = above->Get<CanvasGroup>(); group && group->Alpha() == 0) return above->Get<Animator>();
    return false;
}

std::vector<ShownText> TextsOf(const Node& view) {
    std::vector<ShownText> texts;
    std::span<const DrawItem> stage = Stage::All();
    for (size_t i = 0; i < stage.size(); ++i) {
        auto* text = dynamic_cast<Text*>(stage[i].drawable);
        if (!text || text->Alpha() == 0 || text->GetText().find_first_not_of(' ') == std::string::npos) continue;
        if (!text->GetNode().IsDescendantOf(&view) || text->GetNode().Get<Game::CircleText>()) continue;
        if (WaitsForMotion(text->GetNode())) continue;
        ShownText shown{text, stage[i].toScreen.Bounds(text->Fit().bounds)};
        shown.visible = shown.letters.Intersect(stage[i].clip).Intersect(WholeScreen());
        shown.mayBeCovered = std::ranges::any_of(stage.subspan(i), [&](const DrawItem& above) {
            const Node& node = above.drawable->GetNode();
            return above.toScreen.Bounds(node.LocalRect()).Overlaps(shown.letters) && MayCover(node, text->GetNode());
        });
        texts.push_back(shown);
    }
    return texts;
}

std::vector<uint32_t> Paint() {
    DrawList list;
    Stage::Draw(list);
    SoftwareScreen screen(Screen::Width(), Screen::Height());
    screen.Clear();
    screen.Draw(list);
    return screen.Pixels();
}

// Returns the share of the pixels in `part` that differ clearly.
float Difference(const std::vector<uint32_t>& a, const std::vector<uint32_t>& b, const Rect& part) {
    constexpr int clearly = 24;
    int different = 0, all = 0;
    for (int y = static_cast<int>(part.y); y < static_cast<int>(part.Top()); ++y)
        for (int x = static_cast<int>(part.x); x < static_cast<int>(part.Right()); ++x, ++all) {
            size_t at = static_cast<size_t>(Screen::Height() - 1 - y) * Screen::Width() + x;
            for (int channel : {0, 8, 16})
                if (std::abs(int(a[at] >> channel & 255) - int(b[at] >> channel & 255)) > clearly) {
                    ++different;
                    break;
                }
        }
    return all ? static_cast<float>(different) / static_cast<float>(all) : 0;
}

// A text is seen if the picture changes without it.
void CheckTexts(const Node& view, std::vector<std::string>& faults) {
    constexpr float leastInk = 0.05f, mostShared = 0.5f;
    std::vector<ShownText> texts = TextsOf(view);
    std::vector<uint32_t> with = Paint();
    std::vector<float> alphas;
    for (const ShownText& shown : texts) alphas.push_back(shown.text->Alpha()), shown.text->SetAlpha(0);
    std::vector<uint32_t> without = Paint();
    for (size_t i = 0; i < texts.size(); ++i) texts[i].text->SetAlpha(alphas[i]);

    for (size_t i = 0; i < texts.size(); ++i) {
        const auto& [text, letters, visible, mayBeCovered] = texts[i];
        bool isTiny = letters.width < 2 || letters.height < 2;
        bool canScroll = mayBeCovered || Area(visible) < 0.9f * Area(letters);
        if (isTiny || (!canScroll && Difference(with, without, visible) < leastInk))
            faults.push_back(text->GetNode().Path() + " cannot be seen");
        for (size_t j = 0; j < i; ++j)
            if (Area(visible.Intersect(texts[j].visible)) >
                mostShared * std::min(Area(visible), Area(texts[j].visible)))
                faults.push_back(
                    Format("{0} is written across {1}", text->GetNode().Path(), texts[j].text->GetNode().Path()));
    }
}

// --- Buttons

Rect PlaceOf(const DrawItem& item) {
    return item.toScreen.Bounds(item.drawable->GetNode().LocalRect()).Intersect(item.clip).Intersect(WholeScreen());
}

bool TurnsPages(const Node& button) {
    if (!button.Name().starts_with("Left") && !button.Name().starts_with("Right")) return false;
    return std::ranges::any_of(button.GetInChildren<Image>(), [](const Image* image) {
        return image->GetSprite() && image->GetSprite()->name == "arrow";
    });
}

bool IsShielded(const Node& button) {
    auto* shield = button.Get<Game::ShieldButtonOnClick>();
    return shield && shield->isUse;
}

// Nobody hears its clicks, and nothing else on it acts on a press.
bool IsDead(const Node& button) {
    return button.Get<Button>()->clicked.IsEmpty() &&
           std::ranges::none_of(button.Components(), [](const Component* component) {
               return !dynamic_cast<const Button*>(component) && (dynamic_cast<const PointerDownReceiver*>(component) ||
                                                                  dynamic_cast<const ClickReceiver*>(component));
           });
}

void CheckButtons(const Node& view, std::vector<std::string>& faults) {
    constexpr int steps = 5;
    constexpr float leastArea = 400;  // in pixels
    std::vector<DrawItem> stage(Stage::All().begin(), Stage::All().end());
    // A sheet that closes something with a tap anywhere is meant to lie around or above others.
    auto isSheet = [&](const Node& node) {
        auto item = std::ranges::find(stage, &node, [](const DrawItem& shown) { return &shown.drawable->GetNode(); });
        return item != stage.end() && Area(PlaceOf(*item)) > 0.4f * Area(WholeScreen());
    };
    for (const DrawItem& item : stage) {
        const Node& node = item.drawable->GetNode();
        auto* button = node.Get<Button>();
        if (!button || !button->CanBeUsed() || !node.IsDescendantOf(&view) || isSheet(node)) continue;
        if (TurnsPages(node) && IsShielded(node)) faults.push_back(node.Path() + " turns one page a second");
        if (IsDead(node)) faults.push_back(node.Path() + " does nothing");
        Rect face = PlaceOf(item);
        if (Area(face) < leastArea) continue;  // scrolled away
        int covered = 0;
        const Node* cover = nullptr;
        for (int i = 0; i < steps * steps; ++i) {
            Vec2 share{(static_cast<float>(i % steps) + 0.5f) / steps, (static_cast<float>(i / steps) + 0.5f) / steps};
            const Node* hit = HitTop({face.x + face.width * share.x, face.y + face.height * share.y}).node;
            if (hit && !hit->IsDescendantOf(&node) && !isSheet(*hit)) ++covered, cover = hit;
        }
        if (covered * 2 > steps * steps) faults.push_back(Format("{0} lies below {1}", node.Path(), cover->Path()));
    }
}

}

std::vector<std::string> FindUseFaults(Node& view) {
    RebuildNow(view);
    std::vector<std::string> faults;
    for (const ScrollView* scroll : view.GetInChildren<ScrollView>())
        if (const char* fault = FaultOf(*scroll)) faults.push_back(Format("{0} {1}", scroll->GetNode().Path(), fault));
    CheckTexts(view, faults);
    CheckButtons(view, faults);
    return faults;
}
