#include "store/window/GiftTitleItem.h"

#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "platform/animation/Animator.h"
#include "platform/core/Clock.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/ServerDay.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Shop.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/TimeWords.h"
#include "store/model/StoreModel.h"
#include "store/window/ShopCounter.h"
#include "ui/widgets/Countdown.h"

namespace Game {

namespace {

constexpr auto RefreshButtons = "UIShopRefresh/ButtonGroup", GemRefresh = "UIShopRefresh/ButtonGroup/BuyButton",
               VideoRefresh = "UIShopRefresh/ButtonGroup/FreeButton";

}

void GiftTitleItem::Init(ShowArea area) {
    showArea = area;
    SetTitleText(area);
    Child("UIShopRefresh").SetActive(area == ShowArea::Flash || area == ShowArea::Energy);
    Child(RefreshButtons).SetActive(area == ShowArea::Flash);

    auto& countdown = Child<Countdown>("UIShopRefresh/Text");
    countdown.format = [](int64_t left) { return TimeUtils::GetTimeString(int(left / 1000)); };
    countdown.Run([] { return ServerDay::TimeLeft(); });
    shownSince = StoreModel::Instance().GetDailyFreeStorageItem().buyTime;
    // In every frame, so that nobody can buy from yesterday's shelf.
    Every(this, "Countdown", 0, 0, [this] { KeepUpToDate(); });
    if (area != ShowArea::Flash) return;

    Child(GemRefresh).Child<Text>("Text").SetText(Utils::FormatNumber(GetDiamondsRefreshPrice().count));
    ShopCounter::OnTap(Child(GemRefresh), {this, &GiftTitleItem::OnDiamondsRefreshBtn});
    RewardedVideos::Get().MakeButton(Child(VideoRefresh),
                                     {.placement = ADConstDefine::RV_FLASH_REFRESH, .done = [](bool watched) {
                                          if (watched)
                                              StoreModel::Instance().RefreshFlashShop(StoreModel::RefreshKind::Video);
                                      }});
}

void GiftTitleItem::SetTitleText(ShowArea area) {
    Text& title = Child<Text>("TitleBg/TextTitle");
    if (area == ShowArea::Gem) title.SetText(Localized("ui_shop_gems"));
    if (area == ShowArea::Flash) title.SetText(Localized("button_flashsale"));
    if (area == ShowArea::Energy) title.SetText(Localized("UI_shop_title1"));
}

void GiftTitleItem::KeepUpToDate() {
    StoreModel& store = StoreModel::Instance();
    if (ServerDay::TimeOfToday(shownSince) != shownSince) {
        shownSince = APIManager::Now();
        if (showArea == ShowArea::Energy) store.RefreshDailyShop();
        // The board may have asked for the new day's list first, or there is none.
        else if (StoreModel::IsFlashSaleOfToday() || !store.RefreshFlashShop(StoreModel::RefreshKind::NewDay))
            store.flashSaleRenewed.Raise();
    }
    if (showArea != ShowArea::Flash || store.IsCanShowRefreshRvEff() == isPlayingAni) return;
    isPlayingAni = !isPlayingAni;
    Child(VideoRefresh).Child<Animator>("BG").Play(isPlayingAni ? "hint" : "normal");
}

ResData GiftTitleItem::GetDiamondsRefreshPrice() {
    constexpr int lowestPrice = 20;
    return {UserData::Diamond,
            std::max(Config::GlobalConfigManager::GetNumValue("store_refresh_diamond"), lowestPrice)};
}

void GiftTitleItem::OnDiamondsRefreshBtn() {
    if (refreshTime && Clock::RealTime() - *refreshTime < 1) return;
    refreshTime = Clock::RealTime();
    GameBIManager& analytics = GameBIManager::Instance();
    auto reportRefresh = [&](Protocol::GameEventType event) {
        analytics.SendGameEvent(event, "game_click", "", "diamond", {{"type", "3"}});
    };
    analytics.SendGameEvent(Protocol::GAME_EVENT_SHOP_FLASHSALE_FLESH_CLICK, "gem");
    reportRefresh(Protocol::GAME_EVENT_SHOP_REFRESH);

    const ResData price = GetDiamondsRefreshPrice();
    if (!UserData::Instance().CanAfford(price)) return ShopCounter::TellGemsAreMissing();
    if (!StoreModel::Instance().RefreshFlashShop(StoreModel::RefreshKind::Diamonds)) return;
    UserData::Instance().ConsumeRes(price, {Protocol::ITEM_CHANGE_REASON_REFRESH_FLASH_SALE});
    analytics.SendGameEvent(Protocol::GAME_EVENT_SHOP_FLASHSALE_FLESH_WORK, "gem");
    reportRefresh(Protocol::GAME_EVENT_SHOP_REFRESH_SUCCESS);
}

void GemGiftTitleItem::Init(ShowArea area) {
    SetTitleText(area);
    Child<Text>("UIShopMore/ButtonGroup/MoreButton/Text").SetText(Localized("ui_shop_more"));
    ShopCounter::OnTap(Child("UIShopMore/ButtonGroup/MoreButton"), {this, [this] {
                                                                        EventEnum::STORE_SHOW_MORE_GEM.Post();
                                                                        Child("UIShopMore").SetActive(false);
                                                                    }});
}

}
