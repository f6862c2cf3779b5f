#pragma once
#include <string>

#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Platform {
class Node;
}

namespace Game {

// What a lesson wants the player to do.
enum class GuideTargetType : int {
    MergeItem = 2,
    ProductBuild = 3,
    Task = 4,
    ClickTaskNeedItem = 10,
    CloseItemInfo = 11,
    ClickInfoButton = 12,
    InfoDes = 13,
    UnlockDeco = 20,
    GetReward = 40,
    ChoseItem = 41,
    BoxOpen = 70,
    BoxSpeedUp = 71,
    ChoseCdProduct = 100,
    CdProductSpeedUp = 101,
    ChoseBubbleProduct = 102,
    BubbleProductSpeedUp = 103,
    EnergyTorrent1 = 151,
    MergeBoardFullGuideBag = 401,
    EnergyTorrent4 = 505,
    EnergyTorrent5 = 506,
    MergeBoardGuideBag = 771,
    MergeBoardGuideBagTag = 772,
    EnergyTorrent7 = 4001,
};
// Where lessons begin.
enum class GuideTriggerPosition : int {
    ClickTaskNeedItem = 10,
    CloseItemInfo = 11,
    InfoDes = 13,
    ChoseItem = 41,
    AddEnergy = 59,
    FreeEnergy = 60
};

// What the tutorial and the merge boards tell each other. Without a tutorial players do as they like.
class BoardGuide : public Replaceable<BoardGuide> {
public:
    // The cells of the merge that is taught now, -1 without one.
    virtual int MergeStartIndex() const { return -1; }
    virtual int MergeEndIndex() const { return -1; }
    virtual bool CanProduct() const { return true; }
    virtual bool CanBackHome() const { return true; }
    virtual bool IsTargetTypeGuide(GuideTargetType) const { return false; }  // such a lesson is on
    virtual std::string GetActionParams() const { return {}; }
    virtual bool IsFinished(GuideTriggerPosition) const { return true; }
    virtual bool IsFinished(int /*step*/) const { return true; }

    // What lessons of that kind point to; the later one counts. Above the mask it can be touched.
    virtual void RegisterTarget(GuideTargetType, Node& /*target*/, const std::string& /*param*/ = {}) {}

    virtual void Trigger(GuideTriggerPosition, const std::string& /*param*/) {}
    virtual void FinishCurrent(GuideTargetType, const std::string& /*param*/ = {}, bool /*skip*/ = false) {}
    virtual void HideCurrent() {}  // the player is doing it

    // Something happened on the merge screen: a lesson may begin.
    virtual void CheckMergeGuide(bool /*released*/) {}
    virtual void CheckChoseItemGuide() {}
    virtual void CheckProductFinish() {}
    virtual void CheckGetReward() {}
    virtual void ChoseCdProduct() {}
    virtual void CheckTriggerProduct() {}
    virtual void CheckUnLockModule() {}
    virtual void CheckBackHomeDecoNodeGuide() {}
};

}
