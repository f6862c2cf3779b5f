#pragma once
#include "config/merge/GameConfigManager.h"
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Node.h"

namespace Game {

// Shows a resource or a merge item in a cell whose children "Icon", "Text" and "TipsBtn" are all optional. The button
// opens the item's information with its chances. A window owns it; the cell may be null.
class GoodsItem : public Object {
public:
    enum class Tips { ForItems, Hidden };
    using Item = Config::TableMergeItem;

    explicit GoodsItem(Node* obj, Callback<const Item*> clickTips = {});
    GoodsItem(const GoodsItem&) = delete;

    void Refresh(int itemID, int num, Tips tips = Tips::ForItems);
    void SetActive(bool active) {
        if (viewObject) viewObject->SetActive(active);
    }

    const Item* itemConfig = nullptr;  // the last merge item that was shown

private:
    Ref<Node> viewObject;
};

}
