/*
 * Keeps the text of a field and shows it in a label, with a caret, a placeholder or a selection
 * mark. Text arrives from code through the setters or from the keyboard through OnTyped, which
 * ignores input unless the field is selected and usable. Each path stores the value first, then
 * calls Show to bring the nodes into line, and raises `changed` last, so listeners find the label
 * up to date.
 */
#include "platform/widgets/InputField.h"

#include <utility>

#include "platform/core/Utf8.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Platform {

namespace {

// As much of the text as fits into that many UTF-16 units, without half characters.
std::string_view Shortened(std::string_view text, int limit) {
    // A sign above 0xFFFF takes two units. With limit 2, "a" plus an emoji counts 1, then 3, so
    // only "a" is returned.
    size_t end = 0;
    for (int units = 0; limit > 0 && end < text.size();) {
        size_t next = end;
        units += NextCodePoint(text, next) > 0xFFFF ? 2 : 1;
        if (units > limit) return text.substr(0, end);
        end = next;
    }
    return text;
}

int Length(std::string_view text) {
    int units = 0;
    for (size_t at = 0; at < text.size();) units += NextCodePoint(text, at) > 0xFFFF ? 2 : 1;
    return units;
}

// Pops the continuation bytes (10xxxxxx) and then the lead byte, so one backspace removes a whole
// code point. An empty string stays empty.
void DropLast(std::string& text) {
    while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();
    if (!text.empty()) text.pop_back();
}

}

void InputField::SetValue(std::string_view newValue) {
    std::string before = value;
    SetValueSilently(newValue);
    if (value != before) changed.Raise(value);
}

void InputField::SetValueSilently(std::string_view newValue) {
    value = std::string(Shortened(newValue, limit));
    Show();
}

void InputField::Select() {
    Input::Select(this);
}

void InputField::SelectAll() {
    // Must come before the flag is set, because OnSelected clears isAllSelected.
    Select();
    isAllSelected = isSelected && !value.empty();
    Show();
}

void InputField::SetText(Text* shows) {
    text = shows;
    Show();
}

void InputField::SetPlaceholder(Node* node) {
    placeholder = node;
    Show();
}

void InputField::ShowComposing(std::string_view letters) {
    if (!isSelected) return;
    composing = letters;
    Show();
}

void InputField::OnCopied(const CopyMap& map) {
    map.Follow(text);
    map.Follow(placeholder);
    map.Follow(marker);
    isSelected = false;
}

void InputField::OnSelected(bool selected) {
    if (!composing.empty()) OnTyped(std::exchange(composing, {}));  // whoever leaves the field has seen them there
    // Set only after the composed letters are handed over, since OnTyped drops input for a field
    // that is not selected.
    isSelected = selected && CanBeUsed();
    isAllSelected = false;
    Show();
}

void InputField::OnTyped(const std::string& utf8) {
    if (!isSelected || !CanBeUsed()) return;
    std::string typed = value;
    bool ends = false;
    for (size_t at = 0; at < utf8.size() && !ends;) {
        size_t from = at;
        char32_t sign = NextCodePoint(utf8, at);
        std::string_view added = std::string_view(utf8).substr(from, at - from);
        bool isTaken = sign >= ' ' && (!accepts || accepts(sign));
        // The first accepted sign or backspace replaces the whole selection; a rejected sign
        // leaves it marked.
        if (isAllSelected && (isTaken || sign == '\b')) typed.clear();
        if (sign == '\b' && !isAllSelected) DropLast(typed);
        // Enter is below ' ', so it is never added, and whatever follows it in the same input is
        // dropped.
        ends = sign == '\n';
        // A sign that does not fit is skipped, not the rest: with limit 5 and "abcd", an emoji is
        // left out but a following "e" still enters.
        if (isTaken && (limit == 0 || Length(typed) + Length(added) <= limit)) typed += added;
        isAllSelected = isAllSelected && !isTaken && sign != '\b';
    }
    const bool isChanged = std::exchange(value, typed) != typed;
    Show();
    if (isChanged) changed.Raise(value);
    if (ends) Input::Select(nullptr);
}

void InputField::Show() {
    const bool isMarked = isAllSelected && composing.empty();
    // Letters being composed over a full selection will replace it, so the old value is already
    // hidden while the value itself stays.
    const std::string kept = isAllSelected && !isMarked ? "" : value;
    if (text) text->SetText(kept + composing + (isSelected && !isMarked ? "|" : ""));
    if (placeholder) placeholder->SetActive(kept.empty() && composing.empty());
    MarkSelection(isMarked);
}

void InputField::MarkSelection(bool isMarked) {
    if (marker) marker->SetActive(isMarked);
    if (!isMarked || !text) return;
    if (!marker) {
        constexpr Color blue{0.2f, 0.5f, 1, 0.35f};
        marker = Node::Create("Selection", &text->GetNode());
        marker->Attach<Image>()->SetColor(blue);
        marker->Get<Image>()->catchesTouches = false;
    }
    // Measured after Show has set the label's text, so the mark fits what is visible now. At text
    // size 20 the margin is 6, which adds 6 to the width and 12 to the height.
    const Rect letters = text->Fit().bounds;
    const float margin = text->Style().size * 0.3f;
    marker->SetSize({letters.width + margin, letters.height + 2 * margin});
    marker->SetLocalPosition({letters.Center().x, letters.Center().y, 0});
}

}

// The header declares this instantiation extern, so it has to exist once, here.
template const Platform::ComponentType& Platform::TypeOf<Platform::InputField>();
