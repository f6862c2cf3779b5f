#pragma once
// Follows the windows that offer a video or a purchase. When the player leaves one without taking anything, it counts
// that for the player's ad group and tries an interstitial or the shop's parting video.
//
//   auto& scenes = AdSceneOperations::Instance();
//   scenes.RefreshSceneOperate(AdLocalOperateScene::Skip, AdLocalOperate::Close, AdLocalSkipScene::BuyEnergy);
#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "game/merge/model/MergeTypes.h"

namespace Game {

enum class AdLocalOperateScene { Shop, Skip };
enum class AdLocalOperate { Open, Operate, Close };
enum class AdLocalSkipScene { None, ShopSource, LuckBubble, BuyEnergy, LuckBalloon, RvShop, MysticalGift };

class AdSceneOperations : public Singleton<AdSceneOperations> {
public:
    // All windows of one kind of scene share their state.
    void RefreshSceneOperate(AdLocalOperateScene scene, AdLocalOperate operate,
                             AdLocalSkipScene skipScene = AdLocalSkipScene::None);

    // Returns the placement of the interstitial that may stand in for this video now, if there is one.
    static std::optional<std::string> CanUseActiveIn(std::string_view rvPlaceId);

    static void TryShowPassiveIn(AdLocalSkipScene skipScene);
    static void TryShowShopRv();
    static void TryShowLuckBubbleRv(MergeBoardEnum board, int bubbleIndex);

private:
    struct AdLocalOperateData {
        bool IsOpen = false, IsOperate = false;
    };
    std::array<AdLocalOperateData, 2> operateData;  // by AdLocalOperateScene
};

}
