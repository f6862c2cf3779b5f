#include "spare/views/GoodsItem.h"

#include <string>

#include "common/tree/TreeSearch.h"
#include "game/economy/UserData.h"
#include "game/merge/popups/MergeInfoView.h"
#include "platform/core/Log.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizeText.h"

namespace Game {

GoodsItem::GoodsItem(Node* obj, Callback<const Item*> clickTips) : viewObject(obj) {
    auto* button = ExtendMethods::GetComponent<Button>(obj, "TipsBtn");
    if (!button) return;
    auto showTips = [this, clickTips] {
        if (itemConfig)
            MergeInfoView::Instance().OpenMergeInfo(itemConfig,
                                                    {.isShowGetResource = false, .isShowProbability = true});
        clickTips(itemConfig);
    };
    button->clicked.RemoveAll();
    button->clicked.Add({this, showTips});
}

void GoodsItem::Refresh(int itemID, int num, Tips tips) {
    using ExtendMethods::GetComponent;
    const bool isResource = UserData::IsResource(itemID);
    if (!isResource) itemConfig = Config::GameConfigManager::GetItemConfig(itemID);
    const bool isItem = !isResource && itemConfig;
    const Node* cell = viewObject.Get();

    if (!isResource && !isItem)
        Log::Error("Get MergeItemConfig---null {0}", itemID);
    else if (auto* icon = GetComponent<Image>(cell, "Icon"))
        icon->SetSprite(UserData::GetResourceIcon(itemID));
    if (auto* button = GetComponent<Button>(cell, "TipsBtn"))
        button->GetNode().SetActive(isItem && tips == Tips::ForItems);
    if (auto* localized = GetComponent<LocalizeText>(cell, "Text"))
        localized->SetText(Utils::FormatNumber(num));
    else if (auto* plain = GetComponent<Text>(cell, "Text"))
        plain->SetText(Utils::FormatNumber(num));
    SetActive(true);
}

}
