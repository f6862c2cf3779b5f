#include "tutorial/story/StorySkeletonItem.h"

#include "config/global/StoryTables.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "tutorial/story/Portrait.h"

namespace Game {

void StorySkeletonItem::Init(const Config::TableRoles& role, Stance value) {
    stance = value;
    if (!GetNode().Find("Image")) return Log::Error("[StorySkeletonItem] Failed to find Image component in Init");
    ChangeImage(role);
}

void StorySkeletonItem::ChangeImage(const Config::TableRoles& role) {
    constexpr uint32_t GRAY_COLOR = 0xA6A6A6, white = 0xFFFFFF;
    Node* picture = GetNode().Find("Image");
    if (!picture) return Log::Error("[StorySkeletonItem] Invalid parameters for ChangeImage");
    if (portrait) portrait->DestroyNow();
    portrait =
        role.rolePrefabName.empty() ? nullptr : Portrait::Create(role.rolePrefabName, GetNode(), role.roleAniName);
    picture->SetActive(!portrait);
    if (!portrait) Child<Image>("Image").SetSprite(Assets::FindSprite("StoryAtlas", role.rolePicName));
    for (Image* part : GetNode().GetInChildren<Image>())
        part->SetColor(Color::Hex(stance == Stance::Behind ? GRAY_COLOR : white));
}

}
