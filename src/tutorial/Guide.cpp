#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "framework/Feature.h"
#include "framework/Presence.h"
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
