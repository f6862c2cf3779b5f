#include "game/merge/board/CellParts.h"

#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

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
    {"Task"},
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

constexpr const char* melonNames[] = {"Box",
                                      "Lock",
                                      "FX_Box",
                                      "FX_Lock",
                                      "CleanGroup/Fx_Icon",
                                      "CleanGroup/Slider",
                                      "CleanGroup/Slider/Slider0/On",
                                      "CleanGroup/Slider/Slider1/On",
                                      "CleanGroup/Slider/Slider2/On"};
static_assert(std::size(melonNames) == static_cast<size_t>(MelonPart::Count));

// Each edition of the event has its colour.
struct Edition {
    MergeBoardEnum first, last;
    uint32_t color;
    bool hasMines = false;
};
constexpr Edition editions[] = {
    {MergeBoardEnum::SummerWatermelonTwoMin, MergeBoardEnum::SummerWatermelonTwoMax, 0xCFF0A8},
    {MergeBoardEnum::SummerWatermelonThreeMin, MergeBoardEnum::SummerWatermelonThreeMax, 0xBFE6FB},
    {MergeBoardEnum::SummerWatermelonFour, MergeBoardEnum::SummerWatermelonFour, 0xFFE08A, true},
    {MergeBoardEnum::SummerWatermelonFiveMin, MergeBoardEnum::SummerWatermelonFiveMax, 0xDCC6F7},
    {MergeBoardEnum::SummerWatermelonSix, MergeBoardEnum::SummerWatermelonSix, 0xFFC7A8, true},
};

const Edition* FindEdition(MergeBoardEnum board) {
    for (const Edition& edition : editions)
        if (board >= edition.first && board <= edition.last) return &edition;
    return nullptr;
}

}

CellParts::CellParts(Node& view) {
    for (size_t i = 0; i < nodes.size(); ++i) nodes[i] = view.Find(partNames[i].path);
}

Image* CellParts::Picture(CellPart part) const {
    return Find<Image>(part);
}

void CellParts::Replay(CellPart part) const {
    Show(part, false);
    Show(part, true);
}

void CellParts::SetText(CellPart part, std::string_view text) const {
    if (auto* label = Find<Text>(part)) label->SetText(text);
}

void CellParts::HideMarks() const {
    for (size_t i = 0; i < nodes.size(); ++i)
        if (partNames[i].isMark) Show(nodes[i].Get(), false);
    Show(melon.Get(), false);
}

bool CellParts::IsMelonBoard(MergeBoardEnum board) {
    return FindEdition(board) != nullptr;
}

bool CellParts::HasMines(MergeBoardEnum board) {
    const Edition* edition = FindEdition(board);
    return edition && edition->hasMines;
}

bool CellParts::SetMelon(Node& view, MergeBoardEnum board) {
    const Edition* edition = FindEdition(board);
    if (edition && !melon) {
        melon = Views::TryCreate("Prefabs/Merge/Item1Melon", &view);
        for (size_t i = 0; melon && i < melonNodes.size(); ++i) melonNodes[i] = melon->Find(melonNames[i]);
    }
    Show(melon.Get(), edition != nullptr);
    if (edition && melon)
        for (MelonPart part : {MelonPart::Box, MelonPart::Lock})
            if (Node* node = melonNodes[static_cast<size_t>(part)].Get())
                node->Get<Image>()->SetColor(Color::Hex(edition->color));
    return edition != nullptr;
}

}
