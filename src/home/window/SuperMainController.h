#pragma once
// The base of the home window's sub-views and side bars. See HomeHooks.h for how a feature adds a sub-view.
#include <string_view>

#include "framework/Game.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Game {

class UIHomeMainController;

class IMainController {
public:
    virtual UIHomeMainController* mainController() const = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual bool IsShow() const = 0;
    virtual Node* GetTransform() const = 0;
    virtual void MoneyAnim(int resId, int subNum, float time) = 0;
    virtual void InitMoney(int resId, int money) = 0;

protected:
    ~IMainController() = default;
};

class SuperMainController : public Component, public IMainController {
public:
    UIHomeMainController* mainController() const override;
    virtual void Init(UIHomeMainController* homeWindow);
    void Show() override {}
    void Hide() override {}
    bool IsShow() const override { return GetNode().IsActiveSelf(); }
    void MoneyAnim(int /*resId*/, int /*subNum*/, float /*time*/) override {}
    void InitMoney(int /*resId*/, int /*money*/) override {}
    Node* GetTransform() const override { return &GetNode(); }

    // Paths start at `parObj`, or at the own node. All return null for what is missing, and GetItem logs it. Use
    // Child<T>(path) for what the view must have.
    Node* FindObj(std::string_view path, const Node* parObj = nullptr) const {
        return (parObj ? parObj : &GetNode())->Find(path);
    }
    bool TryGetItem(std::string_view key, Node*& go, const Node* parObj = nullptr) const {
        return (go = FindObj(key, parObj)) != nullptr;
    }
    Node* GetItem(std::string_view key, const Node* parObj = nullptr) const;
    template <class T>
    T* GetItem(std::string_view key, const Node* parObj = nullptr) const {
        return GetItem<T>(GetItem(key, parObj));
    }
    template <class T>
    T* GetItem(Node* go) const {
        T* found = go ? go->Get<T>() : nullptr;
        if (go && !found)
            Log::Error("GetItem failed, window controller name : {0},  game object name = {1}, Component type:{2}",
                       TypeName(), go->Name(), TypeOf<T>().name);
        return found;
    }

private:
    Ref<Component> owner;
};

}
