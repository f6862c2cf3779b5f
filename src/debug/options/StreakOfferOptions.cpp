// The options of Three Mornings, Elevenses and Three Sweet Jars.
#include "debug/options/OptionGroup.h"
#include "events/offers/daily/DailyGiftModel.h"
#include "events/offers/one_or_all/OneOrAllDeal.h"
#include "events/offers/streak/ContinueRechargeModel.h"

namespace Game {

void AddStreakOfferOptions(Feature& feature) {
    static constexpr int soon = 10;  // seconds
    const OptionGroup streak{feature, "连续充值"};
    streak.HidingButton({"ResetContinueRecharge", "重置"}, [] { ContinueRechargeModel::Instance().DebugReset(); });
    streak.HidingButton({"ContinueRechargeSetEnd", "活动倒计时10秒"},
                        [] { ContinueRechargeModel::Instance().SetTempEndTime(soon); });
    streak.HidingButton({"ContinueRechargeCurIndexCanBuy", "立即可购买"},
                        [] { ContinueRechargeModel::Instance().SetTempCurIndexEndTime(soon); });
    streak.ReadOut({"ContinueRechargeCurGroup", "当前分组"}, [] {
        const auto& model = ContinueRechargeModel::Instance();
        return model.IsInitFromServer() ? model.Storage().groupId.Get() : -1;
    });

    const OptionGroup daily{feature, "每日礼包（可多次购买）"};
    daily.Button({"ResetDailyGift", "重置"}, [] { DailyGiftModel::Instance().DebugClear(); });
    daily.Button({"ResetDailyGiftBuyTime", "重置购买时间戳"}, [] { DailyGiftModel::Instance().DebugSetDay(); });

    const OptionGroup jars{feature, "三合一礼包"};
    jars.HidingButton({"ClearThreeGift", "重置"}, [] { MultipleGiftModel::Instance().ClearThreeGift(); });
    jars.Variable<int>(
        {"LevelThreeGift", "修改档位"}, []() -> auto& { return MultipleGiftModel::Instance().Storage().groupId; });
}

}
