/*
 * Turns the XML text of an effect into an Effect. A table ties attribute names to members of
 * Emitter, and the type of the member decides which overload of Reader::Read parses the text.
 * Problems go to a callback together with a line number, and reading goes on after them unless the
 * XML itself cannot be parsed. BeginEffects registers this as the maker of effect assets, and
 * FindEffect asks the asset store for them by name.
 */
#include <algorithm>
#include <pugixml.hpp>
#include <variant>

#include "platform/assets/Assets.h"
#include "platform/assets/Bundle.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/core/Words.h"
#include "platform/effects/Effect.h"

namespace Platform {

namespace {

// What an attribute sets, by its type: "0.4" or "0.3 0.5" for a range, "200 80" for a place, yes or no for a flag.
using Member = std::variant<float Emitter::*, Range Emitter::*, Vec2 Emitter::*, bool Emitter::*, Curve Emitter::*,
                            Gradient Emitter::*, std::vector<Color> Emitter::*, std::vector<SpritePtr> Emitter::*>;
struct Attribute {
    const char* name;
    Member member;
};
// A new attribute needs only a row here, as long as Member lists its type and Reader has a Read
// overload for it. `isRibbon` and `hasDirection` have no row because ReadEmitter derives them from
// the element.
const Attribute attributes[] = {
    {"sprite", &Emitter::sprites},
    {"plays", &Emitter::playsSprites},
    {"tints", &Emitter::tints},
    {"glows", &Emitter::glows},
    {"burst", &Emitter::burst},
    {"rate", &Emitter::rate},
    {"per-unit", &Emitter::perUnit},
    {"delay", &Emitter::delay},
    {"duration", &Emitter::duration},
    {"loops", &Emitter::loops},
    {"area", &Emitter::area},
    {"ring", &Emitter::ring},
    {"stays", &Emitter::stays},
    {"life", &Emitter::life},
    {"direction", &Emitter::direction},
    {"speed", &Emitter::speed},
    {"size", &Emitter::size},
    {"angle", &Emitter::angle},
    {"spin", &Emitter::spin},
    {"flutter", &Emitter::flutter},
    {"force", &Emitter::force},
    {"drag", &Emitter::drag},
    {"faces-motion", &Emitter::facesMotion},
    {"grows", &Emitter::grows},
    {"colors", &Emitter::colors},
};

class Reader {
public:
    Reader(std::string_view source, const std::function<SpritePtr(const std::string&)>& findSprite,
           const std::function<void(int, const std::string&)>& complain)
        : source(source), findSprite(findSprite), complain(complain) {}

    EffectPtr Read() {
        auto effect = std::make_shared<Effect>();
        pugi::xml_document document;
        pugi::xml_parse_result result = document.load_buffer(source.data(), source.size());
        // Without a parsed document there is nothing to walk, so the caller gets an effect without
        // emitters, not null.
        if (!result) {
            Complain(result.offset, result.description());
            return effect;
        }
        pugi::xml_node top = document.document_element();
        // A wrong root is reported, but its children are still read.
        if (std::string_view(top.name()) != "effect") Complain(top.offset_debug(), "an effect begins with <effect>");
        for (pugi::xml_node child : top.children()) {
            std::string_view name = child.name();
            // Text between the elements is a node too; it is passed over without a complaint.
            if (child.type() != pugi::node_element) continue;
            if (name == "particles" || name == "ribbon")
                effect->emitters.push_back(ReadEmitter(child));
            else
                Complain(child.offset_debug(), Format("<{0}> is neither <particles> nor <ribbon>", name));
        }
        return effect;
    }

private:
    // The offset counts bytes in `source`. That works because load_buffer parses a copy and leaves
    // the source as it was.
    void Complain(std::ptrdiff_t offset, const std::string& what) { complain(LineAt(source, offset), what); }

    Emitter ReadEmitter(pugi::xml_node element) {
        // Members whose attribute is missing keep the defaults of Emitter.
        Emitter emitter;
        emitter.isRibbon = std::string_view(element.name()) == "ribbon";
        // direction="0" gives the range 0 to 0, which is also the default, so only the presence of
        // the attribute tells the two apart.
        emitter.hasDirection = element.attribute("direction");
        for (pugi::xml_attribute given : element.attributes()) {
            auto known = std::find_if(std::begin(attributes), std::end(attributes),
                                      [&](const Attribute& a) { return std::string_view(a.name) == given.name(); });
            // The lookup must be tested first: `known` may only be followed if it is not the end
            // of the table.
            bool isGood = known != std::end(attributes) &&
                          std::visit([&](auto member) { return Read(given.value(), emitter.*member); }, known->member);
            // Both complaints name the line of the element, even if the attribute stands on a
            // later one.
            if (known == std::end(attributes))
                Complain(element.offset_debug(), Format("{0} is not known", given.name()));
            else if (!isGood)
                Complain(element.offset_debug(), Format("\"{0}\" does not suit {1}", given.value(), given.name()));
        }
        return emitter;
    }

    // Appends to `numbers` and stops at the first word that is not a number. A text without words
    // fails as well.
    bool ReadNumbers(std::string_view text, std::vector<float>& numbers) {
        for (std::string_view word : Words(text)) {
            std::optional<float> number = ParseNumber<float>(word);
            if (!number) return false;
            numbers.push_back(*number);
        }
        return !numbers.empty();
    }
    // A text that is no number leaves the default in place.
    bool Read(std::string_view text, float& value) {
        std::optional<float> number = ParseNumber<float>(text);
        value = number.value_or(value);
        return number.has_value();
    }
    // One number serves as both ends: "24" becomes 24 to 24, "160 220" becomes 160 to 220, and
    // three numbers fail. The local list keeps `value` untouched on failure.
    bool Read(std::string_view text, Range& value) {
        std::vector<float> numbers;
        if (!ReadNumbers(text, numbers) || numbers.size() > 2) return false;
        value = {numbers.front(), numbers.back()};
        return true;
    }
    bool Read(std::string_view text, Vec2& value) {
        std::vector<float> numbers;
        if (!ReadNumbers(text, numbers) || numbers.size() != 2) return false;
        value = {numbers[0], numbers[1]};
        return true;
    }
    // Only the exact words count. Anything but "yes" sets false, and anything but "yes" or "no" is
    // also reported.
    bool Read(std::string_view text, bool& value) {
        value = text == "yes";
        return value || text == "no";
    }
    bool Read(std::string_view text, Curve& value) { return ReadNumbers(text, value.keys); }
    // Passes the keys on to the overload for lists of colours.
    bool Read(std::string_view text, Gradient& value) { return Read(text, value.keys); }
    bool Read(std::string_view text, std::vector<Color>& colors) {
        for (std::string_view word : Words(text)) {
            std::optional<Color> color = ParseColor(word);
            if (!color) return false;
            colors.push_back(*color);
        }
        return !colors.empty();
    }
    bool Read(std::string_view text, std::vector<SpritePtr>& sprites) {
        for (std::string_view word : Words(text)) {
            SpritePtr sprite = findSprite(std::string(word));
            // One sprite that cannot be found makes the whole attribute fail.
            if (!sprite) return false;
            sprites.push_back(std::move(sprite));
        }
        return !sprites.empty();
    }

    // The reader owns neither the text nor the callbacks, so all three must outlive it. ReadEffect
    // ensures this by using it up within one expression.
    std::string_view source;
    const std::function<SpritePtr(const std::string&)>& findSprite;
    const std::function<void(int, const std::string&)>& complain;
};

}

EffectPtr ReadEffect(std::string_view xml, const std::function<SpritePtr(const std::string&)>& findSprite,
                     const std::function<void(int, const std::string&)>& complain) {
    return Reader(xml, findSprite, complain).Read();
}

void BeginEffects() {
    SetAssetMaker(AssetKind::Effect, [](const std::string& name, std::string xml) -> Asset {
        // The callbacks run only during this call, so capturing `name` by reference is enough.
        return ReadEffect(
            xml, [](const std::string& sprite) { return Assets::FindSprite(sprite); },
            [&](int line, const std::string& what) { Log::Error("effect {0}:{1}: {2}", name, line, what); });
    });
}

EffectPtr FindEffect(std::string_view name) {
    // FindEffect("stars") loads the asset "effects/stars".
    EffectPtr effect = Assets::Load<const Effect>("effects/" + std::string(name));
    if (!effect) Log::Error("there is no effect {0}", name);
    return effect;
}

}
