#include "store/videos/UIDailyRVController.h"

#include "common/events/EventEnum.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/RewardedVideos.h"
#include "game/economy/ShopAdHooks.h"
#include "game/economy/UserData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "liveops/groups/AdOfferTables.h"
#include "platform/scene/Canvas.h"
#include "platform/time/Timers.h"
#include "platform/widgets/ListView.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "store/videos/UIDailyRVItemController.h"

namespace Game {

bool UIDailyRVController::CanShowUI() {
    return DailyRVModel::Instance().Time2PopUpRVShop() && Open();
}

// ---- The window

void UIDailyRVController::PrivateAwake() {
    List().bind = {this, &UIDailyRVController::OnItemRender};
    EventEnum::M3_RV_SHOP_REFRESH.Listen({this, &UIDailyRVController::OnNewList});
    EventEnum::RV_SHOP_PURCHASE.Listen({this, &UIDailyRVController::PurchaseRefresh});
    EventEnum::REWARD_POPUP.Listen({this, &UIDailyRVController::LiftCurrencyBar});
    EventEnum::NOTICE_POPUP.Listen({this, &UIDailyRVController::LiftCurrencyBar});
    Every(this, "RestTime", 0, 1, [this] {
        Child<Text>("Root/TopGroup/TimeGroup/Text").SetText(DailyRVModel::Instance().GetCurRVShopListRestTimeString());
    });
}

void UIDailyRVController::OnOpen() {
    isGetReward = isRefreshUI = false;
    rvShopResources = DailyRVModel::Instance().GetCurRVShopList();
    ShopAdHooks::Get().OnOfferOpened();
    if (rvShopResources.empty()) return CloseNow();
    DailyRVModel::Instance().PausePopUps();
    List().SetCount(static_cast<int>(rvShopResources.size()));
    if (const Node* viewport = List().Viewport()) List().SetTail(viewport->Size().y);  // the last row can reach the top
    List().ScrollTo(DailyRVModel::Instance().CurRvShopElementIdx());
    LiftCurrencyBar();
}

void UIDailyRVController::UpdateCanvasSortOrder() {
    LiftCurrencyBar();
}

void UIDailyRVController::LiftCurrencyBar() {
    if (IsWindowOpened()) CurrencyGroupManager::Instance().SetCanvasSortOrder(GetCanvas()->Order() + 1);
}

void UIDailyRVController::OnCloseWindow(bool) {
    CurrencyGroupManager::Instance().RecoverCanvasSortOrder();
    ShopAdHooks::Get().OnOfferClosed(ShopAdHooks::VideoOffer::RvShop);
}

void UIDailyRVController::OnNewList() {
    isRefreshUI = true;
    if (!isGetReward) CloseNow();
}

// ---- The rows

ListView& UIDailyRVController::List() const {
    return Child<ListView>("Root/MiddleGroup/Scroll View");
}

UIDailyRVItemController* UIDailyRVController::Row(int index) const {
    Node* row = List().RowOf(index);
    return row ? row->Get<UIDailyRVItemController>() : nullptr;
}

void UIDailyRVController::OnItemRender(int index, Node& row) {
    row.SetName("Row" + std::to_string(index));
    row.Require<UIDailyRVItemController>()->Init(*rvShopResources[static_cast<size_t>(index)], index);
    row.SetActive(index >= DailyRVModel::Instance().CurRvShopElementIdx());
}

void UIDailyRVController::RefreshRows() {
    for (int index = 0; index < List().Count(); ++index)
        if (auto* row = Row(index)) row->RefreshState();
}

// ---- Taking the current item

void UIDailyRVController::OnRVAdClicked(int index) {
    const DailyRVModel::Ticket ticket = DailyRVModel::Instance().CurrentTicket();
    if (isGetReward || !ticket.item || index != ticket.index) return;
    const DailyRVModel::Item& item = *ticket.item;
    switch (item.ConsumeType) {
        case DailyRVModel::Video: return WatchVideo(ticket);
        case DailyRVModel::Purchase: return DailyRVModel::Instance().Sell(DailyRVModel::DealOf(item));
        case DailyRVModel::Free: return OnRVShopItemSuc(ticket);
        case DailyRVModel::Gems:
            if (Pay(item, UserData::Diamond, Protocol::ITEM_CHANGE_REASON_RVSHOP_GEMS)) OnRVShopItemSuc(ticket);
            return;
        case DailyRVModel::Coins:
            if (Pay(item, UserData::Coin, Protocol::ITEM_CHANGE_REASON_RVSHOP_COINS)) OnRVShopItemSuc(ticket);
            return;
    }
}

bool UIDailyRVController::Pay(const DailyRVModel::Item& item, int resId, Protocol::ItemChangeReason reason) {
    const ResData price{resId, item.ConsumeAmount};
    if (!UserData::Instance().CanAfford(price)) {
        BuyResourceManager::Instance().TryShowBuyResource(resId, "DailyRvShop", std::to_string(item.Id), "DailyRvShop");
        return false;
    }
    UserData::Instance().ConsumeRes(price, {reason});
    return true;
}

void UIDailyRVController::WatchVideo(const DailyRVModel::Ticket& ticket) {
    isGetReward = true;
    // The model owns the answer: a watched video pays even if the window has gone.
    auto done = [ticket, window = Ref<UIDailyRVController>(this)](bool watched) {
        if (!watched) {
            if (window) window->OnActionFailed();
            return;
        }
        if (window)
            window->OnRVShopItemSuc(ticket);
        else
            DailyRVModel::Instance().Earn(ticket);
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_REWARD_VIDEO_DISPLAY_SUCCESS_DETAILS,
                                                std::string(ADConstDefine::RV_TV_REWARD), "DailyRV Source=");
    };
    RewardedVideos& videos = RewardedVideos::Get();
    if (videos.CanUseActiveIn(ADConstDefine::RV_TV_REWARD))
        videos.PlayActiveIn(ADConstDefine::RV_TV_REWARD, RewardedVideos::Payer::Caller,
                            {&DailyRVModel::Instance(), done});
    else
        videos.PlayRV(ADConstDefine::RV_TV_REWARD, RewardedVideos::Payer::Caller, {&DailyRVModel::Instance(), done});
}

void UIDailyRVController::OnActionFailed() {
    isGetReward = false;
    if (isRefreshUI) return CloseNow();
    RefreshRows();
}

void UIDailyRVController::OnRVShopItemSuc(const DailyRVModel::Ticket& ticket) {
    isGetReward = true;
    ShopAdHooks::Get().OnOfferTaken();
    DailyRVModel::Instance().Earn(ticket, {this, [this, index = ticket.index] { UnLockNext(index); }});
}

void UIDailyRVController::PurchaseRefresh() {
    isGetReward = true;
    ShopAdHooks::Get().OnOfferTaken();
    UnLockNext(DailyRVModel::Instance().CurRvShopElementIdx() - 1);
}

void UIDailyRVController::UnLockNext(int index) {
    if (isRefreshUI) return CloseNow();
    LiftCurrencyBar();
    Start(this, Cor_UnLockNext(index));
}

Routine UIDailyRVController::Cor_UnLockNext(int index) {
    if (auto* row = Row(index)) row->ToDone();
    co_await Seconds(0.5);

    for (int step : {1, 2})
        if (auto* row = Row(index + step)) row->ToUnLock(step);
    if (DailyRVModel::Instance().IsRVShopOpen()) List().ScrollTo(index + 1, 1);
    co_await Seconds(0.3);

    if (auto* row = Row(index + 3)) row->ToUnLock(3);
    co_await Seconds(0.25);

    isGetReward = false;
    if (isRefreshUI || !DailyRVModel::Instance().IsRVShopOpen())
        CloseNow();
    else
        RefreshRows();
}

}
