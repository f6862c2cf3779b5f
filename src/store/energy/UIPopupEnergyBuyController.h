#pragma once
#include <string>
#include <vector>

#include "ui/windows/Window.h"

namespace Config {
struct TableEnergyPackage;
}

namespace Game {

// One pack with its contents and its price.
class EnergyBuyItem : public Component {
public:
    void Init(const Config::TableEnergyPackage& row);
};

struct EnergyPackArgs {
    std::string source;  // "BuyEnergy" when it follows the refill window
};

// Offers up to three energy packs while their sale runs.
class UIPopupEnergyBuyController : public Window<EnergyPackArgs> {
public:
    static std::vector<const Config::TableEnergyPackage*> PackagesOnSale();
    void TryRecordOperate();

    void OnCloseClicked() override;
    void OnCloseWindow(bool destroy) override;

private:
    void OnOpen() override;
    bool FollowsRefill() const { return args.source == "BuyEnergy"; }
};

}
