#include "game/progress/ProgressSummary.h"

#include <algorithm>
#include <string>

#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "platform/data/Json.h"
#include "platform/data/OrderedMap.h"
#include "sdk/storage/StorageCurrency.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"

namespace Game {

ProgressSummary ProgressSummary::OfThisDevice() {
    return {.time = static_cast<double>(StorageManager::GetStorage<StorageCommon>().updatedAt),
            .level = ExperenceModel::Instance().GetLevel(),
            .coins = UserData::Instance().GetRes(UserData::Coin)};
}

ProgressSummary ProgressSummary::Read(std::string_view json) {
    struct Common {
        Field<double> updatedAt{"updatedAt"};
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
    return {.time = saved.common.updatedAt,
            .level = std::max<int>(saved.home.level, 1),
            .coins = coins ? coins->GetValue() : 0};
}

}
