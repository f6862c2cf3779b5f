#include "ui/guide/story/StorySkeletonItem.h"

#include "config/global/StoryTables.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"

namespace Game {

void StorySkeletonItem::Init(const Config::TableRoles& role, Stance stance) {
    constexpr uint32_t GRAY_COLOR = 0xA6A6A6, white = 0xFFFFFF;
    std::vector<Image*> parts = GetNode().GetInChildren<Image>();
    if (parts.empty()) return Log::Error("[StorySkeletonItem] Failed to find Image component in {0}", GetNode().Name());
    for (Image* part : parts) part->SetColor(Color::Hex(stance == Stance::Behind ? GRAY_COLOR : white));
    ChangeImage(role);
}

void StorySkeletonItem::ChangeImage(const Config::TableRoles& role) {
    if (GetNode().Find("Image")) Child<Image>("Image").SetSprite(Assets::FindSprite("StoryAtlas", role.rolePicName));
}

}
