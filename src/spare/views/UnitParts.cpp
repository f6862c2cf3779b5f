#include "spare/views/UnitParts.h"

#include "platform/core/Log.h"
#include "platform/widgets/Image.h"

namespace Game {

ComponentCollector::ComponentCollector(Node& root)
    : Transforms{&root},
      Renderers(root.GetInChildren<Drawable>()),
      BoxColliders(root.GetInChildren<TouchShape>()),
      ParticleSystems(root.GetInChildren<Particles>()) {
    root.CollectDescendants(Transforms);
    if (!Renderers.empty()) FirstRenderer = Renderers.front();
}

Skeleton::Skeleton(const std::vector<Node*>& nodes) {
    for (Node* node : nodes)
        if (!bones.try_emplace(node->Name(), node).second)
            Log::Info("Skeleton Add Bone, a bone has already been collected with same name : {0}", node->Name());
}

Node* Skeleton::GetBone(std::string_view name) const {
    auto found = bones.find(name);
    return found == bones.end() ? nullptr : found->second.Get();
}

RendererWrapper::RendererWrapper(const std::vector<Drawable*>& drawables) {
    for (Drawable* drawable : drawables) {
        auto* image = dynamic_cast<Image*>(drawable);
        renderers.push_back({drawable, image ? image->GetMaterial() : nullptr});
    }
}

void RendererWrapper::SetVisible(bool visible) {
    for (Entry& entry : renderers)
        if (entry.drawable) entry.drawable->SetEnabled(visible);
}

void RendererWrapper::SetMaterialProperty(Color color) {
    for (Entry& entry : renderers)
        if (entry.drawable) entry.drawable->SetColor(color);
}

void RendererWrapper::SetMaterial(const MaterialPtr& material) {
    for (Entry& entry : renderers)
        if (auto* image = dynamic_cast<Image*>(entry.drawable.Get())) image->SetMaterial(material);
}

void RendererWrapper::ResetMaterial() {
    for (Entry& entry : renderers)
        if (auto* image = dynamic_cast<Image*>(entry.drawable.Get())) image->SetMaterial(entry.original);
}

}
