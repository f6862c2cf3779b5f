#pragma once
#include <any>
#include <memory>
#include <vector>

#include "platform/widgets/Image.h"
#include "spare/timers/TransformHolder.h"
#include "spare/wheel/RollerController.h"

namespace Game {

struct RollerElementConfig {
    int index = 0;  // in the list of segments
};

// One segment of a wheel.
class RollerElement : public TransformHolder {
public:
    using TransformHolder::TransformHolder;
    using Params = std::vector<std::any>;
    virtual void RefreshState(const RollerElementConfig&, const Params&) {}
};

// The base of a wheel of rewards. Its node is the area that starts the spin, and its segments follow each other
// counter-clockwise from the pointer. A window owns it, calls Init once and PerformRoller for each use. A feature
// overrides the steps that it needs; debug/samples/SmallWidgetSamples.cpp has an example.
class RollerView : public TransformHolder {
public:
    using TransformHolder::TransformHolder;
    using ElementConfigs = std::vector<RollerElementConfig>;

    void Init();
    // Shows the wheel, waits for a tap, spins and closes. It ends early if the wheel or its node is destroyed.
    virtual Task<> PerformRoller();

    virtual const ElementConfigs& GetRollerElementConfigList() const { return rollerElementConfigList; }
    virtual const RollerControllerConfig& GetRollerConfig() const { return rollerConfig; }
    virtual int GetElementCount() const { return static_cast<int>(GetRollerElementConfigList().size()); }
    virtual Node& GetWheelContent() const { return *wheelContent; }
    virtual int GetStopIndex() const { return 0; }
    virtual float GetStopRotation() const;
    virtual void RefreshRewardState(const RollerElement::Params& param);
    virtual void ResetRotation() { GetWheelContent().SetLocalAngles({}); }

protected:
    // The steps of Init.
    virtual void InitRollerElementConfigList() { rollerElementConfigList = BuildRollerElementConfigList(); }
    virtual ElementConfigs BuildRollerElementConfigList() { return {}; }
    virtual void InitRollerConfig() { rollerConfig = BuildRollerConfig(); }
    virtual RollerControllerConfig BuildRollerConfig() { return {}; }
    virtual void InitRollerElementList();
    virtual Node& GetWheelElementTransform(int index) = 0;
    virtual std::unique_ptr<RollerElement> CreateRollerElement(Node& node) {
        return std::make_unique<RollerElement>(node);
    }
    virtual void InitWheelContent() { wheelContent = &GetWheelContentTransform(); }
    virtual Node& GetWheelContentTransform() = 0;

    // The steps of PerformRoller.
    virtual void ResetRollerOnShow();
    virtual Task<> Open();
    virtual Drawable& GetRollerStartBtn() { return transform->Child<Image>(""); }
    virtual Task<> StartSpin();
    virtual Task<> OnClickStartBtn() { return {}; }
    virtual std::unique_ptr<RollerController> CreateRollingController();
    virtual Task<> GetDataReceiveTask() { return {}; }  // the wheel keeps turning until this ends
    virtual Task<> OnRollingFinish() { return {}; }
    virtual Task<> CollectReward() { return Close(); }
    virtual Task<> Close();

    ElementConfigs rollerElementConfigList;
    RollerControllerConfig rollerConfig;
    std::vector<std::unique_ptr<RollerElement>> rollerElementList;
    Ref<Node> wheelContent;
};

}
