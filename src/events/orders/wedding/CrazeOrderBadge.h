#pragma once
#include "events/orders/ChainOrderBadge.h"
#include "events/orders/wedding/CrazeOrderModel.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "platform/widgets/Image.h"

namespace Game {

// It shows the prize of the course too.
class CrazeOrderBadge : public ChainOrderBadge {
public:
    static constexpr std::string_view View = "Merge/CrazeOrder";

private:
    static CrazeOrderModel& Model() { return CrazeOrderModel::Instance(); }
    Chain Own() const override { return {OrderType::CrazeOrder, "CrazeOrder", UINameConst::UICrazeOrderMain}; }
    ResList Prize() const override { return Model().FinalRewards(); }
    float Share() const override { return Model().GetProgress(); }
    std::string Progress() const override { return Model().GetOrderProgress(); }
    std::string TimeLeft() const override { return Model().GetJoinEndTimeString(); }
    void CheckJoinEnd() override { Model().CheckJoinEnd(); }
    void ShowMore() override {
        const CrazeOrderModel::Stage* stage = Model().GetStageConfig();
        const ResList prize = stage ? WhatArrives(Model().PrizeOf(*stage)) : ResList();
        if (!prize.empty())
            Child<Image>("Panel/CurrentRewardIcon").SetSprite(UserData::GetResourceIcon(prize.front().id));
    }
};

}
