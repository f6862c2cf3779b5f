#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/core/Callback.h"
#include "platform/widgets/Control.h"

namespace Platform {

class Text;

// A place to type into. It takes what is typed from the press on it until the next press elsewhere or the enter key;
// typing goes to the end of the text.
class InputField : public Control {
public:
    const std::string& Value() const { return value; }
    void SetValue(std::string_view text);
    void SetValueSilently(std::string_view text);
    void Select();
    void SetText(Text* shows);        // where the value is seen
    void SetPlaceholder(Node* node);  // shown while there is no value

    int limit = 0;                          // UTF-16 units; 0 is none
    std::function<bool(char32_t)> accepts;  // asked for each typed character; none accepts all
    CallbackList<const std::string&> changed;

    void OnShow() override { Show(); }
    void OnCopied(const CopyMap& map) override;
    void OnSelected(bool selected) override;
    void OnTyped(const std::string& utf8) override;

private:
    void Show();

    std::string value;
    Ref<Text> text;
    Ref<Node> placeholder;
    bool isSelected = false;
};

}
