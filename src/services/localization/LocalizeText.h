#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"
#include "platform/widgets/Text.h"
#include "services/localization/AbstractLocalize.h"

namespace Game {

// Stands beside a label and keeps it on a key of the current locale, or shows a ready text. A label with a material
// suffix also follows the locale's font and material.
class LocalizeText : public AbstractLocalize {
public:
    void Localize() override;
    // Shows a text as it stands. The key is forgotten unless told otherwise.
    void SetText(std::string_view text, bool clearTerm = true);
    void SetArtNum(int64_t num, std::string_view prefix = {});  // shows each digit as a picture

    Text* GetLabel() const;
    std::string GetText() const;
    void SetColor(Color color);
    Color GetColor() const;
    void HideAlpha() { SetColor(GetColor().WithAlpha(0)); }
    void ShowAlpha() { SetColor(GetColor().WithAlpha(1)); }
    // Fades in from clear, or out from opaque if `endValue` is 0. It takes one step a frame, thirty for each second.
    void DoFade(float endValue, float duration, Callback<> cb = {});

    void SetMaterialStringValue(std::string_view suffix) { materialSuffix = suffix; }
    const std::string& GetMaterialString() const { return materialSuffix; }
    void SetFont();               // applies the locale's font and material
    void LocalizeLabelSetting();  // applies the locale's spacing

    bool isAutoChangeMatrial = true;

private:
    Routine Fade(float endValue, int steps, Callback<> cb);

    std::string materialSuffix;
    mutable Ref<Text> ownLabel;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Game::LocalizeText>();
