#pragma once
#include "store/window/UIStoreBaseItem.h"

namespace Game {

// The present of the day. Once it is taken, the entry shows tomorrow's.
class UIStoreDailyFreeItem : public UIStoreBaseItem {
public:
    UIStoreItemType ItemType() const override { return UIStoreItemType::Energy; }
    void Refresh() override;

private:
    void PrivateAwake() override;
    void OnBtnBuy();
};

}
