#pragma once
// Animates icons that fly to where they count. Flights only show what has already happened: the caller changes what the
// player owns first, and nothing is lost when a flight is cut short. The bar's counters wait for what flies to them.
//
//   UserData::Instance().AddRes(UserData::Coin, 50, reason);
//   FlyObjectManager::Instance().FlyCurrency(CurrencyGroupManager::Instance().Bar(), {UserData::Coin, 50},
//                                            cell->Position(), {.time = 0.8f, .showNum = true, .delayTime = 0.15f});
//
// Positions are in the world unless they are called local, which means relative to EffectRoot.
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "game/economy/ResData.h"
#include "game/rewards/FlightOptions.h"
#include "game/rewards/RewardData.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"

namespace Config {
struct TableRoomNode;
}

namespace Decoration {
struct TableNodes;
}

namespace Game {

class UICurrencyGroupController;

class FlyObjectManager : public Manager<FlyObjectManager> {
public:
    using Done = Callback<>;
    static constexpr int flyCountLimit = 6;  // no more icons than this fly for one reward

    // ---- Copies of a view. The original stays where it is. With a null target nothing flies and nobody is called.

    void FlyObject(const Node* target, Vec3 srcPos, Vec3 destPos, const CopyFlight& how, Done action = {});
    // Passes through `controlPos`, and starts exactly at `srcPos`.
    void FlyObject(const Node* target, Vec3 srcPos, Vec3 controlPos, Vec3 destPos, CopyFlight how, Done action);
    void FlyObjectUpStraight(const Node* target, Vec3 srcPos, Vec3 destPos, const UpStraightFlight& how,
                             Done action = {});

    // ---- One icon of a merge item or resource

    void FlyObject(int mergeId, Vec3 srcPos, Vec3 destPos, const IconFlight& how, Done flyEndCall = {});
    void FlyObject(int mergeId, Vec3 srcPos, const Node& target, const IconFlight& how, Done flyEndCall = {});
    // Flies to GetItemFlyTarget. On arrival that button counts the items and shakes, and stars burst.
    void FlyToItemTarget(const ResData& items, Vec3 srcPos, const IconFlight& how, Done flyEndCall = {});
    // Flies on a bow from that cell of the main board, swells on its way, and follows the target if that moves.
    void FlyObject(int index, int mergeId, Vec3 srcPos, const Node& target, float flyTime, Done flyEndCall);
    // Drops onto a board cell with a hop and a puff of smoke. If that board moves meanwhile, name it.
    void FlyObject(int mergeId, Vec3 oldPos, Vec3 newPos, Done flyEndCall, const Node* board = nullptr);
    // Puts the item on the main board and shows how it gets there. Returns false, without a call, if the board is full.
    bool FlyObjectToBoard(int mergeId, Vec3 srcPos, float time, float delayTime, Done flyEndCall = {});

    // ---- Amounts. `action` runs when the last icon has landed, or at once if nothing can fly.

    // Flies to the bar, whose counter counts from the first landing on.
    void FlyCurrency(UICurrencyGroupController* bar, const ResData& gain, Vec3 srcPos, const CurrencyFlight& how,
                     Done action = {});
    // Flies an item to the reward queue, or a resource to its target.
    void FlyCurrency(const ResData& gain, Vec3 srcPos, const CurrencyFlight& how, Done action = {});
    // Flies from point to point, and calls back when the first icon lands.
    void PerformFly(int resId, int flyCount, Vec3 srcPos, Vec3 dstPos, Done callback = {});

    // ---- Lists

    // Hides the slots and flies what they show. The player goes on meanwhile: close the window at once. A null bar
    // means the one in use.
    void FlyObject(const std::vector<RewardData>& rewardDatas, UICurrencyGroupController* resController,
                   Done flyEndCall = {});
    // Starts in the middle of the screen: experience, energy, coins and gems one after another, then the rest. Input is
    // locked until everything has landed.
    void FlyObject(const ResList& resData, Done flyEndCall = {});
    void FlyObject(const Config::TableRoomNode* tableRoomNode, Done flyEndCall = {});
    void FlyObject(const ::Decoration::TableNodes* tableNodes, const ResList& dayResData, Done flyEndCall = {});

    // ---- Targets

    // Lets a screen, event window or entry icon name the node that collects an id, for as long as the query's owner
    // lives. Of the nodes that show, the one added last counts. Without one, an event's tokens fly to its entry icon
    // (see FlightTargets.cpp) and other resources to the bar.
    void AddTarget(Query<Node*, int /*id*/> find);
    Node* FindTarget(int id, const UICurrencyGroupController* resController = nullptr) const;  // may return null
    Vec3 GetResourcePosition(int resourceId, const UICurrencyGroupController* resController = nullptr) const;
    Node* GetItemFlyTarget(int itemId) const;  // the reward queue's button on the board, the play button at home

    Vec3 RandomFlyPos() const;    // returns a local point near `flyPos`
    static Vec3 RandomItemPos();  // returns a local point near the middle
    std::optional<Vec3> flyPos;   // the home screen sets where the amounts of a list start
    // Turns a slot with a coin, gem, energy or experience item into the resource that it is worth.
    static bool MergeToResource(RewardData& rewardData);

    // ---- Effects

    Node& EffectRoot();  // lies above all windows
    // Shows a pooled view, and returns it to its pool after `delayTime`.
    void PlayEffect(std::string_view poolName, Vec3 position, float delayTime = 0.5f);
    void PlayHintStarsEffect(Vec3 position, const StarsOptions& options = {});
    // Plays the stars at a button or entry icon, and lets it shake.
    void PlayArrival(Node* target);
    Node* PlayNumEffect(Vec3 localPosition, int num, Node* parent = nullptr);  // the number rises and fades
    Node* SpawnPooledObject(Node& parent, std::string_view poolName);          // the caller returns it to its pool
    static Image* UpdateMergeItemImage(const Node* mergeObj, int mergeId);     // sets the picture of the child "Icon"

private:
    Node* SpawnIcon(int mergeId, Vec3 position, float scale);
    Node* FindNamedTarget(int id) const;

    std::vector<Query<Node*, int>> places;
    Ref<Node> effectRoot;
    double playHintAudioTime = -1;
    int latestCurrencyFlight = 0;  // only the latest flight to a bar announces the end of its count
};

}

extern template class Framework::Manager<Game::FlyObjectManager>;
