#include "decoration/world/ui/UIPopupBuildingFinishController.h"

#include "config/decoration/DecorationConfigManager.h"
#include "platform/assets/Assets.h"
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
    Child<Image>("Root/Frame/Picture/Icon").SetSprite(Assets::FindSprite("DecoAreaIconAtlas", area->icon));
    Child("Root/Frame/Name").Require<LocalizeText>()->SetTerm(area->areaName);
}

}
