#pragma once
#include <cstdint>
#include <string>

#include "sdk/core/Utils.h"

namespace Game {

enum class StoreSaleGemType : int { Normal, HandselMultiples, SecondDiscount, BuyGetFree, BuyGetSpin };

// A timed sale of one shop row.
struct StoreSaleConfig {
    int ShopItemId = 0, StoreSaleData1 = 0, StoreSaleData2 = 0, StoreSaleData3 = 0;
    std::string Config, OpenType, OpenTypeParam, StoreSaleInsId;
    uint64_t StartTime = 0, EndTime = 0;  // device milliseconds
    bool ManualEnd = false;
    StoreSaleGemType saleType = StoreSaleGemType::Normal;

    // Returns Normal outside the sale's time.
    StoreSaleGemType GetStoreSaleType(bool ignoreEndTime) const {
        auto now = static_cast<uint64_t>(Sdk::Utils::GetTimeStamp());
        return !ManualEnd && StartTime < now && (ignoreEndTime || now < EndTime) ? saleType : StoreSaleGemType::Normal;
    }
    StoreSaleGemType StoreSaleType() const { return GetStoreSaleType(/*ignoreEndTime=*/false); }
};

}
