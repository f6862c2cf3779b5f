#include "events/sketchbook/UIMomentsLightPicItem.h"

#include <memory>

#include "common/view/ScrollTo.h"
#include "events/sketchbook/SketchbookSheets.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/views/PrepareView.h"
#include "platform/views/Views.h"
#include "services/audio/AudioManager.h"

namespace Game {

namespace {

constexpr const char* PencilDrawing = "Main/StepsLineGroup";

}

void UIMomentsLightPicItem::Load(const MomentsLightPic& pic, Node& place, Callback<UIMomentsLightPicItem&> ready) {
    std::string view = pic.View();
    PrepareView(view, [view, place = Ref<Node>(&place), ready](const std::shared_ptr<ViewTemplate>& prepared) {
        if (!place) return;
        if (!prepared) return Log::Error("无法加载图片预制体: {0}", view);
        if (Node* node = Views::TryCreate(view, place.Get())) ready(*node->Require<UIMomentsLightPicItem>());
    });
}

Node& UIMomentsLightPicItem::StepNode(int step) const {
    return Child(step == 0 ? PencilDrawing : Format("Main/StepsFinishGroup/Steps{0}", step));
}

void UIMomentsLightPicItem::ShowPencil() {
    StepNode(0).Child<Animator>("").Play("Appear");
}

void UIMomentsLightPicItem::UpdateDrawingProgress(int steps) {
    for (int step = 0; step < steps; ++step) {
        StepNode(step).Child<Animator>("").Play("Appear_normal");
        FadeOutLine(step);
    }
}

Routine UIMomentsLightPicItem::PlayDrawingAnimation(int step) {
    AudioManager::PlaySound(step == 0 ? SoundId::ColoringOutline : SoundId::ColoringFill);
    Node& surface = StepNode(step);
    const char* tool = step == 0 ? "UIPaintPencilItem" : "UIPaintBrushItem";
    Ref<Node> painting = Views::TryCreate(Format("Prefabs/Activity/MomentsLight/{0}", tool), &Child("Main"));
    if (painting)
        painting->SetPosition(CommonUtils::ConvertLocalPosToWorldPos(surface, CommonUtils::MoveTargetType::Middle));
    auto& animator = surface.Child<Animator>("");
    animator.Play("Appear");
    co_await Seconds(animator.CurrentLength());
    FadeOutLine(step);
    if (painting) painting->Destroy();
}

// The faint colour has done its part once the real one is there.
void UIMomentsLightPicItem::FadeOutLine(int step) {
    constexpr float seconds = 0.5f;
    if (step == 0) return;
    Node& line = Child(PencilDrawing).Child(Format("StepsLine{0}", step));
    if (line.IsActiveSelf())
        Tween::Fade(line, 0, seconds).SetEase(Ease::InOutQuad).OnEnd({&line, [&line] { line.SetActive(false); }});
}

Routine UIMomentsLightPicItem::PlayCompletedAnimation() {
    constexpr double seconds = 2;
    Node& effect = Child("Main/FX_Show");
    effect.SetActive(true);
    co_await Seconds(seconds);
    effect.SetActive(false);
}

}
