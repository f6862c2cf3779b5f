#include "debug/assetcheck/EnterAssetCheck.h"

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
    BindClick(
        "Left", [this] { LeftOnClick(); }, nullptr, ClickSound::Silent);
    BindClick(
        "Right", [this] { RightOnClick(); }, nullptr, ClickSound::Silent);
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
