#include "framework/Feature.h"
#include "services/localization/LocalizationManager.h"
#include "ui/hints/CommonHintController.h"
#include "ui/hints/UIPublicTextFlyController.h"

namespace Game {

void AddFloatingHints(Feature& feature) {
    constexpr auto hint = "Common/CommonHint", textFly = "Common/UIPublicTextFly", sample = "UI_no_internet_tips";
    feature.Window<CommonHintController>(hint, [] { return CommonHintArgs{Localized(sample)}; });
    feature.Window<UIPublicTextFlyController>(textFly, {.key = sample});
    feature.OnInit([] {
        for (const char* path : {hint, textFly})
            UIManager::Instance()._WindowMetaPublic(path, UIWindowLayer::Tips, /*addUIMask=*/false);
    });
}

}
