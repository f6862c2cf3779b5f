#include "home/post/CouponPresenter.h"

#include "framework/SceneFsm.h"
#include "game/post/DeepLinkModel.h"
#include "game/rewards/CommonRewardManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/popups/GuideState.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

bool CouponPresenter::IsPlaying() {
    return SceneFsm::IsAtHome() || SceneFsm::Current() == StatusType::Game;
}

void CouponPresenter::ShowWhenFree() {
    DeepLinkModel& model = DeepLinkModel::Instance();
    if (model.CouponList->empty()) return;
    nextTry.Cancel();
    nextTry = After(this, 1, [this] { ShowWhenFree(); });
    // A link may have led to the player's very first start, whose opening must be seen.
    if (!IsPlaying() || !CommonUtils::MayTell() || GuideState::Get().IsShowingGuide() ||
        StoryState::Get().IsShowingStory())
        return;
    for (std::string_view window : {UINameConst::UIPopupReward, UINameConst::UIRoomMap})
        if (UIManager::Instance().GetOpenedWindowByPath(window)) return;

    const CouponData coupon = model.CouponList->front();
    model.GiveCoupon();
    const ResList rewards = coupon.Rewards();
    if (rewards.empty())
        return CommonUtils::OpenCommonConfirmWindow({.TitleString = coupon.title, .DescString = coupon.desc});
    Callback<> showRewards{this, [this, rewards, expected = coupon.expected] {
                               CommonRewardManager::Instance().PopCommonReward(
                                   rewards, Grant::AlreadyDone, {}, {}, {this, [expected] { expected.Release(); }});
                           }};
    CommonUtils::OpenCommonConfirmWindow({.TitleString = coupon.title,
                                          .DescString = coupon.desc,
                                          .OKCallback = showRewards,
                                          .OKButtonText = Localized("UI_button_claim"),
                                          .CancelCallback = showRewards});
}

}
