#pragma once
#include "game/merge/model/MergeTypes.h"
#include "platform/scene/Component.h"

namespace Game {

enum class BaseOrderCell_BGColor { blueBG, pinkBG };

// One wanted item on an order card: its picture, a tick once it is at hand, and a hint while the shop sells it. A tap
// opens the item's information.
class BaseOrderCell : public Component {
public:
    int Id() const;  // -1 without an item
    bool IsDone() const { return isDone; }

    void SetImageIcon(const TableMergeItem& row);
    void SetCount(int have, int need);  // shows only when more than one is needed
    void SetDoneStatus(bool done, BaseOrderCell_BGColor color);
    void SetShopTipStatus();
    void SetWarningStatus(bool isShown);
    void ShowTips();
    void PlayShake();

    void OnCreate() override;

private:
    const TableMergeItem* item = nullptr;
    bool isDone = false;
    Ref<Node> flashTip, rvTip;
};

}
