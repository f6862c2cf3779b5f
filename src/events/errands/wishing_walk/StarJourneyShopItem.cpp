#include "events/errands/wishing_walk/StarJourneyShopItem.h"

#include <algorithm>
#include <string>

#include "config/merge/GameConfigManager.h"
#include "events/errands/wishing_walk/StarJourneyModel.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Order.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void StarJourneyShopItem::OnCreate() {
    Child<Button>("ButtonBuy").clicked.Add({this, [this] {
                                                if (order) StarJourneyModel::Instance().Buy(order);
                                            }});
}

void StarJourneyShopItem::Init(const OrderPtr& shown, int starNum) {
    constexpr size_t places = 3;
    order = shown;
    StarJourneyModel::Price price = StarJourneyModel::Instance().GetGemBuyPrice(*order);
    Child<Text>("TagNumGroup/Text").SetText(Utils::FormatNumber(starNum));
    Child<Text>("ButtonBuy/Text").SetText(Utils::FormatNumber(price.gems));
    Child("TagGroup").SetActive(price.percent < 100);
    Child<Text>("TagGroup/Text1").SetText(Localized("wishing_walk_pay", price.percent));
    for (size_t i = 0; i < places; ++i) {
        Node& place = Child(Format("Order/MergeTaskRewardItem{0}", i));
        place.SetActive(i < order->needItemIds.Count());
        if (!place.IsActiveSelf()) continue;
        const int item = order->needItemIds[i];
        place.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(item));
        if (const Config::TableMergeItem* row = Config::GameConfigManager::GetItemConfig(item))
            place.Child("Icon").SetAnchoredPosition({0, static_cast<float>(row->offsetY)});
        auto missing = std::ranges::find(price.missing, item);
        place.Child("Done").SetActive(missing == price.missing.end());
        if (missing != price.missing.end()) price.missing.erase(missing);
    }
}

}
