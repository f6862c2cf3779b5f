#include "services/localization/LocalizeText.h"

#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

Text* LocalizeText::GetLabel() const {
    if (!m_Label) m_Label = GetNode().Get<Text>();
    return m_Label.Get();
}

void LocalizeText::OnShow() {
    if (CurrLocalize != LocalizationManager::Instance().GetCurrentLocale()) Localize();
}

void LocalizeText::SetTerm(std::string_view term) {
    Term = term;
    Localize();
}

void LocalizeText::SetTermFormats(std::vector<std::string> values) {
    TermFormats = std::move(values);
    if (Term.empty())
        Log::Error("没有初始Term");
    else
        Localize();
}

void LocalizeText::Localize() {
    if (Term.empty()) return;
    std::string text;
    LocalizationManager::Instance().TryGetLocalizedString(Term, text);
    if (!TermFormats.empty()) text = FormatList(text, std::vector<FormatArg>(TermFormats.begin(), TermFormats.end()));
    SetText(text, false);
}

void LocalizeText::SetText(std::string_view text, bool clearTerm) {
    if (Text* label = GetLabel()) {
        label->SetText(text);
        CurrLocalize = LocalizationManager::Instance().GetCurrentLocale();
    } else {
        Log::Error("{0} has no label for \"{1}\"", GetNode().Path(), text);
    }
    if (clearTerm) Term.clear();
}

void LocalizeText::SetArtNum(int64_t num, std::string_view prefix) {
    std::string text(prefix);
    for (char digit : std::to_string(num)) text.append("<sprite=").append(1, digit).append(">");
    SetText(text);
}

std::string LocalizeText::GetText() const {
    Text* label = GetLabel();
    if (!label) Log::Error("{0} has no label", GetNode().Path());
    return label ? label->GetText() : std::string();
}

void LocalizeText::SetColor(Color color) {
    if (Text* label = GetLabel())
        label->SetColor(color);
    else
        Log::Error("{0} has no label", GetNode().Path());
}

Color LocalizeText::GetColor() const {
    Text* label = GetLabel();
    return label ? label->GetColor() : Color();
}

}

template const Platform::ComponentType& Platform::TypeOf<Game::LocalizeText>();
