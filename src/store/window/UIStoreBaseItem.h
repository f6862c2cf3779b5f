#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "store/window/ShowArea.h"

namespace Config {
struct TableShop;
}

namespace Game {

// One thing that the shop sells. An entry keeps no counts of its own: Refresh draws it from the saved records.
class UIStoreBaseItem : public Component {
public:
    virtual UIStoreItemType ItemType() const = 0;
    virtual void Init(const Config::TableShop* row, ShowArea area, const std::string& src, bool isFold);
    virtual void Refresh() = 0;

    int ID() const;
    const Config::TableShop* Cfg() const { return cfg; }
    ShowArea showArea() const { return area; }
    const std::string& OpenSrc() const { return openSrc; }

    void OnCreate() override;

protected:
    virtual void PrivateAwake() = 0;
    virtual Node* BuyButton() const { return nullptr; }  // the button that buys the shop row for money

private:
    void OnClickBuy();

    const Config::TableShop* cfg = nullptr;
    ShowArea area = ShowArea::none;
    std::string openSrc;
};

}
