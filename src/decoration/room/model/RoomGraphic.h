#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

// The layers of the views' roots.
struct RoomResLayer {
    static constexpr std::string_view Room = "Room", Item = "Item";
};

// The root of a room's scene, with the fixed pictures. When it is destroyed, it frees the room's views and textures.
class RoomGraphic {
public:
    RoomGraphic(int roomId, int resId);
    RoomGraphic(const RoomGraphic&) = delete;
    ~RoomGraphic();

    static std::string ViewPath(int resId, std::string_view view);
    static std::string BackgroundPath(int resId);
    Node* Transform() const { return transform.Get(); }
    void Show();
    void Hide();

private:
    int resId;
    Ref<Node> transform;
};

}
