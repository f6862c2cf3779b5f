#include "events/offers/deals/UINewDailyGiftController.h"

#include <cstdint>

#include "config/global/GlobalConfigManager.h"
#include "events/offers/OfferEvents.h"
#include "events/offers/deals/NewDailyPackModel.h"
#include "events/offers/deals/UINewDailNewyBundleItem.h"
#include "game/economy/ExperenceModel.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "sdk/storage/records/GiftPacks.h"
#include "services/analytics/GameBIManager.h"
#include "services/player/CoolingTimeManager.h"
#include "ui/widgets/Countdown.h"

namespace Game {

namespace {

NewDailyPackModel& Deals() {
    return NewDailyPackModel::Instance();
}

}

bool UINewDailyGiftController::CanShowUI() {
    constexpr auto interval = CoolingTimeManager::CDType::LossTime;
    if (CoolingTimeManager::IsCooling(interval, NewDailyPackModel::coolTimeKey) || !CanShowUIWithOutOpenWindow())
        return false;
    const Ad::Common& segment = *AdConfigHandle::Instance().GetCommon();
    if (Deals().GetPopTimes() >= segment.DailyPackTimes || Deals().IsSeenToday()) return false;
    CoolingTimeManager::UpdateCoolTime(interval, NewDailyPackModel::coolTimeKey, Clock::DeviceMs(),
                                       segment.NewDailyPackInterval * int64_t{60'000});
    Deals().RecordOpenState();
    Deals().ContinuePopupUI();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEW_DAILY_DEALS_POP);
    return true;
}

bool UINewDailyGiftController::CanShowUIWithOutOpenWindow() {
    if (!Deals().IsUnlocked()) return false;
    Deals().RefreshPack();
    return Deals().IsHaveConifg() && !Deals().IsFinish();
}

bool UINewDailyGiftController::CanShowUIWithOpenWindow() {
    return CanShowUIWithOutOpenWindow() && Deals().ContinuePopupUI();
}

bool UINewDailyGiftController::CanShowUILevelUp() {
    const int level = Config::GlobalConfigManager::GetNumValue("new_daily_pack_unlock");
    if (ExperenceModel::Instance().GetLevel() != level || !Deals().IsSwitchedOn()) return false;
    Deals().RefreshPack();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEW_DAILY_DEALS_POP);
    return false;
}

void UINewDailyGiftController::PrivateAwake() {
    // At midnight the time left jumps from one second to a whole day, so the window cannot wait for it to reach zero.
    Deals().RefreshPack();
    Every(this, "RefreshPack", 1, 1, [] { Deals().RefreshPack(); });
    Child("Root/TopGroup/TimeGroup").Require<Countdown>()->Run([] { return Deals().GetPackCoolTime() * 1000; });
    EventEnum::NewDaily_Pack_Time_REFRESH.Listen({this, &UINewDailyGiftController::ShowStalls});
    EventEnum::NewDaily_Pack_Finish.Listen({this, [this] { CloseNow(); }});
}

void UINewDailyGiftController::ShowStalls() {
    Node& list = Child("Root/MiddleGroup/Scroll View/Viewport/Content");
    const auto& packs = Deals().packData().packInfo;
    for (size_t i = 0;; ++i) {
        const std::string name = Format("RewardItem{0}", i + 1);
        Node* stall = list.Find(name);
        if (!stall && i >= packs.Count()) break;
        if (!stall) {
            stall = Node::Copy(list.Child("Spare"), &list);
            stall->SetName(name);
        }
        stall->SetActive(i < packs.Count());
        if (!stall->IsActiveSelf()) continue;
        const auto* row = Config::GlobalConfigManager::GetNewDailyPackPackageConfig(packs[i]->packInfoId);
        stall->Require<UINewDailNewyBundleItem>()->Init(*packs[i], row, args.source);
    }
}

}
