#include "store/window/ShopCounter.h"

#include "common/events/EventEnum.h"
#include "game/economy/ShopAdHooks.h"
#include "game/economy/UserData.h"
#include "game/merge/popups/MergeInfoView.h"
#include "game/merge/popups/UIPopupMergeInformationController.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"

namespace Game {

namespace {

struct ButtonLook {
    const char* sprite;
    uint32_t outline;
};
constexpr ButtonLook freeLook{"button-green", 0x2F6B1C}, gemLook{"button-blue", 0x175A8C},
    soldOutLook{"button-grey", 0x6E6457};

void Dress(Node& button, const ButtonLook& look, const std::string& words) {
    bool hasGem = &look == &gemLook;
    button.Child<Button>("").SetInteractable(&look != &soldOutLook);
    button.Child<Image>("").SetSprite(Assets::FindSprite(look.sprite));
    button.Child("Diamond").SetActive(hasGem);

    Text& label = button.Child<Text>("Text");
    TextStyle style = label.Style();
    style.outline = Color::Hex(look.outline);
    label.SetStyle(style);
    label.SetText(words);
    constexpr float besideGem = 20;
    label.GetNode().SetAnchoredPosition({hasGem ? besideGem : 0, label.GetNode().AnchoredPosition().y});
}

}

void ShopCounter::OnTap(Node& button, Callback<> action) {
    auto& clicked = button.Child<Button>("").clicked;
    clicked.RemoveAll();
    clicked.Add(std::move(action));
}

void ShopCounter::ShowGemPrice(Node& button, int gems) {
    if (gems > 0)
        Dress(button, gemLook, Utils::FormatNumber(gems));
    else
        Dress(button, freeLook, Localized("button_free"));
}

void ShopCounter::ShowSoldOut(Node& button) {
    Dress(button, soldOutLook, Localized("button_soldout"));
}

void ShopCounter::ShowVideoBonus(Text& amount, std::string_view placement) {
    auto show = [&amount, placement] {
        const auto bonus = AdConfigHandle::Instance().GetBonus(placement);
        amount.SetText(Format("+{0:N0}", bonus.empty() ? 0 : bonus[0].count));
    };
    show();
    Every(&amount, "Bonus", 1, 1, show);
}

void ShopCounter::TellGemsAreMissing() {
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_info_text14"),
                                          .OKCallback = [] { EventEnum::STORE_SWITCH_TAG.Post(); },
                                          .OKButtonText = Localized("question_gems")});
}

void ShopCounter::HandOver(const ResData& goods, Vec3 from) {
    UserData::Instance().AddRes(goods, {Protocol::ITEM_CHANGE_REASON_SHOP_BUY_ENERGY});
    if (!UserData::IsResource(goods.id))
        GameBIManager::Instance().SendMergeEvent(
            {.MergeEventType = Protocol::MERGE_ITEM_CHANGE_SHOP_FLASH_SALE, .itemAId = goods.id, .isChange = true});
    Fly(goods, from);
    ShopAdHooks::Get().OnShopOperation();
}

void ShopCounter::Fly(const ResData& goods, Vec3 from) {
    FlyObjectManager& flights = FlyObjectManager::Instance();
    if (UserData::IsResource(goods.id))
        flights.FlyCurrency(CurrencyGroupManager::Instance().GetCurrencyUseController(), goods, from, payoutFlight);
    else
        flights.FlyToItemTarget(goods, from, {.time = 1.2f, .srcScale = 2, .destScale = 1});
}

void ShopCounter::OpenItemInfo(int itemId) {
    MergeInfoView::Instance().OpenMergeInfo(itemId, {.isShowProbability = true});
    // The board lies behind the shop, so nothing on it can be pointed at.
    if (auto* info = UIManager::Opened<UIPopupMergeInformationController>()) info->SetResourcesActive(false);
}

}
