#pragma once
#include "store/window/UIStoreBaseItem.h"

namespace Game {

// The piggy bank's offer above the gem packs. It hides itself when the bank is bought or its time is up.
class UIStorePigItem : public UIStoreBaseItem {
public:
    UIStoreItemType ItemType() const override { return UIStoreItemType::PigBank; }
    void Refresh() override;

private:
    void PrivateAwake() override;
    Node* BuyButton() const override { return &Child("BuyButton"); }
};

}
