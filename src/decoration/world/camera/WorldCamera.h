#pragma once
#include <vector>

#include "decoration/world/model/DecoViews.h"

namespace Game {

class PinchMapComponent;

// Knows where the camera looks to show a node or an area, and hands the move to the map camera. Every `done` runs
// exactly once, also when there is nothing to look at.
//
//   DecoWorldGraphic::Of(world).Camera().FocusNode(node, {this, &Panel::Open});
class WorldCamera : public Object {
public:
    struct Move {
        float scale = 1;
        Animate animate = Animate::Yes;  // without, it jumps and `done` runs a frame later
        float seconds = 0;
    };

    explicit WorldCamera(DecoWorld& world) : world(world) {}
    Ref<PinchMapComponent> pinchMap;  // null while the world's view is not loaded

    void Focus(Vec2 position, Move move, Callback<> done = {});
    void FocusDefaultCameraSize(Callback<> done);
    void AreaFocusWithoutSuggestNode(Vec2 position, float scale) { Focus(position, {scale, Animate::No}); }

    // Nodes.
    void LookAtNode(DecoNode& node, Move move, Callback<> done = {});
    void LookAtNodeBySpeed(DecoNode& node, Animate animate, float scale, int speed, Callback<> done);
    void FocusNode(int nodeId, Callback<> done = {});
    void FocusNode(DecoNode& node, Callback<> done = {});  // as near as its row says
    void FocusNodeList(const std::vector<DecoNode*>& nodes, float scale, Callback<> done = {});

    // Areas.
    void FocusAreaIn(int areaId, Move move, Callback<> done = {});
    void FocusAreaOut(int areaId, Move move, Callback<> done = {});
    void FocusArea(int areaId, Callback<> done = {});
    void PreviewModeArea(int areaId, Animate animate) { FocusActivityArea(areaId, animate, {}, nullptr); }
    void FocusActivityArea(int areaId, Animate animate, Callback<> done, Node* point);

    // Scripted moves.
    void PlayAreaFinishCameraAnimation(int areaId, Callback<> done);
    void PlayAreaUnlockCameraAnimation(int areaId, Callback<> done);
    bool TryWorldIntroduceCameraAnimation();

private:
    void FocusOn(const Node* point, Move move, Callback<> done);

    DecoWorld& world;
};

}
