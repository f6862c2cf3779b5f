#include "events/boards/butterfly/ButterflyWorkShopMergeBoard.h"

#include "events/boards/butterfly/ButterflyWorkShopModel.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/MergeManager.h"
#include "platform/time/Timers.h"
#include "ui/guide/GuideSubSystem.h"

namespace Game {

void ButterflyWorkShopMergeBoard::GuideLogic() {
    // With a single item the lesson would start and have nothing to point at.
    constexpr int cells = ButterflyWorkShopModel::BOARD_WIDTH * ButterflyWorkShopModel::BOARD_HEIGHT;
    if (cells - MergeManager::LeftEmptyGridCount(BoardId()) > 1) MergeGuideLogic::Instance().CheckMergeFinish();
    PointAtButterfly();
}

void ButterflyWorkShopMergeBoard::OnNewItem(int /*index*/, int /*oldIndex*/, int id, int /*oldId*/, RefreshItemSource) {
    constexpr double mergeSeconds = 0.3;
    if (id == ButterflyWorkShopModel::TopItem) After(this, mergeSeconds, [this] { PointAtButterfly(); });
}

void ButterflyWorkShopMergeBoard::PointAtButterfly() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* butterfly = GetGridTransform(GetGridById(ButterflyWorkShopModel::TopItem));
    if (!butterfly || guide.isFinished(GuideTriggerPosition::ButterFlyUse)) return;
    guide.RegisterTarget(GuideTargetType::ButterFlyUse, butterfly, {.topLayers = {butterfly}});
    guide.Trigger(GuideTriggerPosition::ButterFlyUse);
}

}
