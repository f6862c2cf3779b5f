#include "events/errands/washing_day/BubbleSaleActivityModel.h"

#include "config/merge/GameConfigManager.h"
#include "events/errands/washing_day/BubbleSaleConfigManager.h"
#include "events/kit/model/EventPopUps.h"
#include "platform/core/Random.h"
#include "sdk/storage/records/Home.h"
#include "ui/windows/UIManager.h"

namespace Game {

BubbleSaleActivityModel::BubbleSaleActivityModel()
    : EventModel({.key = "washing_day",
                  .type = "OPS_EVENT_TYPE_BUBBLE_SALE",
                  .unlock = FuncUnlockType::BubbleSale,
                  .loadSheets = LoadSheets<Config::BubbleSaleConfigManager>},
                 &StorageHome::bubbleSale) {}

const Config::BubbleSaleConfig* BubbleSaleActivityModel::GetBubbleSaleConfigByPrice(int price) const {
    for (const Config::BubbleSaleConfig& band : Config::BubbleSaleConfigManager::Instance().BubbleSaleConfigList)
        if (band.Price >= price) return &band;
    return nullptr;
}

int BubbleSaleActivityModel::GetBubbleDiscount(int itemId) const {
    if (!IsRunning() || !Storage().isShowStart) return 0;
    const auto* item = Config::GameConfigManager::GetItemConfig(itemId);
    const Config::BubbleSaleConfig* band = item ? GetBubbleSaleConfigByPrice(item->price) : nullptr;
    if (!band || Random::Shared().Int(0, 100) >= band->SaleProbability) return 0;
    return band->SalePercent;
}

bool BubbleSaleActivityModel::TryOpenMain() {
    Storage().isShowStart = true;
    return UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupBubbleSale) != nullptr;
}

bool BubbleSaleActivityModel::CanShowUI() {
    return IsRunning() &&
           PopUpDaily("bubbleCoolTime", UINameConst::UIPopupBubbleSale, [this] { return TryOpenMain(); });
}

}
