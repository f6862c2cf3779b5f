#include "framework/Feature.h"
#include "services/localization/LocalizationManager.h"
#include "ui/hints/CommonHintController.h"
#include "ui/hints/UIPublicTextFlyController.h"

namespace Game {

void AddFloatingHints(Feature& feature) {
    constexpr auto sample = "UI_no_internet_tips";
    feature.Window<CommonHintController>("Common/CommonHint", [] { return CommonHintArgs{Localized(sample)}; });
    feature.Window<UIPublicTextFlyController>("Common/UIPublicTextFly", {.key = sample});
}

}
