#include "tutorial/story/UIStoryItem.h"

#include "config/global/GlobalConfigManager.h"
#include "config/global/StoryTables.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "services/localization/LocalizeText.h"
#include "services/view/PlayAnimation.h"
#include "tutorial/story/Portrait.h"
#include "tutorial/story/StorySkeletonItem.h"

namespace Game {

void UIStoryItem::SetData(const Config::TableStory* line, Side side, Callback<> onComplete) {
    StopAll(this);
    if (!line) {
        Log::Error("配置数据不能为空");
        return onComplete();
    }
    bool isSpeaking = (line->position == 1) == (side == Side::Left);
    Child("Normal").SetActive(isSpeaking);
    Child("Behind").SetActive(!isSpeaking);
    // Lines written for the list name their speaker on both sides. Whoever stood here last goes on listening.
    if (!isSpeaking && line->left_role == line->right_role) {
        Child("Behind").SetActive(behindItem && roleId != line->left_role);
        PlayOnBoth("idle");
        return onComplete();
    }
    const Config::TableRoles* role =
        Config::GlobalConfigManager::GetTableRole(side == Side::Left ? line->left_role : line->right_role);
    if (!role) {
        Log::Error("未能获取角色数据");
        return onComplete();
    }
    Start(this, SetFigures(role, std::move(onComplete)));
}

Routine UIStoryItem::SetFigures(const Config::TableRoles* role, Callback<> onComplete) {
    if (role->type != roleType) {
        bool isSwap = normalItem.Get() != nullptr;
        if (isSwap) co_await Seconds(PlayOnBoth("go_out"));
        CreateFigures(*role);
        if (isSwap) co_await Seconds(PlayOnBoth("come_in"));
    } else if (role->id != roleId) {
        Apply(*role);
    }
    PlayOnBoth("idle");  // a quick tap may have cut a swap short
    LocalizeText* name = Child("Normal/Name/Text").Require<LocalizeText>();
    if (const Config::TableRoleColor* colours = Config::GlobalConfigManager::GetRoleColor(role->roleColor)) {
        Child<Image>("Normal/Name/BG").SetSprite(Assets::FindSprite("CoomonAtlas", colours->nameBg));
        name->SetMaterialStringValue(colours->nameMaterial);
    }
    name->SetTerm(role->roleName);
    Portrait::Talk(Child("Normal"));
    onComplete();
}

float UIStoryItem::PlayOnBoth(const char* state) {
    for (const char* root : {"Normal/StorySkeleton", "Behind/StorySkeleton"})
        ExtendMethods::PlayAnim(&Child<Animator>(root), state);
    return CommonUtils::GetAnimTime(&Child<Animator>("Normal/StorySkeleton"), state);
}

void UIStoryItem::CreateFigures(const Config::TableRoles& role) {
    auto create = [&](const char* path, StorySkeletonItem::Stance stance) -> StorySkeletonItem* {
        Child(path).DestroyChildren();
        Node* figure = Portrait::Create("Picture", Child(path));
        if (!figure) return nullptr;
        auto* item = figure->Attach<StorySkeletonItem>();
        item->Init(role, stance);
        return item;
    };
    roleType = role.type;
    normalItem = create("Normal/StorySkeleton/Place", StorySkeletonItem::Stance::Normal);
    behindItem = create("Behind/StorySkeleton/Place", StorySkeletonItem::Stance::Behind);
    if (role.offsetPos.size() < 2) Log::Error("[UIStoryItem] Invalid offsetPos array for role {0}", int(role.id));
    roleId = role.id;
    Place(role);
}

void UIStoryItem::Apply(const Config::TableRoles& role) {
    roleId = role.id;
    for (StorySkeletonItem* item : {normalItem.Get(), behindItem.Get()})
        if (item) item->ChangeImage(role);
    Place(role);
}

void UIStoryItem::Place(const Config::TableRoles& role) {
    if (role.offsetPos.size() < 2) return;
    Vec3 offset{static_cast<float>(role.offsetPos[0]), static_cast<float>(role.offsetPos[1]), 0};
    for (StorySkeletonItem* item : {normalItem.Get(), behindItem.Get()})
        if (item) item->GetNode().SetLocalPosition(offset);
}

}
