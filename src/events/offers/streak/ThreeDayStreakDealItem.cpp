#include "events/offers/streak/ThreeDayStreakDealItem.h"

#include <string>
#include <utility>

#include "events/kit/packs/OfferButton.h"
#include "game/rewards/RewardRow.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "services/view/PlayAnimation.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void ThreeDayStreakDealItem::OnCreate() {
    Every(this, "InitBtnState", 1, 1, [this] { InitBtnState(); });
}

void ThreeDayStreakDealItem::Init(const ContinueRechargeModel::Pack& pack, int packIndex) {
    row = &pack;
    index = packIndex;
    shownState = ResourceState::None;
    Child<Text>("TagGroup/Text").SetText(Localized("three_mornings_more", Format("{0}%", int(pack.Discount))));
    Child<RewardRow>("Rewards").Show(pack.Rewards(), {.info = PrizeInfo::Source, .isForSale = true});
    auto& button = Child<OfferButton>("Button");
    button.clicked = {this, [this] { ContinueRechargeModel::Instance().ContinueRechargeGetReward(index, row); }};
    button.clickedLocked = {this, &ThreeDayStreakDealItem::ShowLockedTip};
    InitBtnState();
}

void ThreeDayStreakDealItem::InitBtnState() {
    if (!row || isUnlocking) return;
    // A free pack unlocks as soon as the one before it is taken. Its sunrise waits until the player can see it.
    if (shownState == ResourceState::Lock && UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupReward))
        return;
    auto [state, unlocksNow] = ContinueRechargeModel::Instance().GetState(*row, index);
    ShowState(state);
    if (!unlocksNow) return;
    isUnlocking = true;
    XUtility::PlayAnimation(GetNode().Get<Animator>(), "disappear", {this, [this] {
                                                                         isUnlocking = false;
                                                                         InitBtnState();
                                                                     }});
}

void ThreeDayStreakDealItem::ShowState(ResourceState state) {
    if (std::exchange(shownState, state) == state) return;
    using Face = OfferButton::State;
    constexpr int noPrice = -1;
    bool isTaken = state == ResourceState::Finish, isOpen = state == ResourceState::Open;
    int shopId = row->IsPaid() ? int(row->ConsumeAmount) : row->IsFree() ? OfferButton::Free : noPrice;
    Child<OfferButton>("Button").Show(isTaken ? Face::Taken : isOpen ? Face::Open : Face::Locked, shopId);
    Child("TagGroup").SetActive(!isTaken && row->Discount != 0);
    Child("Bowl").SetActive(!isTaken);
    Child("EmptyBowl").SetActive(isTaken);
    ExtendMethods::PlayAnim(GetNode().Get<Animator>(), isTaken ? "taken" : isOpen ? "open" : "locked");
}

void ThreeDayStreakDealItem::ShowLockedTip() {
    InitBtnState();  // it may be open since the last look
    if (isUnlocking) return;
    const auto& model = ContinueRechargeModel::Instance();
    std::string tip = index != model.GetCurIndex() ? Localized("UI_streakdeal_unlockedtips")
                      : model.UnlocksBeforeEnd()
                          ? Localized("UI_streakdeal_unlockedtips2", model.GetCurIndexLeftTimeString())
                          : Localized("three_mornings_over");
    Child<Text>("Tip/Text").SetText(tip);
    Child("Tip").SetActive(true);
    Child<Animator>("Tip").Play("appear");
}

}
