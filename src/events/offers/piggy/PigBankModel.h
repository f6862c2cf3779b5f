#pragma once
// The Prize Pig: every served order drops gems into the current bank, and from a first threshold on the player can buy
// what it holds. A run goes through a list of banks that the spend tier chooses; the last one can be filled again and
// again. The banks are rows of the ad configuration, so the event has no sheets of its own.
#include <optional>
#include <string>
#include <string_view>

#include "common/events/EventEnum.h"
#include "events/offers/kit/ScheduledOffer.h"
#include "platform/core/Math.h"

namespace Sdk {
class StoragePigBank;
class StoragePigBankId;
}

namespace Game::UINameConst {
inline constexpr std::string_view UIPigBoxHelp = "Activity/PigBox/UIPigBoxHelp";
}

namespace Game {

namespace Ad {
struct PigBank;
}

class PigBankModel : public TimedEvent, public ScheduledOffer, public OneActivity<PigBankModel> {
public:
    PigBankModel();
    static StoragePigBank& Storage();

    // --- The current bank

    const StoragePigBankId* GetCurActiveId() const;  // the run's list of banks; null before it is chosen
    int GetCurIndex() const;
    int GetCurAdId() const;  // -1 without a bank
    const Ad::PigBank* GetAdPigBankTable() const;
    int GetCurCollectValue() const;  // goes on growing when the bank is full
    int GetCanCollectValue() const;  // what a purchase pays
    int GetCollectValue() const;     // what an order adds
    bool IsFull() const;
    bool IsCanBuy() const;
    bool HasPacks() const override { return GetAdPigBankTable() != nullptr; }

    // --- Filling

    void OnFinishOrder(Vec3 startPosition);
    void AddCollectValue();

    // --- Buying

    void Purchase();  // does nothing below the first threshold
    std::optional<Deal> FindDeal(int shopId) const override;

    void DebugReset(bool resetMaxPrice);
    void RestartRun() override { DebugReset(/*resetMaxPrice=*/false); }
    bool HasRecordOf(std::string_view runId) const override;

private:
    // A saved bank that a payment empties.
    struct Sale {
        std::string key;
        int index, gems, capacity;
    };

    void BindRecord() override;
    void SettleOtherRuns(std::string_view) override {}  // gems that were not bought are lost
    void SettleEndedRuns() override {}
    void OnScheduleChecked() override { InitServerDataFinish(); }
    void CleanStorage();
    void ChooseBanks();

    void FlyGem(Vec3 start) const;

    bool PrepareDelivery(int) override {
        return true;
    }  // a payment goes by the save and need not wait for the schedule
    std::string CurrentRound() const override;
    bool PurchaseSuccess(const Deal& deal) override;
    void GrantPack(const Deal& deal) override;
    static std::optional<Sale> FindSale(int shopId);
    static void AddCurIndex(const std::string& key);
    static void InitCurCollectValue(const std::string& key);
    void Pay(int shopId, const Sale& sale);

    std::string runKey;  // the StorageKey, kept because the icons ask every second; empty before the first run
};

}
