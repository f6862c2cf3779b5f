#pragma once
// "The Welcome Basket", which a new player is offered on first running out of energy.
#include <optional>

#include "events/offers/first/OneTimePack.h"
#include "framework/Singleton.h"

namespace Config {
struct TableNewbieGift;
}

namespace Game {

class NewbieGiftkModel : public OneTimePack, public Singleton<NewbieGiftkModel> {
public:
    NewbieGiftkModel();

    StorageIceBreakPack& packData() const override;
    std::optional<PackTerms> Terms() const override;
    std::optional<Deal> FindDeal(int shopId) const override;
    static const Config::TableNewbieGift* GetNewbieGift();  // returns the table's first row, or null

private:
    void GrantPack(const Deal& deal) override;
};

}
