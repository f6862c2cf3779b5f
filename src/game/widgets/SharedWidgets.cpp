#include "framework/Feature.h"
#include "game/widgets/CommonRewardItem.h"
#include "game/widgets/PriceButton.h"
#include "game/widgets/SliderZero.h"
#include "game/widgets/UIMainRewardItemController.h"
#include "services/player/HeadIconNode.h"

namespace Game {

void AddSharedWidgets(Feature& feature) {
    RegisterComponents<CommonRewardItem, HeadIconNode, PriceButton, SliderZero>();
    feature.Window<UIMainRewardItemController>(UIMainRewardItemController::Path);
}

}
