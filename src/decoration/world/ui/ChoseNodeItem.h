#pragma once
#include "decoration/world/model/DecoItem.h"
#include "platform/draw/Texture.h"
#include "platform/scene/Node.h"

namespace Game {

// Drives one cell of the node panel: the picture and the name of a look, and the frame that marks the chosen one.
class ChoseNodeItem {
public:
    enum class AnimType { On, Off };

    explicit ChoseNodeItem(Node& cell) : itemObj(&cell) {}
    Node& GetNode() const { return *itemObj; }

    void UpdateData(DecoItem& item, bool loadSprite);
    void UpdateData(const DecoTables::TableAreas& config);
    void PlayAnim(AnimType type);
    static SpritePtr IconOf(const DecoItem& item);  // null for a place that is not mended

private:
    void Fill(const SpritePtr& icon, const std::string& nameKey);

    Ref<Node> itemObj;
    Ref<DecoItem> decoItem;
};

}
