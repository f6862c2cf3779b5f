#include "home/contact/LinkImageText.h"

#include <cctype>
#include <cmath>
#include <cstdio>
#include <optional>

#include "platform/core/Log.h"
#include "platform/core/Utf8.h"
#include "platform/device/DeviceSystem.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "platform/widgets/TextLayout.h"

namespace Game {

namespace {

struct Anchor {
    std::string_view address, label;
    size_t length;
};

// These read what stands at the very beginning of the text.
std::optional<Anchor> ReadAnchor(std::string_view text) {
    constexpr std::string_view opening = "<a href=", closing = "</a>";
    if (!text.starts_with(opening)) return {};
    size_t label = text.find_first_of("> \t\r\n", opening.size());
    if (label == text.npos || label == opening.size() || text[label] != '>') return {};
    size_t end = text.find(closing, label);
    if (end == text.npos || end > text.find('\n')) return {};
    return Anchor{text.substr(opening.size(), label - opening.size()), text.substr(label + 1, end - label - 1),
                  end + closing.size()};
}

// Letters of all scripts belong to a word; punctuation, symbols and emoji do not.
bool IsWordCharacter(char32_t code) {
    if (code < 0x80) return std::isalnum(static_cast<int>(code)) || code == '_';
    return (code >= 0xC0 && code < 0x2000 && code != 0xD7 && code != 0xF7) || (code >= 0x3040 && code < 0xD800);
}

size_t SkipWord(std::string_view text, size_t at, std::string_view others) {
    for (size_t next = at; at < text.size(); at = next) {
        char32_t code = NextCodePoint(text, next);
        if (!IsWordCharacter(code) && others.find(text[at]) == others.npos) break;
    }
    return at;
}

// An address is a scheme, a host with at least one dot, and perhaps a path. Returns 0 if there is none.
size_t AddressLength(std::string_view text) {
    if (!text.starts_with("http://") && !text.starts_with("https://")) return 0;
    size_t end = 0;
    int labels = 0;
    for (size_t at = text.find('/') + 2;; at = end + 1) {
        size_t labelEnd = SkipWord(text, at, "-");
        if (labelEnd == at) break;
        end = labelEnd;
        ++labels;
        if (!text.substr(end).starts_with('.')) break;
    }
    if (labels < 2) return 0;
    return text.substr(end).starts_with('/') ? SkipWord(text, end, "-./?%&=") : end;
}

std::string NumberAsColor(size_t number) {
    char code[16];
    std::snprintf(code, sizeof(code), "#%02X%02X01", unsigned(number >> 8 & 255), unsigned(number & 255));
    return code;
}

std::optional<size_t> ColorAsNumber(Color color) {
    auto byte = [](float share) { return static_cast<size_t>(std::lround(share * 255)); };
    if (byte(color.b) != 1) return {};
    return byte(color.r) << 8 | byte(color.g);
}

}

std::string LinkImageText::WrapAddresses(std::string_view text) {
    std::string result;
    for (size_t length; !text.empty(); text.remove_prefix(length)) {
        if ((length = AddressLength(text)) > 0) {
            result += Format("<a href={0}>{0}</a>", text.substr(0, length));
        } else {
            std::optional<Anchor> anchor = ReadAnchor(text);
            result += text.substr(0, length = anchor ? anchor->length : 1);
        }
    }
    return result;
}

void LinkImageText::OnCreate() {
    onHrefClick.Add([](const std::string& address) {
        Log::Info("点击了 {0}", address);
        DeviceSystem::OpenAddress(address);
    });
}

void LinkImageText::SetText(std::string_view markup) {
    constexpr std::string_view quad = "<quad name=", quadEnd = " />";
    std::string shown;
    hitText.clear();
    addresses.clear();
    pictures.clear();
    for (size_t length; !markup.empty(); markup.remove_prefix(length)) {
        if (std::optional<Anchor> anchor = ReadAnchor(markup)) {
            shown += Format("<color=#3ca74b>{0}</color>", anchor->label);
            hitText += Format("<color={0}>{1}</color>", NumberAsColor(addresses.size()), anchor->label);
            addresses.emplace_back(anchor->address);
            length = anchor->length;
            continue;
        }
        std::string piece(markup.substr(0, length = 1));
        if (markup.starts_with(quad) && markup.find(quadEnd) != markup.npos) {
            length = markup.find(quadEnd) + quadEnd.size();
            std::string_view name = markup.substr(quad.size(), length - quad.size());
            piece = Format("<sprite={0}>", pictures.size());
            pictures.push_back(funLoadSprite ? funLoadSprite(name.substr(0, name.find(" size="))) : nullptr);
        }
        shown += piece;
        hitText += piece;
    }
    RichText& text = Child<RichText>("");
    text.SetSprites(pictures);
    text.SetText(shown);
    text.catchesTouches = !addresses.empty();
}

std::string LinkImageText::LinkAt(Vec2 local) const {
    constexpr bool readsTags = true;
    TextLayout layout(hitText, Child<RichText>("").Style(), readsTags, pictures);
    layout.Fit(GetNode().LocalRect());
    for (const TextLayout::Mark& mark : layout.Marks()) {
        Vec2 fromPen = (local - mark.at) * (1 / layout.Size());
        bool isInside = fromPen.x >= -0.2f && fromPen.x <= 1 && fromPen.y >= -0.25f && fromPen.y <= 0.95f;
        std::optional<size_t> link = mark.hasColor && isInside ? ColorAsNumber(mark.color) : std::nullopt;
        if (link && *link < addresses.size()) return addresses[*link];
    }
    return {};
}

void LinkImageText::OnClick(PointerEvent& event) {
    Vec3 local = GetNode().ToLocal(event.hitPoint);
    if (std::string address = LinkAt({local.x, local.y}); !address.empty()) onHrefClick.Raise(address);
}

}
