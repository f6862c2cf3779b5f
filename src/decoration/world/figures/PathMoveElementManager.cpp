#include "decoration/world/figures/PathMoveElementManager.h"

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DecoManager.h"

namespace Game {

void PathMoveElementManager::LoadElement(int worldId) {
    pathElements.clear();
    const auto* row = DecoTables::DecorationConfigManager::TablePathMoveItemList.Find(worldId);
    const DecoWorld* world = DecoManager::Instance().CurrentWorld();
    const Node* map = world ? world->Graphic().Content() : nullptr;
    if (!row || !map) return;
    for (const std::string& path : row->movePath)
        if (Node* element = map->Find(path)) pathElements.push_back(element);
}

void PathMoveElementManager::SetActive(bool isActive) {
    for (const Ref<Node>& element : pathElements)
        if (element) element->SetActive(isActive);
}

}
