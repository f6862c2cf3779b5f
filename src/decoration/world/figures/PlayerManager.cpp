/*
 * Loads a figure for each of three characters and keeps at most one running state for each, so
 * that every order to stand, act, fade or walk ends in SwitchPlayerStatus. Callers name a node;
 * its configuration leads to a row per character, and Place or the row methods turn that into a
 * state, a position and a rotation. InitPlayers has to run first, since a character without a
 * loaded figure is passed over by the placing methods. The play scene is a chain of camera flight,
 * BeginScene and the routine WaitPlayAnim, held together by isPlayAnim.
 */
#include "decoration/world/figures/PlayerManager.h"

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/views/DecoSceneRoot.h"
#include "platform/core/Clock.h"

namespace Game {

namespace {

// The index into the table below is the PlayerType value, so None and Count must be ruled out
// before a lookup.
struct Character {
    const char* view;
    const char* actions[6];  // by ActionName
};
// Rows follow PlayerType (Chief, Dog, Hero) and columns follow ActionName. The Chief's Sit, column
// 3, is thus "weak02", and the states compare with that name to tell whether she is seated.
// Reordering either enum means reordering this table.
constexpr Character Characters[] = {
    {"Prefabs/PortraitSkeleton/NvZhu", {"stand", "happy", "walk", "weak02", "surprised", "bbq"}},
    {"Prefabs/PortraitSkeleton/Dog", {"idle", "idle2", "run", "idle2", "idle2", "idle"}},
    {"Prefabs/PortraitSkeleton/NanZhu", {"stand", "idle2", "walk", "idle2", "idle", "idle"}},
};

// Place uses this row when the node is null.
constexpr int ConfigAtTheEnd = 30;
// PlaceFadeSeconds is both the length of the fade in Place and the pause at the end of
// WaitPlayAnim, which lets that fade finish.
constexpr float PlaceFadeSeconds = 0.5f, RotateSeconds = 0.5f, SceneFadeSeconds = 0.2f;
constexpr int SceneCameraSpeed = 10, NodeWithCoupleInside = 888003;

// The length includes the closing fade: 8 seconds are 7.8 of acting and 0.2 of fading. An unlisted
// node yields 0.
float SceneSeconds(int nodeId) {
    constexpr std::pair<int, float> Lengths[] = {{888001, 11}, {888002, 8}, {NodeWithCoupleInside, 2.5f}};
    for (auto [id, seconds] : Lengths)
        if (id == nodeId) return seconds;
    return 0;
}

// A null node gives NoConfig, which FindConfig turns into a null row, so the row methods accept
// null nodes.
int ConfigIdOf(const DecoNode* node) {
    return node ? int(node->Config().npcConfigId) : PlayerManager::NoConfig;
}

const DecoNode* SuggestedNode() {
    const DecoWorld* world = DecoManager::Instance().CurrentWorld();
    return world ? world->GetSuggestNode() : nullptr;
}

using Numbers = std::vector<float>;
// Only Finished falls back to the normal numbers. Empty numbers for Decorating stay empty, and the
// caller then leaves the view as it is. The result refers to one of the arguments, so they must
// outlive its use.
const Numbers& ForMoment(PlayerManager::Moment moment, const Numbers& deco, const Numbers& finish,
                         const Numbers& normal) {
    if (moment == PlayerManager::Moment::Decorating) return deco;
    return finish.empty() ? normal : finish;
}

// None has no state object, so switching to it merely stops the current one.
std::unique_ptr<PlayerStatusBase> CreateStatus(PlayerStatusType type) {
    switch (type) {
        case PlayerStatusType::Fade: return std::make_unique<PlayerStatusFade>();
        case PlayerStatusType::AutoFade: return std::make_unique<PlayerStatusAutoFade>();
        case PlayerStatusType::PlayAnim: return std::make_unique<PlayerStatusPlayAnim>();
        case PlayerStatusType::Idle: return std::make_unique<PlayerStatusIdle>();
        case PlayerStatusType::Walk: return std::make_unique<PlayerStatusWalk>();
        default: return nullptr;
    }
}

}

// --- Tables

std::string_view PlayerManager::GetAnimationName(PlayerType type, ActionName action) {
    return type > PlayerType::None && type < PlayerType::Count ? Characters[int(type)].actions[int(action)] : "";
}

// Ids of 0 and below mean no configuration and are not looked up.
const DecoTables::TableNpcConfig* PlayerManager::FindConfig(int npcConfigId) {
    return npcConfigId > 0 ? DecoTables::DecorationConfigManager::NpcConfigList.Find(npcConfigId) : nullptr;
}

// Two steps: the configuration holds one info id per character, and that id leads to the row. Null
// comes back if either step fails.
const PlayerManager::NpcInfo* PlayerManager::FindInfo(int npcConfigId, PlayerType type) {
    const DecoTables::TableNpcConfig* config = FindConfig(npcConfigId);
    if (!config) return nullptr;
    const auto& infos = DecoTables::DecorationConfigManager::NpcInfoList;
    switch (type) {
        case PlayerType::Chief: return infos.Find(config->chiefInfoId);
        case PlayerType::Dog: return infos.Find(config->dogInfoId);
        case PlayerType::Hero: return infos.Find(config->heroInfoId);
        default: return nullptr;
    }
}

// Missing numbers count as 0 and those after the third are ignored: {3, 4} becomes (3, 4, 0).
Vec3 PlayerManager::GetVector3(const std::vector<float>& array) {
    auto at = [&](size_t index) { return index < array.size() ? array[index] : 0; };
    return {at(0), at(1), at(2)};
}

// --- The views

void PlayerManager::InitPlayers() {
    // A second call changes nothing once a figure is loaded; if none could be loaded, it tries
    // again.
    if (!players.empty()) return;
    walks.Load("configs/decoration/walks");
    dice.Seed(uint32_t(Clock::FrameNumber()));
    for (PlayerType type : AllPlayers) {
        std::string walk(GetAnimationName(type, ActionName::Walk));
        auto figure = std::make_unique<Figure>(Characters[int(type)].view, walk);
        figure->Graphic().Load(DecoSceneRoot::Instance().mRoot.Get());
        Node* view = figure->Graphic().ViewNode();
        // A figure without a view is dropped here, so a figure found in the map had its view when
        // it was loaded.
        if (!view) continue;
        view->SetLocalScale(1);
        view->SetLocalPosition({});
        // The first AutoFade or Walk sees an inactive view and puts the character straight at its
        // place, with no fade out from the origin.
        view->SetActive(false);
        players[type] = std::move(figure);
    }
}

// The routine and the states end before the figures are unloaded, because stopping a walk still
// calls its figure. Clearing isPlayAnim makes a camera arrival that is still pending do nothing.
void PlayerManager::UnLoad() {
    StopAll(this);
    isPlayAnim = false;
    StopPlayerStatus();
    // The map is emptied before the first Unload, so lookups made meanwhile find no figure and
    // InitPlayers can load again later.
    for (const auto& [type, figure] : std::exchange(players, {})) figure->Graphic().Unload();
}

Figure* PlayerManager::GetFigure(PlayerType type) const {
    auto found = players.find(type);
    return found == players.end() ? nullptr : found->second.get();
}

Node* PlayerManager::GetPlayer(PlayerType type) const {
    return GetFigure(type) ? GetFigure(type)->Graphic().ViewNode() : nullptr;
}

Animator* PlayerManager::GetAnimator(PlayerType type) const {
    return GetFigure(type) ? GetFigure(type)->Graphic().GetAnimator() : nullptr;
}

void PlayerManager::SetHidden(bool hidden) {
    // A character without a state is left as it is, both when hiding and when showing.
    for (const auto& [type, figure] : players)
        if (GetPlayerStatus(type)) figure->Graphic().SetHidden(hidden);
}

void PlayerManager::OnFrame() {
    // States stopped since the last frame are destroyed here, when none of their own calls is
    // still running. Update comes afterwards because an arrival in it may stop further states.
    stopped.clear();
    for (const auto& [type, figure] : players) figure->Update(float(Clock::FrameTime()));
}

// --- States

void PlayerManager::SwitchPlayerStatus(PlayerType type, PlayerStatusType statusType, float crossTime, int npcConfigId,
                                       PlayerStatusParams params) {
    const PlayerStatusBase* current = GetPlayerStatus(type);
    // A seated Chief ignores a request to idle; other states replace the seat as usual.
    if (type == PlayerType::Chief && statusType == PlayerStatusType::Idle && current && current->KeepsSeat()) return;
    // The old state stops before the new one is initialised, so its timer, tween or walk no longer
    // touches the view that the new one reads.
    StopPlayerStatus(type);
    std::unique_ptr<PlayerStatusBase> next = CreateStatus(statusType);
    if (!next) return;
    next->statusType = statusType;
    // The state is stored before OnStart, since OnStart may already hand over: an unanimated
    // AutoFade asks for Idle at once. That nested switch must find this state in the map to stop
    // it, and its successor must not be overwritten.
    next->OnInit(type, npcConfigId, crossTime, std::move(params));
    (playerStatus[type] = std::move(next))->OnStart();
}

PlayerStatusBase* PlayerManager::GetPlayerStatus(PlayerType type) const {
    auto found = playerStatus.find(type);
    return found == playerStatus.end() ? nullptr : found->second.get();
}

void PlayerManager::StopPlayerStatus() {
    for (PlayerType type : AllPlayers) StopPlayerStatus(type);
}

// The entry leaves the map before OnStop, and the object moves to the stopped list, so a state can
// ask for its successor from within its own method and still return.
void PlayerManager::StopPlayerStatus(PlayerType type) {
    auto entry = playerStatus.extract(type);
    if (entry) stopped.emplace_back(std::move(entry.mapped()))->OnStop();
}

// Without a configuration the state has no row, so parent, place and active flag stay untouched
// and only the opacity changes.
void PlayerManager::AnimShowPlayer(PlayerType type, float animTime, Animate animate) {
    SwitchPlayerStatus(type, PlayerStatusType::Fade, UsualCrossTime, NoConfig,
                       {.isShow = true, .isAnim = animate == Animate::Yes, .animTime = animTime});
}

// A seated Chief keeps her state, yet her position and rotation are set too. A null node has no
// rows, so then nobody is moved.
void PlayerManager::SwitchPlayerStatusIdle(const DecoNode* node) {
    for (PlayerType type : AllPlayers) SwitchPlayerStatus(type, PlayerStatusType::Idle, UsualCrossTime);
    SetPosition(node, Moment::Finished);
    SetRotation(node, Moment::Finished, Animate::Yes);
}

// --- The normal places

void PlayerManager::Place(PlayerType type, PlayerStatusType statusType, const DecoNode* node, float crossTime,
                          Animate animate) {
    // A null node and a node without a configuration differ: the first sends the character to the
    // closing row, the second leaves it doing what it did.
    int npcConfigId = node ? ConfigIdOf(node) : ConfigAtTheEnd;
    if (npcConfigId <= 0) return;
    SwitchPlayerStatus(type, statusType, crossTime, npcConfigId,
                       {.isShow = true, .isAnim = animate == Animate::Yes, .animTime = PlaceFadeSeconds});
}

void PlayerManager::UpdatePlayersState(Animate animate) {
    // A scene can be in two phases: the flag cancels one whose camera is still flying, StopAll one
    // whose routine already runs.
    isPlayAnim = false;
    StopAll(this);
    UpdatePlayersState(SuggestedNode(), 0, animate);
}

void PlayerManager::UpdatePlayersState(const DecoNode* node, float crossTime, Animate animate) {
    for (PlayerType type : AllPlayers) Place(type, PlayerStatusType::AutoFade, node, crossTime, animate);
}

// Unlike AutoFade, Fade neither moves the character nor goes on to idle. The caller has to set the
// places and start the next state.
void PlayerManager::UpdatePlayersFadeState(const DecoNode* node, float crossTime, Animate animate) {
    for (PlayerType type : AllPlayers) Place(type, PlayerStatusType::Fade, node, crossTime, animate);
}

void PlayerManager::WalkPlayers(const DecoNode* node) {
    for (PlayerType type : AllPlayers) WalkPlayer(type, node, Animate::No);
}

void PlayerManager::WalkPlayer(PlayerType type, const DecoNode* node, Animate fadeIn) {
    Place(type, PlayerStatusType::Walk, node, UsualCrossTime, fadeIn);
}

// --- A node's rows

void PlayerManager::PlayAnimation(const DecoNode* node, Moment moment, float crossTime, Animate turn, Parent parent) {
    // This also ends a running scene routine, which is why BeginScene starts its own only after
    // this method.
    StopAll(this);
    SetActive(node, parent);
    for (PlayerType type : {PlayerType::Chief, PlayerType::Hero, PlayerType::Dog})
        PlayAnimation(type, FindInfo(ConfigIdOf(node), type), moment, crossTime);
    // Places come after the state switch, which has stopped any walk that would go on moving the
    // view.
    SetPosition(node, moment);
    SetRotation(node, moment, turn);
}

void PlayerManager::SetActive(const DecoNode* node, Parent parent) {
    // Without this check a node with no configuration would hide all three, because a null row
    // means hidden in SetActive below.
    if (!FindConfig(ConfigIdOf(node))) return;
    for (PlayerType type : AllPlayers) SetActive(type, FindInfo(ConfigIdOf(node), type), parent);
}

void PlayerManager::SetPosition(const DecoNode* node, Moment moment) {
    for (PlayerType type : AllPlayers) SetPosition(type, FindInfo(ConfigIdOf(node), type), moment);
}

void PlayerManager::SetRotation(const DecoNode* node, Moment moment, Animate animate) {
    for (PlayerType type : AllPlayers) SetRotation(type, FindInfo(ConfigIdOf(node), type), moment, animate);
}

void PlayerManager::PlayAnimation(PlayerType type, const NpcInfo* info, Moment moment, float crossTime) {
    if (!info) return;
    PlayerStatusParams params{.animName = info->finishAnimName};
    // Decorating repeats its animation playAnimNum times; Finished keeps the default of one.
    if (moment == Moment::Decorating) params = {.animName = info->decoAnimName, .playNum = info->playAnimNum};
    SwitchPlayerStatus(type, PlayerStatusType::PlayAnim, crossTime, NoConfig, std::move(params));
}

// Here a null row hides the view, whereas position and rotation ignore it.
void PlayerManager::SetActive(PlayerType type, const NpcInfo* info, Parent parent) {
    Node* view = GetPlayer(type);
    if (!view) return;
    if (parent == Parent::Reset) view->SetParent(&DecoSceneRoot::Instance().GetNode());
    view->SetActive(info && info->isShow);
}

void PlayerManager::SetPosition(PlayerType type, const NpcInfo* info, Moment moment) {
    Node* view = GetPlayer(type);
    if (!view || !info) return;
    const Numbers& place = ForMoment(moment, info->decoPosition, info->finishPosition, info->position);
    if (place.empty()) return;
    view->SetLocalPosition(GetVector3(place));
    GetFigure(type)->Graphic().SortAt(0);
}

void PlayerManager::SetRotation(PlayerType type, const NpcInfo* info, Moment moment, Animate animate) {
    Figure* figure = GetFigure(type);
    if (!figure || !info) return;
    const Numbers& angles = ForMoment(moment, info->decoRotation, info->finishRotation, info->rotation);
    if (!angles.empty()) figure->Graphic().Turn(GetVector3(angles), animate == Animate::Yes ? RotateSeconds : 0);
}

// --- The play scene

void PlayerManager::PlayAnimation(DecoNode& node) {
    DecoWorld* world = DecoManager::Instance().CurrentWorld();
    // The flag is tested and set in one step, so a second request during a scene is dropped. The
    // world is checked first, or a call without one would leave the flag set.
    if (!world || std::exchange(isPlayAnim, true)) return;
    // The flight takes time, and UpdatePlayersState or UnLoad may have cancelled the scene by
    // then.
    auto onArrival = [this, &node] {
        if (isPlayAnim) BeginScene(node);
    };
    world->LookAtSuggestNodeBySpeed(&node, Animate::Yes, world->Graphic().CameraScale(), SceneCameraSpeed,
                                    {&node, onArrival});
}

void PlayerManager::BeginScene(const DecoNode& node) {
    const Node* building = node.CurrentItem() ? node.CurrentItem()->ViewNode() : nullptr;
    // Stays null for other nodes or a missing building, and the two then keep their parents.
    Node* inside = building && node.Id() == NodeWithCoupleInside ? building->Find("skeleton_Building/people") : nullptr;
    for (Node* view : {GetPlayer(PlayerType::Chief), GetPlayer(PlayerType::Hero)})
        if (view && inside) view->SetParent(inside);
    // An earlier fade may have been cut short and left a character half transparent. This sets
    // full opacity at once, before PlayAnimation replaces the state.
    FadeAll(0, {.isShow = true});
    // Parent::Keep leaves the couple inside the building; Reset would take them out again.
    PlayAnimation(&node, Moment::Finished, 0, Animate::No, Parent::Keep);
    // Must follow PlayAnimation, whose StopAll would end this routine.
    Start(this, WaitPlayAnim(SceneSeconds(node.Id())));
}

void PlayerManager::FadeAll(float crossTime, const PlayerStatusParams& params) {
    for (PlayerType type : AllPlayers) SwitchPlayerStatus(type, PlayerStatusType::Fade, crossTime, NoConfig, params);
}

Routine PlayerManager::WaitPlayAnim(float time) {
    // For a scene of 2.5 seconds the acting lasts 2.3, then the fade takes the remaining 0.2.
    co_await Seconds(time - SceneFadeSeconds);
    FadeAll(SceneFadeSeconds, {.isShow = false, .isAnim = true, .animTime = SceneFadeSeconds});
    co_await Seconds(SceneFadeSeconds);
    const DecoNode* next = SuggestedNode();
    // The new fade starts at zero opacity, so the moves below happen while the characters cannot
    // be seen.
    UpdatePlayersFadeState(next, UsualCrossTime, Animate::Yes);
    SetPosition(next, Moment::Finished);
    SetRotation(next, Moment::Finished, Animate::No);
    SetActive(next, Parent::Reset);
    isPlayAnim = false;
    // A fade hands over to nothing, so they would keep the scene's last pose.
    co_await Seconds(PlaceFadeSeconds);
    // The flag was cleared before the pause, so a new scene may have begun and must not be
    // disturbed. The suggestion is read afresh as it may have changed too. Characters already at
    // their places do not fade again; they take up the row's animation and go on to idle.
    if (!isPlayAnim) UpdatePlayersState(SuggestedNode(), UsualCrossTime, Animate::Yes);
}

}
