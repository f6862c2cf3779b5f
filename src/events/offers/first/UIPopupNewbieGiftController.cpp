#include "events/offers/first/UIPopupNewbieGiftController.h"

#include <string>

#include "config/global/GlobalConfigManager.h"
#include "events/offers/first/NewbieGiftkModel.h"
#include "events/offers/first/OneTimePackItem.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/ShopAdHooks.h"
#include "platform/scene/Node.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/GiftPacks.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

NewbieGiftkModel& Basket() {
    return NewbieGiftkModel::Instance();
}

bool PopUpBasket(std::string_view source) {
    if (!Basket().GetNewbieGift()) return false;
    Basket().RecordDailyPopUp();
    UIManager::Open<UIPopupNewbieGiftController>({std::string(source)});
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEWBIEBENEFITS_POP);
    return true;
}

}

bool UIPopupNewbieGiftController::CanShowUI(std::string_view source) {
    constexpr int lowEnergy = 5;
    if (!FunctionUnlock::IsOpen(FunctionUnlock::FuncUnlockType::NewbieGift)) return false;
    if (EnergyModel::Instance().EnergyNumber() > lowEnergy) return false;
    if (Basket().packData().isFinish || Basket().packData().startTime > 0) return false;
    return PopUpBasket(source);
}

bool UIPopupNewbieGiftController::CanShowUIBackHome() {
    return ExperenceModel::Instance().GetLevel() == Config::GlobalConfigManager::GetNumValue("Newbie_pack_unlock") &&
           !Basket().HasPoppedUpToday() && Basket().IsOpen() && !Basket().IsOver() && PopUpBasket("auto_main");
}

OneTimePack& UIPopupNewbieGiftController::Pack() const {
    return Basket();
}

OneTimePackItem& UIPopupNewbieGiftController::ItemOn(Node& node) const {
    return *node.Require<NewbieGiftkItem>();
}

void UIPopupNewbieGiftController::OnPackFinished() {
    if (FollowsRefill()) ShopAdHooks::Get().OnOfferTaken();
    CloseNow();
}

void UIPopupNewbieGiftController::OnCloseWindow(bool) {
    if (FollowsRefill()) ShopAdHooks::Get().OnOfferClosed(ShopAdHooks::VideoOffer::BuyEnergy);
    args.source.clear();
}

}
