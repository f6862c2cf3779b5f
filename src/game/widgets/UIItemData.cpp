#include "game/widgets/UIItemData.h"

#include "common/tree/TreeSearch.h"
#include "game/economy/UserData.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

using ExtendMethods::GetComponent;

UIItemData::UIItemData(const Node& view, std::string_view imgKey, std::string_view nameTxtKey,
                       std::string_view valueTxtKey)
    : imgIcon(GetComponent<Image>(imgKey.empty() ? nullptr : &view, imgKey)),
      txtName(GetComponent<Text>(nameTxtKey.empty() ? nullptr : &view, nameTxtKey)),
      txtValue(GetComponent<Text>(valueTxtKey.empty() ? nullptr : &view, valueTxtKey)) {
    if (txtValue) defaultTextColor = txtValue->GetColor();
}

std::optional<ResData> UIItemData::Parse(std::string_view cfg) {
    if (cfg.empty() || cfg == "0") Log::Error("cfg:{0} is no id and count", cfg);  // ResData accepts these silently
    ResData parsed = ResData::Parse(cfg);
    return parsed.id != 0 ? std::optional(parsed) : std::nullopt;
}

void UIItemData::SetData(const ResData& itemData, const Options& options) {
    ItemData = itemData;
    if (imgIcon && options.setPic) imgIcon->SetSprite(UserData::GetResourceIcon(itemData.id));
    if (txtName) txtName->SetText(UserData::GetResourceName(itemData.id));
    if (!txtValue) return;
    const char* sign = options.valueTextFormat == ValueTextFormat::OnlyNumber   ? ""
                       : options.valueTextFormat == ValueTextFormat::PlusNumber ? "+ "
                                                                                : "x ";
    txtValue->SetText(sign + ResData::GetValueTextFormat(itemData));
    bool isRed = options.redIfLack && !UserData::Instance().CanAfford(itemData);
    txtValue->SetColor(isRed ? Color{1, 0, 0, 1} : defaultTextColor);
}

void UIItemData::DirectlySetText(const std::string& text) {
    if (txtValue) txtValue->SetText(text);
}

Node* UIItemData::GetImage() const {
    return imgIcon ? &imgIcon->GetNode() : nullptr;
}

void UIItemData::Dispose() {
    ItemData.reset();
    imgIcon = nullptr;
    txtName = txtValue = nullptr;
}

}
