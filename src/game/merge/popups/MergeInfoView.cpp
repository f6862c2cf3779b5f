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

    auto* open = UIManager::Opened<UIPopupMergeInformationController>();
    bool cameFromItem = open && open->mergeId() > 0;
    if (cameFromItem && open->mergeId() != config->id) {
        openMergeInfoId = open->mergeId();
        options.isShowGetResource = open->IsResourcesActive();
    }
    if (!cameFromItem) afterLast = options.closed;
    options.closed = {this, [this, cameFromItem, back = options.isShowGetResource, closed = std::move(options.closed)] {
                          if (cameFromItem)
                              OpenMergeInfo(openMergeInfoId, {.closed = afterLast, .isShowGetResource = back});
                          else
                              openMergeInfoId = -1;
                          closed();
                      }};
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

void MergeInfoView::CloseAllMergeInfo() {
    UIManager::Instance().CloseWindow(UINameConst::UIPopupMergeInformation);
    UIManager::Instance().CloseWindow(UINameConst::MergeInformationTips);
}

}

template class Framework::Singleton<Game::MergeInfoView>;
