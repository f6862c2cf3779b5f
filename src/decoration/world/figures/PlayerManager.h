#pragma once
// June, Button and Tomas in the world. The tables NpcConfig and NpcInfo say where each of them stands for a node and
// what they do there; WorldFigures says when. Whatever lacks a view or a row is skipped. Nothing is saved.
#include <map>
#include <memory>

#include "decoration/world/figures/PlayerStatus.h"
#include "framework/Manager.h"
#include "platform/core/Random.h"

namespace Game {

class DecoNode;

class PlayerManager : public Manager<PlayerManager> {
public:
    using NpcInfo = ::Decoration::TableNpcInfo;
    enum class Moment { Decorating, Finished };  // which of a row's places and animations apply
    enum class Parent { Keep, Reset };           // Reset moves a view back to the scene's root
    static constexpr int NoConfig = -1;
    static constexpr float UsualCrossTime = 0.1f;

    PlayerManager() = default;
    PlayerManager(const PlayerManager&) = delete;

    // The views. They begin hidden.
    void InitPlayers();
    void UnLoad();
    Figure* GetFigure(PlayerType type) const;
    Node* GetPlayer(PlayerType type) const;
    Animator* GetAnimator(PlayerType type) const;
    void HidePlayer() { SetHidden(true); }
    void RecoverPlayer() { SetHidden(false); }

    // States.
    void SwitchPlayerStatus(PlayerType type, PlayerStatusType statusType, float crossTime, int npcConfigId = NoConfig,
                            PlayerStatusParams params = {});
    PlayerStatusBase* GetPlayerStatus(PlayerType type) const;
    void StopPlayerStatus();
    void StopPlayerStatus(PlayerType type);
    void AnimShowPlayer(PlayerType type, float animTime, Animate animate);
    void SwitchPlayerStatusIdle(const DecoNode* node);

    // These bring all three to their places at a node. Null stands for the end, when no node is left.
    void UpdatePlayersState(Animate animate);  // at the suggested node; cancels a play scene
    void UpdatePlayersState(const DecoNode* node, float crossTime, Animate animate);
    void UpdatePlayersFadeState(const DecoNode* node, float crossTime, Animate animate);
    void WalkPlayers(const DecoNode* node);
    void WalkPlayer(PlayerType type, const DecoNode* node, Animate fadeIn);

    // These apply a node's rows to all three, or one row to one character.
    void PlayAnimation(const DecoNode* node, Moment moment, float crossTime, Animate turn, Parent parent);
    void SetActive(const DecoNode* node, Parent parent);
    void SetPosition(const DecoNode* node, Moment moment);
    void SetRotation(const DecoNode* node, Moment moment, Animate animate);
    void PlayAnimation(PlayerType type, const NpcInfo* info, Moment moment, float crossTime);
    void SetActive(PlayerType type, const NpcInfo* info, Parent parent);
    void SetPosition(PlayerType type, const NpcInfo* info, Moment moment);
    void SetRotation(PlayerType type, const NpcInfo* info, Moment moment, Animate animate);

    // The play scene: the camera flies to the node, the three act there, fade out and return to the suggested node.
    void PlayAnimation(DecoNode& node);
    bool IsPlayAnim() const { return isPlayAnim; }

    // Tables.
    static std::string_view GetAnimationName(PlayerType type, ActionName action);
    static const ::Decoration::TableNpcConfig* FindConfig(int npcConfigId);
    static const NpcInfo* FindInfo(int npcConfigId, PlayerType type);
    static Vec3 GetVector3(const std::vector<float>& array);
    Config::Table<TableWalk> walks;

    Random dice{0};  // idling must not disturb the game's own random numbers

    void OnFrame() override;

private:
    void SetHidden(bool hidden);
    void Place(PlayerType type, PlayerStatusType statusType, const DecoNode* node, float crossTime, Animate animate);
    void FadeAll(float crossTime, const PlayerStatusParams& params);
    void BeginScene(const DecoNode& node);
    Routine WaitPlayAnim(float time);

    std::map<PlayerType, std::unique_ptr<Figure>> players;
    std::map<PlayerType, std::unique_ptr<PlayerStatusBase>> playerStatus;
    std::vector<std::unique_ptr<PlayerStatusBase>> stopped;  // a state may end itself, so it lives to the next frame
    bool isPlayAnim = false;
};

}
