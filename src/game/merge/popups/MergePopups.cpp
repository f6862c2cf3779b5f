#include "game/merge/popups/MergePopups.h"

#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeManager.h"
#include "game/merge/popups/MergeInformationTipsController.h"
#include "game/merge/popups/UIPopupMergeInformationController.h"
#include "game/merge/popups/UIPopupMergeInformationExplainController.h"
#include "game/merge/popups/UIPopupMergePackageController.h"
#include "game/merge/popups/UIPopupNoBackpackController.h"
#include "game/merge/popups/UIPopupOneOutOfThreeController.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void AddMergePopups(Feature& feature) {
    constexpr int producer = 100003, box = 1001, choiceBox = 60201;
    feature.Window<UIPopupMergeInformationController>(UINameConst::UIPopupMergeInformation,
                                                      [] { return MergeInfoArgs{RowOf(producer)}; });
    feature.Window<UIPopupMergeInformationExplainController>(UINameConst::UIPopupMergeInformationExplain, [] {
        return MergeInfoArgs{RowOf(box), {.isShowProbability = true}};
    });
    feature.Window<MergeInformationTipsController>(UINameConst::MergeInformationTips, {.itemId = producer});
    feature.Window<UIPopupMergePackageController>(UINameConst::UIPopupMergePackage);
    feature.Window<UIPopupNoBackpackController>(UINameConst::UIPopupNoBackpack);
    for (auto path : {UINameConst::UIPopupOneOutOfThree, UINameConst::UIPopupOneOutOfThreePreview})
        feature.Window<UIPopupOneOutOfThreeController>(path, {.itemId = choiceBox});
}

}
