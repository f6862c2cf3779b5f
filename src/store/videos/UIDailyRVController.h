#pragma once
#include <vector>

#include "services/analytics/ItemChangeReasonArgs.h"
#include "store/videos/DailyRVModel.h"
#include "ui/windows/Window.h"

namespace Platform {
class ListView;
}

namespace Game {

class UIDailyRVItemController;

// The window of the daily video shop. It takes the price of the current item; the model grants it and moves the list
// on, and the rows follow. The window closes when the list is finished or a new one begins.
class UIDailyRVController : public Window<> {
public:
    static bool CanShowUI();  // the pop-up on coming home
    static UIDailyRVController* Open() { return UIManager::Open<UIDailyRVController>(); }
    static UIDailyRVController* Instance() { return UIManager::Opened<UIDailyRVController>(); }

    void OnRVAdClicked(int index);

    void PrivateAwake() override;
    void UpdateCanvasSortOrder() override;
    void OnCloseWindow(bool destroy) override;

private:
    void OnOpen() override;
    void LiftCurrencyBar();
    ListView& List() const;
    UIDailyRVItemController* Row(int index) const;
    void OnItemRender(int index, Node& row);
    void RefreshRows();
    void OnNewList();

    bool Pay(const DailyRVModel::Item& item, int resId, Protocol::ItemChangeReason reason);
    void WatchVideo(const DailyRVModel::Ticket& ticket);
    void OnRVShopItemSuc(const DailyRVModel::Ticket& ticket);
    void OnActionFailed();
    void PurchaseRefresh();
    void UnLockNext(int index);
    Routine Cor_UnLockNext(int index);

    std::vector<const DailyRVModel::Item*> rvShopResources;
    bool isGetReward = false;  // from the tap until the rows have moved on
    bool isRefreshUI = false;  // a new list has begun meanwhile
};

}
