#include "ui/widgets/Accent.h"

#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

AccentColors ColorsOf(Accent accent) {
    constexpr uint32_t colors[][2] = {
        {0xF0604D, 0x8A231F}, {0x7CC845, 0x2F6B1C}, {0x4FB3EC, 0x175A8C}, {0xA97BE0, 0x5B3591}, {0xFFB52E, 0x97480A}};
    const auto& [fill, outline] = colors[static_cast<int>(accent)];
    return {Color::Hex(fill), Color::Hex(outline)};
}

void ColorRibbon(const Node& ribbon, Text& title, const AccentColors& colors) {
    ribbon.Child<Image>("").SetColor(colors.fill);
    TextStyle style = title.Style();
    style.outline = colors.outline;
    title.SetStyle(style);
}

}
