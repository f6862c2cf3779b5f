#pragma once
#include "decoration/world/model/DecoGraphicHost.h"

namespace Game {

enum class ItemSourceType { Default, Activity };

// One look of a node. The node owns it. Its status is its own: buying the node does not change it.
class DecoItem : public DecoGraphicHost<DecoTables::TableItem, DecoSave::StorageItem, ItemView> {
public:
    enum class Status { Lock, Unlock, Owned };

    DecoItem(const DecoTables::TableItem& config, std::shared_ptr<DecoSave::StorageItem> storage, DecoNode& node,
             bool isDefault);

    DecoNode& GetNode() const { return node; }
    bool IsDefault() const { return isDefault; }  // the neglected state, before the node is bought
    bool IsOwned() const { return storage->status == int(Status::Owned); }
    bool IsActivityItem() const { return config.source == int(ItemSourceType::Activity); }
    bool IsNormalItem() const { return config.source == int(ItemSourceType::Default); }

    void Buy() { storage->status = Status::Owned; }
    void Lock() { storage->status = Status::Lock; }
    void Unlock();  // an ordinary look without a price is owned at once

    // These pass on to the view.
    void Show(bool playNormalAnim = true) { graphic->Show(playNormalAnim); }
    void Hide(Animate animate);
    void ShowSelectStatus(bool isShow) { graphic->ShowSelectStatus(isShow); }
    void PlayAnimation(std::string_view name) { graphic->PlayAnimation(name); }
    void MarkGray(bool gray, Animate animate) { graphic->MarkGray(gray, animate); }
    DecoItemTouchResult TouchTest(Vec2 screenPos) const { return graphic->TouchTest(screenPos); }
    void AsyncLoadGraphic(Node* parent, bool isPreview, Callback<> onFinished);
    Node* TipTransform() const { return graphic->TipTransform(); }
    Node* CameraTipTransform() const { return graphic->CameraTipTransform(); }

private:
    DecoNode& node;
    bool isDefault;
};

}
