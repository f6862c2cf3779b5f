#include "decoration/world/model/DecoExtendAreaManager.h"

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DecoManager.h"

namespace Game {

using DecoTables::DecorationConfigManager;
using DecoTables::TableAreas;

void DecoExtendAreaManager::Init() {
    versionsBySlot.Clear();
    for (const TableAreas& row : DecorationConfigManager::AreaConfigList)
        if (row.showArea != 0) versionsBySlot[row.showArea].push_back(&row);

    for (const auto& [slot, versions] : versionsBySlot) {
        int saved = GetCurrentAreaByStorage(slot);
        if (std::ranges::any_of(versions, [&](const TableAreas* row) { return row->id == saved; })) continue;
        auto marked = std::ranges::find_if(versions, [](const TableAreas* row) -> bool { return row->isDefaultShow; });
        UpdateAreaShow(slot, (marked == versions.end() ? versions.front() : *marked)->id);
    }
}

bool DecoExtendAreaManager::IsExtendArea(int areaId) const {
    const TableAreas* row = DecorationConfigManager::GetAreaConfig(areaId);
    return row && row->showArea != 0;
}

int DecoExtendAreaManager::GetCurrentAreaByStorage(int slot) const {
    return SavedDecoration().extendArea.Get(slot, -1);
}

int DecoExtendAreaManager::GetCurrentExtendArea(int areaId) const {
    const TableAreas* row = DecorationConfigManager::GetAreaConfig(areaId);
    return row ? GetCurrentAreaByStorage(row->showArea) : -1;
}

void DecoExtendAreaManager::UpdateAreaShow(int slot, int areaId) {
    SavedDecoration().extendArea.Set(slot, areaId);
}

bool DecoExtendAreaManager::ReceiveExtendArea(const DecoNode& node) {
    DecoArea& area = node.Area();
    if (CanShowArea(area.Id())) return false;
    DecoArea* old = DecoWorld::AreaLib.Get(GetCurrentExtendArea(area.Id()));
    UpdateAreaShow(area.Config().showArea, area.Id());
    // The new version was hidden when the world was shown, so it has to work out all that belongs to it.
    for (DecoArea* version : {old, &area})
        if (version) version->Show(/*fromLogin=*/false);
    area.World().UpdateSuggestNode();
    if (old)
        for (DecoNode* hidden : old->Nodes()) DecoManager::Instance().bubblesExpired.Raise(*hidden);
    return true;
}

}
