// Joins Nesting Dolls to the schedule and the board.
#include "events/kit/EventSetup.h"
#include "events/orders/dolls/MatreshkasModel.h"
#include "game/merge/model/BoardHooks.h"

namespace Game {

namespace {

class ScheduledDolls : public DollEvent {
    bool IsOpen() const override { return MatreshkasModel::Instance().IsOpened(); }
    std::vector<int> PresetQueue() const override {
        constexpr int currentStage = -1;
        return MatreshkasModel::Instance().GetMatreshkasPresetQueue(currentStage);
    }
};

}

void AddMatreshkas(Feature& feature) {
    EventSetup event(feature, MatreshkasModel::Instance(), {.join = [] {}, .earn = [] { return ResList(); }});
    MatreshkasModel::Instance().InitEvent();
    feature.Provide<ScheduledDolls>();
}

}
