#include "game/merge/popups/UIPopupMergeInformationExplainController.h"

#include <algorithm>

#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "platform/core/Format.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void UIPopupMergeInformationExplainController::PrivateAwake() {
    MergeInfoWindow::PrivateAwake();
    MergeEvent::MERGE_INFO_PRODUCT_EXPLAIN.Listen({this, [this](int itemId) {
                                                       if (const TableMergeItem* item = RowOf(itemId)) Select(*item);
                                                   }});
}

void UIPopupMergeInformationExplainController::Fill() {
    Node& chain = Child("Root/Panel/Chain");
    chain.DestroyChildren();
    shown = itemConfig->in_line > 0 ? Config::GameConfigManager::GetMergeInLineItems(itemConfig->in_line)
                                    : Config::GameConfigManager::Items{itemConfig};
    for (const TableMergeItem* item : shown) {
        Node* cell = Views::Create("Merge/MergeInformationExplainCell", &chain);
        if (!cell) break;
        cell->Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(item->id));
        bool isKnown = item == itemConfig || MergeManager::Instance().IsShowedItemId(item->id);
        cell->Child("Icon").SetActive(isKnown);
        cell->Child("QuestionMark").SetActive(!isKnown);
        cell->Child<Button>("").SetInteractable(isKnown);
        BindClick(
            "", [this, item] { Select(*item); }, cell);
    }
    Select(*itemConfig);
}

void UIPopupMergeInformationExplainController::Select(const TableMergeItem& item) {
    itemConfig = &item;
    const Node& panel = Child("Root/Panel");
    panel.Child<Text>("Frame/Title").SetText(Localized(item.name_key));
    panel.Child("Amount").SetActive(options.isShowProbability);
    panel.Child<Text>("Amount").SetText(Format(Localized("ui_merge_box_amount"), int(item.output_amount)));
    const std::vector<Node*>& cells = panel.Child("Chain").Children();
    for (size_t i = 0; i < std::min(cells.size(), shown.size()); ++i)
        cells[i]->Child("Current").SetActive(shown[i] == &item);

    // The chances stand in the order of the row.
    std::vector<std::pair<int, int>> contents;
    for (size_t i = 0; i < item.output.size(); ++i)
        contents.emplace_back(item.output[i], options.isShowProbability && i < item.output_probability.size()
                                                  ? item.output_probability[i]
                                                  : 0);
    std::ranges::sort(contents);
    Node& list = panel.Child("Contents");
    list.DestroyChildren();
    for (auto [id, chance] : contents) {
        if (!RowOf(id)) continue;
        Node* cell = Views::Create("Merge/Item4", &list);
        if (!cell) break;
        cell->Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(id));
        cell->Child<Text>("Text").SetText(chance > 0 ? Format("{0}%", chance) : "");
    }
}

}
