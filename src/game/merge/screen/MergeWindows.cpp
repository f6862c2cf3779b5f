#include "game/merge/screen/MergeWindows.h"

#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardFullController.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/merge/screen/ToolWindow.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void AddMergeWindows(Feature& feature) {
    UIManager::AddWindowClass<MergeMainController>(UINameConst::MergeMain);
    UIManager::AddWindowClass<MergeBoardFullController>(UINameConst::MergeBoardFull);
    for (auto path :
         {UINameConst::UIPopupMergeIncreaseLevel, UINameConst::UIPopupMergeCopy, UINameConst::UIPopupMergeInSplitLevel,
          UINameConst::UIPopupMergeWarning, UINameConst::UIPopupThumbtack})
        UIManager::AddWindowClass<UIPopupMergeToolController>(path);

    feature.OnLoad(LoadStep::MainBoard, [] { MergeManager::Instance().Refresh(MergeBoardEnum::Main); });
    feature.OnLoad(LoadStep::BoardPool, [] { MergeBoard::InitPool(); });
}

}
