#include "services/player/HeadIconUtils.h"

#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ProfileTables.h"
#include "platform/assets/Assets.h"
#include "platform/core/Random.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"
#include "sdk/storage/records/Races.h"

namespace Game {
namespace {

StorageAvatar& MyAvatar() {
    return *SavedHome().avatarData;
}

template <class Rows>
int RandomRowId(const Rows& rows) {
    const auto* row = rows.At(static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(rows.Count()))));
    return row ? int(row->id) : 0;
}

}

AvatarViewState HeadIconUtils::GetViewState(const StorageAvatar& avatar) {
    return {avatar.avatarIconId, avatar.avatarIconFrameId, avatar.userName, /*IsMe*/ true};
}

AvatarViewState HeadIconUtils::GetViewState(const StorageRacer& racer) {
    return {racer.playerHead, AvatarViewState::NoFrame, racer.playerName, racer.isMe};
}

AvatarViewState HeadIconUtils::GetMyViewState() {
    return GetViewState(MyAvatar());
}

const Config::TableAvatar* HeadIconUtils::GetUserAvatar(const AvatarViewState& state) {
    const Config::TableAvatar* row = Config::GlobalConfigManager::GetTableAvatar(state.HeadIconId);
    return row ? row : Config::GlobalConfigManager::GetTableAvatar(AvatarViewState().HeadIconId);
}

HeadIconUtils::Picture HeadIconUtils::GetHeadIcon(const AvatarViewState& state) {
    const Config::TableAvatar* row = GetUserAvatar(state);
    return row ? Assets::FindSprite(row->headIconAtlas, row->headIconName) : nullptr;
}

const Config::TableAvatarFrame* HeadIconUtils::GetUserAvatarFrame(const AvatarViewState& state, int specifyFrameId) {
    const auto& frames = Config::GlobalConfigManager::AvatarFrames();
    if (const auto* specified = frames.Find(specifyFrameId)) return specified;
    const Config::TableAvatar* head = GetUserAvatar(state);
    const auto* byDefault = head ? frames.Find(head->defaultHeadIconFrameId) : nullptr;
    const auto* own = frames.Find(state.HeadIconFrameId);
    if (!own || !byDefault) return own ? own : byDefault;
    return own->headIconFrameType > byDefault->headIconFrameType ? own : byDefault;
}

HeadIconUtils::Picture HeadIconUtils::GetHeadIconFrame(const AvatarViewState& state, int specifyFrameId) {
    const Config::TableAvatarFrame* row = GetUserAvatarFrame(state, specifyFrameId);
    return row ? Assets::FindSprite(row->headIconFrameAtlas, row->headIconFrameName) : nullptr;
}

int HeadIconUtils::GetRandomHead() {
    return RandomRowId(Config::GlobalConfigManager::Avatars());
}

int HeadIconUtils::GetRandomHeadFrame() {
    return RandomRowId(Config::GlobalConfigManager::AvatarFrames());
}

void HeadIconUtils::GetAvatar(int avatarId) {
    StorageAvatar& avatar = MyAvatar();
    if (avatar.collectedAvatarList.Contains(avatarId)) return;
    avatar.collectedAvatarList.Add(avatarId);
    avatar.unViewedAvatarList.Add(avatarId);
    EventEnum::GET_NEW_HEAD.Raise(avatarId);
}

}
