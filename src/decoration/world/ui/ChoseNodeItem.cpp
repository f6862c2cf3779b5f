#include "decoration/world/ui/ChoseNodeItem.h"

#include "decoration/world/model/DecoArea.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/widgets/Image.h"
#include "services/localization/LocalizeText.h"

namespace Game {

void ChoseNodeItem::UpdateData(DecoItem& item, bool loadSprite) {
    if (decoItem.Get() == &item) return;
    decoItem = &item;
    if (loadSprite) Fill(IconOf(item), item.Config().name);
}

void ChoseNodeItem::UpdateData(const DecoTables::TableAreas& config) {
    decoItem = nullptr;
    Fill(Assets::FindSprite("DecoAreaIconAtlas", config.icon), config.areaName);
}

SpritePtr ChoseNodeItem::IconOf(const DecoItem& item) {
    if (item.Config().buildingIcon.empty()) return nullptr;
    return Assets::FindSprite(Format("Area{0}Atlas", item.GetNode().Area().Id()), item.Config().buildingIcon);
}

void ChoseNodeItem::Fill(const SpritePtr& icon, const std::string& nameKey) {
    itemObj->Child<Image>("UIIconMask/IconTesture").SetSprite(icon);
    auto* name = itemObj->Child("Name").Require<LocalizeText>();
    nameKey.empty() ? name->SetText("") : name->SetTerm(nameKey);
}

void ChoseNodeItem::PlayAnim(AnimType type) {
    itemObj->Child("SelectedBase").SetActive(type == AnimType::On);
}

}
