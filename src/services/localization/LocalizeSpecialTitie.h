#pragma once
#include "framework/Game.h"
#include "platform/scene/Node.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

// A title with two looks: it shows its child "En" in English, and its child "Other" in every other language.
class LocalizeSpecialTitie : public Component {
public:
    void OnStart() override {
        bool isEnglish = LocalizationManager::Instance().GetCurrentLocale() == "en";
        Child("En").SetActive(isEnglish);
        Child("Other").SetActive(!isEnglish);
    }
};

}
