#pragma once
#include "store/window/UIStoreBaseItem.h"

namespace Game {

// A gem pack. Its sale tag can differ between the short shelf and the whole one.
class UIStoreNormalItem : public UIStoreBaseItem {
public:
    UIStoreItemType ItemType() const override { return UIStoreItemType::Normal; }
    void Init(const Config::TableShop* row, ShowArea area, const std::string& src, bool isFold) override;
    void Refresh() override;
    void ShowPicture(float scale);  // on a card that has grown

private:
    void PrivateAwake() override {}
    Node* BuyButton() const override { return &Child("ButtonBuy"); }

    bool isFolded = true;
};

}
