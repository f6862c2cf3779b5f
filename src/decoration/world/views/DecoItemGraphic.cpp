/*
 * Loads one look and plays its building up, its removal, its rest and its glow. What changes the
 * view raises sequence, and a running animation compares it with the number it began with before
 * it touches the view again. InitAnimator gathers the numbered parts into stepAnimators, and
 * PlaySteps plays them in ascending order for both building up and removal. If the look has no
 * template yet, the default look's view stands in until ReplaceStandIn finds the real one.
 */
#include "decoration/world/views/DecoItemGraphic.h"

#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoPaths.h"
#include "decoration/world/views/RuntimeAnimatorManager.h"
#include "decoration/world/views/RuntimeEffectManager.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/core/Number.h"
#include "platform/draw/WorldBatch.h"
#include "platform/draw/WorldMesh.h"
#include "platform/draw/WorldSprite.h"
#include "platform/input/TouchShape.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Screen.h"
#include "platform/views/Views.h"

namespace Game {

namespace {

// The column animShowType.
enum ShowOrder { SkeletonsFirst, StepsFirst, Together };

constexpr float UsualStepTime = 0.08f, ShortestStepTime = 0.001f, RemoveWithoutSteps = 0.3f, PauseAfterShow = 0.1f;
constexpr float NpcFadeSeconds = 0.7f;
constexpr float GlowLight = 1.2f, GlowSeconds = 0.6f, GlowDelay = 2;

float StepTime(float ofRow) {
    // A row with 0 gets the usual 0.08 seconds, while 0.05 is kept as it is.
    return ofRow < ShortestStepTime ? UsualStepTime : ofRow;
}

float TimeLeft(const SkeletonEntryPtr& entry) {
    // An entry that ends at 2 and has reached 0.5 has 1.5 left. A null or completed entry has
    // nothing left.
    return entry && !entry->isComplete ? entry->end - float(entry->time) : 0;
}

bool IsSkeletonPart(const Ref<SkeletonView>& skeleton) {
    return skeleton && skeleton->GetNode().Name().starts_with("skeleton_");
}

void SetPartsActive(const std::vector<Ref<Animator>>& parts, bool active) {
    for (const Ref<Animator>& part : parts)
        if (part) part->GetNode().SetActive(active);
}

void RunParts(const std::vector<Ref<Animator>>& parts) {
    for (const Ref<Animator>& part : parts)
        if (part) part->SetEnabled(true);
}

// The part may be hidden and its animator switched off, so both are turned on before the clip is
// played.
void Appear(Animator& part) {
    part.GetNode().SetActive(true);
    part.SetEnabled(true);
    part.Play(BuildingAnimationDefine::SHOW);
}

// Takes the item as a parameter, because Instantiate also asks for the template of the default
// look.
std::string TemplateOf(const DecoItem& item) {
    const DecoNode& node = item.GetNode();
    return Format("{0}/{1}", ::Decoration::Utils::PathPrefabBuilding(node.World().Id(), node.Area().Id(), item.Id()),
                  item.Id());
}

float ConvertZFromSoringLayerAndOrder(int layerIndex, int sortingOrder) {
    // One layer weighs as much as 100 orders: layer 3 with order 20 gives 100000 - 20 - 300 =
    // 99680.
    return float(100000 - sortingOrder - layerIndex * 100);
}

}

// --- Loading

std::string DecoItemGraphic::PrefabPath() const {
    return TemplateOf(item);
}

Routine DecoItemGraphic::AsyncLoad(Ref<Node> parent, Callback<> onFinished, bool isPreview) {
    return LoadInBackground(parent, onFinished, isPreview);
}

// A look whose bundle is missing shows the neglected place rather than a hole.
Node* DecoItemGraphic::Instantiate(Node* parent) {
    Node* copy = DecoGraphic::Instantiate(parent);
    // Stays set even if the default look has no view either, so ReplaceStandIn keeps trying.
    isStandIn = !copy;
    if (copy) return copy;
    Log::Warning("there is no view of the look {0}", item.Id());
    const DecoItem* usual = item.GetNode().DefaultItem();
    return usual ? Views::TryCreate(TemplateOf(*usual), parent) : nullptr;
}

// An animation that is running goes on with the new view.
void DecoItemGraphic::ReplaceStandIn() {
    auto replace = [this] {
        if (!isStandIn || !view || !Assets::Load<ViewTemplate>(PrefabPath())) return;
        const bool isShown = view->IsActiveSelf();
        // Unload and Show both raise the number. If it was 5, it is 7 after them, and a running
        // animation would give up. Setting it back to 5 lets that animation continue.
        const int running = sequence;
        Unload();
        Load(nullptr);
        isShown ? Show(/*playNormalAnim=*/true) : SetViewActive(false);
        sequence = running;
    };
    if (isStandIn) Views::LoadInBackground(PrefabPath(), Callback<>(this, replace));
}

void DecoItemGraphic::OnLoad() {
    if (!view) return;
    view->SetName(std::to_string(item.Id()));
    for (Animator* animator : view->GetInChildren<Animator>()) {
        const std::string& name = animator->GetNode().Name();
        if (!name.starts_with("Loop") && !name.starts_with("model")) continue;
        // These stay off until Show or PlayShowAnimation starts them. Animators with other names
        // are left as the template has them.
        animator->SetEnabled(false);
        (name.starts_with("Loop") ? loopAnimators : modelAnimators).push_back(animator);
    }
    if (!item.GetNode().Area().IsUnlock()) MarkGray(true, Animate::No);
}

void DecoItemGraphic::OnUnload() {
    glow.Kill();
    stepAnimators.clear(), loopAnimators.clear(), modelAnimators.clear(), attachedNpcs.clear();
    // The collected parts belonged to the old view, so the next animation has to collect them
    // again.
    isInitAnimator = false;
    // Tells a waiting animation that its view is gone.
    ++sequence;
}

void DecoItemGraphic::InitAnimator() {
    if (!view || isStandIn || std::exchange(isInitAnimator, true)) return;  // a stand-in's only step would clear it
    const auto& controllers = RuntimeAnimatorManager::Instance();
    // Numbered parts directly below the view share the common controller, or get none in the
    // default look. Parts below a group get the controller that the group's name stands for.
    CollectSteps(*view, item.IsDefault() ? nullptr : controllers.GetCommonAppearAnimator());
    for (const Node* child : view->Children())
        if (auto controller = controllers.GetRuntimeAnimator(child->Name())) CollectSteps(*child, controller);
}

void DecoItemGraphic::CollectSteps(const Node& group, AnimationControllerPtr controller) {
    for (Node* child : group.Children()) {
        // A child named "2" belongs to step 2, and a child whose name is no number is skipped.
        std::optional<int> step = ParseNumber<int>(child->Name());
        if (!step) continue;
        // Has to be asked before Require, after which the child has an animator in any case. A
        // part of a group that brings its own animator is switched off and does not become a step.
        bool hasOwn = &group != view.Get() && child->Get<Animator>();
        auto* animator = child->Require<Animator>();
        animator->SetEnabled(false);
        if (hasOwn) continue;
        animator->SetController(controller);
        // The map sorts by number, so step 2 comes before step 10. Parts of different groups with
        // the same number play together.
        stepAnimators[*step].push_back(animator);
    }
}

void DecoItemGraphic::InitAttachedNpc() {
    // Emptied first, so that a repeated call does not list anybody twice.
    attachedNpcs.clear();
    if (!view) return;
    for (Node* child : view->Children())
        if (child->Name().starts_with("npc_")) attachedNpcs.push_back(child);
}

// --- Standing

void DecoItemGraphic::SetViewActive(bool active) {
    if (view) view->SetActive(active);
}

void DecoItemGraphic::Show(bool playNormalAnim) {
    bool stays = !item.GetNode().Config().hideAfterShow;
    // Overtakes an animation that is still waiting, so that it does not hide or change the
    // standing look afterwards.
    ++sequence;
    SetViewActive(stays);
    // Steps lie as the last animation left them: a cleared place would stay invisible.
    for (const auto& [step, animators] : stepAnimators) {
        SetPartsActive(animators, true);
        for (const Ref<Animator>& animator : animators)
            if (animator) animator->Play(BuildingAnimationDefine::NORMAL);
    }
    // A look that hides after its show has no use for running loops and skeletons.
    if (stays && playNormalAnim) {
        RestSkeletons();
        RunParts(loopAnimators);
        RunParts(modelAnimators);
    }
    // This part is visible only during the animations, which turn it on at their start.
    ActiveObj(false);
}

void DecoItemGraphic::ActiveObj(bool isActive) {
    const std::string& path = item.Config().activeObjName;
    if (Node* part = view && !path.empty() ? view->Find(path) : nullptr) part->SetActive(isActive);
}

void DecoItemGraphic::PlayAnimation(std::string_view name) {
    for (const auto& [step, animators] : stepAnimators)
        for (const Ref<Animator>& animator : animators)
            if (animator && animator->IsActiveAndEnabled()) animator->Play(name);
}

// --- Taking down and building up

Routine DecoItemGraphic::Hide(Animate animate) {
    ++sequence;
    // An animated removal needs a visible view to play on and hides it at its end. Without
    // animation the view is hidden right here.
    SetViewActive(animate == Animate::Yes);
    if (animate == Animate::Yes) co_await PlayRemoveAnimation();
}

Routine DecoItemGraphic::PlayRemoveAnimation() {
    int own = ++sequence;
    InitAnimator();
    SetPartsActive(modelAnimators, false);
    ActiveObj(true);
    // Everything stops first. ConfirmSkeletons then turns the skeletons on again, and PlaySteps
    // turns on each step when its turn comes.
    EnableAnimator(false, Skeletons::Too);
    SkeletonEntryPtr longest = ConfirmSkeletons();
    // Remains the waiting time if there are no steps. Otherwise PlaySteps overwrites it with the
    // length of the last clip.
    float lastClip = RemoveWithoutSteps;
    if (!stepAnimators.empty())
        co_await PlaySteps(StepTime(item.Config().animCleanStepTime), &lastClip, /*keepsLongest=*/false);
    // The skeletons started before the steps, so only their remaining time counts. With a last
    // clip of 0.5 and a skeleton that ends at 2 and has reached 0.8, the wait is 1.2 seconds.
    double wait = std::max(lastClip, TimeLeft(longest));
    co_await Seconds(wait);
    // A newer animation, a Show or an unload has taken over, and the view is no longer this
    // routine's to hide.
    if (own != sequence) co_return;
    SetViewActive(false);
    StopAnimators();
}

Routine DecoItemGraphic::PlayShowAnimation() {
    int own = ++sequence;
    InitAnimator();
    EnableAnimator(true, Skeletons::Too);
    // The animals and people are made invisible at once and fade in only when the building stands.
    FadeNpcs(0, 0);
    if (Node* place = item.GetNode().ViewNode()) place->SetActive(true);
    SetViewActive(true);
    ActiveObj(true);
    // Each step is hidden here, so that it can appear when PlaySteps reaches it.
    for (const auto& [step, animators] : stepAnimators) SetPartsActive(animators, false);
    SetPartsActive(modelAnimators, false);

    float longestClip = 0;
    int order = item.Config().animShowType;
    RoutineHandle alongside;
    if (order == SkeletonsFirst) co_await ShowSkeletons();
    // Runs as a routine of its own beside the steps. The loop below waits until it has ended too.
    if (order == Together) alongside = DecoManager::Instance().Run(ShowSkeletons());
    // The skeletons may have taken a while, so the number is compared before the steps begin. A
    // value outside the three orders plays neither steps nor skeletons and leaves just the final
    // pause.
    if (own == sequence && order >= SkeletonsFirst && order <= Together) co_await ShowSteps(&longestClip);
    if (order == StepsFirst) co_await ShowSkeletons();
    while (alongside.IsRunning()) co_await EndOfFrame();
    // A longest clip of 1.2 gives a wait of 1.3 seconds, and without steps only the 0.1 remain.
    co_await Seconds(longestClip + PauseAfterShow);
    if (own != sequence) co_return;

    FadeNpcs(1, NpcFadeSeconds);
    if (item.GetNode().Config().hideAfterShow) SetViewActive(false);
    RunParts(loopAnimators);
    // Stops the steps only. The loops that were just started and the skeletons go on.
    StopAnimators();
}

Routine DecoItemGraphic::ShowSteps(float* longestClip) {
    // The models appear together with the first step, not after the last one.
    for (const Ref<Animator>& model : modelAnimators)
        if (model) Appear(*model);
    float stepTime = StepTime(item.Config().animShowStepTime);
    if (!stepAnimators.empty()) co_await PlaySteps(stepTime, longestClip, /*keepsLongest=*/true);
    // PlaySteps already waits after each step, so three steps of 0.08 take 0.24 and this makes it
    // 0.32 seconds.
    co_await Seconds(stepTime);
}

// `clipTime` receives the length of the longest clip, or else of the last.
Routine DecoItemGraphic::PlaySteps(float stepTime, float* clipTime, bool keepsLongest) {
    // Takes the caller's number without raising it, so that the steps end as soon as the caller is
    // overtaken.
    int own = sequence;
    auto steps = stepAnimators;  // the view may be unloaded during a wait
    for (const auto& [step, animators] : steps) {
        if (own != sequence) co_return;
        for (const Ref<Animator>& animator : animators) {
            if (!animator) continue;
            Appear(*animator);
            PlayEffectOf(animator->GetNode());
            // For clips of 0.5, 0.9 and 0.4 the longest is 0.9 and the last is 0.4.
            float length = animator->ClipLength(BuildingAnimationDefine::SHOW);
            *clipTime = keepsLongest ? std::max(*clipTime, length) : length;
        }
        co_await Seconds(stepTime);
    }
}

// A marker "vexDust_2" names its effect and, behind the first underscore, its sibling. The first marker wins.
void DecoItemGraphic::PlayEffectOf(const Node& part) {
    for (Node* marker : part.Parent()->Children()) {
        std::string_view name = marker->Name();
        size_t cut = name.find('_');
        if (!name.starts_with("vex") || cut == name.npos) continue;
        std::string_view target = name.substr(cut + 1);
        // The target ends at the next underscore, so "vexDust_2_left" also belongs to "2". Several
        // markers for one sibling can thus have different names.
        if (target.substr(0, target.find('_')) == part.Name())
            return RuntimeEffectManager::Instance().PlayEffect(*marker, name.substr(0, cut));
    }
}

// Returns the entry that ends last.
SkeletonEntryPtr DecoItemGraphic::ConfirmSkeletons() {
    // Remains null if the look has no skeleton parts. TimeLeft then gives 0 and ShowSkeletons
    // returns without waiting.
    SkeletonEntryPtr longest;
    for (const Ref<SkeletonView>& skeleton : skeletons) {
        if (!IsSkeletonPart(skeleton)) continue;
        skeleton->SetEnabled(true);
        auto entry = skeleton->Set(0, BuildingAnimationDefine::FIRST_BUILD_BUILDING_SUCCESS_ANIMATION, /*loop=*/false);
        skeleton->Advance(0);
        PlayEffectOf(skeleton->GetNode());
        if (!longest || entry->end > longest->end) longest = entry;
    }
    return longest;
}

Routine DecoItemGraphic::ShowSkeletons() {
    SkeletonEntryPtr longest = ConfirmSkeletons();
    if (!longest) co_return;
    // The skeletons go over to their rest together, once the longest of them has finished.
    co_await Seconds(longest->end);
    RestSkeletons();
}

void DecoItemGraphic::RestSkeletons() {
    for (const Ref<SkeletonView>& skeleton : skeletons) {
        if (!IsSkeletonPart(skeleton)) continue;
        skeleton->SetEnabled(true);
        skeleton->Set(0, "Normal", /*loop=*/true);
        skeleton->Advance(0);
    }
}

void DecoItemGraphic::FadeNpcs(float alpha, float seconds) {
    // The list is empty unless InitAttachedNpc was called, and then nothing fades.
    for (const Ref<Node>& npc : attachedNpcs) {
        if (!npc) continue;
        npc->Require<CanvasGroup>();
        Tween::Fade(*npc, alpha, seconds);
    }
}

// --- Selection and touch

void DecoItemGraphic::ShowSelectStatus(bool isShow) {
    // Switching off is possible for any look with a view, while switching on needs touchAnim.
    if (!view || (isShow && !item.GetNode().Config().touchAnim)) return;
    glow.Kill();
    // The killed tween leaves the light wherever it was, so it is put back to normal.
    ApplyLight(1);
    // After two seconds the light swings between 1 and 1.2 until the glow is killed.
    if (isShow)
        glow = Tween::Float(1, GlowLight, GlowSeconds, Callback<float>(this, &DecoItemGraphic::ApplyLight))
                   .SetLoops(-1, LoopKind::BackAndForth)
                   .SetDelay(GlowDelay);
}

void DecoItemGraphic::ApplyLight(float light) {
    if (!view) return;
    // Asks for the renderers each time, so it also reaches kinds that the lists do not hold.
    for (WorldRenderer* renderer : view->GetInChildren<WorldRenderer>()) renderer->SetLight(light);
}

void DecoItemGraphic::MarkGray(bool gray, Animate animate) {
    float light = gray ? float(item.GetNode().Area().Config().darkColor) : 1;
    MarkColor({light, light, light}, animate);
}

DecoItemTouchResult DecoItemGraphic::TouchTest(Vec2 screenPos) {
    const auto* shape = view ? view->Get<TouchShape>() : nullptr;
    Vec3 point = ScreenToWorld(screenPos, DecoManager::Instance().GetCamera());
    // The shape is the outer limit: a sprite that reaches beyond it cannot be hit there.
    if (!shape || !shape->Contains(point)) return {};
    DecoItemTouchResult nearest;
    for (const Ref<WorldSprite>& sprite : sprites) {
        if (!sprite) continue;
        const Node& part = sprite->GetNode();
        // A hidden sprite, or one that does not cover the point, gives a hit whose result is
        // false.
        DecoItemTouchResult hit{part.IsActiveSelf() && sprite->Covers(part.ToLocal(point).XY()), part.WorldZ()};
        if (hit.IsInFrontOf(nearest)) nearest = hit;
    }
    if (nearest.result) return nearest;
    // Tile maps and meshes are not tested in detail. The first of them answers for the whole
    // shape, and only if no sprite was hit.
    if (!tilemaps.empty())
        return {true, ConvertZFromSoringLayerAndOrder(tilemaps[0]->WorldLayer(), tilemaps[0]->WorldOrder())};
    if (!meshes.empty()) return {true, meshes[0]->GetNode().WorldZ()};
    // A point inside the shape is not enough if the look has neither a tile map nor a mesh.
    return {};
}

// A null result makes DecoNodeGraphic fall back on an anchor of its own.
Node* DecoItemGraphic::TipTransform() const {
    return view ? view->Find("Tip") : nullptr;
}

Node* DecoItemGraphic::CameraTipTransform() const {
    return view ? view->Find("CameraTip") : nullptr;
}

}
