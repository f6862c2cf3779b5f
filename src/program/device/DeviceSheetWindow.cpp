// The sheets of the desktop's sign-in, consent and review services. On a phone the system shows its own.
#include "platform/assets/Assets.h"
#include "platform/device/services/DeviceService.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "program/device/DeviceWindow.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

struct SheetLook {
    const char *name, *icon;
};
constexpr SheetLook sheetLooks[] = {{"sign_in", "icon-account"}, {"consent", "icon-privacy"}, {"review", "star"}};

// Asks one question. Every way out but the accept button declines.
class DeviceSheetWindow : public DeviceWindow<DeviceScreens::Sheet> {
    void PrivateAwake() override {
        BindClick("Root/Decline", [this] { CloseNow(); });
        BindClick("Root/Accept", [this] {
            isAccepted = true;
            CloseNow();
        });
    }

    void Fill() override {
        const SheetLook& look = sheetLooks[static_cast<int>(args.kind)];
        auto text = [&](const char* part) { return Localized(Format("UI_sheet_{0}_{1}", look.name, part)); };
        Child<Image>("Root/Icon").SetSprite(Assets::FindSprite(look.icon));
        Child<Text>("Root/Title").SetText(text("title"));
        Child<Text>("Root/Note/Text").SetText(text("note"));
        Child<Text>("Root/Accept/Text").SetText(Format(text("accept"), args.user));
        Child<Text>("Root/Decline/Text").SetText(text("decline"));
        isAccepted = false;
    }

    void OnGone() override { args.onAnswer(isAccepted); }

    bool isAccepted = false;
};

// There is one sheet at a time.
bool OpenDeviceSheet(const DeviceScreens::Sheet& sheet) {
    return !UIManager::Opened<DeviceSheetWindow>() && UIManager::Open<DeviceSheetWindow>(sheet);
}

}

void AddDeviceSheets(Feature& feature) {
    DeviceSheetWindow::Register<DeviceSheetWindow>(feature, "Device/UIDeviceSheet", {.user = "Robin"});
    DeviceScreens::Get().openSheet = OpenDeviceSheet;
}

}
