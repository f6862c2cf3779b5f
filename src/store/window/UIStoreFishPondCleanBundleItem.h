#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "store/window/ShowArea.h"

namespace Config {
struct TableBundle;
struct TableShop;
}

namespace Game {

// A bundle that is on sale while the fish pond is being cleaned. It removes itself when that is over.
class UIStoreFishPondCleanBundleItem : public Component {
public:
    UIStoreItemType ItemType() const { return UIStoreItemType::Bundle; }
    // The picture is a basket with so many pieces of the first thing in it, up to three.
    void Init(const Config::TableShop& row, const Config::TableBundle& contents, const std::string& src, int pile);

private:
    void Refresh();
    void PurchaseRefresh();
    void DeleteBundle();

    const Config::TableShop* cfg = nullptr;
    const Config::TableBundle* bundle = nullptr;
    int pieces = 0;
};

}
