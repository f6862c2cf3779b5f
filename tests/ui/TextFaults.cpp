#include "ui/TextFaults.h"

#include <algorithm>
#include <array>
#include <cctype>

#include "platform/core/Format.h"
#include "platform/scene/Layout.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/scene/Node.h"
#include "platform/scene/RectMask.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"

using namespace Platform;

namespace {

constexpr float Tolerance = 1;  // in layout units

// Keys are the only texts with an underscore between two letters or digits.
bool HasBareKey(const std::string& text) {
    auto isLetter = [&](size_t i) { return std::isalnum(static_cast<unsigned char>(text[i])); };
    for (size_t i = 1; i + 1 < text.size(); ++i)
        if (text[i] == '_' && isLetter(i - 1) && isLetter(i + 1)) return true;
    return text.find("&key.") != text.npos;
}

bool HasPlaceholder(const std::string& text) {
    return std::ranges::any_of(std::array{"{0", "{1", "{2", "%s"},
                               [&](auto mark) { return text.find(mark) != text.npos; });
}

// Counts and prices are written as 1,460. Dates and the numbers of players hold other characters too.
bool HasPlainThousands(const std::string& text) {
    constexpr const char* digits = "0123456789";
    if (text.find_first_not_of("0123456789x+/%~ ") != text.npos || std::ranges::count(text, '/') == 2) return false;
    for (size_t at = 0; (at = text.find_first_of(digits, at)) != text.npos;) {
        size_t end = std::min(text.find_first_not_of(digits, at), text.size());
        if (end - at > 3) return true;
        at = end;
    }
    return false;
}

// Returns whether the letters stick out on the left or right of `box`, which lies in the space of `space`.
bool SticksOut(const Node& label, Rect letters, const Node& space, Rect box) {
    float left = space.ToLocal(label.ToWorld({letters.x, letters.y})).x;
    float right = space.ToLocal(label.ToWorld({letters.Right(), letters.y})).x;
    return left < box.x - Tolerance || right > box.Right() + Tolerance;
}

// A text in a row grows with its words, so its real box is the picture behind the row: a button, a card.
const Node* PictureBehindRow(const Node& label) {
    if (!label.Parent() || !label.Parent()->Get<LayoutGroup>()) return nullptr;
    for (const Node* node = label.Parent(); node; node = node->Parent()) {
        if (node->Get<RectMask>()) break;
        if (auto* image = node->Get<Image>(); image && image->GetSprite()) return node;
    }
    return nullptr;
}

const char* FaultOf(const Text& text) {
    const Node& label = text.GetNode();
    if (HasBareKey(text.GetText())) return "is a bare key";
    if (label.IsActive() && label.Name() == "Title" && text.GetText().empty()) return "is an empty title";
    if (label.IsActive() && HasPlainThousands(text.GetText())) return "lacks the sign between its thousands";
    if (label.IsActive() && HasPlaceholder(text.GetText())) return "has an unfilled placeholder";
    if (!label.IsActive() && label.Parent()->Get<LayoutGroup>()) return nullptr;  // it has no size yet

    TextFit fit = text.Fit();
    Vec2 room = label.Size();
    if (fit.cutsWord) return "breaks in the middle of a word";
    if (room.x > 0 && fit.bounds.width > room.x + Tolerance) return "is wider than its box";
    if (room.y > 0 && fit.bounds.height > room.y + Tolerance) return "is taller than its box";
    if (!label.IsActive() || label.WorldScale().x <= 0) return nullptr;

    if (const Node* picture = PictureBehindRow(label))
        if (SticksOut(label, fit.bounds, *picture, picture->LocalRect())) return "is wider than the picture behind it";
    float left = ViewportToWorld({0, 0}).x, right = ViewportToWorld({1, 0}).x;
    bool isOffScreen = label.ToWorld({fit.bounds.x, 0}).x < left || label.ToWorld({fit.bounds.Right(), 0}).x > right;
    bool isClippedOrScrolled = label.GetInParents<RectMask>() || label.GetInParents<ScrollView>();
    if (isOffScreen && !isClippedOrScrolled) return "leaves the screen";
    return nullptr;
}

}

std::vector<std::string> FindTextFaults(Node& view) {
    RebuildNow(view);
    std::vector<std::string> faults;
    for (const Text* text : view.GetInChildren<Text>())
        if (const char* fault = text->GetText().empty() ? nullptr : FaultOf(*text))
            faults.push_back(Format("{0}: \"{1}\" {2}", text->GetNode().Path(), text->GetText(), fault));
    return faults;
}
