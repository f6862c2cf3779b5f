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

struct BoardKind;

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
    DoubleEnergy,
    Task,
    DailyTask,
    OrderTask,
    GarageCleanup,
    Power,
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

// Some event boards close their cells in another way, and some have mines that are broken hit by hit.
enum class CoverPart : uint8_t { Box, Lock, BoxEffect, LockEffect, MineEffect, Hits, Hit1, Hit2, ThirdPip, Count };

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

    // Gives the view the board's own crates and webs, if it has any. They are made when first needed.
    void SetCover(Node& view, const BoardKind* kind);
    bool HasCover() const { return cover && cover->IsActiveSelf(); }
    void ShowCover(CoverPart part, bool on) const { Show(coverNodes[static_cast<size_t>(part)].Get(), on); }

private:
    static void Show(Node* node, bool on) {
        if (node) node->SetActive(on);
    }
    std::array<Ref<Node>, static_cast<size_t>(CellPart::Count)> nodes;
    std::array<Ref<Node>, static_cast<size_t>(CoverPart::Count)> coverNodes;
    Ref<Node> cover;
    std::string_view coverView;
};

}
