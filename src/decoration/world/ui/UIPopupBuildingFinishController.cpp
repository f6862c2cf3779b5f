#include "decoration/world/ui/UIPopupBuildingFinishController.h"

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/ui/ChoseNodeItem.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizeText.h"

namespace Game {

void UIPopupBuildingFinishController::ShowUI(int areaId, Callback<> callBack) {
    AudioManager::PlaySound(SoundId::HouseComplete);
    UIManager::Open<UIPopupBuildingFinishController>({.areaId = areaId, .callBack = std::move(callBack)});
}

void UIPopupBuildingFinishController::OnOpen() {
    const auto* area = ::Decoration::DecorationConfigManager::GetAreaConfig(args.areaId);
    if (!area) return;
    Child("Root/Frame/Name").Require<LocalizeText>()->SetTerm(area->areaName);
    if (const DecoArea* mended = DecoManager::Instance().FindArea(args.areaId)) ShowPlaces(*mended);
}

// The last place of an area is its greatest and stands in the middle, with others around it.
void UIPopupBuildingFinishController::ShowPlaces(const DecoArea& area) {
    const std::vector<DecoNode*> nodes = area.Nodes();
    const size_t count = nodes.size(), shown[] = {count - 1, 0, 1, 3, count - 2};
    for (size_t i = 0; i < std::size(shown); ++i) {
        const DecoNode* node = shown[i] < count ? nodes[shown[i]] : nullptr;
        const DecoItem* look = node ? node->ItemDic().Find(node->Storage().currentItemId) : nullptr;
        if (const SpritePtr icon = look ? ChoseNodeItem::IconOf(*look) : nullptr)
            Child<Image>(Format("Root/Frame/Picture/Place{0}", i + 1)).SetSprite(icon);
    }
}

}
