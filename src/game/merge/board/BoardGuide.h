#pragma once
#include <string>

#include "framework/Game.h"

namespace Game {

// What a lesson wants the player to do.
enum class GuideTargetType : int { MergeItem = 2, ProductBuild = 3, ChoseItem = 41, ChoseCdProduct = 100, ChoseBubbleProduct = 102 };
// Where lessons begin.
enum class GuideTriggerPosition : int { ChoseItem = 41, AddEnergy = 59, FreeEnergy = 60 };

// What the tutorial and the merge boards tell each other. The tutorial derives from this and calls Use; as long as there
// is none, players do as they like.
class BoardGuide {
public:
    static BoardGuide& Get() { return *used; }
    void Use() { used = this; }
    virtual ~BoardGuide() {
        if (used == this) used = &nobody;
    }

    // The cells of the merge that is taught now, -1 without one.
    virtual int MergeStartIndex() const { return -1; }
    virtual int MergeEndIndex() const { return -1; }
    virtual bool CanProduct() const { return true; }
    virtual bool IsTargetTypeGuide(GuideTargetType) const { return false; }  // such a lesson is on
    virtual std::string GetActionParams() const { return {}; }
    virtual bool IsFinished(GuideTriggerPosition) const { return true; }

    virtual void Trigger(GuideTriggerPosition, const std::string& /*param*/) {}
    virtual void FinishCurrent(GuideTargetType, const std::string& /*param*/ = {}, bool /*skip*/ = false) {}
    virtual void HideCurrent() {}  // the player is doing it

    // Something happened on the merge screen: a lesson may begin.
    virtual void CheckMergeGuide(bool /*released*/) {}
    virtual void CheckChoseItemGuide() {}
    virtual void ChoseCdProduct() {}

private:
    static BoardGuide nobody;
    static BoardGuide* used;
};

inline BoardGuide BoardGuide::nobody;
inline BoardGuide* BoardGuide::used = &BoardGuide::nobody;

}
