#pragma once
#include <string>
#include <vector>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/core/Callback.h"

namespace Game {

// What the options of this folder share: the values that testers type in for a button, and two helpers. Nothing here is
// saved. The options themselves are rows of Registry<OptionEntry>, and the switches that rules obey are DebugSwitches.
class DebugOptions : public Singleton<DebugOptions> {
public:
    static DebugOptions& Current() { return Instance(); }

    CallbackList<DebugOptions&, const std::string& /*propertyName*/> PropertyChanged;
    void OnPropertyChanged(const std::string& propertyName) { PropertyChanged.Raise(*this, propertyName); }

    static void HideDebugPanel();
    static void CleanGuideList(const std::vector<int>& guideIds);  // makes these tutorial steps show again

    bool useLoacalTime = false;
    int ballPackId = 0, newDailyPackId = 0, debugStoryId = -1;
    int addMergeId = 0, Merge2Multiple = 5, Merge4Multiple = 10;
    int rooNodeId = 1, currentRoomNodeIndex = 0, areaId = 0, nodeId = 0, lvId = 0;
    float payNum = 0;
    int addProgress = 0, adLocalGroup = 0;
};

// The categories of this folder. An event names its own where it adds its options. A final space is part of the name.
namespace OptionCategory {
inline constexpr auto AdLocalConfig = "0_用户本地分层", PayLevel = "0付费分层", Ads = "5_广告";
inline constexpr auto UI = "1_界面", TipReward = "1TipReward", DiamondConsume = "钻石购买体力", Email = "绑定邮箱";
inline constexpr auto Story = "剧情 ", CReport = "CReport", Dynamic = "关卡动态控制";
inline constexpr auto Order = "2_订单", Merge = "3_Merge", Bubble = "气泡", FishPondCleanup = "鱼塘";
inline constexpr auto room = "4_房间", Decoration = "World", FlushGame = "冲房子";
}

}
