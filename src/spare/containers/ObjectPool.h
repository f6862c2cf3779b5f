#pragma once
// Pools of plain objects, one for each type. An object is not reset when it is freed or used again.
//
//   auto unit = ObjectPool::Get<AdsUnitDefine>().AllocTyped();
//   ObjectPool::Get<AdsUnitDefine>().Free(std::move(unit));
#include <any>
#include <memory>
#include <vector>

#include "framework/Singleton.h"
#include "platform/core/Log.h"

namespace Bridgekit {

class IObjectPool {
public:
    virtual ~IObjectPool() = default;
    virtual std::any Alloc() = 0;            // holds a std::shared_ptr<T>
    virtual void Free(std::any object) = 0;  // drops null, and objects of another type
    virtual void Shrink() = 0;
};

template <class T>
class ObjectPoolImp : public IObjectPool {
public:
    std::shared_ptr<T> AllocTyped() {
        if (cached.empty()) return std::make_shared<T>();
        std::shared_ptr<T> object = std::move(cached.back());
        cached.pop_back();
        return object;
    }
    std::any Alloc() override { return AllocTyped(); }
    void Free(std::any object) override {
        if (auto* typed = std::any_cast<std::shared_ptr<T>>(&object); typed && *typed) cached.push_back(*typed);
    }
    void Shrink() override { cached.resize(cached.size() / 2); }  // keeps the half that was freed first

private:
    std::vector<std::shared_ptr<T>> cached;
};

class ObjectPool : public Framework::Singleton<ObjectPool> {
public:
    template <class T>
    static ObjectPoolImp<T>& Get() {
        auto& pools = Instance().allPools;
        for (const auto& pool : pools)
            if (auto* typed = dynamic_cast<ObjectPoolImp<T>*>(pool.get())) return *typed;
        return static_cast<ObjectPoolImp<T>&>(*pools.emplace_back(std::make_unique<ObjectPoolImp<T>>()));
    }
    static void Shrink() {
        Platform::Log::Debug("ObjectPool.Shrink");
        for (const auto& pool : Instance().allPools) pool->Shrink();
    }

private:
    std::vector<std::unique_ptr<IObjectPool>> allPools;
};

}
