#pragma once
#include "events/orders/ChainOrderBadge.h"
#include "events/orders/line/LimitOrderLineModel.h"

namespace Game {

class LimitOrderLineBadge : public ChainOrderBadge {
public:
    static constexpr std::string_view View = "Merge/LimitOrder";

private:
    static LimitOrderLineModel& Model() { return LimitOrderLineModel::Instance(); }
    Chain Own() const override { return {OrderType::LimitLine, "LimitOrder", UINameConst::UIPopupLimitOrder}; }
    ResList Prize() const override { return Model().GetGroupRewards(); }
    float Share() const override { return Model().GetProgress(); }
    std::string Progress() const override { return Model().GetOrderProgress(); }
    std::string TimeLeft() const override { return Model().GetJoinEndTimeString(); }
    void CheckJoinEnd() override { Model().CheckJoinEnd(); }
};

}
