#pragma once
// Strong Tea: while it runs, the energy multiplier has a fourth step, eight. The event only says whether that step is
// on offer, announces it, and tells EnergyTorrentModel when it ends.
#include <string_view>

#include "events/kit/model/EventModel.h"
#include "sdk/storage/records/Offers.h"

namespace Config {
struct EightFoldEnergyConfig;
}

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupEnergyTorrentMainX8 = "Activity/EightfoldEnergy/UIPopupEightfoldEnergyStart";
}

namespace Game {

class EightFoldEnergyModel : public EventModel<StorageEightFoldEnergy>, public OneActivity<EightFoldEnergyModel> {
public:
    EightFoldEnergyModel();

    StorageEightFoldEnergy& EightFoldEnergyData() const { return Storage(); }
    // Returns the row of the player's group, else the first row, else null.
    const Config::EightFoldEnergyConfig* GetEightFoldEnergyConfig() const;

    bool IsOpened(bool hasLog = false) const override { return EventModel::IsOpened(hasLog) && IsUnlock8Multiply(); }
    bool IsUnlock8Multiply() const;
    bool CanShowX8() const;

    bool CanShowJoinPanel();  // opens the start window once in a run
    void StartX8();           // sets the multiplier's countdown to the end of the run
    void DebugClear();

private:
    void InitGroup();
    void OnScheduled() override;
    ResList Settle(StorageEightFoldEnergy& record) override;
};

}
