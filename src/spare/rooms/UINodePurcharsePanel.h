#pragma once
#include <string>

#include "decoration/room/ui/bubbles/UIBubble.h"
#include "game/economy/ResData.h"
#include "platform/input/Pointer.h"

namespace Game {

// Buys a room node by a gesture: the player drags a token from the price button into a circle. The rooms sell through
// the choice bar instead, so only a debug option shows it.
class UINodePurcharsePanel : public Component {
public:
    enum class Offset { TopLeft, Top, TopRight, BottomLeft, Bottom, BottomRight };
    static constexpr auto ViewPath = "Home/UINodePurcharsePanel";
    static constexpr float TargetRadius = 125;

    void Init(Node& screenOrigin);  // That node lies at the lower left corner of the screen.
    void SetBuyCallback(UIBubble& bubble, const Config::TableRoomNode& row, UIBubble::OnBubbleClick callback);
    void SetInfo(const ResData& cost, const std::string& nodeName);
    void SetOffset();  // lays out the button, the token and the arrow
    void InitSelectUIFlagPosition();

    // In the world.
    Vec3 GetDragStartPosition() const;
    Vec3 GetDragEndPosition() const;
    Vec3 GetSelectUIFlagPos() const;

private:
    void OnDrag(PointerEvent& event);
    void OnEndDrag(PointerEvent& event);
    Vec2 PlaceOf(std::string_view path) const;
    bool IsTokenInTarget() const;

    Ref<Node> screenOrigin;
    ResData price;
    Callback<> buyCB;
};

}
