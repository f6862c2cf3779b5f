#include "game/progress/ProgressSummary.h"

#include <algorithm>
#include <string>

#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/progress/LastPlay.h"
#include "platform/data/Json.h"
#include "platform/data/OrderedMap.h"
#include "sdk/storage/StorageCurrency.h"
#include "sdk/storage/records/Common.h"

namespace Game {

namespace {

// A device saves as long as the game is open there, also when nobody plays.
double LastTime(const OrderedMap<std::string, uint64_t>& playedAt, double savedAt) {
    uint64_t last = 0;
    for (const auto& [device, time] : playedAt) last = std::max(last, time);
    return last ? static_cast<double>(last) : savedAt;
}

}

ProgressSummary ProgressSummary::OfThisDevice() {
    const auto& common = SavedCommon();
    auto playedAt = LastPlay::Instance().Times();
    return {.time = LastTime(playedAt, static_cast<double>(common.updatedAt)),
            .level = ExperenceModel::Instance().GetLevel(),
            .coins = UserData::Instance().GetRes(UserData::Coin),
            .purchases = common.revenueCount,
            .playedAt = std::move(playedAt)};
}

bool ProgressSummary::GoesOnFrom(const ProgressSummary& other) const {
    auto isKnown = [this](const auto& play) { return playedAt.Get(play.key) >= play.value; };
    return !other.playedAt.IsEmpty() && std::ranges::all_of(other.playedAt, isKnown) && purchases >= other.purchases;
}

ProgressSummary ProgressSummary::Read(std::string_view json) {
    struct Common {
        Field<double> updatedAt{"updatedAt"};
        Field<uint32_t> revenueCount{"revenueCount"};
        Field<OrderedMap<std::string, uint64_t>> playedAt{"playedAt"};
    };
    struct Home {
        Field<int> level{"level"};
        Field<OrderedMap<std::string, StorageCurrency>> currency{"currency"};
    };
    struct {
        Field<Common> common{"StorageCommon"};
        Field<Home> home{"StorageHome"};
    } saved;
    if (!ReadJson(json, saved, {.source = "the other progress"})) Log::Warning("the other progress is not whole");
    const StorageCurrency* coins = saved.home.currency.Find(UserData::GetCurrencyKey(UserData::Coin));
    return {.time = LastTime(saved.common.playedAt, saved.common.updatedAt),
            .level = std::max<int>(saved.home.level, 1),
            .coins = coins ? coins->GetValue() : 0,
            .purchases = saved.common.revenueCount,
            .playedAt = saved.common.playedAt};
}

}
