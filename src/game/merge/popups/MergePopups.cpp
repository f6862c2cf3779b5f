#include "game/merge/popups/MergePopups.h"

#include "game/merge/popups/UIPopupMergeInformationController.h"
#include "game/merge/popups/UIPopupMergeInformationExplainController.h"
#include "game/merge/popups/UIPopupMergePackageController.h"
#include "game/merge/popups/UIPopupNoBackpackController.h"
#include "game/merge/popups/UIPopupOneOutOfThreeController.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void AddMergePopups(Feature&) {
    UIManager::AddWindowClass<UIPopupMergeInformationController>(UINameConst::UIPopupMergeInformation);
    UIManager::AddWindowClass<UIPopupMergeInformationExplainController>(UINameConst::UIPopupMergeInformationExplain);
    UIManager::AddWindowClass<UIPopupMergePackageController>(UINameConst::UIPopupMergePackage);
    UIManager::AddWindowClass<UIPopupNoBackpackController>(UINameConst::UIPopupNoBackpack);
    for (auto path : {UINameConst::UIPopupOneOutOfThree, UINameConst::UIPopupOneOutOfThreePreview})
        UIManager::AddWindowClass<UIPopupOneOutOfThreeController>(path);
}

}
