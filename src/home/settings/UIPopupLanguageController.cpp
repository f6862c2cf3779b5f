#include "home/settings/UIPopupLanguageController.h"

#include "framework/SceneFsm.h"
#include "home/settings/UIPopupSetController.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/Changes.h"
#include "services/localization/LanguageModel.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {
namespace {

constexpr auto LanguageRow = "Root/UI/Middle/Scroll View/Viewport/Content/Button";

}

void UIPopupLanguageItem::OnCreate() {
    SetSelect(false);
    Child<Button>("").clicked.Add({this, [this] { clickCallback(locale, this); }});
}

void UIPopupLanguageItem::Init(OnChoose callback, std::string code) {
    clickCallback = std::move(callback);
    locale = std::move(code);
    Child<Text>("Text").SetText(LanguageModel::Instance().GetCfg()[locale].DisStr);
    SetSelect(locale == LocalizationManager::Instance().GetCurrentLocale());
}

void UIPopupLanguageItem::SetSelect(bool selected) {
    Child("Icon").SetActive(selected);
}

void UIPopupLanguageController::PrivateAwake() {
    BindClick("Root/UI/Middle/OKButton", [this] { Confirm(); });
    Child(LanguageRow).SetActive(false);
}

void UIPopupLanguageController::RefreshLanguageList() {
    for (const Ref<UIPopupLanguageItem>& item : std::exchange(items, {}))
        if (item) item->GetNode().Destroy();
    const Node& rowTemplate = Child(LanguageRow);
    for (const std::string& locale : LocaleConfigManager::SupportedLocales()) {
        Node* row = Node::Copy(rowTemplate, rowTemplate.Parent());
        row->SetName(locale);
        row->SetActive(true);
        auto* item = row->Attach<UIPopupLanguageItem>();
        item->Init({this, &UIPopupLanguageController::Choose}, locale);
        items.push_back(item);
        if (locale == LocalizationManager::Instance().GetCurrentLocale()) Choose(locale, item);
    }
}

void UIPopupLanguageController::Choose(const std::string& locale, UIPopupLanguageItem* item) {
    if (currentItem) currentItem->SetSelect(false);
    currentLocale = locale;
    currentItem = item;
    item->SetSelect(true);
}

void UIPopupLanguageController::Confirm() {
    if (!LocalizationManager::Instance().SetCurrentLocale(currentLocale)) return OnCloseClicked();
    Sdk::storageChanges.syncForceRemote = true;  // The server writes in the language of the save that it has.
    SceneFsm::Get()->BackToLogin();
    CloseNow();
}

void UIPopupLanguageController::OnCloseClicked() {
    CloseNow();
    UIManager::Open<UIPopupSetController>();
}

}
