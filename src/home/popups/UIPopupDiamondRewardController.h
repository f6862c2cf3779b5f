#pragma once
#include <string_view>

#include "liveops/groups/ADConstDefine.h"
#include "ui/windows/Window.h"

namespace Game {

// Offers the bonus of one ad placement for watching a video.
class UIPopupDiamondRewardController : public Window<> {
public:
    static constexpr std::string_view constPlaceId = ADConstDefine::RV_BALLOON;
    static void ShowUI() { UIManager::Open<UIPopupDiamondRewardController>(); }
    void PlayRvCallBack(bool /*isSuccess*/) {}  // the video button pays the bonus

    void PrivateAwake() override;

private:
    void ShowBonus();
};

}
