#include "store/energy/UIPopupEnergyBuyController.h"

#include "config/global/ShopTables.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/ShopAdHooks.h"
#include "game/economy/UserData.h"
#include "game/rewards/RewardRow.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Shop.h"
#include "services/analytics/GameBIManager.h"
#include "store/energy/EnergyGiftPackageModel.h"
#include "store/energy/NewbieGiftOffer.h"
#include "store/model/ShopShelves.h"
#include "store/model/StoreModel.h"
#include "store/window/ShopCounter.h"
#include "ui/widgets/Countdown.h"

namespace Game {

void EnergyBuyItem::Init(const Config::TableEnergyPackage& row) {
    Child<Text>("Button/Text").SetText(StoreModel::Instance().GetPrice(row.id));
    Child<Text>("TagGroup/Text1").SetText(row.discount);
    Child("TagGroup").SetActive(!row.discount.empty());
    for (int id : row.itemId)
        if (!UserData::IsResource(id) && !Config::GameConfigManager::GetItemConfig(id))
            Log::Error("Get MergeItemConfig---null {0}", id);
    Child<RewardRow>("Rewards").Show(ResData::FromLists(row.itemId, row.ItemNum));
    ShopCounter::OnTap(Child("Button"), {this, [id = int(row.id)] {
                                             int sale = EnergyGiftPackageModel::Storage().popTimes;
                                             GameBIManager::Instance().SendGameEvent(
                                                 Protocol::GAME_EVENT_ENERGY_PACKAGE_PURCHASE, std::to_string(id),
                                                 std::to_string(sale));
                                             StoreModel::Instance().Purchase(id);
                                         }});
}

std::vector<const Config::TableEnergyPackage*> UIPopupEnergyBuyController::PackagesOnSale() {
    auto packs = ShopShelves::GetEnergyPackages();
    std::erase_if(packs, [](const Config::TableEnergyPackage* pack) {
        const Config::TableShop* row = StoreModel::GetShopConfigById(pack->id);
        if (!row) Log::Warning("energy pack {0} is left out: it has no shop row", pack->id);
        return !row || !StoreModel::Instance().IsOnSale(*row);
    });
    return packs;
}

void UIPopupEnergyBuyController::OnOpen() {
    constexpr size_t slots = 3;
    const auto packs = PackagesOnSale();
    for (size_t i = 0; i < slots; ++i) {
        Node& slot = Child("Root/Gift" + std::to_string(i + 1));
        slot.SetActive(i < packs.size());
        if (i < packs.size()) slot.Require<EnergyBuyItem>()->Init(*packs[i]);
    }
    const auto timeLeft = [] { return EnergyGiftPackageModel::Instance().GetPackageLeftTime(); };
    Child<Countdown>("Root/TimeGroup").Run(timeLeft);
    if (timeLeft() == 0) return;  // the debug options show the window without a sale
    Every(this, "SaleEnd", 1, 1, [this, timeLeft] {
        if (timeLeft() == 0 && !StoreModel::Instance().IsPaying()) AnimCloseWindow();
    });
}

void UIPopupEnergyBuyController::TryRecordOperate() {
    if (FollowsRefill()) ShopAdHooks::Get().OnOfferTaken();
}

void UIPopupEnergyBuyController::OnCloseClicked() {
    const char* source = FollowsRefill() ? "BuyEnergy" : "auto_main";
    AnimCloseWindow({&EnergyGiftPackageModel::Instance(), [source] { NewbieGiftOffer::Get().CanShowUI(source); }});
}

void UIPopupEnergyBuyController::OnCloseWindow(bool) {
    if (FollowsRefill()) ShopAdHooks::Get().OnOfferClosed(ShopAdHooks::VideoOffer::BuyEnergy);
    args.source.clear();
}

}
