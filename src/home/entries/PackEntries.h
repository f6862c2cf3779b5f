#pragma once
// The entries of the packs that are on sale for a limited time. Each shows a countdown while the HomePack row of its
// kind says that the pack is open.
#include <string_view>

#include "liveops/slots/Aux_ItemBase.h"
#include "liveops/slots/HomeSlots.h"

namespace Game {

class PackEntry : public Aux_ItemBase {
public:
    void OnCreate() override;
    void UpdateUI() override;
    void OnButtonClick() override;

protected:
    explicit PackEntry(HomePack::Kind kind) : kind(kind) {}

private:
    const HomePack* Pack() const;  // null while no feature sells it
    HomePack::Kind kind;
};

template <HomePack::Kind Kind>
class PackEntryOf : public PackEntry {
public:
    PackEntryOf() : PackEntry(Kind) {}
};

using Aux_IceBreakPack = PackEntryOf<HomePack::IceBreak>;
using Aux_IceBreakPackRemoveAds = PackEntryOf<HomePack::IceBreakRemoveAds>;
using Aux_NewbieGift = PackEntryOf<HomePack::NewbieGift>;
using Aux_NewDailyPack = PackEntryOf<HomePack::NewDaily>;
using Aux_EnergyPack = PackEntryOf<HomePack::Energy>;

}
