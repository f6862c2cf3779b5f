#include "home/popups/UISkipAdsController.h"

#include "common/events/EventEnum.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"
#include "store/model/StoreModel.h"

namespace Game {

void UISkipAdsController::PrivateAwake() {
    BindClick("Root/UIBg/WindowsGroup/ButtonBuy", [] { StoreModel::Instance().Purchase(RemoveAdShopId); });
    EventEnum::OnIAPItemPaid.Listen({this, [this] {
                                         Refresh();
                                         AnimCloseWindow();
                                     }});
}

void UISkipAdsController::OnOpen() {
    Child<Text>("Root/UIBg/WindowsGroup/ButtonBuy/TextPrice").SetText(StoreModel::Instance().GetPrice(RemoveAdShopId));
    Refresh();
}

void UISkipAdsController::Refresh() {
    bool isOwned = SavedHome().shopData->gotNoAds;
    Child("Root/UIBg/WindowsGroup/ButtonObtained").SetActive(isOwned);
    Child("Root/UIBg/WindowsGroup/ButtonBuy").SetActive(!isOwned);
}

}
