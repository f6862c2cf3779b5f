/*
 * Gives an area its node in the world and decides whether it is shown, masked, touchable or
 * covered by the download overlay. Loading creates the stages below that node and counts the
 * missing bundles. Show and RefreshMask bring the state up to date later. The count ends up in
 * resReady, which the overlay's button and the touch test both read.
 */
#include "decoration/world/views/DecoAreaGraphic.h"

#include "decoration/world/camera/FollowTargetBase.h"
#include "decoration/world/model/DecoExtendAreaManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoPaths.h"
#include "platform/input/TouchShape.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Game {

DecoAreaGraphic::~DecoAreaGraphic() {
    if (areaLoading) areaLoading->GetNode().Destroy();
}

std::string DecoAreaGraphic::PrefabPath() const {
    return ::Decoration::Utils::PathPrefabArea(area.World().Id(), area.Id());
}

void DecoAreaGraphic::OnLoad() {
    // Without a template an empty node takes its place, so the stages still get a parent.
    if (!view) view = Node::Create("", parentNode.Get());
    view->SetName(std::to_string(area.Id()));
    for (DecoStage& stage : area.Stages()) stage.LoadGraphic(view.Get());
    InitResStatus();
    if (!DecoExtendAreaManager::Instance().CanShowArea(area.Id())) view->SetActive(false);
}

void DecoAreaGraphic::InitResStatus() {
    resReady = AreaDownloads::Get().CountMissingBundles(area.Id()) < 1;
    // Only an area that lacks bundles at loading time gets an overlay. For the others areaLoading
    // stays null and RefreshLoadingButton returns at once.
    if (!resReady) areaLoading = AreaDownloads::Get().CreateOverlay(area.Id());
}

void DecoAreaGraphic::OnUnload() {
    if (areaLoading) areaLoading->GetNode().DestroyNow();
}

void DecoAreaGraphic::Show(bool fromLogin) {
    if (!view) return;
    view->SetActive(DecoExtendAreaManager::Instance().CanShowArea(area.Id()));
    // A hidden area still needs its button brought up to date, but not its stages or mask.
    if (!view->IsActiveSelf()) return RefreshLoadingButton();
    for (DecoStage& stage : area.Stages()) stage.Show(fromLogin);
    RefreshMask(Animate::No);
}

void DecoAreaGraphic::RefreshMask(Animate animate) {
    if (!view) return;
    // Counted anew, because bundles may have arrived since the area was loaded.
    resReady = AreaDownloads::Get().CountMissingBundles(area.Id()) < 1;
    maskStatus = !resReady || area.GetStatus() < DecoArea::Status::MaskRemove;
    float light = maskStatus ? float(area.Config().darkColor) : 1;
    MarkColor({light, light, light}, Animate::No);
    RefreshLoadingButton();
    for (DecoNode* node : area.Nodes()) {
        if (DecoItem* item = node->CurrentItem()) item->MarkGray(maskStatus, animate);
        for (DecoItem& item : node->ItemDic()) item.Graphic().ReplaceStandIn();
    }
}

void DecoAreaGraphic::RefreshLoadingButton() {
    if (!areaLoading) return;
    if (resReady) return HideDownloadButton();
    areaLoading->GetNode().SetActive(area.World().CanShowAreaDownload(area.Id()));
    areaLoading->FollowTarget(parentNode->Find("LoadingTip"));
}

void DecoAreaGraphic::HideDownloadButton() {
    if (areaLoading) areaLoading->GetNode().SetActive(false);
}

bool DecoAreaGraphic::TouchTest(Vec2 screenPos) {
    // The shape hangs on the parent node, not on the view. While bundles are missing, the area
    // takes no touch.
    const auto* shape = resReady && view && parentNode ? parentNode->Get<TouchShape>() : nullptr;
    return shape && shape->Contains(ScreenToWorld(screenPos, DecoManager::Instance().GetCamera()));
}

Node* DecoAreaGraphic::WorldArea109Node() const {
    return view && parentNode ? parentNode->Find("109/Common/WorldArea109") : nullptr;
}

}
