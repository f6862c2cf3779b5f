#include "game/merge/board/CellParts.h"

#include "game/merge/model/BoardKind.h"
#include "platform/core/Log.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "ui/widgets/Replay.h"

namespace Game {

namespace {

struct PartName {
    const char* path;
    bool isMark = true;
};
constexpr PartName partNames[] = {
    {"vfx_Output"},
    {"vfx_Output_special"},
    {"TaskBG"},
    {"LockGround"},
    {"vfx_merge"},
    {"Icon"},
    {"TimeMask"},
    {"Lock"},
    {"box"},
    {"bubble"},
    {"bubble/Tag"},
    {"bubble/Tag/Text", false},
    {"FullLevel"},
    {"OpenTips"},
    {"Energy"},
    {"Energy/Text", false},
    {"ComboGroup/DoubleEnergy"},
    {"Task"},
    {"DailyTask"},
    {"OrderTask"},
    {"GarageCleanup"},
    {"Power"},
    {"Time"},
    {"Time/Text", false},
    {"Eat"},
    {"StyleTip"},
    {"BubbleGroup"},
    {"BubbleGroup/Root/Image"},
    {"BubbleGroup/Root/Image2"},
    {"BubbleGroup/Root/Image3"},
    {"vfx_Ring_001"},
    {"vfx_BG_Hint"},
    {"vfx_Smoke"},
    {"vfx_trail"},
    {"vfx_transition_01"},
    {"vfx_boxGladrun"},
    {"ComboGroup/ComboItem"},
    {"ComboGroup/ComboItem/Text", false},
};
static_assert(std::size(partNames) == static_cast<size_t>(CellPart::Count));

constexpr const char* coverNames[] = {"Box",
                                      "Lock",
                                      "FX_Box",
                                      "FX_Lock",
                                      "CleanGroup/Fx_Icon",
                                      "CleanGroup/Slider",
                                      "CleanGroup/Slider/Slider0/On",
                                      "CleanGroup/Slider/Slider1/On",
                                      "CleanGroup/Slider/Slider2"};
static_assert(std::size(coverNames) == static_cast<size_t>(CoverPart::Count));

}

CellParts::CellParts(Node& view) {
    for (size_t i = 0; i < nodes.size(); ++i) nodes[i] = view.Find(partNames[i].path);
}

Image* CellParts::Picture(CellPart part) const {
    return Find<Image>(part);
}

void CellParts::Replay(CellPart part) const {
    if (Node* node = Get(part)) Game::Replay(*node);
}

void CellParts::SetText(CellPart part, std::string_view text) const {
    if (auto* label = Find<Text>(part)) label->SetText(text);
}

void CellParts::HideMarks() const {
    for (size_t i = 0; i < nodes.size(); ++i)
        if (partNames[i].isMark) Show(nodes[i].Get(), false);
    for (const Ref<Node>& node : coverNodes) Show(node.Get(), false);
    Show(cover.Get(), false);
}

void CellParts::SetCover(Node& view, const BoardKind* kind) {
    bool isCovered = kind && kind->coverColor != 0;
    if (isCovered && coverView != kind->coverView) {
        if (cover) cover->DestroyNow();
        coverView = kind->coverView;
        cover = Views::TryCreate(coverView, &view);
        if (!cover) Log::Error("The cover {0} of the board {1} is missing", coverView, kind->name);
        for (size_t i = 0; cover && i < coverNodes.size(); ++i) coverNodes[i] = cover->Find(coverNames[i]);
    }
    Show(cover.Get(), isCovered);
    for (CoverPart part : {CoverPart::Box, CoverPart::Lock})
        if (Node* node = coverNodes[static_cast<size_t>(part)].Get(); node && isCovered)
            node->Child<Image>("").SetColor(Color::Hex(kind->coverColor));
}

}
