#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "framework/Feature.h"
#include "framework/Presence.h"
#include "platform/widgets/ControlPressed.h"
#include "tutorial/Arrow.h"
#include "tutorial/CheckRayCast.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/Lessons.h"
#include "tutorial/UIGuidePortraitController.h"
#include "ui/popups/GuideState.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/WindowHooks.h"

namespace Game {

namespace {

// Whoever presses what an event's step points at has learned it, also while another event has its turn. The button's
// own listeners come later: they may close the window, or begin the next step.
void NotePress(const Node& button) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const auto* step = guide.CurrentConfig();
    if (step && step->lesson != 0 && guide.CurrentTarget() == &button)
        return guide.FinishCurrent(static_cast<GuideTargetType>(int(step->targetType)));
    for (const auto& row : Config::GlobalConfigManager::GetGuides())
        if (row.lesson != 0 && !row.blockAll && guide.GetTarget(row) == &button && !guide.isFinished(row.id))
            guide.SaveStorage(static_cast<GuideTriggerPosition>(int(row.triggerPosition)));
}

struct GuideForPopUps : GuideState {
    bool IsShowingGuide() const override { return GuideSubSystem::Instance().IsShowingGuide(); }
};

}

void AddGuide(Feature& feature) {
    feature.SubSystem<GuideSubSystem>(SubSystemOrder::GuideSubSystem);
    feature.Provide<GuideForPopUps>();
    RegisterComponents<Arrow, CheckRayCast>();
    feature.Window<UIGuidePortraitController>(UINameConst::UIGuidePortrait, [] {
        return GuideStepArgs{.row = &*Config::GlobalConfigManager::GetGuides().begin()};
    });
    feature.OnInit([] { ControlPressed().Add({&GuideSubSystem::Instance(), &NotePress}); });
    feature.OnInitManager(ManagerStep::Other, [](bool isLogin) {
        if (isLogin) Lessons::KeepLearned();
    });
    // Before the windows close, or one of them would finish the step, which may stand in another save by now.
    Presence::Instance().ended.Add([] { GuideSubSystem::Instance().CloseCurrent(GuideLimits::Lift); });
    WindowHooks::Instance().closed.Add([](std::string_view path) { GuideSubSystem::Instance().CloseStepsOf(path); });
    // The views keep their targets, but what was finished belonged to the other save.
    feature.OnPlayerChanged([] { GuideSubSystem::Instance().CacheGuideFinished().clear(); });
}

}
