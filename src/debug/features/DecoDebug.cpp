// Lets scripts read how far the lane is mended, and buy its places without the panel.
#include "common/events/EventEnum.h"
#include "debug/features/NextPlace.h"
#include "debug/script/ScriptHooks.h"
#include "decoration/world/downloads/AreaDownloadOverlay.h"
#include "decoration/world/model/DaysManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/ui/Main_WorldDecorationController.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "platform/data/JsonValue.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

// A script may ask before the player has entered the world.
DecoWorld& BuiltWorld() {
    DecoManager& deco = DecoManager::Instance();
    if (DecoWorld::WorldLib.IsEmpty()) deco.LoadWorlds();
    DecoWorld* world = deco.GetDecoWorld(deco.CurrentWorldId());
    if (!world) throw ScriptFailure("there is no world");
    return *world;
}

// The home screen has no button for the board while the player chooses a look.
bool CloseChoice() {
    const auto& view = Main_WorldDecorationController::mainController;
    if (view && view->IsPanelOpen()) EventEnum::HIDE_NODE_BUY.Raise();
    return true;
}

JsonValue ReadDeco() {
    const DecoWorld& world = BuiltWorld();
    JsonValue owned(JsonValue::Kind::List);
    for (const DecoArea& area : world.AreaDict())
        for (const DecoNode* node : area.Nodes())
            if (node->IsOwned()) owned.Add(node->Id());
    const DecoNode* next = world.GetSuggestNode();
    JsonValue deco(JsonValue::Kind::Object);
    deco.Set("owned", std::move(owned));
    deco.Set("next", next ? next->Id() : 0);
    return deco;
}

int ReadLook(int nodeId) {
    BuiltWorld();
    const DecoNode* node = DecoManager::Instance().FindNode(nodeId);
    if (!node) throw ScriptFailure("there is no node " + std::to_string(nodeId));
    return node->Storage().currentItemId;
}

// Pays for a look's node and stops there, as if the animation were still to come.
void PayForLook(int itemId) {
    BuiltWorld();
    DecoNode* node = DecoManager::Instance().FindNodeByItem(itemId);
    if (!node || !DecoManager::Instance().BuyNode(*node, itemId))
        throw ScriptFailure("the look " + std::to_string(itemId) + " cannot be bought now");
}

// Gives the player the next places with their first looks, and all their rewards.
void MendPlaces(int count) {
    DecoWorld& world = BuiltWorld();
    for (DecoNode* node; count > 0 && (node = NextPlace(world)); --count) {
        const DecoTables::TableNodes& row = node->Config();
        int look = row.itemList.empty() ? DecoNode::NoItem : row.itemList.front();
        UserData::Instance().AddRes(row.costId, row.price, {});
        DecoManager::Instance().BuyNode(*node, look);
        DecoManager::Instance().ApplyItem({look});
        node->UnlockNextAfterFirstBuy();
        DecoManager::Instance().bubblesExpired.Raise(*node);
    }
    StorySubSystem& story = StorySubSystem::Instance();
    for (int told : SavedHome().storyData->owedDialog.Copy()) story.MarkStoryAsFinished(told);
    for (DecoArea& area : world.AreaDict()) {
        area.RemoveMask();
        if (area.IsUnlock()) DecoViews::Get().HideFog(area.Id(), 0);
    }
    world.UpdateSuggestNode();
    world.RefreshAreaStatus();
    DecoViews::Get().ForceLoadCurrentChunk();
}

Vec2 LocateDownloadButton(int areaId) {
    for (auto* overlay : UIRoot::Instance().mWorldUIRoot->GetInChildren<AreaDownloadOverlay>(false))
        if (overlay->AreaId() == areaId) return WorldToScreen(overlay->Child("DownloadButton").Position());
    throw ScriptFailure("area " + std::to_string(areaId) + " offers no download");
}

}

void AddDecoDebug(Feature& feature) {
    feature.Add(TouchTarget{"download", LocateDownloadButton});
    feature.Add(BoardShortcut{BoardShortcut::Order::PopUps, CloseChoice});
    feature.ScriptKey("deco", ReadDeco);
    feature.ScriptKey("look", ReadLook);
    feature.ScriptKey("day", [] { return DaysManager::Instance().DayNum(); });
    feature.Option({.name = "deco-pay", .label = "Pay for a look without placing it"}, PayForLook);
    feature.Option({.name = "deco-mend", .label = "Mend the next places for free"}, MendPlaces);
}

}
