#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/widgets/Text.h"

namespace Game {

// Beside a label: keeps it on a key of the current locale, or shows a ready text. SetText is what views call most.
class LocalizeText : public Component {
public:
    // Follows a key, marked or bare. It is looked up anew when the node is shown in another locale.
    void SetTerm(std::string_view term);
    const std::string& GetTerm() const { return Term; }
    void SetTermFormats(std::vector<std::string> values);  // for {0}, {1}, ...
    void Localize();
    // A text as it stands; the key is forgotten unless told otherwise.
    void SetText(std::string_view text, bool clearTerm = true);
    void SetArtNum(int64_t num, std::string_view prefix = {});  // each digit as a picture

    Text* GetLabel() const;
    std::string GetText() const;
    void SetColor(Color color);
    Color GetColor() const;
    void HideAlpha() { SetColor(GetColor().WithAlpha(0)); }
    void ShowAlpha() { SetColor(GetColor().WithAlpha(1)); }

    void OnShow() override;

private:
    std::string Term, CurrLocalize;
    std::vector<std::string> TermFormats;
    mutable Ref<Text> m_Label;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Game::LocalizeText>();
