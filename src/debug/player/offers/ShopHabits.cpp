// Teaches the simple player to fetch the day's present from the shop.
#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptWorld.h"
#include "framework/Feature.h"
#include "platform/scene/Node.h"
#include "sdk/storage/records/Shop.h"
#include "store/model/StoreModel.h"
#include "store/window/UIStoreController.h"
#include "store/window/UIStoreDailyFreeItem.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

bool HasPresent() {
    const StorageStoreItem& present = StoreModel::Instance().GetDailyFreeStorageItem();
    return present.itemId != 0 && present.buyCount < 1;
}

bool TakePresent(SimplePlayer& player) {
    constexpr std::string_view page = "Root/LabelGroup/Viewport/Content/Lable2";
    if (!SimplePlayer::IsInFront(UINameConst::UIStore) || !HasPresent()) return false;
    player.Wait(SimplePlayer::Patience);  // until it has opened
    if (!player.CanPress(UINameConst::UIStore, page)) return false;
    player.Press("turned to the day's present", UINameConst::UIStore, page, {});
    player.Wait(SimplePlayer::Patience);
    auto* shop = UIManager::Opened<UIStoreController>();
    const auto cards = shop ? shop->GetNode().GetInChildren<UIStoreDailyFreeItem>(/*hiddenToo=*/false)
                            : std::vector<UIStoreDailyFreeItem*>();
    if (cards.empty() || !HasPresent() || !ScriptWorld::IsFree(cards.front()->Child("ButtonBuy"))) return false;
    const StorageStoreItem& present = StoreModel::Instance().GetDailyFreeStorageItem();
    return player.Do("took the day's present", {.change = {{present.itemId, present.itemCount}}},
                     [&] { player.hands.press(ScriptWorld::Middle(cards.front()->Child("ButtonBuy"))); });
}

bool FetchPresent(SimplePlayer& player) {
    constexpr std::string_view shopButton = "Root/ResourcesGroup/ButtonShop";
    if (!HasPresent()) return false;
    player.Wait(SimplePlayer::Patience);  // the opening may just begin
    if (!player.CanPress(UINameConst::UICurrencyGroup, shopButton)) return false;
    return player.Press("went for the day's present", UINameConst::UICurrencyGroup, shopButton, {});
}

}

void AddShopHabits(Feature& feature) {
    feature.Add(PlayerHabit{"shop visits", UINameConst::UIMainHome, 20, FetchPresent});
    feature.Add(PlayerDuty{"presents taken", TakePresent});
}

}
