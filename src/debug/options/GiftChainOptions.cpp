// The options of the two pack chains and of the seasonal pack.
#include "debug/options/OptionGroup.h"
#include "events/offers/link/GiftBagLinkModels.h"
#include "events/offers/seasonal/ChristmasGiftModel.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

struct GiftChainOptionNames {
    const char *show, *reset, *setEnd, *group, *index;
};

void AddOptionsOfGiftChain(const OptionGroup& options, GiftBagLinkChain& chain, const GiftChainOptionNames& names) {
    constexpr int lastSeconds = 10;
    options.HidingButton({names.show, "显示礼包链"},
                         [&chain] { UIManager::Instance().OpenHomeWindow(chain.Edition().window); });
    options.HidingButton({names.reset, "重置礼包链"}, [&chain] { chain.ClearStorage(); });
    options.HidingButton({names.setEnd, "倒计时10秒"}, [&chain] { chain.SetTempEndTime(lastSeconds); });
    options.ReadOut({names.group, "当前分组"}, [&chain] { return chain.GetCurActiveId(); });
    options.Value<int>(
        {names.index, "当前索引"}, [&chain] { return chain.GetCurIndex(); },
        [&chain](int index) { chain.SetCurIndex(index); });
}

}

void AddGiftChainOptions(Feature& feature) {
    AddOptionsOfGiftChain({feature, "礼包链"}, GiftBagLinkModel::Instance(),
                          {.show = "ShowGiftLink",
                           .reset = "ResetGiftLink",
                           .setEnd = "GiftLinkSetEnd",
                           .group = "GiftBagLinkCurGroup",
                           .index = "GiftBagLinkCurIndex"});
    AddOptionsOfGiftChain({feature, "礼包链2"}, GiftBagLinkTwoModel::Instance(),
                          {.show = "ShowGiftBagLinkTwo",
                           .reset = "ResetGiftBagLinkTwo",
                           .setEnd = "GiftBagLinkTwoSetEnd",
                           .group = "GiftBagLinkTwoCurGroup",
                           .index = "GiftBagLinkTwoCurIndex"});

    const OptionGroup hamper{feature, "圣诞礼包"};
    hamper.HidingButton({"ClearStorage", "重置"}, [] { ChristmasGiftModel::Instance().ClearStorage(); });
    hamper.Variable<int>(
        {"SetGiftType", "礼包类型"}, []() -> auto& { return ChristmasGiftModel::Instance().Storage().groupId; });
}

}
