// The options of A Week of Bread and The Lucky Dip.
#include "debug/options/OptionGroup.h"
#include "events/kit/EventTrial.h"
#include "events/offers/lottery/RechargeLotteryModel.h"
#include "events/offers/week/WeekRewardModel.h"

namespace Game {

void AddWeeklyOfferOptions(Feature& feature) {
    const OptionGroup week{feature, "周卡"};
    week.HidingButton({"ResetWeekReward", "重置活动"}, [] { WeekRewardModel::Instance().DebugResetData(); });
    week.HidingButton({"SetWeekRewardSignDay", "签到向前一天（累加）"},
                      [] { WeekRewardModel::Instance().DebugSetSignDay(); });
    week.Button({"ResetWeekRewardCDTime", "重置任务CD 10s"}, [] { WeekRewardModel::Instance().DebugReSetCDTime(); });
    week.Button({"SetWeekRewardEndTime", "修改设置结束时间为最后一天"},
                [] { WeekRewardModel::Instance().DebugSetWeekRewardEndTime(); });
    week.Button({"SetWeekRewardEndTime10S", "修改购买结束倒计时10s"},
                [] { WeekRewardModel::Instance().DebugSetWeekRewarEndTime10s(); });
    week.Button({"DebugSetWeekRewardEnd", "修改倒计时10s"},
                [] { WeekRewardModel::Instance().DebugSetWeekRewardEnd(); });

    static constexpr int freeSpinGuideStep = 3201, countdownSeconds = 10;
    const OptionGroup lottery{feature, "充值抽奖"};
    lottery.HidingButton({"ResetRechargeLottery", "重置"}, [] { RechargeLotteryModel::Instance().DebugReset(); });
    lottery.Button({"ResetRechargeLotteryGuide", "重置引导"},
                   [] { EventTrials::ForgetGuideSteps({freeSpinGuideStep}); });
    lottery.HidingButton({"SeRechargeLotteryEndTime", "活动倒计时10秒"},
                         [] { RechargeLotteryModel::Instance().SetTempEndTime(countdownSeconds); });
}

}
