#include <algorithm>
#include <pugixml.hpp>

#include "platform/animation/AnimationController.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Bundle.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/core/Words.h"

namespace Platform {

namespace {

class Reader {
public:
    Reader(std::string_view xml, const std::function<SpritePtr(const std::string&)>& findSprite,
           const std::function<void(int, const std::string&)>& complain)
        : source(xml), findSprite(findSprite), complain(complain) {}

    void Read(AnimationController& controller) {
        pugi::xml_document document;
        pugi::xml_parse_result parsed = document.load_buffer(source.data(), source.size());
        if (!parsed) return Complain(parsed.offset, parsed.description());
        for (pugi::xml_node node : document.document_element().children()) {
            bool isSkin = std::string_view(node.name()) == "skin";
            if (!isSkin && std::string_view(node.name()) != "state") {
                Complain(node, Format("<{0}> does not belong here", node.name()));
                continue;
            }
            Clip clip = ReadClip(node);
            auto& clips = isSkin ? controller.skins : controller.states;
            if (std::any_of(clips.begin(), clips.end(), [&](const Clip& other) { return other.name == clip.name; }))
                Complain(node, Format("\"{0}\" is here twice", clip.name));
            clips.push_back(std::move(clip));
        }
        for (pugi::xml_node node : document.document_element().children())
            if (std::string next = node.attribute("next").value(); !next.empty() && !controller.Find(next))
                Complain(node, Format("there is no state \"{0}\"", next));
    }

private:
    void Complain(std::ptrdiff_t offset, const std::string& problem) { complain(LineAt(source, offset), problem); }
    void Complain(pugi::xml_node node, const std::string& problem) { Complain(node.offset_debug(), problem); }

    float Number(pugi::xml_node node, const char* name) {
        auto number = ParseNumber<float>(node.attribute(name).value());
        if (number && *number >= 0) return *number;
        Complain(node, Format("{0} wants a number of seconds", name));
        return 0;
    }

    Clip ReadClip(pugi::xml_node node) {
        Clip clip;
        clip.name = node.attribute("name").value();
        clip.next = node.attribute("next").value();
        if (clip.name.empty()) Complain(node, "a name is missing");
        for (pugi::xml_attribute attribute : node.attributes()) {
            std::string_view name = attribute.name();
            if (name == "loops")
                clip.loops = std::string_view(attribute.value()) == "yes";
            else if (name != "name" && name != "next" && name != "length")
                Complain(node, Format("nobody knows {0}", name));
        }
        for (pugi::xml_node part : node.children()) {
            if (std::string_view(part.name()) == "track")
                ReadTracks(part, clip);
            else if (std::string_view(part.name()) == "call")
                clip.calls.push_back({Number(part, "at"), part.attribute("name").value()});
            else
                Complain(part, Format("<{0}> does not belong here", part.name()));
        }
        std::stable_sort(clip.calls.begin(), clip.calls.end(),
                         [](const Clip::Call& a, const Clip::Call& b) { return a.time < b.time; });
        for (const Clip::Track& track : clip.tracks) clip.length = std::max(clip.length, track.keys.back().time);
        if (!clip.calls.empty()) clip.length = std::max(clip.length, clip.calls.back().time);
        if (node.attribute("length")) clip.length = Number(node, "length");
        return clip;
    }

    void ReadTracks(pugi::xml_node node, Clip& clip) {
        for (pugi::xml_attribute attribute : node.attributes()) {
            if (std::string_view(attribute.name()) == "node") continue;
            Clip::Track track{node.attribute("node").value(), FindClipProperty(attribute.name())};
            if (!track.property) {
                Complain(node, Format("nobody knows {0}", attribute.name()));
                continue;
            }
            std::string_view keys = attribute.value();
            while (!keys.empty()) {
                size_t end = std::min(keys.find(','), keys.size());
                Clip::Key key;
                if (!ReadKey(*track.property, Words(keys.substr(0, end)), key))
                    Complain(node, Format("{0} can't have the key \"{1}\"", attribute.name(), keys.substr(0, end)));
                else if (!track.keys.empty() && key.time <= track.keys.back().time)
                    Complain(node, Format("the keys of {0} are not in order of time", attribute.name()));
                else
                    track.keys.push_back(std::move(key));
                keys.remove_prefix(std::min(end + 1, keys.size()));
            }
            if (!track.keys.empty()) clip.tracks.push_back(std::move(track));
        }
    }

    // "1.1 at 0.16 OutBack"
    bool ReadKey(const ClipProperty& property, const std::vector<std::string_view>& words, Clip::Key& key) {
        auto at = std::find(words.begin(), words.end(), "at");
        if (at != words.end()) {
            auto rest = static_cast<size_t>(words.end() - at);
            auto time = rest > 1 ? ParseNumber<float>(at[1]) : std::nullopt;
            auto ease = rest > 2 ? FindEase(at[2]) : Ease::Default;
            if (!time || !ease || rest > 3) return false;
            key.time = *time;
            key.ease = *ease;
        }
        return ReadValues(property, {words.begin(), at}, key);
    }

    bool ReadValues(const ClipProperty& property, const std::vector<std::string_view>& words, Clip::Key& key) {
        if (property.kind == ClipProperty::Kind::Numbers) {
            if (words.size() < static_cast<size_t>(property.least) || words.size() > static_cast<size_t>(property.most))
                return false;
            for (size_t i = 0; i < static_cast<size_t>(property.most); ++i) {
                auto number = ParseNumber<float>(words[std::min(i, words.size() - 1)]);
                if (!number) return false;
                key.values[i] = *number;
            }
            return true;
        }
        if (words.size() != 1) return false;
        if (property.kind == ClipProperty::Kind::Flag) {
            key.values[0] = words[0] == "yes";
            return words[0] == "yes" || words[0] == "no";
        }
        if (property.kind == ClipProperty::Kind::Sprite) {
            key.sprite = findSprite(std::string(words[0]));
            return key.sprite != nullptr;
        }
        auto color = ParseColor(words[0]);
        if (color) key.values = {color->r, color->g, color->b, color->a};
        return color.has_value();
    }

    std::string_view source;
    const std::function<SpritePtr(const std::string&)>& findSprite;
    const std::function<void(int, const std::string&)>& complain;
};

}

const Clip* AnimationController::Find(std::string_view state) const {
    auto found = std::find_if(states.begin(), states.end(), [&](const Clip& clip) { return clip.name == state; });
    return found == states.end() ? nullptr : &*found;
}

std::shared_ptr<AnimationController> ReadController(std::string_view xml,
                                                    const std::function<SpritePtr(const std::string&)>& findSprite,
                                                    const std::function<void(int, const std::string&)>& complain) {
    auto controller = std::make_shared<AnimationController>();
    Reader(xml, findSprite, complain).Read(*controller);
    return controller;
}

void BeginAnimations() {
    SetAssetMaker(AssetKind::Controller, [](const std::string& name, std::string xml) -> Asset {
        return ReadController(
            xml, [](const std::string& sprite) { return Assets::FindSprite(sprite); },
            [&](int line, const std::string& what) { Log::Error("animation {0}:{1}: {2}", name, line, what); });
    });
}

AnimationControllerPtr FindController(std::string_view name) {
    AnimationControllerPtr controller = Assets::Load<AnimationController>("animations/" + std::string(name));
    if (!controller) Log::Error("there is no animation {0}", name);
    return controller;
}

}
