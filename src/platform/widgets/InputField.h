#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/core/Callback.h"
#include "platform/widgets/Control.h"

namespace Platform {

class Text;

// A text field. It has the focus from a press on it until a press elsewhere or the enter key. Typing appends to the
// end.
class InputField : public Control {
public:
    const std::string& Value() const { return value; }
    void SetValue(std::string_view text);
    void SetValueSilently(std::string_view text);
    void Select();
    void SelectAll();                 // what is typed next replaces the value
    void SetText(Text* shows);        // the label that shows the value
    void SetPlaceholder(Node* node);  // shown while there is no value
    // Shows the letters that an input method still puts together. They become part of the value when they are typed or
    // the field loses the focus.
    void ShowComposing(std::string_view letters);

    int limit = 0;                          // in UTF-16 units, for what is typed or set; 0 means no limit
    std::function<bool(char32_t)> accepts;  // filters typed characters; empty accepts all
    CallbackList<const std::string&> changed;

    void OnShow() override { Show(); }
    void OnCopied(const CopyMap& map) override;
    void OnSelected(bool selected) override;
    void OnTyped(const std::string& utf8) override;

private:
    void Show();
    void MarkSelection(bool isMarked);

    std::string value, composing;
    Ref<Text> text;
    Ref<Node> placeholder, marker;
    bool isSelected = false, isAllSelected = false;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Platform::InputField>();
