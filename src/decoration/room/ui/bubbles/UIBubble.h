#pragma once
#include "config/room/RoomTables.h"
#include "decoration/room/ui/bubbles/IFDGNode.h"
#include "platform/core/Callback.h"
#include "platform/draw/Texture.h"
#include "platform/scene/Component.h"
#include "platform/time/Tween.h"

namespace Game {

// Floats over a room node that the player can act on, and glows when the node can be had now. The room's sub-view
// attaches it to a copy of its template.
class UIBubble : public Component, public IFDGNode {
public:
    using OnBubbleClick = Callback<UIBubble&, const Config::TableRoomNode&>;

    void Init(const Config::TableRoomNode& nodeConfig, OnBubbleClick onBubbleClick);
    void UpdateStatus();
    void onClick();
    void SetArrowActive(bool isActive);
    void GlideTo(Vec2 position);
    void JumpTo(Vec2 position);

    const Config::TableRoomNode& NodeConfig() const { return config; }
    bool CanAfford() const;
    SpritePtr IconSprite() const;
    bool PendingBubble = false;  // for its owner

    int Id() const override { return config.id; }
    float Size() const override;
    bool IsPin() const override { return false; }
    Vec2 GetPosition() const override;

private:
    void ShowPrice(bool isShown);  // the card is higher with it

    Config::TableRoomNode config;  // a copy, because the tables may be loaded again
    OnBubbleClick clicked;
    Tween gliding;
};

}
