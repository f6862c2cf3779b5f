#include "tutorial/story/UIStoryDialogItem.h"

#include "config/global/GlobalConfigManager.h"
#include "config/global/StoryTables.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "services/localization/LocalizeText.h"
#include "tutorial/story/Portrait.h"

namespace Game {

namespace {

// The looks that the column nameMaterial names, beside the name's own: the disc behind the speaker, the bubble's tail.
constexpr struct {
    std::string_view material;
    uint32_t disc, tail;
} SpeakerColours[] = {
    {"sky", 0xBFE6FB, 0xEEF8FF},
    {"moss", 0xCFF0A8, 0xF5FFE8},
    {"rose", 0xFFC7A8, 0xFFF2F0},
    {"honey", 0xFFE08A, 0xFFF8E0},
};

}

void UIStoryDialogItem::Init(const Config::TableStory& line, const Config::TableRoles& role) {
    LocalizeText* name = Child("HeadImage/TitleText").Require<LocalizeText>();
    name->SetTerm(role.roleName);
    Child("Image/decBg/DecText").Require<LocalizeText>()->SetTerm(line.en);

    Node& frame = Child("HeadImage/Mask/PortraitSkeleton");
    frame.Child("NpcImage").SetActive(role.rolePrefabName.empty());
    if (role.rolePrefabName.empty()) {
        frame.Child<Image>("NpcImage").SetSprite(Assets::FindSprite("StoryAtlas", role.rolePicName));
    } else {
        Portrait::Create(role.rolePrefabName, frame, role.roleAniName);
        Portrait::Talk(frame);
    }

    const Config::TableRoleColor* colours = Config::GlobalConfigManager::GetRoleColor(role.roleColor);
    if (!colours) return;
    Child<Image>("HeadImage/nameBg").SetSprite(Assets::FindSprite("CoomonAtlas", colours->nameBg));
    Child<Image>("Image/decBg").SetSprite(Assets::FindSprite("StoryAtlas", colours->contentBg));
    name->SetMaterialStringValue(colours->nameMaterial);
    name->SetFont();
    for (const auto& look : SpeakerColours) {
        if (colours->nameMaterial != look.material) continue;
        Child<Image>("HeadImage/Disc").SetColor(Color::Hex(look.disc));
        Child<Image>("Image/Tail").SetColor(Color::Hex(look.tail));
    }
}

}
