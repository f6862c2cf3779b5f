#include "config/global/GlobalConfigManager.h"
#include "framework/Feature.h"
#include "tutorial/story/StorySubSystem.h"
#include "tutorial/story/UINewStoryController.h"
#include "tutorial/story/UIStoryController.h"
#include "ui/popups/GuideState.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

struct StoryForPopUps : StoryState {
    bool IsShowingStory() const override { return StorySubSystem::Instance().IsShowing(); }
};

StoryArgs OpeningDialogue() {
    return {Config::GlobalConfigManager::GetTableStory(static_cast<int>(StoryTrigger::OpenAni), "1")};
}

}

void AddStory(Feature& feature) {
    feature.SubSystem<StorySubSystem>(SubSystemOrder::StorySubSystem);
    feature.Provide<StoryForPopUps>();
    feature.Window<UINewStoryController>(UINameConst::UINewStory, [] { return OpeningDialogue(); });
    feature.Window<UIStoryController>(UINameConst::UIStory, [] { return OpeningDialogue(); });
}

}
