#include "game/orders/strip/CustomerPortrait.h"

#include "common/pool/ObjectPoolManager.h"
#include "common/pool/ObjectPoolName.h"
#include "config/order/OrderConfigManager.h"
#include "platform/animation/SkeletonView.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"

namespace Game::CustomerPortrait {

namespace {

constexpr const char* bustPath = "Frame/Picture/Bust";

std::string PortraitPool(int headId) {
    return Format(ObjectPoolName::PortraitSkeleton, Config::OrderConfigManager::Instance().GetHeadSkeletonName(headId));
}

// A neighbour stands there as in the dialogues. The visitors of events have only a picture.
Node* MakePortrait(const std::string& pool) {
    Node* figure = Views::Create("Merge/Customer");
    if (!figure) return nullptr;
    std::string name = pool.substr(pool.rfind('/') + 1);  // "Customer_Marta"
    std::string person = name.substr(name.find('_') + 1);
    Node& icon = figure->Child("Frame/Picture/Icon");
    icon.SetActive(!Views::TryCreate("Prefabs/PortraitSkeleton/" + person, &figure->Child(bustPath)));
    if (icon.IsActiveSelf()) icon.Child<Image>("").SetSprite(Assets::FindSprite("CustomerAtlas", name));
    return figure;
}

}

void CreatePool(const std::string& skeletonName) {
    ObjectPoolManager::Instance().CreatePool(Format(ObjectPoolName::PortraitSkeleton, skeletonName), 1, MakePortrait);
}

Node* Spawn(int headId, Node& parent) {
    // The merge screen is built during loading, before the pools are.
    CreatePool(Config::OrderConfigManager::Instance().GetHeadSkeletonName(headId));
    Node* portrait = ObjectPoolManager::Instance().Spawn(PortraitPool(headId));
    if (!portrait) return nullptr;
    portrait->SetParent(&parent);
    portrait->SetLocalScale(1);
    portrait->SetLocalAngle(0);
    portrait->SetAnchoredPosition({});
    portrait->Child<SkeletonView>("").Set(0, "Idle", /*loop=*/true);
    for (SkeletonView* bust : portrait->Child(bustPath).GetInChildren<SkeletonView>()) bust->Initialize();
    return portrait;
}

void Rejoice(const Node& portrait) {
    portrait.Child<SkeletonView>("").Set(0, "Happy", /*loop=*/true);
    for (SkeletonView* bust : portrait.Child(bustPath).GetInChildren<SkeletonView>())
        bust->Set(0, "glad", /*loop=*/true);
}

void DeSpawn(int headId, Node* portrait) {
    if (portrait) ObjectPoolManager::Instance().DeSpawn(PortraitPool(headId), portrait);
}

}
