#pragma once
// The window of the Growing Gift: the plant, its tasks and the button that buys it.
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "events/offers/progress/GiftBagProgressTaskItem.h"
#include "platform/time/Timers.h"

namespace Game {

// What has opened the window. Analytics gets the number.
enum class GrowingGiftSource { PopUp, Home, OrderStrip };

class UIPopupGiftBagProgressTaskController : public EventWindow<GrowingGiftSource> {
public:
    static bool Open(GrowingGiftSource source);

    void PrivateAwake() override;
    void ClickUIMask() override { AnimCloseWindow(); }
    void UpdateCanvasSortOrder() override;
    void OnCloseWindow(bool destroy) override;

private:
    void OnOpen() override;

    void RefreshUI();
    void ShowHarvest();
    void SetBtn();
    void CreateRows();
    std::vector<GiftBagProgressTaskItem*> GetSortList() const;
    void SortRows();
    float PlantScale() const;

    void Buy();
    Routine OnBuy();
    void OnTaskChanged();
    void ShowLockTip();

    const Config::GiftBagProgressGlobalConfig* pack = nullptr;
    std::vector<GiftBagProgressTaskItem*> rows;  // in the order of the sheet; only CreateRows destroys them
    RoutineHandle unlocking;
    TimerHandle hidingLockTip;
};

}
