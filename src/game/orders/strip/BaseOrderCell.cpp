#include "game/orders/strip/BaseOrderCell.h"

#include "common/events/EventEnum.h"
#include "config/merge/MergeTables.h"
#include "game/economy/FlashSale.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/popups/MergeInfoView.h"
#include "platform/animation/Animator.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

void BaseOrderCell::OnCreate() {
    flashTip = &Child("Shop");
    rvTip = &Child("RV");
    Child<Button>("").clicked.Add({this, &BaseOrderCell::ShowTips});
    EventEnum::FLASH_SALE_REFRESH.Listen({this, &BaseOrderCell::SetShopTipStatus});
}

int BaseOrderCell::Id() const {
    return item ? int(item->id) : -1;
}

void BaseOrderCell::SetImageIcon(const TableMergeItem& row) {
    SpritePtr sprite = UserData::GetResourceIcon(row.id);
    if (!sprite) {
        Log::Error("任务配置表所需物品名称出错:{0}", row.image);
        sprite = MergeConfigManager::mergeIcon("question_mark");
    }
    item = &row;  // even then, or a reused card would show the item of its last order
    Child<Image>("Icon").SetSprite(sprite);
    Child("Icon").SetAnchoredPosition({0, static_cast<float>(row.offsetY)});
    SetWarningStatus(false);
}

void BaseOrderCell::SetCount(int have, int need) {
    Child("Num").SetActive(need > 1);
    if (need > 1) Child<Text>("Num").SetText(Format("{0:N0}/{1:N0}", have, need));
}

void BaseOrderCell::SetDoneStatus(bool done, BaseOrderCell_BGColor color) {
    isDone = done;
    Child("Done").SetActive(done);
    Child("BGDone").SetActive(done);
    Child("BG").SetActive(!done && color == BaseOrderCell_BGColor::blueBG);
    Child("PinkBG").SetActive(!done && color == BaseOrderCell_BGColor::pinkBG);
    if (done) SetWarningStatus(false);
    SetShopTipStatus();
}

void BaseOrderCell::SetShopTipStatus() {
    auto offer = item && !isDone ? FlashSale::Get().Find(item->id) : std::nullopt;
    bool isOnSale = offer && FunctionUnlock::IsOpen(FuncUnlockType::FlashUpCell);
    flashTip->SetActive(isOnSale && offer->placement.empty());
    rvTip->SetActive(isOnSale && !offer->placement.empty() && RewardedVideos::Get().CanPlayRV(offer->placement));
}

void BaseOrderCell::SetWarningStatus(bool isShown) {
    Child("Mark").SetActive(isShown);
}

void BaseOrderCell::ShowTips() {
    if (!item) return;
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::ClickTaskNeedItem);
    MergeInfoView::Instance().OpenMergeInfo(item);
}

void BaseOrderCell::PlayShake() {
    Child<Animator>("").Play("shake");
}

}
