#include "game/merge/popups/MergeInfoView.h"

#include "config/merge/GameConfigManager.h"
#include "game/merge/model/MergeManager.h"
#include "game/merge/popups/UIPopupMergeInformationController.h"
#include "game/merge/popups/UIPopupMergeInformationExplainController.h"
#include "game/merge/popups/UIPopupOneOutOfThreeController.h"
#include "game/rewards/tips/UISurperiseBoxTipController.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

bool MergeInfoView::OpenMergeInfo(int mergeConfigId, Options options) {
    return OpenMergeInfo(Config::GameConfigManager::GetItemConfig(mergeConfigId), std::move(options));
}

bool MergeInfoView::OpenMergeInfo(const TableMergeItem* config, Options options) {
    constexpr int flashSaleBox = 60000;
    if (!config) return false;
    if (MergeManager::IsSurpriseBox(config)) {
        CloseAllMergeInfo();
        UIManager::Open<UISurperiseBoxTipController>(options.position);
        return true;
    }
    if (config->type == static_cast<int>(MergeItemType::choiceChest)) {
        UIManager::OpenAt<UIPopupOneOutOfThreeController>(UINameConst::UIPopupOneOutOfThreePreview,
                                                          {.itemId = config->id, .closed = std::move(options.closed)});
        return true;
    }

    const auto* open = UIManager::Opened<UIPopupMergeInformationController>();
    if (open && open->mergeId() > 0)
        options = LeadingBackTo(*open, std::move(options));
    else
        afterLast = options.closed;
    CloseAllMergeInfo();
    bool isBox = MergeManager::IsBox(config);
    if (config->type == static_cast<int>(MergeItemType::flashsaleBox))
        if (auto* contents = Config::GameConfigManager::GetItemConfig(flashSaleBox)) config = contents;
    if (isBox)
        UIManager::Open<UIPopupMergeInformationExplainController>({config, std::move(options)});
    else
        UIManager::Open<UIPopupMergeInformationController>({config, std::move(options)});
    return true;
}

MergeInfoOptions MergeInfoView::LeadingBackTo(const UIPopupMergeInformationController& open, Options options) {
    options.isShowGetResource = open.IsResourcesActive();
    options.closed = {
        this, [this, item = open.mergeId(), canGet = options.isShowGetResource, closed = std::move(options.closed)] {
            OpenMergeInfo(item, {.closed = afterLast, .isShowGetResource = canGet});
            closed();
        }};
    return options;
}

void MergeInfoView::CloseAllMergeInfo() {
    UIManager::Instance().CloseWindow(UINameConst::UIPopupMergeInformation);
    UIManager::Instance().CloseWindow(UINameConst::MergeInformationTips);
}

}

template class Framework::Singleton<Game::MergeInfoView>;
