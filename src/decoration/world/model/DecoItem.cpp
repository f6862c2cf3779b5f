#include "decoration/world/model/DecoItem.h"

#include "decoration/world/model/DecoManager.h"
#include "platform/scene/Node.h"

namespace Game {

DecoItem::DecoItem(const DecoTables::TableItem& config, std::shared_ptr<DecoSave::StorageItem> storage, DecoNode& node,
                   bool isDefault)
    : DecoGraphicHost(config, std::move(storage)), node(node), isDefault(isDefault) {
    graphic = DecoViews::Get().Create(*this);
    DecoWorld::ItemLib[Id()] = this;
}

void DecoItem::Unlock() {
    storage->status = Status::Unlock;
    if (!IsActivityItem() && config.price < 1) Buy();
}

void DecoItem::Hide(Animate animate) {
    DecoManager::Instance().Run(graphic->Hide(animate));
}

void DecoItem::AsyncLoadGraphic(Node* parent, bool isPreview, Callback<> onFinished) {
    DecoManager::Instance().Run(graphic->AsyncLoad(parent, std::move(onFinished), isPreview));
}

}
