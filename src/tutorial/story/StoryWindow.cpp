#include "tutorial/story/StoryWindow.h"

#include "config/global/GlobalConfigManager.h"
#include "config/global/StoryTables.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "tutorial/story/StoryFtueBiManager.h"

namespace Game {

const Config::TableStory* StoryWindow::NextLine() const {
    if (!currentStoryConfig || currentStoryConfig->next_id <= 0) return nullptr;
    return Config::GlobalConfigManager::GetTableStory(currentStoryConfig->next_id);
}

void StoryWindow::TakeFirstTap() const {
    GetNode().Require<CanvasGroup>()->SetInteractable(true);
}

void StoryWindow::ReportStart() const {
    StoryFtueBiManager::Instance().SendFtueBi(StoryFtueBiManager::SendType::Start, args.firstLine->id);
}

void StoryWindow::ReportSkip() const {
    if (args.firstLine)
        StoryFtueBiManager::Instance().SendFtueBi(StoryFtueBiManager::SendType::Skip, args.firstLine->id);
}

void StoryWindow::ReportContinue() const {
    if (!args.firstLine) return;
    StoryFtueBiManager::Instance().SendFtueBi(StoryFtueBiManager::SendType::TipContinue, args.firstLine->id);
    SavedHome().storyData->skipInfoDic.Set(args.firstLine->id, 0);
}

}
