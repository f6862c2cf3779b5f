#pragma once
#include "decoration/world/views/DecoGraphic.h"

namespace Game {

// A stage shows nothing itself. It gives each of its nodes the child of the area's view that bears the node's id.
class DecoStageGraphic : public DecoGraphic, public StageView {
public:
    explicit DecoStageGraphic(DecoStage& stage) : stage(stage) {}

private:
    void OnLoad() override;

    DecoStage& stage;
};

}
