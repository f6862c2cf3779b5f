#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// The base of components that show the text of a key. The key is looked up anew before the first frame, and when the
// node is shown in another locale.
class AbstractLocalize : public Component {
public:
    void SetTerm(std::string_view term);  // a key, marked or bare
    const std::string& GetTerm() const { return Term; }
    void SetTermStringValue(std::string_view term) { Term = term; }  // leaves what is shown
    void SetTermFormats(std::vector<std::string> values);            // for {0}, {1}, ...
    virtual void Localize() = 0;

    void OnShow() override;
    void OnStart() override { Localize(); }

protected:
    std::string Term;          // empty while a ready text is shown
    std::string CurrLocalize;  // the locale of what is shown
    std::vector<std::string> TermFormats;
};

}
