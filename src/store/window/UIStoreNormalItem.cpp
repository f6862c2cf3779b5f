#include "store/window/UIStoreNormalItem.h"

#include <cmath>

#include "config/global/ShopTables.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/ShopShelves.h"
#include "store/model/StoreModel.h"

namespace Game {

void UIStoreNormalItem::Init(const Config::TableShop* row, ShowArea shownIn, const std::string& src, bool isFold) {
    isFolded = isFold;
    ShowPicture(1);
    UIStoreBaseItem::Init(row, shownIn, src, isFold);
}

void UIStoreNormalItem::ShowPicture(float scale) {
    for (const char* part : {"Shine", "Icon"}) Child(part).SetLocalScale(scale);
}

void UIStoreNormalItem::Refresh() {
    const Config::TableShop& row = *Cfg();
    Child<Image>("Icon").SetSprite(Assets::FindSprite("CoomonAtlas", row.image));
    Child<Text>("TextName").SetText(Localized(row.name));
    Child<Text>("Reward/ContentText").SetText(Format("{0:N0}", int(row.amount)));
    Child<Text>("ButtonBuy/Text").SetText(StoreModel::Instance().GetPrice(row.id));
    Child("BestDeal").SetActive(row.best_deal > 0);
    Child<Text>("BestDeal/Text").SetText(Localized("ui_shop_best_deal"));
    Child("TagGroup").SetActive(ShopShelves::ShowTag(row, isFolded));
    constexpr float roundingError = 0.001f;  // 0.53 must not read as 52
    Child<Text>("TagGroup/NumText1").SetText(Format("+{0}%", static_cast<int>(row.showDiscount * 100 + roundingError)));
}

}
