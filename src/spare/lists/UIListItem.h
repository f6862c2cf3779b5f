#pragma once
#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

// What a UIList knows of an item whatever its entry type. Windows derive from UIListItem.
class UIListItemBase : public Object {
public:
    void Init(Node& view, Object* listContext) {
        go = &view;
        view.SetActive(true);
        context = listContext;
        InitUI(view);
    }
    void Dispose() { OnDispose(); }
    void Release() {
        Dispose();
        if (go) go->Destroy();
        go = nullptr;
    }

    Node* GetViewObject() const { return go.Get(); }
    void SetScale(float scale) { go->SetLocalScale(scale); }
    void SetParent(Node* parent) { go->SetParent(parent); }
    void SetActive(bool on) { go->SetActive(on); }
    void SetIndex(int value) { index = value; }
    void SetSelected(bool selected) { OnSelected(selected); }
    void DistancePercentFromViewCenter(float closeness) { OnDistancePercentFromViewCenter(closeness); }

protected:
    virtual void InitUI(Node& view) = 0;
    virtual void OnDispose() = 0;  // the item leaves its slot
    virtual void OnSelected(bool selected) = 0;
    virtual void OnDistancePercentFromViewCenter(float /*closeness*/) {}

    Ref<Node> go;
    Ref<Object> context;
    int index = 0;
};

// Binds one entry of a UIList to one view.
template <class D>
class UIListItem : public UIListItemBase {
public:
    void ReUse(const D& data) { OnBindData(data); }

protected:
    virtual void OnBindData(const D& data) = 0;
};

}
