#include "events/melon/patch/UIPopupMelonPatchMainController.h"

#include <utility>

#include "events/kit/guides/EventGuide.h"
#include "platform/time/Timers.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition SummerWatermelonMainDes{2300};
constexpr GuideTriggerPosition SummerWatermelonStart{2301};
constexpr GuideTargetType SummerWatermelonProgressInfo{2304};
constexpr GuideTargetType SummerWatermelonPlay{2305};

void UIPopupMelonPatchMainController::OnOpen() {
    constexpr int lastInSight = 6;
    constexpr float chainEnd = -80;
    if (IsNewcomer() && !GuideSubSystem::Instance().isFinished(SummerWatermelonMainDes)) PlaceFirstSeeds();
    MelonWindow::OnOpen();
    ShowChain();
    if (Model().Common().maxUnlockLevel > lastInSight) Child(Chain).SetAnchoredPosition({chainEnd, 0});
}

// Done before the window listens, so the seeds are no news.
void UIPopupMelonPatchMainController::PlaceFirstSeeds() {
    constexpr int seedsAtStart = 3, firstCell = 20;
    if (Model().Common().unSetItems.Count() != seedsAtStart) return;
    MergeManager::Instance().Refresh(SummerWatermelonOneModel::BoardId);
    for (int cell : {firstCell, firstCell + 1}) Waiting().PlaceFirst(SummerWatermelonOneModel::BoardId, cell);
}

void UIPopupMelonPatchMainController::OnFirstFrame() {
    MelonWindow::OnFirstFrame();
    Model().news.Add({this, &UIPopupMelonPatchMainController::Tell});
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* seen = &Child(Scroll).Child("Viewport");  // the chain goes on beyond the window
    guide.RegisterTarget(SummerWatermelonMainDes, seen);
    guide.RegisterTarget(SummerWatermelonProgressInfo, seen, {.topLayers = {seen}});
    for (auto [button, target] :
         {std::pair{"Root/NewItem", SummerWatermelonStart}, {"Root/Button", SummerWatermelonPlay}}) {
        Node* node = &Child(button);
        guide.RegisterTarget(target, node, {.topLayers = {node}});
    }
    if (IsNewcomer()) guide.Trigger(SummerWatermelonMainDes);
}

void UIPopupMelonPatchMainController::OnNewItem(const CellChange&) {
    constexpr double soon = 0.2;
    if (GuideSubSystem::Instance().isFinished(SummerWatermelonStart)) After(this, soon, [this] { CheckLessons(); });
}

// On the board, the next lessons show where melons hide and where they wait.
void UIPopupMelonPatchMainController::OnPlay() {
    if (!GuideSubSystem::Instance().HasLearned(SummerWatermelonProductInfo))
        EventGuides::Instance().BeginGuideChain(GuidedEvent::SummerWatermelon);
}

}
