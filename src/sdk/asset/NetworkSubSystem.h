#pragma once
#include "framework/SubSystem.h"

namespace Sdk {

// A game that begins without a network plays with what is here. As soon as there is one, it learns what the resource
// server offers, for downloads on demand.
class NetworkSubSystem : public Framework::GlobalSystem<NetworkSubSystem>,
                         public Framework::IInitable,
                         public Framework::IStart {
public:
    bool UseNetwork() const { return useNetwork; }  // once true, always true

    void Init() override;
    void Start() override;

private:
    void ProbeLater();
    bool useNetwork = false;
};

}
