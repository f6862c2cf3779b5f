#include "store/window/UIStorePigItem.h"

#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"
#include "store/window/ShopCounter.h"
#include "store/window/ShopHooks.h"
#include "ui/widgets/Countdown.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void UIStorePigItem::PrivateAwake() {
    Child<Text>("TitleText").SetText(Localized("ui_shop_pig"));
    ShopCounter::OnTap(Child("HelpButton"), [] { UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupPigBox); });
    Child<Countdown>("TimeGroup").Run([] { return PigBankInShop::Get().GetActivityLeftTime(); });
    Every(this, "RefreshTime", 0, 1, [this] {
        const PigBankInShop& bank = PigBankInShop::Get();
        if (bank.GetActivityLeftTime() <= 0 || !bank.IsOnOffer()) GetNode().SetActive(false);
    });
}

void UIStorePigItem::Refresh() {
    const PigBankInShop& bank = PigBankInShop::Get();
    if (!StoreModel::GetShopConfigById(bank.ShopId())) return Log::Error("shopConfig is Null {0}", bank.ShopId());
    Child<Text>("RewardGroup/Text").SetText(Utils::FormatNumber(bank.GetCanCollectValue()));
    Child<Text>("BuyButton/Text").SetText(StoreModel::Instance().GetPrice(bank.ShopId()));
}

}
