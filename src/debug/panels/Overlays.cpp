#include "debug/panels/Overlays.h"

#include <imgui/imgui.h>

#include "ads/rules/AdLogicManager.h"
#include "common/view/ScreenShape.h"
#include "platform/core/Clock.h"
#include "platform/data/Preferences.h"
#include "plugins/SDK.h"
#include "plugins/ads/AdsManager.h"
#include "sdk/account/AccountManager.h"
#include "sdk/account/ChangeableConfig.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/native/SableNativeBridge.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "store/purchases/IAPManager.h"

namespace Game {

namespace {

void BuildOverlayText(const std::string& text, ImVec2 position, ImVec2 pivot) {
    if (ConfigurationController::Instance().IsRelease() || DebugModel::Instance().CloseDebug) return;
    ImGui::SetNextWindowPos(position, ImGuiCond_Always, pivot);
    ImGui::SetNextWindowBgAlpha(0.7f);
    ImGui::Begin("Overlay", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_AlwaysAutoResize);
    ImGui::PushTextWrapPos(ImGui::GetIO().DisplaySize.x - position.x - 32);
    ImGui::TextUnformatted(text.c_str());
    ImGui::PopTextWrapPos();
    ImGui::End();
}

void ShowFpsReadOut(bool isOn) {
    DebugModel::Instance().CloseFPS = !isOn;
    Node* node = Node::Root().Find("ShowFPS");
    if (node)
        node->SetActive(isOn);
    else if (isOn)
        ImGuiPanel::CreateCanvas("ShowFPS", ImGuiPanel::Depth::Overlay).Attach<ShowFPS>();
}

std::string OwnedProductsText() {
    std::string text;
    if (const auto owned = IAPManager::Instance().GetOwnedProducts())
        for (const auto& [id, type] : *owned) text += Format("{0} : {1}\n", id, static_cast<int>(type));
    return text;
}

}

void ShowFPS::OnCreate() {
    ImGuiPanel::OnCreate();
    idsText =
        Format("\nANDROID_ID:{0}\nDEVICEID:{1}", SableNativeBridge::getAndroidID(), SableNativeBridge::getDeivceId());
}

void ShowFPS::Build() {
    time += static_cast<float>(Clock::UnscaledFrameTime());
    ++frameCount;
    if (time > fpsMeasuringDelta) {
        fpsText = Format("FPS:{0:F1}", frameCount / time);
        frameCount = 0;
        time = 0;
    }
    BuildOverlayText(fpsText + idsText, {0, ImGui::GetIO().DisplaySize.y}, {0, 1});
}

void FpsButtonController::Restore() {
    ShowFpsReadOut(Preferences::GetInt(CloseFPSSaveKey) == 1);
}

void FpsButtonController::OnClickRootButton() {
    const bool isOn = DebugModel::Instance().CloseFPS;
    Preferences::SetInt(CloseFPSSaveKey, isOn);
    ShowFpsReadOut(isOn);
}

std::string ShowNetwork::StatusText() {
    static constexpr const char* logins[] = {"LOGOUT", "LOGIN_LOCKING", "LOGIN", "TOKEN_EXPIRED"};
    const StorageManager& storage = StorageManager::Instance();
    const auto* ads = Bridgekit::SDK::GetInstance().m_AdsManager.Get();
    const std::pair<const char*, std::string> lines[] = {
        {"PLAYERID", std::to_string(uint64_t(SavedCommon().playerId))},
        {"NETWORK", APIManager::Instance().HasNetwork() ? "True" : "False"},
        {"LOGIN", logins[static_cast<int>(AccountManager::Instance().Status())]},
        {"LOCAL_VER", std::to_string(storage.LocalVersion())},
        {"REMOTE_ACK", std::to_string(storage.RemoteVersionACK())},
        {"REMOTE_LOCAL", std::to_string(storage.RemoteVersionSYN())},
        {"已拥有商品", OwnedProductsText()},
        {"奖励视频", ads ? ads->RewardVideoStatus() : ""},
        {"插屏广告情况", ads ? ads->InterstitialStatus() : ""},
        {"广告位曝光次数", std::to_string(AdLogicManager::Instance().ValidShouleTotalCnt)},
        {"versionName", SableNativeBridge::GetVersionName()},
        {"versionCode", std::to_string(SableNativeBridge::GetVersionCode())},
        {"group", ChangeableConfig::Instance().GetRemoteStringValue("group")},
    };
    std::string text;
    for (const auto& [label, value] : lines) text += Format("{0}: {1}\n", label, value);
    return text;
}

void ShowNetwork::Build() {
    if (Clock::RealTime() >= nextUpdate) {
        updateUI();
        nextUpdate = Clock::RealTime() + 1;
    }
    BuildOverlayText(networkText, {Game::ScreenShape::IsWideScreenDevice() ? 100.f : 0.f, 120}, {0, 0});
}

}
