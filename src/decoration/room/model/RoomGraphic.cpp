#include "decoration/room/model/RoomGraphic.h"

#include "decoration/room/model/Room.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/views/Views.h"
#include "sdk/asset/PathManager.h"

namespace Game {

RoomGraphic::RoomGraphic(int roomId, int resId) : resId(resId) {
    transform = Node::Create(Format("Room_{0}", roomId), &Node::Root());
    if (Node* background = Views::TryCreate(BackgroundPath(resId), transform.Get()))
        background->SetLayer(RoomResLayer::Room);
    else
        Log::Error("RoomGraphic.RoomGraphic, load resource error, path = {0}", BackgroundPath(resId));
}

RoomGraphic::~RoomGraphic() {
    if (!transform) return;  // The run has ended.
    transform->SetActive(false);
    transform->Destroy();
    Assets::Release(BackgroundPath(resId));
    Assets::ReleaseAtlas(std::to_string(resId));
    Assets::ReleaseAtlas(Format("Icon{0}", resId));
}

std::string RoomGraphic::ViewPath(int resId, std::string_view view) {
    return Format(PathManager::ROOM_PREFAB_PATH, resId, resId) + "/" + std::string(view);
}

std::string RoomGraphic::BackgroundPath(int resId) {
    return ViewPath(resId, Format("room2d_Room{0}", resId));
}

void RoomGraphic::Show() {
    if (transform) transform->SetLocalPosition({});
}

void RoomGraphic::Hide() {
    if (transform) transform->SetLocalPosition(Room::hidePosition);
}

}
