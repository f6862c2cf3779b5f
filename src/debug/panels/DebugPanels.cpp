// Joins the console, the overlays and the debug windows to the game, and adds the options that open them.
#include "debug/options/DebugCmdExecute.h"
#include "debug/options/NumberEditor.h"
#include "debug/options/OptionGroup.h"
#include "debug/panels/DebugConsole.h"
#include "debug/panels/DebugTmpPanelController.h"
#include "debug/panels/OptionsPage.h"
#include "debug/panels/Overlays.h"
#include "debug/panels/UICameraDebugController.h"
#include "debug/panels/UIDebugPanelController.h"
#include "debug/script/ScriptHooks.h"
#include "framework/DebugPanel.h"
#include "services/render/RenderTextureFactory.h"

namespace Game {

namespace {

class PanelForFeatures : public DebugPanel {
    void Hide() override { DebugOptions::HideDebugPanel(); }
};

Vec2 LocatePanelControl(int index) {
    if (!DebugConsole::IsOpen()) throw ScriptFailure("the panel is closed");
    const auto& controls = OptionsPage::instance->Controls();
    if (index < 0 || index >= std::ssize(controls)) throw ScriptFailure("the panel shows no such control");
    return controls[static_cast<size_t>(index)].middle;
}

bool IsStatusShown() {
    return Node::Root().Find("ShowNetwork");
}

void ShowStatus(bool isOn) {
    if (Node* shown = Node::Root().Find("ShowNetwork")) shown->DestroyNow();
    if (isOn) ImGuiPanel::CreateCanvas("ShowNetwork", ImGuiPanel::Depth::Overlay).Attach<ShowNetwork>();
}

void AddToolOptions(const OptionGroup& tools) {
    tools.Value<bool>({"panel", "Show this panel"}, DebugConsole::IsOpen, DebugConsole::SetOpen);
    tools.Button({"panel-handle", "Show its handle"}, DebugConsole::ShowTrigger);
    tools.Value<bool>(
        {"fps", "Show the frame rate"}, [] { return !DebugModel::Instance().CloseFPS; },
        [](bool isOn) {
            if (isOn == DebugModel::Instance().CloseFPS) FpsButtonController::OnClickRootButton();
        });
    tools.Value<bool>({"status", "Show account, save and ads"}, IsStatusShown, ShowStatus);
    tools.Variable<bool>(
        {"hide-overlays", "Hide both overlays"}, []() -> auto& { return DebugModel::Instance().CloseDebug; });
    tools.HidingButton({"fly-camera", "Fly the main camera"}, [] { UIManager::Open<UICameraDebugController>(); });
    tools.HidingButton({"try-interstitial", "Play an interstitial"}, DebugCmdExecute::TryShowInterstitial);
    tools.HidingButton({"try-video", "Play a video without its reward"}, DebugCmdExecute::TryShowRewardedVideo);
    tools.ReadOut({"ad-buffers", "Ads that are ready"}, DebugCmdExecute::GetAdBufferStatus);
    tools.Value<int>(
        {"anti-aliasing", "Samples a pixel in render textures"},
        [] { return RenderTextureFactory::Instance().AntiAliasing(); }, DebugCmdExecute::SetRenderTextureAntiAliasing);
    tools.feature.Add(NumberEditor{.option = "anti-aliasing", .NumberRange = {.Min = 1, .Max = 8}});
}

}

void AddDebugPanels(Feature& feature) {
    feature.Provide<PanelForFeatures>();
    feature.OnInit([] {
        DebugModel::Instance().Init();
        FpsButtonController::Restore();
    });
    feature.Window<DebugTmpPanelController>(DebugTmpPanelController::AssetPath,
                                            {.text = "The first line of a report\nThe second line"});
    feature.Window<UIDebugPanelController>(UIDebugPanelController::Path, {.types = {"Player", "Board", "Events"}});
    feature.Window<UICameraDebugController>(UICameraDebugController::Path);
    feature.Add(TouchTarget{"panel", LocatePanelControl});
    AddToolOptions({feature, "Tools"});
}

}
