#include "events/offers/piggy/PigBankLook.h"

#include <array>
#include <string_view>

#include "events/offers/piggy/PigBankModel.h"
#include "platform/assets/Assets.h"
#include "platform/widgets/Image.h"
#include "services/localization/LocalizationManager.h"

namespace Game::PigBankLook {

void ShowCurrentPig(Image& image, Picture picture) {
    using Names = std::array<std::string_view, 3>;
    constexpr Names boxImageName = {"PigBox_1", "PigBox_2", "PigBox_3"};
    constexpr Names mergeBoxImageName = {"DynamicGame_PigBox_1", "DynamicGame_PigBox_2", "DynamicGame_PigBox_3"};
    const Names& names = picture == Picture::Window ? boxImageName : mergeBoxImageName;
    auto index = static_cast<size_t>(PigBankModel::Instance().GetCurIndex());
    image.SetSprite(Assets::FindSprite("PigBoxAtlas", names[index < names.size() ? index : 0]));
}

std::string UnlessFull(std::string text) {
    return PigBankModel::Instance().IsFull() ? Localized("UI_store_energy_full_text") : text;
}

}
