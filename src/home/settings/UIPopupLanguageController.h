#pragma once
#include <string>
#include <vector>

#include "ui/windows/Window.h"

namespace Game {

// A row of the language list.
class UIPopupLanguageItem : public Component {
public:
    using OnChoose = Callback<const std::string& /*locale*/, UIPopupLanguageItem*>;
    void Init(OnChoose callback, std::string code);
    void SetSelect(bool selected);
    void OnCreate() override;

private:
    OnChoose clickCallback;
    std::string locale;
};

// Lets the player choose a language. Another language restarts the game at the login, where every view is built anew;
// every other way out leads back to the settings.
class UIPopupLanguageController : public Window<> {
public:
    void PrivateAwake() override;
    void OnStart() override { RefreshLanguageList(); }
    void OnCloseClicked() override;

private:
    void RefreshLanguageList();
    void Choose(const std::string& locale, UIPopupLanguageItem* item);
    void Confirm();

    std::vector<Ref<UIPopupLanguageItem>> items;
    std::string currentLocale;
    Ref<UIPopupLanguageItem> currentItem;
};

}
