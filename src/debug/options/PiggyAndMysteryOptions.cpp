// The options of the piggy bank and of the mystery gift.
#include "debug/options/OptionGroup.h"
#include "events/offers/OfferEvents.h"
#include "events/offers/mystery/MysteryGiftModel.h"
#include "events/offers/piggy/PigBankModel.h"
#include "sdk/storage/records/Game.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

struct PiggySwitches : Singleton<PiggySwitches> {
    bool resetMaxPrice = false, isOpenPigBank = false;
};

void AddPiggyBankOptions(const OptionGroup& pig) {
    pig.HidingButton({"ResetPigBank", "重置小猪"},
                     [] { PigBankModel::Instance().DebugReset(PiggySwitches::Instance().resetMaxPrice); });
    pig.Variable<bool>({"DebugResetMaxPrice", "是否重置最大购买价格"},
                       []() -> bool& { return PiggySwitches::Instance().resetMaxPrice; });
    pig.Button({"AddCollectValue", "灌注增加"}, [] {
        PigBankModel::Instance().AddCollectValue();
        EventEnum::PIGBANK_UI_REFRESH.Post();
    });
    pig.DebugBuildSwitch(
        {"DebugOpenPigBank", "开启 OR 关闭 小猪"}, [] { return PiggySwitches::Instance().isOpenPigBank; },
        [](bool isOn) { PiggySwitches::Instance().isOpenPigBank = isOn; });
    pig.HidingButton({"ShowPigBank", "显示小猪"},
                     [] { UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupPigBox); });
}

void AddMysteryGiftOptions(const OptionGroup& gift) {
    gift.HidingButton({"ResetMysteryGift", "重置神秘礼物"}, [] { StorageBase::Clear(MysteryGiftModel::Storage()); });
    gift.HidingButton({"ShowMysteryGift", "显示神秘礼物"},
                      [] { UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupMysteryGift); });
    gift.Variable<int>(
        {"MysteryGiftShowLimitCount", "神秘礼物获得次数"},
        []() -> auto& { return MysteryGiftModel::Storage().mysteryGiftGetCount; });
    gift.Variable<int>(
        {"MysteryGiftCompTaskCount", "当前显示弹窗次数"},
        []() -> auto& { return MysteryGiftModel::Storage().mysteryGiftShowCount; });
    gift.Variable<int>({"MysteryGiftShowTime", "展示神秘礼物时间"},
                       []() -> int& { return MysteryGiftModel::Instance().MysteryGiftShowTime; });
}

}

void AddPiggyAndMysteryOptions(Feature& feature) {
    AddPiggyBankOptions({feature, "小猪"});
    AddMysteryGiftOptions({feature, "神秘礼物"});
}

}
