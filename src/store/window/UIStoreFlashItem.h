#pragma once
#include <string_view>

#include "store/model/SaleItem.h"
#include "store/window/UIStoreBaseItem.h"

namespace Game {

// One slot of the flash sale: a merge item for gems or for videos. It sells what it shows, even if the list has been
// renewed behind a video.
class UIStoreFlashItem : public UIStoreBaseItem {
public:
    enum class ShopCostType : int { Diamonds, Coin, Rv, Free };

    UIStoreItemType ItemType() const override { return UIStoreItemType::Flash; }
    void SetItemId(StoreItemPtr item, int slot);
    void Refresh() override;

    void OnDestroy() override;

private:
    void PrivateAwake() override;
    void BindVideoButton(std::string_view placement);
    ShopCostType CostType() const;
    void SetPrice();

    void OnClickBuy();
    void OnPressVideo();
    void OnVideoWatched();
    void AddRewardItem(StorageStoreItem& item, const char* type);

    StoreItemPtr storeItem, watchedItem;
    int index = 0;
    std::string_view videoPlacement;
};

}
