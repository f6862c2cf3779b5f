#pragma once
#include "platform/scene/Component.h"
#include "store/videos/DailyRVModel.h"

namespace Game {

// One row of the video shop. Only the current row can be taken; the next two wait behind a lock, the others are hidden.
class UIDailyRVItemController : public Component {
public:
    void Init(const DailyRVModel::Item& item, int position);
    void RefreshState();

    // The steps of moving on: the taken row goes, and each of the three after it comes one place forward.
    void ToDone();
    void ToUnLock(int step);

    void OnCreate() override;

private:
    void InitReward();
    void FillButton();
    void RefreshVideoButton();
    void OnBtnAd();

    const DailyRVModel::Item* data = nullptr;
    int index = 0;
    bool isCurrent = false, isMonitored = false;
};

}
