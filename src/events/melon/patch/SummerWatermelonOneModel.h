#pragma once
// The first melon event. Now and then a melon hides in what a producer gives for energy. Melons grow on the event's one
// board when two of a kind are merged, and each level that is reached for the first time brings a prize.
#include <vector>

#include "events/melon/MelonEvent.h"
#include "events/melon/patch/MelonPatchSheets.h"

namespace Game {

struct EnergyTap;

class SummerWatermelonOneModel : public MelonModel<StorageSummerWatermelon>,
                                 public OneActivity<SummerWatermelonOneModel> {
public:
    using Record = StorageSummerWatermelon;
    static constexpr MergeBoardEnum BoardId = MergeBoardEnum::SummerWatermelon;

    SummerWatermelonOneModel();
    const SummerWatermelonConfigManager& Sheets() const override { return SummerWatermelonConfigManager::Instance(); }

    std::vector<int> AlbumLines() const override;
    std::vector<MergeBoardEnum> Boards() const override { return {BoardId}; }
    MergeBoardEnum BoardInUse() const override { return BoardId; }

    using MelonEvent::TryProductWaterMellon;
    void TryProductWaterMellon(const EnergyTap& tap);

    ResList PrizesUpTo(int level) const;  // of the levels above the highest one so far
    void OnNewItem(int itemId);
    CallbackList<const MelonNews&> news;

private:
    void OnRunBegins(Record& record) override;
    int DrawMelon(const MelonProductConfig& producer, float factor) const;

    int TokenCount() const override { return Waiting().Count(); }
    bool IsOwed(int itemId) const override { return !IsOwnItem(itemId); }
    bool IsPaidAtEnd(const StorageWatermelonBase&, int itemId) const override { return !IsOwnItem(itemId); }
    ResData WorthAtEnd(int itemId, int count) const override { return {itemId, count}; }
};

}
