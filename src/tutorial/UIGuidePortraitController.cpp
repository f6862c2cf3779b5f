#include "tutorial/UIGuidePortraitController.h"

#include <cmath>

#include "common/view/ScreenShape.h"
#include "config/global/GuideTables.h"
#include "platform/animation/Animator.h"
#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/HoleMask.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizeText.h"
#include "tutorial/GuideMask.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/story/Portrait.h"
#include "ui/widgets/CloseButton.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

constexpr const char *NpcTip = "UIGuideNPC", *SmallTip = "UI_Guide", *HandNode = "Arrow", *SkipButton = "SkipButton";
constexpr const char* Avatars[] = {"June", "Tomas", "Lila", "Marta", "Quill", "Odette", "Button"};  // by npcHeadIndex

constexpr float TipTopMargin = 60, TipBottomMargin = 24;
constexpr float SkipDelay = 3;
constexpr double DragSeconds = 1.5, TapSeconds = 1.1;
constexpr double WatchInterval = 0.1, LostAfter = 1.5;

}

void UIGuidePortraitController::PrivateAwake() {
    isPlayDefaultAudio = false;
    mask = GetNode().Attach<GuideMask>();
    for (const char* part : {NpcTip, SmallTip, HandNode, SkipButton}) Child(part).Require<Canvas>();
    BindClick(SkipButton, [this] { OnSkipClicked(); });
    ScreenShape::NotchAdapte(&Child(SkipButton));
}

void UIGuidePortraitController::OnOpen() {
    DropTopLayers();
    StopAll(this);
    isUpdate = true;
    lastSeen = Clock::GameTime();
    hasSeenTarget = false;
    const Config::TableGuide* row = args.row;
    bool isNew = std::exchange(shown, row) != row;
    mask->SetConfig(row, args.targetKey);
    if (!row) return;

    mask->SetEnabled(!row->clearMask);
    Child(NpcTip).SetActive(row->tipType == 0);
    Child(SmallTip).SetActive(row->tipType == 1);
    if (!row->textGuide.empty())
        for (const char* label : {"UIGuideNPC/BgImage/Text", "UI_Guide/Text"})
            Child(label).Require<LocalizeText>()->SetTerm(row->textGuide);

    bool isSkipDelayed = row->skip != 0 && row->delaySkip;
    Child(SkipButton).SetActive(row->skip == 1 && !isSkipDelayed);
    if (isSkipDelayed) Start(this, ShowSkipButtonLater());

    if (row->topLayerActive)
        for (Node* layer : GuideSubSystem::Instance().GetTopLayers(TargetType(), args.targetKey)) {
            layer->SetActive(true);
            switchedOn.emplace_back(layer);
        }
    SetAside(Target() && IsCovered(*Target()));
    PlaceTip();
    if (isNew && !isAside) Present();
    MoveHand();
}

// Plays the entrance of mask, tip and speaker.
void UIGuidePortraitController::Present() {
    handStart = Clock::GameTime();
    mask->PlayOpening();
    ShowPortrait();
    bool hasPortrait = shown->tipType == 0;
    Child<Animator>(hasPortrait ? "UIGuideNPC/BgImage" : SmallTip).Play("appear");
    AudioManager::PlaySound("sxf_ui_common_dialogue");
}

void UIGuidePortraitController::ShowPortrait() {
    for (int index = 0; index < std::ssize(Avatars); ++index) {
        Node& avatar = Child("UIGuideNPC/BgImage/NPCAvater/AvatarImage" + std::to_string(index + 1));
        avatar.SetActive(index == shown->npcHeadIndex);
        if (!avatar.IsActive()) continue;
        if (avatar.ChildCount() == 0) Portrait::Create(Avatars[index], avatar);
        Portrait::Talk(avatar);
    }
}

// The tip goes below a target in the upper half of the screen, and above one in the lower half.
void UIGuidePortraitController::PlaceTip() {
    float factor = shown->expandMultiple == 0 ? 1 : float(shown->expandMultiple);
    float height = Child(NpcTip).Size().y, tipY = factor;
    if (const Node* target = Target()) {
        float y = mask->AreaOf(*target).Center().y, distance = factor * mask->GetRadius() + height;
        tipY = shown->fixExpand ? y + shown->expandMultiple + height : y >= 0 ? y - distance : y + distance;
    }
    for (const char* tip : {NpcTip, SmallTip}) {
        Child(tip).SetLocalPosition({0, tipY, 0});
        UIRoot::Instance().FitUIPos(&Child(tip), TipTopMargin, TipBottomMargin, 0, 0);
    }
}

// The hand taps the target, drags it to its one move target, or taps several move targets in turn. It makes room for
// the player's own finger.
void UIGuidePortraitController::MoveHand() {
    Node& hand = Child(HandNode);
    const Node* target = Target();
    if (!Input::Touches().empty()) handStart = Clock::GameTime();
    hand.SetActive(shown->handsGuide == 1 && target && Input::Touches().empty());
    if (!hand.IsActiveSelf()) return;

    std::vector<Node*> moveTargets = GuideSubSystem::Instance().GetMoveTarget(TargetType());
    double time = Clock::GameTime() - handStart;
    Vec2 place = mask->AreaOf(*target).Center();
    bool drags = moveTargets.size() == 1;
    if (drags) {
        // It rests for a moment at both ends.
        float share = std::clamp(static_cast<float>(std::fmod(time / DragSeconds, 1)) * 1.6f - 0.3f, 0.f, 1.f);
        place = place + (mask->AreaOf(*moveTargets.front()).Center() - place) * (share * share * (3 - 2 * share));
    } else if (!moveTargets.empty()) {
        place = mask->AreaOf(*moveTargets[static_cast<size_t>(time / TapSeconds) % moveTargets.size()]).Center();
    }
    hand.Child("hand").SetActive(drags);
    hand.Child("vfx_guide").SetActive(!drags);
    auto offset = [this](size_t axis) {
        return axis < shown->arrowOffset.size() ? static_cast<float>(shown->arrowOffset[axis]) : 0.f;
    };
    hand.SetLocalPosition({place.x + offset(0), place.y + offset(1), offset(2)});
    hand.SetLocalAngle(static_cast<float>(shown->arrowAngle));
}

Routine UIGuidePortraitController::ShowSkipButtonLater() {
    co_await Seconds(SkipDelay);
    Child(SkipButton).SetActive(true);
}

// --- Layers: the mask is lowest, then come the top layers, then tips, hand and skip button

void UIGuidePortraitController::UpdateCanvasSortOrder() {
    int order = GetCanvas()->Order();
    for (const Lifted& layer : lifted) {
        ++order;
        if (layer.canvas) layer.canvas->SetOrder(order);
    }
    order = std::max(order + 1, GetCanvas()->Order() + 2);
    for (const char* part : {NpcTip, SmallTip, HandNode, SkipButton}) Child<Canvas>(part).SetOrder(order);
}

void UIGuidePortraitController::LiftTopLayers() {
    for (Node* layer : GuideSubSystem::Instance().GetTopLayers(TargetType(), args.targetKey)) {
        bool isAdded = !layer->Get<Canvas>();
        Canvas* canvas = layer->Require<Canvas>();
        lifted.push_back({canvas, isAdded, canvas->Order()});
    }
    UpdateCanvasSortOrder();
}

void UIGuidePortraitController::LowerTopLayers() {
    for (const Lifted& layer : std::exchange(lifted, {})) {
        if (!layer.canvas) continue;
        layer.canvas->SetOrder(layer.formerOrder);
        if (layer.isAdded) layer.canvas->RemoveNow();
    }
}

void UIGuidePortraitController::DropTopLayers() {
    LowerTopLayers();
    for (const Ref<Node>& layer : std::exchange(switchedOn, {}))
        if (layer) layer->SetActive(false);
}

void UIGuidePortraitController::OnHide() {
    DropTopLayers();
    shown = nullptr;
}

// --- Watching the target

void UIGuidePortraitController::OnFrame() {
    if (!shown) return;
    MoveHand();
    using enum GuideTargetType;
    GuideTargetType type = TargetType();
    bool isSpeedUp = type == CdProductSpeedUp || type == BoxSpeedUp || type == BubbleProductSpeedUp;
    if (isUpdate && isSpeedUp && Target() && !Target()->IsActive()) {
        isUpdate = false;
        return OnSkipClicked();
    }
    if (Clock::GameTime() >= nextWatch && Input::Touches().empty() && !IsTargetOnItsWay()) WatchTarget();
}

// A bar may still slide in. The tip is placed when it stands.
bool UIGuidePortraitController::IsTargetOnItsWay() {
    const Node* target = isAside ? Target() : nullptr;
    if (!target) return false;
    const Vec2 place = mask->AreaOf(*target).Center();
    return (place - std::exchange(lastPlace, place)).Length() > 0.5f;
}

void UIGuidePortraitController::WatchTarget() {
    nextWatch = Clock::GameTime() + WatchInterval;
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (TargetType() == GuideTargetType::None || guide.CurrentConfig() != shown) return;
    // A step that a tap anywhere finishes cannot trap anybody. It only ends with the thing that it speaks of.
    const bool isEasy = shown->blockAll;
    const Node* target = Target();
    if (!target || !target->IsActive() || !(isEasy || GetNode().LocalRect().Contains(mask->AreaOf(*target).Center()))) {
        if (Clock::GameTime() < lastSeen + LostAfter || (isEasy && !hasSeenTarget)) return;
        Log::Warning("Tutorial step {0} has lost its target", int(shown->id));
        return guide.CloseCurrent(GuideLimits::Lift);
    }
    lastSeen = Clock::GameTime();
    hasSeenTarget = true;
    if (IsCovered(*target) == isAside) return;
    SetAside(!isAside);
    if (isAside) return;
    mask->UpdateCenterAndRange();
    PlaceTip();
    Present();
}

// Returns whether a touch on the target would land in a window above the target's own. A target beside the screen has
// still to come, and counts as covered.
bool UIGuidePortraitController::IsCovered(const Node& target) const {
    if (shown->blockAll) return false;
    const UIWindow* own = target.GetInParents<UIWindow>();
    const Vec2 place = mask->AreaOf(target).Center();
    if (!GetNode().LocalRect().Contains(place)) return true;
    Vec2 point = WorldToScreen(GetNode().ToWorld({place, 0}));
    return std::ranges::any_of(HitAll(point), [&](const Hit& hit) {
        const UIWindow* other = hit.node->GetInParents<UIWindow>();
        if (!other || other == this || other == own) return false;
        return own ? other->GetCanvas()->Order() > own->GetCanvas()->Order()
                   : other->uiWindowLayer > UIWindowLayer::Currency && other->m_WindowType != UIWindowType::Fixed;
    });
}

void UIGuidePortraitController::SetAside(bool aside) {
    isAside = aside;
    CanvasGroup& group = *GetNode().Require<CanvasGroup>();
    group.SetAlpha(aside ? 0 : 1);
    group.SetCatchesTouches(!aside);
    Child<HoleMask>("").SetEnabled(shown->rayCast && !aside);
    LowerTopLayers();
    if (!aside) LiftTopLayers();
}

Node* UIGuidePortraitController::Target() const {
    return GuideSubSystem::Instance().GetTarget(*shown, args.targetKey);
}

GuideTargetType UIGuidePortraitController::TargetType() const {
    return static_cast<GuideTargetType>(int(shown->targetType));
}

// --- Taps

void UIGuidePortraitController::OnSkipClicked() {
    StopAll(this);
    GuideSubSystem::Instance().FinishCurrent(GuideFinish::Skipped);
}

CloseButton* UIGuidePortraitController::FindCloseButton(Vec2 screenPoint) const {
    const std::vector<Hit> hits = HitAll(screenPoint);
    auto below = std::ranges::find_if(hits, [this](const Hit& hit) { return !hit.node->IsDescendantOf(&GetNode()); });
    return below == hits.end() ? nullptr : below->node->GetInParents<CloseButton>();
}

void UIGuidePortraitController::OnClick(PointerEvent& event) {
    if (!shown) return;
    Ref<CloseButton> close = shown->skip != 0 ? FindCloseButton(event.position) : nullptr;
    if (close) {
        OnSkipClicked();
        if (close) close->GetNode().Require<Button>()->clicked.Raise();
    } else if (shown->blockAll) {
        GuideSubSystem::Instance().FinishCurrent(GuideFinish::Played);
    }
}

// Otherwise the key is swallowed, so that nothing closes under the mask.
bool UIGuidePortraitController::OnBack() {
    if (isAside) return false;
    if (shown && shown->skip != 0) OnSkipClicked();
    return true;
}

}
