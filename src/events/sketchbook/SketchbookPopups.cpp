#include "events/sketchbook/SketchbookPopups.h"

#include <string>

#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"

namespace Game {

void UIPopupMomentsLightFailController::PrivateAwake() {
    BindClick("Root/Button", [this] { Collect(); });
}

void UIPopupMomentsLightFailController::OnOpen() {
    Child<Image>("Root/Exchange/Goods/Icon").SetSprite(UserData::GetResourceIcon(args.paid.id));
    Child<Text>("Root/Exchange/Goods/Text").SetText(Utils::FormatNumber(args.paid.count));
}

bool UIPopupMomentsLightFailController::OnBack() {
    Collect();
    return true;
}

void UIPopupMomentsLightFailController::Collect() {
    AnimCloseWindow(Unowned([paid = args.paid] {
        CommonRewardManager::Instance().PopCommonReward({paid}, Grant::AlreadyDone,
                                                        {Protocol::ITEM_CHANGE_REASON_MOMENTSLIGHT_EXCHANGE});
    }));
}

void UIPopupMomentsLightNoticeController::Finish(Choice, Callback<> callback) {
    AnimCloseWindow(std::move(callback));
}

}
