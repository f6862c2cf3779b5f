#include "tutorial/UIGuidePortraitController.h"

#include <algorithm>
#include <cmath>

#include "config/global/GuideTables.h"
#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/HoleMask.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizeText.h"
#include "tutorial/GuideMask.h"
#include "tutorial/GuideRoom.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/story/Portrait.h"
#include "ui/widgets/CloseButton.h"

namespace Game {

namespace {

constexpr const char *NpcTip = "UIGuideNPC", *SmallTip = "UI_Guide", *HandNode = "Arrow", *SkipButton = "SkipButton",
                     *TapHint = "TapHint";
constexpr const char* Avatars[] = {"June", "Tomas", "Lila", "Marta", "Quill", "Odette", "Button"};  // by npcHeadIndex

constexpr float SkipDelay = 3;
constexpr double DragSeconds = 1.5, TapSeconds = 1.1;
constexpr double BeforeFirstTap = 0.5;  // Those on their way to the board must not end a lesson that nobody has seen.
constexpr double WatchInterval = 0.1, LostAfter = 1.5;

// The tip. A subject that fills the screen is spoken of as a whole, and the tip may lie on it.
constexpr float LargestSubject = 0.5f, TailLength = 8, TailReach = 45, ShadowHeight = 6;
constexpr Vec2 TailSize{36, 36};
constexpr Rect SpeakersHead{-360, 75, 230, 140};
constexpr float HandBelowHole = 64;
constexpr float LeastMove = 10;  // of the target, for which the tip moves too

// Returns the sizes of a tip that holds the text in one, two or more lines. Where a line would cut a phrase, as
// Japanese ones may, the letters would shrink; those sizes are left out.
std::vector<Vec2> TipSizes(Node& tip) {
    constexpr float widths[] = {600, 500, 410, 330};
    constexpr Vec2 padding{56, 38};
    const Text& text = tip.Child<Text>("Text");
    const auto heightOfLetters = [&](Vec2 size) {
        tip.SetSize(size);
        return text.Fit().bounds.height;
    };
    const Vec2 line = text.PreferredSize() + padding;
    const float lineHeight = heightOfLetters(line);
    std::vector<Vec2> sizes;
    for (float width : widths) {
        const Vec2 size = text.PreferredSize(width - padding.x) + padding;
        const bool isNew = sizes.empty() || size.y > sizes.back().y + 1;
        if (isNew && heightOfLetters(size) > lineHeight + size.y - line.y - 1) sizes.push_back(size);
    }
    if (sizes.empty()) sizes.push_back(text.PreferredSize(widths[0] - padding.x) + padding);
    return sizes;
}

}

void UIGuidePortraitController::PrivateAwake() {
    isPlayDefaultAudio = false;
    mask = GetNode().Attach<GuideMask>();
    for (const char* part : {NpcTip, SmallTip, HandNode, SkipButton, TapHint}) Child(part).Require<Canvas>();
    BindClick(SkipButton, [this] { OnSkipClicked(); });
}

void UIGuidePortraitController::OnOpen() {
    DropTopLayers();
    StopAll(this);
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
        Child(row->tipType == 0 ? "UIGuideNPC/BgImage/Text" : "UI_Guide/Text")
            .Require<LocalizeText>()
            ->SetTerm(row->textGuide);

    bool isSkipDelayed = row->skip != 0 && row->delaySkip;
    Child(SkipButton).SetActive(row->skip == 1 && !isSkipDelayed);
    if (isSkipDelayed) Start(this, ShowSkipButtonLater());
    Child(TapHint).SetActive(row->blockAll && row->handsGuide != 1 && row->skip != 1);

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
    handStart = presentedAt = Clock::GameTime();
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

// The tip, its skip button and the hand find room by themselves: near the target, but on nothing that the player should
// see. A step without a target, or with one that fills the screen, speaks of the whole window below and lights it up.
void UIGuidePortraitController::PlaceTip() {
    const Node* target = Target();
    GuideRoom room(GetNode(), target);
    GuideParts parts;
    if (target) {
        const Rect area = mask->AreaOf(*target);
        const GuideMaskData& hole = mask->Hole();
        placedAt = area.Center();
        parts.subject = hole.size.x > 0 ? Around(hole.center, hole.size) : area;
        if (parts.subject.width * parts.subject.height > LargestSubject * GetNode().Size().x * GetNode().Size().y)
            parts.subject = {};
        // The order around its button is lit, too.
        for (const Node* layer : GuideSubSystem::Instance().GetTopLayers(TargetType(), args.targetKey))
            if (const Rect lit = mask->AreaOf(*layer); parts.subject.width > 0 && room.IsPicture(lit))
                parts.subject = Joined(parts.subject, lit);
        // A close button without a hand only ends the step, which explains the window.
        if (shown->handsGuide == 0 && target->Get<CloseButton>()) parts.subject = room.Window();
        const bool taps = GuideSubSystem::Instance().GetMoveTarget(TargetType()).empty();
        if (shown->handsGuide == 1 && taps) {
            parts.target = area;
        } else if (shown->handsGuide == 1) {  // the hand that drags hangs out of the hole
            parts.subject.y -= HandBelowHole;
            parts.subject.height += HandBelowHole;
        }
    } else {
        mask->LightUp(room.Window());
    }
    const bool hasPortrait = shown->tipType == 0;
    Node& tip = Child(hasPortrait ? NpcTip : SmallTip);
    parts.tipSizes = hasPortrait ? std::vector{tip.Size()} : TipSizes(tip);
    if (hasPortrait) parts.speaker = SpeakersHead;
    const char* tag = shown->skip == 1 ? SkipButton : TapHint;
    if (shown->skip == 1 || Child(TapHint).IsActiveSelf()) parts.tagSize = Child(tag).Size();

    const GuideLayout layout = room.Arrange(parts);
    tip.SetSize(layout.tipSize);
    tip.SetLocalPosition(layout.tip);
    Child(tag).SetLocalPosition(layout.tag);
    fingertip = layout.fingertip;
    handAngle = layout.handAngle;
    PointTail(tip, parts.subject, room);
}

// The tail sits on the side of the tip that faces the subject, beside any words there. One that is too far away would
// point at what lies between.
void UIGuidePortraitController::PointTail(Node& tip, const Rect& subject, const GuideRoom& room) {
    constexpr float corner = 50, step = 30;
    Node& tail = tip.Child(shown->tipType == 0 ? "BgImage/Tail" : "Tail");
    const Rect body = Around(tip.LocalPosition().XY(), tail.Parent()->Size());
    tail.SetActive(false);
    if (subject.width == 0 || !Grown(body, TailReach).Overlaps(subject)) return;
    const Vec2 half = body.Size() / 2, away = subject.Center() - body.Center();
    const bool isBeside = subject.x >= body.Right() || subject.Right() <= body.x;
    const float most = std::max(0.f, (isBeside ? half.y : half.x) - corner), wanted = isBeside ? away.y : away.x;
    const float reach = (isBeside ? subject.height : subject.width) / 2;
    for (float shift = 0; std::abs(shift) < reach; shift = shift > 0 ? -shift : step - shift) {
        const float along = std::clamp(wanted + shift, -most, most);
        if (std::abs(along - wanted) > reach) continue;  // it would point past the subject
        const Vec2 place = isBeside     ? Vec2{std::copysign(half.x + TailLength, away.x), along}
                           : away.y > 0 ? Vec2{along, half.y + TailLength}
                                        : Vec2{along, ShadowHeight - half.y - TailLength};
        if (!room.IsFreeOfWords(Around(body.Center() + place, TailSize))) continue;
        tail.SetActive(true);
        tail.SetLocalAngle(isBeside ? std::copysign(90.f, away.x) : away.y > 0 ? 180.f : 0.f);
        return tail.SetLocalPosition(place);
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
    hand.SetLocalPosition(place + fingertip);
    hand.SetLocalAngle(handAngle);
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
    for (const char* part : {NpcTip, SmallTip, HandNode, SkipButton, TapHint}) Child<Canvas>(part).SetOrder(order);
}

void UIGuidePortraitController::LiftTopLayers() {
    for (Node* layer : GuideSubSystem::Instance().GetTopLayers(TargetType(), args.targetKey)) {
        bool isAdded = !layer->Get<Canvas>();
        Canvas* canvas = layer->Require<Canvas>();
        lifted.push_back({canvas, isAdded, canvas->Order()});
        if (!shown->blockAll) continue;
        // A tap on a lit picture finishes the step like a tap elsewhere; lit buttons still work.
        for (Drawable* part : layer->GetInChildren<Drawable>()) {
            if (!part->catchesTouches || FindReceiver(&part->GetNode(), PointerEventKind::Click)) continue;
            part->catchesTouches = false;
            untouchable.emplace_back(part);
        }
    }
    if (const Node* target = Target()) {
        // The time left would come over the bar or the count that the step speaks of.
        for (Animator* part : target->GetInChildren<Animator>())
            if (part->CurrentState() == "idle" && part->Play("hushed")) hushed.emplace_back(part);
        // A finger that slips must not scroll the target away.
        list = target->GetInParents<ScrollView>();
        if (list) list->isHeld = true;
    }
    UpdateCanvasSortOrder();
}

void UIGuidePortraitController::LowerTopLayers() {
    for (const Lifted& layer : std::exchange(lifted, {})) {
        if (!layer.canvas) continue;
        layer.canvas->SetOrder(layer.formerOrder);
        if (layer.isAdded) layer.canvas->RemoveNow();
    }
    for (const Ref<Drawable>& part : std::exchange(untouchable, {}))
        if (part) part->catchesTouches = true;
    for (const Ref<Animator>& part : std::exchange(hushed, {}))
        if (part && part->CurrentState() == "hushed") part->Play("idle");
    if (list) std::exchange(list, nullptr)->isHeld = false;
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
    using enum GuideTriggerPosition;
    GuideTargetType type = TargetType();
    bool isSpeedUp = type == CdProductSpeedUp || type == BoxSpeedUp || type == BubbleProductSpeedUp;
    if (isSpeedUp && Target() && !Target()->IsActive())  // the wait is over, and the present is for the next one
        return GuideSubSystem::Instance().CloseCurrent(GuideLimits::Lift);
    if (Clock::GameTime() >= nextWatch && Input::Touches().empty() && !IsTargetOnItsWay()) WatchTarget();
}

// A bar may still slide in. The tip is placed when it stands.
bool UIGuidePortraitController::IsTargetOnItsWay() {
    const Node* target = isAside ? Target() : nullptr;
    if (!target) return false;
    const Vec2 place = mask->AreaOf(*target).Center();
    return (place - std::exchange(lastPlace, place)).Length() > 0.5f;
}

// Returns whether the target has come to rest at another place than that for which the tip was placed.
bool UIGuidePortraitController::HasMoved() {
    const Vec2 place = mask->AreaOf(*Target()).Center();
    const bool isAtRest = std::exchange(lastPlace, place) == place;
    return isAtRest && (place - placedAt).Length() > LeastMove;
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
        if (hasSeenTarget) Log::Warning("Tutorial step {0} has lost its target", int(shown->id));
        return guide.CloseCurrent(GuideLimits::Lift);
    }
    lastSeen = Clock::GameTime();
    hasSeenTarget = true;
    if (IsCovered(*target) == isAside) {
        if (!isAside && HasMoved()) PlaceTip();
        return;
    }
    SetAside(!isAside);
    if (isAside) return;
    mask->UpdateCenterAndRange();
    PlaceTip();
    Present();
}

// Returns whether a touch on the target would land in a window above the target's own. A target that is hidden or
// beside the screen has still to come, and counts as covered, unless the step only speaks of it.
bool UIGuidePortraitController::IsCovered(const Node& target) const {
    const UIWindow* own = target.GetInParents<UIWindow>();
    const Vec2 place = mask->AreaOf(target).Center();
    if (!target.IsActive() || !GetNode().LocalRect().Contains(place)) return !shown->blockAll;
    Vec2 point = WorldToScreen(GetNode().ToWorld({place, 0}));
    return std::ranges::any_of(HitAll(point), [&](const Hit& hit) {
        const UIWindow* other = hit.node->GetInParents<UIWindow>();
        if (!other || other == this || other == own) return false;
        return own ? other->GetCanvas()->Order() > own->GetCanvas()->Order() : other->LiesOverScreen();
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
        if (close) close->GetNode().Require<Button>()->OnClick(event);
    } else if (shown->blockAll && Clock::GameTime() > presentedAt + BeforeFirstTap) {
        GuideSubSystem::Instance().FinishCurrent(GuideFinish::Played);
    }
}

// Otherwise the key is swallowed, so that nothing closes under the mask. So is one that was meant for a window that has
// covered the lesson.
bool UIGuidePortraitController::OnBack() {
    if (shown && shown->skip != 0 && Clock::GameTime() > presentedAt + BeforeFirstTap) OnSkipClicked();
    return true;
}

}
