#pragma once
// Energy is what producers on the board cost. It refills by itself up to a cap, also while the game is closed; what was
// bought or won may lie above the cap until it is spent. For a while energy can be unlimited: then spending costs
// nothing.
#include "framework/Game.h"
#include "framework/Manager.h"
#include "framework/Presence.h"
#include "platform/core/Callback.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Sdk {
class StorageHome;
}

namespace Game {

// Each battle pass adds a row. While a season that was bought runs, the energy cap is higher.
struct BattlePassState {
    Query<bool> isBought;
};

class EnergyModel : public Manager<EnergyModel> {
public:
    int MaxEnergyNum();
    int MaxEnergy() { return MaxEnergyNum(); }

    int EnergyNumber() const;
    bool IsEnergyFull() { return EnergyNumber() >= MaxEnergyNum(); }
    bool IsEnergyEmpty() const { return EnergyNumber() < 1 && !IsEnergyUnlimited(); }

    // False for what is refused; then nothing has changed.
    bool SetEnergy(int num);
    void SetEnergyFull();
    bool AddEnergy(int addNum, const ItemChangeReasonArgs& reason);
    bool CostEnergy(int costNum, const ItemChangeReasonArgs& reason);

    // Milliseconds until the next refill, and until the last one.
    int64_t LeftAutoAddEnergyTime() const;
    int64_t MilisecondsBeforeEnergyFull();

    // Unlimited energy, in milliseconds.
    bool IsEnergyUnlimited() const { return EnergyUnlimitedLeftTime() > 0; }
    int64_t EnergyUnlimitedLeftTime() const;
    // The bar shows this, which leaves out time that a reward animation has not delivered yet.
    int64_t EnergyUnlimitedLeftShowTime() const;
    void SetEnergyUnlimitedTimeDelay(int64_t milliseconds) { *unlimitedDelayShowTime = milliseconds; }
    void AddEnergyUnlimitedTime(int64_t milliseconds, const ItemChangeReasonArgs& reason);
    void SetEnergyUnlimitedTimeDirectly(int64_t milliseconds);

    static int GerRvEnergy();  // returns the energy that the next rewarded video gives

    void OnFrame() override;

private:
    void AutoAddEnergy();
    void Raise(int num);

    OfPlayer<int> maxEnergyNum;  // the usual cap; 0: nobody has asked yet
    OfPlayer<int64_t> unlimitedDelayShowTime;
    bool isEnergyUnlimitedState = false;  // as last announced
};

}

extern template class Framework::Manager<Game::EnergyModel>;
