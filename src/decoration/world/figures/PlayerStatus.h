#pragma once
// The states of a world character. PlayerManager runs one for each character; a state hands over by asking the manager
// for the next one. A stopped state has no timer or tween left.
#include "config/decoration/DecorationTables.h"
#include "decoration/world/figures/Figure.h"
#include "decoration/world/figures/PlayerTypes.h"
#include "platform/time/Timers.h"

namespace Game {

class PlayerStatusBase : public Object {
public:
    // With a configuration id above 0 it takes the character's row from there. An unknown id leaves it without a view.
    virtual void OnInit(PlayerType type, int npcConfigId, float crossTime, PlayerStatusParams params);
    virtual void OnStart() {}
    virtual void OnStop() { delayedWork.Cancel(); }
    virtual bool KeepsSeat() const { return false; }  // the heroine does not get up to idle

    PlayerStatusType statusType = PlayerStatusType::None;

protected:
    void SetLocalPosition();
    void SetRotation(float seconds = 0);
    void PlayAnimation();
    void CrossFade(std::string_view state);
    void Idle(float crossTime);

    PlayerType playerType = PlayerType::None;
    const ::Decoration::TableNpcInfo* npcInfo = nullptr;
    PlayerStatusParams datas;
    float crossTime = 0.1f;  // a share of the next animation's length
    Ref<Figure> figure;
    Ref<Node> viewObject;
    Ref<Animator> animator;
    TimerHandle delayedWork;

private:
    void BuildLinkPath();
};

// Stands, and after a while plays a leisure animation.
class PlayerStatusIdle : public PlayerStatusBase {
public:
    void OnStart() override;

private:
    void SwitchPlayAnimStatus();
};

// Plays an animation a number of times and then idles, unless the animation loops.
class PlayerStatusPlayAnim : public PlayerStatusBase {
public:
    void OnInit(PlayerType type, int npcConfigId, float crossTime, PlayerStatusParams params) override;
    void OnStart() override;
    bool KeepsSeat() const override;

private:
    void WaitForEnd();
    void SwitchIdleStatus();
};

// Shows or hides the character and stays.
class PlayerStatusFade : public PlayerStatusBase {
public:
    void OnStart() override;
    void OnStop() override;

protected:
    void Fade(bool isShow, bool isAnim, Callback<> action = {});

private:
    Tween tween;
};

// Brings the character to its place, by fading out and in if that is animated, and then idles.
class PlayerStatusAutoFade : public PlayerStatusFade {
public:
    void OnInit(PlayerType type, int npcConfigId, float crossTime, PlayerStatusParams params) override;
    void OnStart() override;
    bool KeepsSeat() const override;

protected:
    bool HasPlace() const { return viewObject && npcInfo && npcInfo->isShow; }
    void FadeOver();
    void SwitchIdleStatus();

    bool isShowNow = true;  // the view was active before this state

private:
    void Appear(bool isAnim);
};

// Walks to the character's place and then idles; `isAnim` fades it in as it sets off. Where there is no way, or only
// a very long one, it fades over.
class PlayerStatusWalk : public PlayerStatusAutoFade {
public:
    void OnStart() override;
    void OnStop() override;

private:
    void Arrive();
};

}
