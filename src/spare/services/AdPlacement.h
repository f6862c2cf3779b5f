#pragma once
// Records for providers that manage their ad units by placement.
#include <memory>
#include <string>

#include "framework/Singleton.h"
#include "platform/data/OrderedMap.h"
#include "plugins/ads/AdsUnitDefine.h"

namespace Bridgekit {

class AdUnit {
public:
    enum class AdUnitProgress { Inited, Loading, Loaded, Watching, Watched };

    virtual ~AdUnit() = default;
    virtual void Cache() {}
    virtual void Play() {}
    virtual bool IsReady() const { return false; }
    virtual void Dispose() {}
    virtual std::string GetPlacement() const { return {}; }

    AdUnitProgress m_Progress = AdUnitProgress::Inited;
    AdsUnitPtr m_AdsUnitDefine = std::make_shared<AdsUnitDefine>();
    bool disposed = false;
};

struct AdPlacement {
    std::string m_PlacementId;
    float m_EcpmFloor = 0;
    std::shared_ptr<AdUnit> m_AdUnit;
};

class AdsPlacementEcpmMap : public Framework::Singleton<AdsPlacementEcpmMap> {
public:
    void Put(const std::string& placement, float ecpm) {
        if (placement != "0") floors[placement] = ecpm;
    }
    float GetEcpmFloor(const std::string& placement) const { return placement.empty() ? 0 : floors.Get(placement); }

private:
    Platform::OrderedMap<std::string, float> floors;
};

}
