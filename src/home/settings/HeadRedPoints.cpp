#include "home/settings/HeadRedPoints.h"

#include <utility>

#include "common/events/EventEnum.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"

namespace Game {

void HeadRedPoint::Init(std::optional<int> avatarId) {
    if (std::exchange(isInit, true)) return;
    watchedId = avatarId;
    EventEnum::GET_NEW_HEAD.Listen({this, &HeadRedPoint::Refresh});
    Refresh();
}

void HeadRedPoint::Refresh() {
    const auto& unseen = SavedHome().avatarData->unViewedAvatarList;
    GetNode().SetActive(watchedId ? unseen.Contains(*watchedId) : unseen.Count() > 0);
}

}
