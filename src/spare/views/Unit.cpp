#include "spare/views/Unit.h"

#include "framework/Singleton.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/views/Views.h"
#include "program/StartSubSystems.h"
#include "spare/views/Parenting.h"

namespace Game {

namespace {

struct UnitIds : Singleton<UnitIds> {
    int currentGUID = 1;
};

}

Unit::Unit() : id(UnitIds::Instance().currentGUID++), node(Node::Create("unit", &Node::Root())) {}

void Unit::Load(std::string viewPath, const Callback<Node&>& onLoad) {
    if (IsDispose()) return;
    Unload();
    path = std::move(viewPath);
    node->SetName(Format("unit({0}):{1}", id, path));
    copy = Views::TryCreate(path);
    if (!copy) return Log::Error("unit({0}) load resource failed,  path = {1}", id, path);

    ComponentCollector parts(*copy);
    skeleton = Skeleton(parts.Transforms);
    rendererWrapper = RendererWrapper(parts.Renderers);
    BoxColliders.assign(parts.BoxColliders.begin(), parts.BoxColliders.end());
    ParticleSystems.assign(parts.ParticleSystems.begin(), parts.ParticleSystems.end());
    GameplayInfoManager::Instance().Register(*copy, {id, GameplayInfoManager::GameInfoType::Unit});
    CommonUtils::AddChild(node.Get(), copy.Get());
    Log::Info("------------unit({0}) loaded, path = {1}", id, path);
    onLoad(*copy);
}

void Unit::Dispose() {
    Unload();
    if (node) node->Destroy();
    node = nullptr;
}

void Unit::Unload() {
    if (!copy) return;
    copy->SetActive(false);
    GameplayInfoManager::Instance().UnRegister(*copy);
    copy->Destroy();
    copy = nullptr;
}

}
