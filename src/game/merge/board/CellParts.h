#pragma once
// The nodes of a cell's view, Merge/Item1, found once. A part that the view lacks is never shown.
#include <array>
#include <string_view>

#include "framework/Game.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/scene/Node.h"

namespace Platform {
class Image;
}

namespace Game {

enum class CellPart : uint8_t {
    Output,
    OutputSpecial,
    TaskBG,
    LockGround,
    Merge,
    Icon,
    TimeMask,
    Lock,
    Box,
    Bubble,
    BubbleTag,
    BubbleTagText,
    FullLevel,
    OpenTips,
    Energy,
    EnergyText,
    Task,
    Time,
    TimeText,
    Eat,
    Tap,
    Food,
    Food1,
    Food2,
    Food3,
    Ring,
    Hint,
    Smoke,
    Trail,
    Gone,
    Eating,
    ComboItem,
    ComboText,
    Count
};

// Boards with melons close their cells in another way, and some have mines that are broken hit by hit.
enum class MelonPart : uint8_t { Box, Lock, BoxEffect, LockEffect, MineEffect, Hits, Hit1, Hit2, Hit3, Count };

class CellParts {
public:
    explicit CellParts(Node& view);

    Node* Get(CellPart part) const { return nodes[static_cast<size_t>(part)].Get(); }
    template <class T>
    T* Find(CellPart part) const {
        return Get(part) ? Get(part)->Get<T>() : nullptr;
    }
    Image* Picture(CellPart part) const;
    void Show(CellPart part, bool on) const { Show(Get(part), on); }
    void Replay(CellPart part) const;  // its effect or animation from the beginning
    void SetText(CellPart part, std::string_view text) const;
    void HideMarks() const;  // everything that says something about one item

    static bool IsMelonBoard(MergeBoardEnum board);
    static bool HasMines(MergeBoardEnum board);
    bool SetMelon(Node& view,
                  MergeBoardEnum board);  // whether it is such a board; its parts are made when first needed
    void ShowMelon(MelonPart part, bool on) const { Show(melonNodes[static_cast<size_t>(part)].Get(), on); }

private:
    static void Show(Node* node, bool on) {
        if (node) node->SetActive(on);
    }
    std::array<Ref<Node>, static_cast<size_t>(CellPart::Count)> nodes;
    std::array<Ref<Node>, static_cast<size_t>(MelonPart::Count)> melonNodes;
    Ref<Node> melon;
};

}
