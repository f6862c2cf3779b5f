#include "game/orders/strip/CustomerPortrait.h"

#include "common/pool/ObjectPoolManager.h"
#include "config/order/OrderConfigManager.h"
#include "platform/assets/Assets.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"

namespace Game::CustomerPortrait {

namespace {

std::string PortraitPool(int headId) {
    return "Prefabs/PortraitSkeleton/" + Config::OrderConfigManager::Instance().GetHeadSkeletonName(headId);
}

// All customers are one figure with different pictures.
Node* MakePortrait(const std::string& pool) {
    Node* figure = Views::Create("Merge/Customer");
    if (figure)
        figure->Child<Image>("Picture").SetSprite(
            Assets::FindSprite("CustomerAtlas", pool.substr(pool.rfind('/') + 1)));
    return figure;
}

}

Node* Spawn(int headId, Node& parent) {
    ObjectPoolManager& pools = ObjectPoolManager::Instance();
    pools.CreatePool(PortraitPool(headId), 0, MakePortrait);
    Node* portrait = pools.Spawn(PortraitPool(headId));
    if (!portrait) return nullptr;
    portrait->SetParent(&parent);
    portrait->SetLocalScale(1);
    portrait->SetLocalAngle(0);
    portrait->SetAnchoredPosition({});
    return portrait;
}

void DeSpawn(int headId, Node* portrait) {
    if (portrait) ObjectPoolManager::Instance().DeSpawn(PortraitPool(headId), portrait);
}

}
