// Joins Market Day to the game.
#include <cstdint>
#include <string>
#include <string_view>

#include "events/core/slots/HomeSlots.h"
#include "events/offers/deals/NewDailyPackModel.h"
#include "events/offers/deals/UINewDailyGiftController.h"
#include "events/offers/kit/OfferSetup.h"
#include "framework/DebugSwitches.h"
#include "framework/Feature.h"
#include "sdk/storage/records/GiftPacks.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

TrialSale FirstDealOfFreshSet() {
    NewDailyPackModel& deals = NewDailyPackModel::Instance();
    deals.ClearPack();
    deals.RefreshPack();
    const StorageNewDailyPackItem* pack = deals.GetCurrentPackage();
    return pack ? TrialSale{pack->shopid, deals.ContentsOf(*pack)} : TrialSale{};
}

bool PopUpDailyDeals() {
    return !DebugSwitches::Instance().holdsPackPopUps && UINewDailyGiftController::CanShowUI();
}

// The icon asks every second while it is shown, which also turns the day at midnight.
int64_t SecondsToNextSet() {
    NewDailyPackModel::Instance().RefreshPack();
    return NewDailyPackModel::Instance().GetPackCoolTime();
}

}

void AddDailyDeals(Feature& feature) {
    AddOfferProduct(feature, NewDailyPackModel::Instance(),
                    {.offer = FirstDealOfFreshSet,
                     .contents = {"configs/global/newdailypackpackageconfig", "contain", "containCount"}});
    feature.Window<UINewDailyGiftController>(UINameConst::UINewDailyGift, [] {
        constexpr int dearestSet = 3;
        if (!NewDailyPackModel::Instance().IsHaveConifg()) NewDailyPackModel::Instance().DebugRefresh(dearestSet);
        return DailyDealsArgs{};
    });
    feature.Add(AutoPopUp{.name = "UINewDailyGiftController.CanShowUI", .popAction = PopUpDailyDeals});
    feature.Add(HomePack{
        .kind = HomePack::NewDaily,
        .isOpen = [] { return NewDailyPackModel::Instance().IsOpen(); },
        .secondsLeft = SecondsToNextSet,
        .refreshPack = [] { NewDailyPackModel::Instance().RefreshPack(); },
        .open = [](std::string_view source) { UIManager::Open<UINewDailyGiftController>({std::string(source)}); }});
}

}
