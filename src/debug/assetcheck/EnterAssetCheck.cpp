#include "debug/assetcheck/EnterAssetCheck.h"

#include "common/view/ShieldButtonOnClick.h"
#include "debug/assetcheck/AssetCheck.h"
#include "framework/Feature.h"
#include "platform/data/Field.h"
#include "sdk/core/Settings.h"

namespace Game {

namespace {

struct AssetCheckGesture {
    Field<int> tapCount{"TapCount", 3}, extraRounds{"ExtraRounds", 1};
};

}

void EnterAssetCheck::PrivateAwake() {
    const auto& gesture = Sdk::Settings<AssetCheckGesture>("Settings/AssetCheck");
    tapCount = gesture.tapCount;
    loopTime = gesture.extraRounds;
    Node* left = BindClick("Left", [this] { LeftOnClick(); });
    Node* right = BindClick("Right", [this] { RightOnClick(); });
    for (Node* corner : {left, right}) CommonUtils::SetShieldButUnEnable(corner);  // quick taps count too
}

void EnterAssetCheck::Enter() {
    if (enter || leftCnt != tapCount || rightCnt != tapCount) return;
    if (loopTime < 1) {
        enter = true;
        return AssetCheck::CheckStart();
    }
    --loopTime;
    leftCnt = rightCnt = 0;
}

void AddAssetCheck(Feature& feature) {
    feature.Window<EnterAssetCheck>("Android/EnterAssetCheck");
}

}
