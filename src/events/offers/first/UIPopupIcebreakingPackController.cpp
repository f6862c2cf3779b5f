#include "events/offers/first/UIPopupIcebreakingPackController.h"

#include <string_view>

#include "config/global/GlobalConfigManager.h"
#include "events/offers/first/IcebreakingPackModel.h"
#include "events/offers/first/OneTimePackItem.h"
#include "game/economy/ExperenceModel.h"
#include "platform/scene/Node.h"
#include "platform/time/Routine.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/GiftPacks.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

IcebreakingPackModel& Crate() {
    return IcebreakingPackModel::Instance();
}

bool PopUpCrateOnceADay() {
    if (Crate().HasPoppedUpToday() || Crate().IsOver() || !Crate().Terms()) return false;
    Crate().RecordDailyPopUp();
    UIManager::Open<UIPopupIcebreakingPackController>();
    return true;
}

// The tutorial would block the window that shows a bought pack, or the pack that replaces the crate. It waits for them.
Routine PointToFreeGift() {
    auto isOpen = [](std::string_view path) { return UIManager::Instance().GetOpenedWindowByPath(path) != nullptr; };
    while (isOpen(UINameConst::UIPopupReward) || isOpen(UINameConst::UIPopupIcebreakingPackRemoveAds))
        co_await EndOfFrame();
    if (StoreModel::Instance().IsCanGetFree()) GuideSubSystem::Instance().Trigger(GuideTriggerPosition::GoShopBtn);
}

}

void IceBreakPackWindow::OnOpen() {
    OneTimePackWindow::OnOpen();
    if (Pack().Terms())
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_PACK_OPEN, args.source, AnalyticsName());
}

void IceBreakPackWindow::OnCloseWindow(bool) {
    Start(&StoreModel::Instance(), PointToFreeGift());
}

// ---- A First Crate

bool UIPopupIcebreakingPackController::CanShowUI() {
    if (!Crate().CanBeOffered() || !PopUpCrateOnceADay()) return false;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ICEBREAK_POP);
    return true;
}

bool UIPopupIcebreakingPackController::CanShowUILevelUp() {
    return ExperenceModel::Instance().GetLevel() == Config::GlobalConfigManager::GetNumValue("icebreak_pack_unlock") &&
           PopUpCrateOnceADay();
}

bool UIPopupIcebreakingPackController::CanShowUIWithOutOpenWindow() {
    return Crate().CanBeOffered();
}

bool UIPopupIcebreakingPackController::CanShowUIWithOpenWindow() {
    return CanShowUIWithOutOpenWindow() && UIManager::Open<UIPopupIcebreakingPackController>();
}

OneTimePack& UIPopupIcebreakingPackController::Pack() const {
    return Crate();
}

OneTimePackItem& UIPopupIcebreakingPackController::ItemOn(Node& node) const {
    return *node.Require<UIIcebreakingPackItem>();
}

// ---- Peace and Quiet

bool UIPopupIcebreakingPackRemoveAdsController::CanShowUI() {
    auto& pack = IcebreakingPackRemoveAdsModel::Instance();
    if (pack.packData().startTime >= 1 || !pack.CanBeOffered()) return false;
    pack.RecordOpenState();
    Crate().packData().isFinish = true;
    UIManager::Open<UIPopupIcebreakingPackRemoveAdsController>();
    if (auto* crate = UIManager::Opened<UIPopupIcebreakingPackController>()) crate->CloseNow();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ICEBREAK_POP);
    return true;
}

OneTimePack& UIPopupIcebreakingPackRemoveAdsController::Pack() const {
    return IcebreakingPackRemoveAdsModel::Instance();
}

OneTimePackItem& UIPopupIcebreakingPackRemoveAdsController::ItemOn(Node& node) const {
    return *node.Require<UIIcebreakingPackRemoveAdsItem>();
}

}
