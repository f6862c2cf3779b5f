// Joins the Prize Pig to the game.
#include "events/offers/kit/OfferSetup.h"
#include "events/offers/piggy/Game_PigBank.h"
#include "events/offers/piggy/Game_PigBankAnim.h"
#include "events/offers/piggy/Home_PigBank.h"
#include "events/offers/piggy/PigBankModel.h"
#include "events/offers/piggy/UIPigBoxHelpController.h"
#include "events/offers/piggy/UIPopupPigBoxController.h"
#include "game/economy/UserData.h"
#include "game/orders/model/OrderHooks.h"
#include "liveops/entries/ActivityDynamicEntryBase.h"
#include "liveops/groups/AdOfferTables.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/records/PackEvents.h"
#include "services/analytics/GameBIManager.h"
#include "store/window/ShopHooks.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

PigBankModel& Pig() {
    return PigBankModel::Instance();
}

class PigOnShopShelf : public PigBankInShop {
    bool IsOnOffer() const override { return Pig().IsCanBuy(); }
    int ShopId() const override { return Pig().HasPacks() ? static_cast<int>(Pig().GetAdPigBankTable()->ShopId) : 0; }
    int GetCanCollectValue() const override { return Pig().GetCanCollectValue(); }
    int64_t GetActivityLeftTime() const override { return Pig().GetActivityLeftTime(); }
};

void OpenPigBank() {
    UIManager::Open<UIPopupPigBoxController>();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_PIGGY_BANK_OPEN);
}

void SetPigGems(int gems) {
    if (Pig().HasPacks()) PigBankModel::Storage().pigBankValue.Set(Pig().StorageKey(), gems);
}

TrialSale FillPig() {
    Pig().UpdateActivityState();
    const Ad::PigBank* bank = Pig().GetAdPigBankTable();
    if (!bank) return {};
    SetPigGems(bank->Stage_1);
    Pig().AddCollectValue();
    return {bank->ShopId, {{UserData::Diamond, bank->Stage_1 + bank->Value}}};
}

}

void AddPigBank(Feature& feature) {
    OfferSetup offer(feature, Pig(), {.offer = FillPig});
    offer.Window<UIPopupPigBoxController>(UINameConst::UIPopupPigBox);
    UIManager::Instance()._WindowMetaPublic(UINameConst::UIPopupPigBox, UIWindowLayer::Normal, /*addUIMask=*/true);
    offer.Window<UIPigBoxHelpController>(UINameConst::UIPigBoxHelp);
    offer.Entry<Home_PigBank>({.key = "Dc_HomePigBank",
                               .place = EntryPlace::RightBar,
                               .view = "Prefabs/Activity/PigBox/DynamicHome_PigBox",
                               .open = OpenPigBank,
                               .redDot = [] { return Pig().IsCanBuy(); }});
    offer.Entry<Game_PigBank>({.key = "Dc_GamePigBank",
                               .view = "Prefabs/Activity/PigBox/DynamicGame_PigBox",
                               .open = OpenPigBank,
                               .isShown = [] { return Pig().IsCanBuy(); }});
    feature.Add(DynamicEntry::Of<Game_PigBankAnim>("Dc_GamePigBankAnim", EntryPlace::PigBoxPoint,
                                                   "Prefabs/Activity/PigBox/DynamicGame_PigBoxAnim",
                                                   [] { return Pig().IsRunning(); }));

    feature.Provide<PigOnShopShelf>();
    OrderHooks::Instance().finished.Add(
        OrderFinished::PigBank, [](const ServedOrder& served) { Pig().OnFinishOrder(served.ButtonPosition()); });

    feature.ScriptKey("piggy", [] { return Pig().GetCurCollectValue(); });
    feature.Option({.name = "piggy-fill", .label = "Set the gems in the piggy bank"}, SetPigGems);
}

}
