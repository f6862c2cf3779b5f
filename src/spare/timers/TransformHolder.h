#pragma once
#include <utility>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Node.h"
#include "platform/time/Task.h"

namespace Game {

// These two pass the frame step and the destruction of a node on to a plain object.
class ViewUpdateProxy : public Component {
public:
    void BindingAction(Callback<> action) { updateAction = std::move(action); }
    void OnFrame() override {
        Callback<> action = updateAction;  // it may unbind itself
        action();
    }

private:
    Callback<> updateAction;
};

class ViewDestroyProxy : public Component {
public:
    void BindingAction(Callback<> action) { destroyAction = std::move(action); }
    void OnDestroy() override { std::exchange(destroyAction, {})(); }

private:
    Callback<> destroyAction;
};

// The base of plain objects that drive one node, such as the row of a leader board. It does not own the node. A class
// that may live and die with its node is simpler as a Component.
class TransformHolder : public Object {
public:
    explicit TransformHolder(Node& node) : transform(&node) {}

    virtual void OnOpen() {}
    virtual Task<> OnClose() { return {}; }
    virtual void Update() {}     // runs each frame after EnableUpdate, while the node is active
    virtual void OnDestroy() {}  // runs after EnableDestroy, when the node is destroyed
    virtual void Hide() {
        if (transform) transform->SetActive(false);
    }
    virtual void Show() {
        if (transform) transform->SetActive(true);
    }
    virtual void Destroy() {
        if (transform) transform->Destroy();
    }

    void EnableUpdate() { Bind(updateProxy, {this, &TransformHolder::Update}); }
    void DisableUpdate() {
        if (updateProxy) updateProxy->BindingAction({});
    }
    void EnableDestroy() { Bind(destroyProxy, {this, &TransformHolder::OnDestroy}); }
    void DisableDestroy() {
        if (destroyProxy) destroyProxy->BindingAction({});
    }

    Ref<Node> transform;

private:
    template <class Proxy>
    void Bind(Ref<Proxy>& proxy, Callback<> action) {
        if (!proxy && transform) proxy = transform->Attach<Proxy>();
        if (proxy) proxy->BindingAction(std::move(action));
    }

    Ref<ViewUpdateProxy> updateProxy;
    Ref<ViewDestroyProxy> destroyProxy;
};

}
