#include "ads/rules/ConsumeExtendManager.h"

#include "ads/rules/AdShorthands.h"
#include "liveops/groups/AdOfferTables.h"

namespace Game {

namespace {

auto& ConsumeRecords() {
    return SavedHome().consumeExtendData->consumeRecords;
}

StorageConsumeExtendRecord& RecordOfToday(std::string_view placement) {
    StorageConsumeExtendRecord& record = *ConsumeRecords().GetOrAdd(placement);
    if (Ad::IsDayOver(record.lastPlayTime)) record.playCount = 0;
    return record;
}

}

bool ConsumeExtendManager::IsFailedByCDOK(int id) {
    const Ad::ConsumeExtend* row = AdConfigHandle::Instance().GetConsumeExtendID(id);
    auto record = row ? ConsumeRecords().Get(row->PlaceId) : nullptr;
    return record && Ad::IsWithin(row->ShowInterval, record->lastPlayTime);
}

bool ConsumeExtendManager::IsFailedWithinLimit(int id) {
    const Ad::ConsumeExtend* row = AdConfigHandle::Instance().GetConsumeExtendID(id);
    return row && RecordOfToday(row->PlaceId).playCount >= row->LimitPerDay;
}

void ConsumeExtendManager::ADConsumeRecord(int id) {
    if (const auto* row = AdConfigHandle::Instance().GetConsumeExtendID(id)) ADConsumeRecord(row->PlaceId);
}

void ConsumeExtendManager::ADConsumeRecord(std::string_view placement) {
    StorageConsumeExtendRecord& record = RecordOfToday(placement);
    record.lastPlayTime = Clock::DeviceMs();
    ++record.playCount;
}

}
