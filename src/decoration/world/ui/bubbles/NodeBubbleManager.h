#pragma once
#include <map>
#include <set>
#include <string_view>
#include <vector>

#include "decoration/world/camera/FollowTargetBase.h"
#include "framework/Singleton.h"

namespace Game {

// Keeps the bubbles over the nodes. A node gets its bubbles when its chunk is loaded, and loses them with the chunk or
// when it is mended. All of them hide together while the node panel is open.
class NodeBubbleManager : public Singleton<NodeBubbleManager> {
public:
    enum class BubbleType { Normal, Lock, Play, Get, RoomHelp };
    using Bubbles = std::vector<Ref<FollowTargetBase>>;

    void Init();

    void LoadSuggested();               // for the nodes that wait for the player; hidden bubbles stay hidden
    void OnLoadBubble(DecoNode& node);  // every kind that the node qualifies for
    FollowTargetBase* OnLoadBubble(BubbleType type, DecoNode& node);  // null if it does not qualify
    FollowTargetBase* CreateBubble(BubbleType type, DecoNode& node);  // does not ask whether it qualifies
    void UnLoadBubble();
    void UnLoadBubble(const DecoNode& node);
    bool UnLoadBubble(BubbleType type, const DecoNode& node);
    void UnLoadOrphans();  // releases the bubbles of a world that has been dropped

    void SetBubbleActive(bool active);
    void SetBubbleActive(BubbleType type, const DecoNode& node);  // this one stays while the others are hidden
    bool IsActive(BubbleType type, const DecoNode& node) const { return bubbleActives.contains({type, node.Id()}); }

    FollowTargetBase* GetBubble(BubbleType type, const DecoNode& node) const;
    const Bubbles* GetBubblesByType(BubbleType type) const;
    static std::string_view GetBubblePath(BubbleType type);

    static bool CanCreateNormalBubble(const DecoNode& node);
    static bool CanCreateRoomHelpBubble(const DecoNode& node);
    static bool CanCreateLockBubble(const DecoNode& node);

    CallbackList<DecoNode&> playTapped;  // the figures play the node's scene

private:
    void OnNodeLoaded(DecoNode& node);
    void OnNodeUnloaded(DecoNode& node);
    void OnShowBubble(bool shown, bool forceRefresh);
    void OnUpdateStatus();
    void UpdateVisibility(BubbleType type, FollowTargetBase& bubble) const;
    static void Recycle(BubbleType type, FollowTargetBase& bubble);

    bool isActive = true, isInit = false;
    std::map<BubbleType, Bubbles> bubbles;
    std::set<std::pair<BubbleType, int>> bubbleActives;  // by node id
};

}
