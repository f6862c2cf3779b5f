// Script options for looking at the world, and the key `camera`.
#include <sstream>

#include "debug/features/NextPlace.h"
#include "decoration/world/camera/PinchMapComponent.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/streaming/DynamicMapManager.h"
#include "decoration/world/views/DecoWorldGraphic.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "platform/assets/Assets.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

// Loads the world anew where it stands, and leaves the board for it.
void ReloadWorld() {
    DecoManager& deco = DecoManager::Instance();
    deco.LoadWorlds();
    deco.EnterWolrd(deco.CurrentWorldId(), {},
                    {&deco, [&deco](bool) {
                         deco.ShowWorld(deco.CurrentWorldId());
                         DynamicMapManager::Instance().InitDynamicObject(&deco.GetCamera()->GetNode());
                     }});
    if (SceneFsm::Current() == StatusType::Game) SceneFsm::Get()->BackHome();
}

// Finishes the next nodes for free, with their looks in turn and without downloads, and loads the world anew.
void MendNodes(int count) {
    Assets::Withhold({});
    DecoManager& deco = DecoManager::Instance();
    deco.LoadWorlds();
    for (int i = 0; i < count; ++i) {
        DecoNode* node = NextPlace(*deco.GetDecoWorld(deco.CurrentWorldId()));
        if (!node) break;
        const Config::Ints& looks = node->Config().itemList;
        node->Buy();
        node->ChangeItemSilence(looks[i % looks.size()]);
        node->UnlockNextAfterFirstBuy();
    }
    ReloadWorld();
}

DecoWorldGraphic& ShownWorld() {
    DecoWorld* world = DecoManager::Instance().CurrentWorld();
    if (!world) throw std::runtime_error("no world is shown");
    return DecoWorldGraphic::Of(*world);
}

}

void AddWorldDebug(Feature& feature) {
    feature.Option("world", ReloadWorld);
    feature.Option("world-mend", MendNodes);
    feature.Option("world-opening", [] { ShownWorld().PinchMap()->PlayOpenAni(); });
    feature.Option("world-look", [](const std::string& where) {  // "X Y SCALE", in world units
        Vec2 position;
        float scale = 1;
        std::istringstream(where) >> position.x >> position.y >> scale;
        ShownWorld().Camera().AreaFocusWithoutSuggestNode(position, scale);
    });
    feature.Option("world-build", [](int itemId) {  // builds a look for free, with its animation
        DecoManager& deco = DecoManager::Instance();
        DecoItem* item = deco.FindItem(itemId);
        if (!item) throw std::runtime_error("there is no such look");
        item->GetNode().Buy();
        deco.Run(item->GetNode().BuyFirstItem(itemId, {}));
    });
    feature.ScriptKey("camera", [] {
        Vec3 position = DecoManager::Instance().GetCamera()->GetNode().Position();
        JsonValue camera(JsonValue::Kind::Object);
        camera.Set("x", double(position.x));
        camera.Set("y", double(position.y));
        camera.Set("scale", double(ShownWorld().CameraScale()));
        return camera;
    });
}

}
