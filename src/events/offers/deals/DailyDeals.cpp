// Joins Market Day to the game.
#include <string>
#include <string_view>

#include "events/offers/deals/NewDailyPackModel.h"
#include "events/offers/deals/UINewDailyGiftController.h"
#include "events/offers/kit/OfferSetup.h"
#include "framework/Feature.h"
#include "liveops/slots/HomeSlots.h"
#include "sdk/storage/records/GiftPacks.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/PlayersWindow.h"

namespace Game {

namespace {

TrialSale FirstDealOfFreshSet() {
    NewDailyPackModel& deals = NewDailyPackModel::Instance();
    deals.ClearPack();
    deals.RefreshPack();
    const StorageNewDailyPackItem* pack = deals.GetCurrentPackage();
    return pack ? TrialSale{pack->shopid, deals.ContentsOf(*pack)} : TrialSale{};
}

void OpenFromIcon(std::string_view source) {
    if (UIManager::Open<UINewDailyGiftController>({std::string(source)})) NewDailyPackModel::Instance().NoteSeen();
}

// The icon asks every second, which also turns the day at midnight and brings a sold-out market back.
bool IsMarketOpen() {
    NewDailyPackModel& deals = NewDailyPackModel::Instance();
    if (deals.IsHaveConifg()) deals.RefreshPack();
    return deals.IsOpen();
}

}

void AddDailyDeals(Feature& feature) {
    AddPackProduct(feature, NewDailyPackModel::Instance(),
                   {.offer = FirstDealOfFreshSet,
                    .contents = {"configs/global/newdailypackpackageconfig", "contain", "containCount"}});
    feature.Window<UINewDailyGiftController>(UINameConst::UINewDailyGift, [] {
        constexpr int dearestSet = 3;
        if (!NewDailyPackModel::Instance().IsHaveConifg()) NewDailyPackModel::Instance().DebugRefresh(dearestSet);
        return DailyDealsArgs{};
    });
    feature.Add(PlayersWindow{std::string(UINameConst::UINewDailyGift)});
    feature.Add(AutoPopUp{.name = "UINewDailyGiftController.CanShowUI",
                          .popAction = UINewDailyGiftController::CanShowUI,
                          .sells = [] { return true; },
                          .needsNoEvent = true});
    feature.Add(HomePack{.kind = HomePack::NewDaily,
                         .isOpen = IsMarketOpen,
                         .secondsLeft = [] { return NewDailyPackModel::Instance().GetPackCoolTime(); },
                         .refreshPack = [] { NewDailyPackModel::Instance().RefreshPack(); },
                         .open = OpenFromIcon});
}

}
