#pragma once
// The two hunts through houses: The Lost Key, with hammers and tiles, and The Hen House, with corn and hens.
#include "events/hunts/houses/HouseHunt.h"
#include "events/kit/model/EventModel.h"

namespace Game {

template <class Record>
class HouseHuntModel : public EventModel<Record>, public HouseHunt {
public:
    bool IsAvailable() const override { return EventModel<Record>::IsAvailable() && !IsFinished(); }

protected:
    HouseHuntModel(EventInfo info, Sdk::Record<Record> StorageHome::*place, HouseHuntEdition edition)
        : EventModel<Record>(std::move(info), place), HouseHunt(*this, std::move(edition)) {}

    StorageTreasureHunt& State() const override { return this->Storage(); }
    int64_t PreviewLength() const override { return LengthOfPreview(); }
    // The end may have been a mistake of the clock, and tools that came meanwhile were put aside.
    void OnScheduled() override {
        FollowHouses();
        TakeSpareTools();
    }

    // The first tool is free.
    void ClearForNewRun(Record& record) override {
        int spare = record.spareHammer;
        StorageBase::Clear(record);
        record.hammer = 1;
        record.spareHammer = spare;
    }
};

class TreasureHuntModel : public HouseHuntModel<StorageTreasureHunt>, public OneActivity<TreasureHuntModel> {
public:
    TreasureHuntModel();

private:
    const HouseSheets& Sheets() const override { return TreasureHuntConfigManager::Instance(); }
};

// The player's group chooses the prices and the houses, and is kept for a run.
class LuckyGoldenEggModel : public HouseHuntModel<StorageLuckyGoldenEgg>, public OneActivity<LuckyGoldenEggModel> {
public:
    LuckyGoldenEggModel();
    void Start() override;

private:
    enum ActivityStatus { Incomplete = 2, Completed = 3 };

    const HouseSheets& Sheets() const override { return LuckyGoldenEggConfigManager::Instance(); }
    int Group() const override { return Storage().payLevel; }
    void OnRunBegins(StorageLuckyGoldenEgg& record) override { record.payLevel = PlayerGroup(/*withoutSegment=*/0); }
    void OnFinished() override { Storage().activityStatus = Completed; }
};

}
