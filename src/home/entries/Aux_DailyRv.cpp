#include "home/entries/Aux_DailyRv.h"

#include "game/economy/FunctionUnlock.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/slots/HomeSlots.h"
#include "platform/assets/Assets.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void Aux_DailyRv::OnCreate() {
    Aux_ItemBase::OnCreate();
    UpdateUI();
    Every(this, "UpdateUI", 1, 1, [this] { UpdateUI(); });  // also while it hides: midnight brings new treats
}

void Aux_DailyRv::UpdateUI() {
    DailyRvEntrance& shop = DailyRvEntrance::Get();
    shop.UpdateRVShopState();
    bool isVisible = shop.IsRVShopOpen() && FunctionUnlock::IsOpen(FuncUnlockType::DailyRv);
    GetNode().SetActive(isVisible);
    Child("FreeTag").SetActive(shop.IsNextFree());
    Child("Price").SetActive(!shop.IsNextFree());

    bool model = AdConfigHandle::Instance().GetDailyRvShowModel() != 0;
    if (showModel != model)
        Child<Image>("Icon").SetSprite(Assets::FindSprite("CoomonAtlas", model ? "UIDailyRV8" : "UIDailyRV7"));
    showModel = model;
}

void Aux_DailyRv::OnButtonClick() {
    if (DailyRvEntrance::Get().IsRVShopOpen())
        UIManager::Instance().OpenWindow(UINameConst::UIDailyRV);
    else
        CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_tv_reward_over"), .HasCloseButton = false});
}

}
