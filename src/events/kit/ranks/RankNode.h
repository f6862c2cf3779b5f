#pragma once
// The rows of the leader board's window. Each shows the player who was last announced for its rank.
#include "events/kit/ranks/CommonLeaderBoardPlayer.h"
#include "platform/scene/Component.h"

namespace Game {

class HeadIconNode;

class RankNode : public Component {
public:
    void BindPlayer(const CommonLeaderBoardPlayer& shown);
    void OnCreate() override;

protected:
    virtual void UpdateTexts() = 0;
    std::string PlayerName() const;

    Ref<const CommonLeaderBoardPlayer> player;

private:
    void UpdateHeadIcon();

    Ref<HeadIconNode> headIcon;
};

// One of the first three, on a stump. A tap on the chest lists the rewards.
class TopRankNode : public RankNode {
public:
    void OnCreate() override;

private:
    void UpdateTexts() override;
    void ShowRewards();
};

// Fourth place and below. It has a variant "My" for the local player and "Normal" for the others.
class NormalRankNode : public RankNode {
private:
    void UpdateTexts() override;
    void UpdateRewards(Node& rewardGroup) const;
};

}
