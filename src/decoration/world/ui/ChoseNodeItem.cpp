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
    if (loadSprite)
        Fill(Format("Area{0}Atlas", item.GetNode().Area().Id()), item.Config().buildingIcon, item.Config().name);
}

void ChoseNodeItem::UpdateData(const DecoTables::TableAreas& config) {
    decoItem = nullptr;
    Fill("DecoAreaIconAtlas", config.icon, config.areaName);
}

void ChoseNodeItem::Fill(const std::string& atlas, const std::string& icon, const std::string& nameKey) {
    itemObj->Child<Image>("UIIconMask/IconTesture").SetSprite(icon.empty() ? nullptr : Assets::FindSprite(atlas, icon));
    auto* name = itemObj->Child("Name").Require<LocalizeText>();
    nameKey.empty() ? name->SetText("") : name->SetTerm(nameKey);
}

void ChoseNodeItem::PlayAnim(AnimType type) {
    itemObj->Child("SelectedBase").SetActive(type == AnimType::On);
}

}
