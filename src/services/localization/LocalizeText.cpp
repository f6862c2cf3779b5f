#include "services/localization/LocalizeText.h"

#include <cctype>
#include <utility>
#include <vector>

#include "common/text/Parsing.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocaleFonts.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

Text* LocalizeText::GetLabel() const {
    if (!ownLabel) ownLabel = GetNode().Get<Text>();
    return ownLabel.Get();
}

void LocalizeText::Localize() {
    if (Term.empty()) return;
    std::string text;
    LocalizationManager::Instance().TryGetLocalizedString(Term, text);
    if (!TermFormats.empty())
        text = LocalizationManager::FormatCSharp(text, std::vector<FormatArg>(TermFormats.begin(), TermFormats.end()));
    SetText(text, false);
}

void LocalizeText::SetText(std::string_view text, bool clearTerm) {
    if (Text* label = GetLabel()) {
        label->SetText(text);
        SetFont();
        CurrLocalize = LocalizationManager::Instance().GetCurrentLocale();
    } else {
        Log::Error("{0} has no label for \"{1}\"", GetNode().Path(), text);
    }
    if (clearTerm) Term.clear();
}

void LocalizeText::SetArtNum(int64_t num, std::string_view prefix) {
    std::string text(prefix);
    for (char sign : Utils::FormatNumber(static_cast<double>(num)))
        if (std::isdigit(static_cast<unsigned char>(sign)) || sign == '-')
            text.append("<sprite=").append(1, sign).append(">");
        else
            text.append(1, sign);  // what stands between thousands is a letter, not a picture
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

void LocalizeText::DoFade(float endValue, float duration, Callback<> cb) {
    constexpr float stepsPerSecond = 30;
    Start(this, Fade(endValue, static_cast<int>(duration * stepsPerSecond), std::move(cb)));
}

Routine LocalizeText::Fade(float endValue, int steps, Callback<> cb) {
    const Color color = GetColor();
    const float start = endValue > 0 ? 0 : 1;
    for (int step = 0; step < steps; ++step) {
        SetColor(color.WithAlpha(start + (endValue - color.a) * static_cast<float>(step) / static_cast<float>(steps)));
        co_await EndOfFrame();
    }
    SetColor(color.WithAlpha(endValue));
    co_await EndOfFrame();
    cb();
}

void LocalizeText::SetFont() {
    Text* label = GetLabel();
    if (materialSuffix.empty() || !label) return;
    const LocalizationManager& locale = LocalizationManager::Instance();
    TextStyle style = label->Style();
    if (const std::string* font = locale.GetLocaleFont()) style.font = *font;
    bool changesMaterial = isAutoChangeMatrial && materialSuffix != "Material";  // that suffix asks for the font alone
    if (const LocaleMaterial* material = changesMaterial ? locale.GetLocaleMaterial(materialSuffix) : nullptr)
        style.outline = StringExtension::HexToColor(material->outline).value_or(style.outline);
    label->SetStyle(style);
}

void LocalizeText::LocalizeLabelSetting() {
    Text* label = GetLabel();
    if (materialSuffix.empty() || !label) return;
    const LabelSettingParam spacing = LocalizationManager::Instance().GetLocaleParam(materialSuffix);
    TextStyle style = label->Style();
    style.characterSpacing = spacing.CharacterSpacing;
    style.wordSpacing = spacing.WordSpacing;
    style.paragraphSpacing = spacing.ParagraphSpacing;
    style.lineSpacing = 1 + spacing.LineSpacing / 100;
    label->SetStyle(style);
}

}

template const Platform::ComponentType& Platform::TypeOf<Game::LocalizeText>();
