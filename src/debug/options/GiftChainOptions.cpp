// The options of the pack chains and of the seasonal pack.
#include <functional>

#include "debug/options/OptionGroup.h"
#include "events/kit/model/EventPopUps.h"
#include "events/offers/link/GiftBagLinkModels.h"
#include "events/offers/one_and_n/OneAndNModel.h"
#include "events/offers/seasonal/ChristmasGiftModel.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

// The options of a chain read -1 and change nothing until the server has scheduled it.
void AddNumberOfRun(const OptionGroup& options, OptionGroup::Row row, TimedEvent& event, std::function<int()> get,
                    std::function<void(int)> set) {
    options.Value<int>(
        row, [&event, get] { return event.IsInitFromServer() ? get() : -1; },
        [&event, set](int value) {
            if (event.IsInitFromServer()) set(value);
        });
}

template <class Chain>
void AddStepOption(const OptionGroup& options, const char* name, Chain& chain) {
    AddNumberOfRun(
        options, {name, "当前索引"}, chain, [&chain] { return chain.GetCurIndex(); },
        [&chain](int index) { chain.SetCurIndex(index); });
}

struct OneAndNOptionNames {
    OptionGroup::Row show, reset;
    const char *group, *index;
};

void AddOptionsOfOneAndN(Feature& feature, OneAndNModel& chain, const OneAndNOptionNames& names) {
    const OptionGroup options{feature, chain.Edition().name};
    options.HidingButton(names.show, [&chain] { UIManager::Instance().OpenHomeWindow(chain.Edition().window); });
    options.HidingButton(names.reset, [&chain] {
        StorageBase::Clear(chain.Storage());
        chain.InitServerDataFinish();
        ForgetDailyPopUp(chain.Edition().coolTimeKey);
    });
    AddNumberOfRun(
        options, {names.group, "当前分组"}, chain, [&chain] { return chain.GetGroupId(); },
        [&chain](int group) { chain.Storage().groupId = group; });
    AddStepOption(options, names.index, chain);
}

struct GiftChainOptionNames {
    const char *show, *reset, *setEnd, *group, *index;
};

void AddOptionsOfGiftChain(const OptionGroup& options, GiftBagLinkChain& chain, const GiftChainOptionNames& names) {
    constexpr int lastSeconds = 10;
    options.HidingButton({names.show, "显示礼包链"},
                         [&chain] { UIManager::Instance().OpenHomeWindow(chain.Edition().window); });
    options.HidingButton({names.reset, "重置礼包链"}, [&chain] { chain.ClearStorage(); });
    options.HidingButton({names.setEnd, "倒计时10秒"}, [&chain] { chain.SetTempEndTime(lastSeconds); });
    options.ReadOut({names.group, "当前分组"},
                    [&chain] { return chain.IsInitFromServer() ? chain.GetCurActiveId() : -1; });
    AddStepOption(options, names.index, chain);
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

    AddOptionsOfOneAndN(feature, OneAndOneModel::Instance(),
                        {{"ShowGiftBagSendOne", "显示1+1"},
                         {"ResetGiftBagSendOne", "重置1+1"},
                         "GiftBagSendOneCurGroup",
                         "GiftBagSendOneCurIndex"});
    AddOptionsOfOneAndN(feature, OneAndTwoModel::Instance(),
                        {{"ShowGiftBagSendTwo", "显示"},
                         {"ResetGiftBagSendTwo", "重置"},
                         "GiftBagSendTwoCurGroup",
                         "GiftBagSendTwoCurIndex"});
    AddOptionsOfOneAndN(feature, OneAndThreeModel::Instance(),
                        {{"ShowGiftBagSendThree", "显示"},
                         {"ResetGiftBagSendThree", "重置"},
                         "GiftBagSendThreeCurGroup",
                         "GiftBagSendThreeCurIndex"});
    AddOptionsOfOneAndN(feature, OneAndFourModel::Instance(),
                        {{"ShowGiftBagSendFour", "显示"},
                         {"ResetGiftBagSendFour", "重置"},
                         "GiftBagSendFourCurGroup",
                         "GiftBagSendFourCurIndex"});

    const OptionGroup hamper{feature, "圣诞礼包"};
    hamper.HidingButton({"ClearStorage", "重置"}, [] { ChristmasGiftModel::Instance().ClearStorage(); });
    hamper.Variable<int>(
        {"SetGiftType", "礼包类型"}, []() -> auto& { return ChristmasGiftModel::Instance().Storage().groupId; });
}

}
