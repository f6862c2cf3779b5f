#include "home/entries/Aux_RemoveAds.h"

#include "common/events/EventEnum.h"
#include "framework/Registry.h"
#include "liveops/slots/HomeSlots.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void Aux_RemoveAds::OnCreate() {
    Aux_ItemBase::OnCreate();
    // A purchase may end the ads, but the entry comes only with the first ad break.
    EventEnum::OnIAPItemPaid.Listen({this, [this] {
                                         if (GetNode().IsActiveSelf()) UpdateUI();
                                     }});
}

void Aux_RemoveAds::Init(UIWindow* homeWindow) {
    Aux_ItemBase::Init(homeWindow);
    UpdateUI();
}

void Aux_RemoveAds::UpdateUI() {
    const HomePack* pack = Registry<HomePack>::Find(&HomePack::kind, HomePack::IceBreakRemoveAds);
    GetNode().SetActive(!SavedHome().shopData->gotNoAds && !(pack && pack->isOpen()));
}

void Aux_RemoveAds::OnButtonClick() {
    UIManager::Instance().OpenWindow(UINameConst::UISKIPADS);
}

}
