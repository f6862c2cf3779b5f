#include "decoration/world/model/DecoManager.h"
#include "framework/Feature.h"

namespace Game {

void AddDecoWorld(Feature& feature) {
    feature.SubSystem<DecoManager>(SubSystemOrder::DecoManager);
    feature.OnPlayerChanged([] { DecoManager::Instance().CleanAll(); });
}

}
