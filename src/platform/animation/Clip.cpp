#include "platform/animation/Clip.h"

#include <algorithm>
#include <cmath>

#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"

namespace Platform {

namespace {

using Kind = ClipProperty::Kind;

constexpr ClipProperty properties[] = {
    {"place", Kind::Numbers, 2, 2,
     [](Node& node, Clip::Values& values) {
         values = {node.AnchoredPosition().x, node.AnchoredPosition().y};
     },
     [](Node& node, const Clip::Key& key) {
         node.SetAnchoredPosition({key.values[0], key.values[1]});
     }},
    {"shift", Kind::Numbers, 2, 2, nullptr, nullptr},  // handled by ClipPlayer
    {"angle", Kind::Numbers, 1, 1,
     [](Node& node, Clip::Values& values) {
         values = {node.LocalAngle() > 180 ? node.LocalAngle() - 360 : node.LocalAngle()};
     },
     [](Node& node, const Clip::Key& key) { node.SetLocalAngle(key.values[0]); }},
    {"turn", Kind::Numbers, 3, 3,
     [](Node& node, Clip::Values& values) {
         values = {node.LocalAngles().x, node.LocalAngles().y, node.LocalAngles().z};
     },
     [](Node& node, const Clip::Key& key) {
         node.SetLocalAngles({key.values[0], key.values[1], key.values[2]});
     }},
    {"scale", Kind::Numbers, 1, 2,
     [](Node& node, Clip::Values& values) {
         values = {node.LocalScale().x, node.LocalScale().y};
     },
     [](Node& node, const Clip::Key& key) {
         node.SetLocalScale({key.values[0], key.values[1], node.LocalScale().z});
     }},
    {"size", Kind::Numbers, 2, 2,
     [](Node& node, Clip::Values& values) {
         values = {node.Size().x, node.Size().y};
     },
     [](Node& node, const Clip::Key& key) {
         node.SetSize({key.values[0], key.values[1]});
     }},
    {"alpha", Kind::Numbers, 1, 1,
     [](Node& node, Clip::Values& values) { values = {node.Require<CanvasGroup>()->Alpha()}; },
     [](Node& node, const Clip::Key& key) { node.Require<CanvasGroup>()->SetAlpha(key.values[0]); }},
    {"color", Kind::Color, 4, 4,
     [](Node& node, Clip::Values& values) {
         if (auto* graphic = node.Get<Drawable>())
             values = {graphic->GetColor().r, graphic->GetColor().g, graphic->GetColor().b, graphic->GetColor().a};
     },
     [](Node& node, const Clip::Key& key) {
         if (auto* graphic = node.Get<Drawable>())
             graphic->SetColor({key.values[0], key.values[1], key.values[2], key.values[3]});
     }},
    {"fill", Kind::Numbers, 1, 1,
     [](Node& node, Clip::Values& values) {
         if (auto* image = node.Get<Image>()) values = {image->FillAmount()};
     },
     [](Node& node, const Clip::Key& key) {
         if (auto* image = node.Get<Image>()) image->SetFillAmount(key.values[0]);
     }},
    {"active", Kind::Flag, 1, 1, nullptr, [](Node& node, const Clip::Key& key) { node.SetActive(key.values[0] != 0); }},
    {"sprite", Kind::Sprite, 0, 0, nullptr,
     [](Node& node, const Clip::Key& key) {
         if (auto* image = node.Get<Image>()) image->SetSprite(key.sprite);
     }},
};

}

std::vector<std::string> Clip::CallsBetween(double from, double to, bool inRounds) const {
    std::vector<std::string> due;
    for (const Call& call : calls) {
        double time = call.time;
        if (inRounds && length > 0) time += std::max(0., std::floor((to - time) / length)) * length;
        if (time > from && time <= to) due.push_back(call.name);
    }
    return due;
}

const ClipProperty* FindClipProperty(std::string_view name) {
    for (const ClipProperty& property : properties)
        if (name == property.name) return &property;
    return nullptr;
}

}
